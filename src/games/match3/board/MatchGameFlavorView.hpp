// The host beside the goals: whatever happens in the game moves it. Any code may tell it; without one nothing happens.
#pragma once
#include "engine/scene/World.hpp"
#include "games/match3/tiles/MatchShapeModel.hpp"
#include <string>

namespace engine {
class Animator;
}

class MatchGameFlavorView : public engine::Component {
public:
    enum class Event : int {
        Reset,
        Match3,
        CascadeMatch,
        PowerupCreatedRocket,
        PowerupCreatedBomb,
        PowerupCreatedSpin,
        PowerupTriggeredRocket,
        PowerupTriggeredBomb,
        PowerupTriggeredSpin,
        ComboTriggeredDoubleRocket,
        ComboTriggeredTripleRocket,
        ComboTriggeredDoubleBomb,
        ComboTriggeredSpinRocket,
        ComboTriggeredSpinBomb,
        SpinComboCompleted,
        ComboTriggeredSpinSpin,
        BoardLocked,
        GoalAdvanced,
        GoalCompleted,
        GameCompleted,
        OutOfTime,
        OutOfMoves,
        PregameTipsShow,
        PregameTipsHide
    };

    static inline engine::Static<engine::Ref<MatchGameFlavorView>> Instance;

    engine::Ref<engine::Animator> animator;
    std::string stateInit;              // at a restart
    std::string boolPowerupComboActive; // on while an atom works with another special
    // What each event sets off; several may share one, an empty one does nothing.
    std::string triggerReset, triggerMatch3, triggerCascadeMatch;
    std::string triggerPowerupCreatedRocket, triggerPowerupCreatedBomb, triggerPowerupCreatedSpin;
    std::string triggerPowerupTriggeredRocket, triggerPowerupTriggeredBomb, triggerPowerupTriggeredSpin;
    std::string triggerComboTriggeredDoubleRocket, triggerComboTriggeredTripleRocket, triggerComboTriggeredDoubleBomb,
        triggerComboTriggeredSpinRocket, triggerComboTriggeredSpinBomb, triggerComboTriggeredSpinSpin;
    std::string triggerBoardLocked, triggerGoalAdvanced, triggerGoalCompleted, triggerGameCompleted;
    std::string triggerOutOfTime, triggerOutOfMoves, triggerPregameTipsShow, triggerPregameTipsHide;
    void setTriggers(std::initializer_list<Event> events, const std::string& trigger);

    static void triggerEvent(Event event);
    static void powerupTriggered(MatchShapeModel::PowerupType powerupType);
    static void Restart();
    void restart();

protected:
    void created() override { Instance = engine::Ref(this); }
    void started() override { restart(); }
    void destroyed() override;

private:
    std::string& triggerOf(Event event);
    void handle(Event event);
};
