/*
 * Turns game events into triggers on the host's animator. Static calls go to the view registered
 * in Instance and are dropped if there is none or it has no animator. From there handle looks up
 * the trigger name for the event and fires it, with extra steps for combos of a spinner and for
 * the tips. Two tables are indexed by enum value, so their order has to follow the enums.
 */
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "engine/scene/Animator.hpp"

using Event = MatchGameFlavorView::Event;

// Returns the string itself, which lets setTriggers write through it. The index isn't checked: a
// new event needs an entry at the same place here, or later events pick up the wrong trigger.
std::string& MatchGameFlavorView::triggerOf(Event event)
{
    using View = MatchGameFlavorView;
    constexpr std::string View::*byEvent[] = {&View::triggerReset,
                                              &View::triggerMatch3,
                                              &View::triggerCascadeMatch,
                                              &View::triggerPowerupCreatedRocket,
                                              &View::triggerPowerupCreatedBomb,
                                              &View::triggerPowerupCreatedSpin,
                                              &View::triggerPowerupTriggeredRocket,
                                              &View::triggerPowerupTriggeredBomb,
                                              &View::triggerPowerupTriggeredSpin,
                                              &View::triggerComboTriggeredDoubleRocket,
                                              &View::triggerComboTriggeredTripleRocket,
                                              &View::triggerComboTriggeredDoubleBomb,
                                              &View::triggerComboTriggeredSpinRocket,
                                              &View::triggerComboTriggeredSpinBomb,
                                              &View::triggerComboTriggeredSpinRocket, // that it takes back
                                              &View::triggerComboTriggeredSpinSpin,
                                              &View::triggerBoardLocked,
                                              &View::triggerGoalAdvanced,
                                              &View::triggerGoalCompleted,
                                              &View::triggerGameCompleted,
                                              &View::triggerOutOfTime,
                                              &View::triggerOutOfMoves,
                                              &View::triggerPregameTipsShow,
                                              &View::triggerPregameTipsHide};
    return this->*byEvent[std::size_t(event)];
}

// If another view has registered itself since, its entry stays; only the view's own registration
// is withdrawn.
void MatchGameFlavorView::destroyed()
{
    if (*Instance == this) Instance = engine::Ref<MatchGameFlavorView>();
}

// Events that share a string overwrite each other: setting SpinComboCompleted also changes the
// trigger of ComboTriggeredSpinRocket.
void MatchGameFlavorView::setTriggers(std::initializer_list<Event> events, const std::string& trigger)
{
    for (const Event event : events) triggerOf(event) = trigger;
}

void MatchGameFlavorView::triggerEvent(Event event)
{
    if (*Instance && Instance->get()->animator) Instance->get()->handle(event);
}

// The power-up's value picks the entry: 1 and 2 both report PowerupTriggeredRocket, 3 reports
// ComboTriggeredDoubleRocket. The value 0 and values past the table report nothing, and a negative
// one becomes a huge index and is dropped as well.
void MatchGameFlavorView::powerupTriggered(MatchShapeModel::PowerupType powerupType)
{
    using enum Event;
    constexpr Event events[] = {Reset,
                                PowerupTriggeredRocket,
                                PowerupTriggeredRocket,
                                ComboTriggeredDoubleRocket,
                                ComboTriggeredTripleRocket,
                                PowerupTriggeredBomb,
                                ComboTriggeredDoubleBomb,
                                PowerupTriggeredSpin,
                                ComboTriggeredSpinBomb,
                                ComboTriggeredSpinRocket,
                                ComboTriggeredSpinSpin};
    const std::size_t index = std::size_t(powerupType);
    if (index > 0 && index < std::size(events)) triggerEvent(events[index]);
}

void MatchGameFlavorView::Restart()
{
    if (*Instance) Instance->get()->restart();
}
// Also runs when the view starts. Clearing the flag matters if a restart comes in the middle of a
// combo, since otherwise it would stay on until the next SpinComboCompleted.
void MatchGameFlavorView::restart()
{
    if (!animator) return;
    animator->play(stateInit);
    animator->setBool(boolPowerupComboActive, false);
}

// Uses the animator without a check, relying on triggerEvent to have made it.
void MatchGameFlavorView::handle(Event event)
{
    if (event == Event::Reset) return;
    // The flag goes on before the trigger below is fired, so the animator has both when it next
    // evaluates. It stays on until SpinComboCompleted or a restart.
    if (event == Event::ComboTriggeredSpinRocket || event == Event::ComboTriggeredSpinBomb)
        animator->setBool(boolPowerupComboActive, true);
    if (event == Event::SpinComboCompleted) {
        animator->setBool(boolPowerupComboActive, false);
        // Takes back a trigger that no transition has used yet, which could otherwise start the
        // combo's animation after the combo has ended. Nothing is fired for this event.
        return animator->resetTrigger(triggerComboTriggeredSpinRocket);
    }
    // Jumps to the initial state first, so the tips trigger starts from there whatever was
    // playing.
    if (event == Event::PregameTipsShow) animator->play(stateInit);
    animator->trigger(triggerOf(event));
}
