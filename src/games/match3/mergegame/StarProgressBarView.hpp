// The star bar: specials fill it, and the stars that it reaches multiply the score of a completed goal. What has been
// earned shows at once as a pale fill; a moment later the golden one follows and lights the stars.
#pragma once
#include "engine/scene/World.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include <array>

namespace engine {
class Animator;
class Image;
class Particles;
} // namespace engine

class StarProgressBarView : public engine::Component {
public:
    // Whoever meets the goal has the first star, and who goes straight for it mostly the second: being quick must pay.
    // The third is for large groups and joined specials: the boards' own bars are as long as what careful play earns.
    static constexpr std::array StarOffsets{0.07f, 0.65f, 1.f};

    engine::Ref<MatchAudioModel> AudioModel;
    // All are anchored to the lower left corner of the bar's box, where the fills have their pivot, too.
    std::array<engine::Ref<engine::Animator>, 3> Stars; // with the triggers "ActivateTrigger" and "CollectTrigger"
    engine::Ref<engine::RectTransform> BarFill, TargetBarFill;
    engine::Ref<engine::Image> TargetBarFillImage, SparkleImage;
    engine::Ref<engine::Particles> SparkleSystem;

    float FillPercent = 0, TargetFillPercent = 0; // shown and earned, as shares; both may go beyond 1

    void Reset();
    engine::Vec2 at(float share) const; // in the middle of the bar
    int GetActiveStarCount() const;     // by what is earned, shown or not

    void describe(engine::Description& values) const override;

protected:
    void started() override { Reset(); }
    void update() override;

private:
    void lightStars();
    void moveFill();
    void beginToMove();
    void rest();
    void placeFill();
    engine::Routine HapticTrigger();

    float TargetFillPercentCurrent = 0;
    int activated = 0, collected = 0; // stars
    float fillDelay = 0;
    bool isMoving = false;
};
