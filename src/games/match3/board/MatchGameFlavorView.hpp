// The host beside the goals: whatever happens in the game moves it. Any code may tell it.
#pragma once
#include "engine/scene/World.hpp"

namespace engine {
class Animator;
}

class MatchGameFlavorView : public engine::Component {
public:
    enum class Event : int {
        Reset, // before a round, and for lessons
        Match3,
        CascadeMatch,
        PowerupCreated,
        PowerupTriggered,
        BoardLocked,
        GoalAdvanced,
        GoalCompleted,
        GameCompleted,
        OutOfTime,
        OutOfMoves
    };

    engine::Ref<engine::Animator> animator; // with a state "Idle", and the triggers "Cheer", "Worry" and "Win"

    static void triggerEvent(Event event);

protected:
    void created() override { Instance = engine::Ref(this); }

private:
    static inline engine::Static<engine::Ref<MatchGameFlavorView>> Instance;
};
