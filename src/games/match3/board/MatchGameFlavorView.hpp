// The host beside the goals: whatever happens in the game moves it. Any code may tell it; without one nothing happens.
#pragma once
#include "engine/scene/World.hpp"
#include "games/match3/tiles/MatchShapeModel.hpp"
#include <array>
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
    static constexpr std::size_t eventCount = std::size_t(Event::PregameTipsHide) + 1;

    static inline engine::Static<engine::Ref<MatchGameFlavorView>> Instance;

    engine::Ref<engine::Animator> animator;
    std::string stateInit;                        // at a restart
    std::string boolPowerupComboActive;           // on while an atom works with another special
    std::array<std::string, eventCount> triggers; // by event; several may share one, an empty one does nothing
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
    void handle(Event event);
};
