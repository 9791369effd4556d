// Shows a player who hesitates after the first roll what to do: a hand taps his checkers, one stack after the other.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <optional>
#include <vector>

namespace engine {
class Graphic;
}

class BackgammonTipView : public engine::Component {
public:
    engine::Ref<engine::Graphic> handGraphic; // tilts; its parent moves
    engine::Ref<engine::Graphic> tapGraphic, helpLabel;

    void StartTips();
    void Dismiss();
    bool isShowingTips() const { return tipsRoutine.has_value(); } // until dismissed, also when the hand is gone

protected:
    void created() override { Dismiss(); }

private:
    engine::Routine AnimateTips();
    engine::Routine AnimateTaps();
    engine::Routine MoveHandToAndTap(engine::Vec3 target);
    void setInteractive(bool value);

    std::vector<engine::Vec3> targets;
    std::optional<engine::RoutineHandle> tipsRoutine;
};
