// The star bar: specials fill it, and the stars that it reaches multiply the score of a completed goal. What has been
// earned shows at once as a pale fill; a moment later the golden one follows and lights the stars.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/scene/World.hpp"
#include "games/match3/board/MatchAudioModel.hpp"

namespace engine {
class Animator;
class Image;
class Particles;
} // namespace engine

class StarProgressBarView : public engine::Component {
public:
    engine::Ref<MatchAudioModel> AudioModel;
    // All are anchored to the lower left corner of the bar's box, where the fills have their pivot, too.
    std::vector<engine::Ref<engine::Animator>> Stars; // with the triggers "ActivateTrigger" and "CollectTrigger"
    engine::Ref<engine::RectTransform> BarFill, TargetBarFill;
    engine::Ref<engine::Image> TargetBarFillImage, SparkleImage;
    engine::Ref<engine::Particles> SparkleSystem;
    engine::Curve BarCurve; // the height of the bar's middle along its way, both as shares
    std::vector<float> StarOffsets;
    float RefillDelaySeconds = 1.5f, StarHapticDelaySeconds = 0.5f;
    float FillSpeedScale = 0.5f, TargetFillSpeedScale = 1.5f; // bars a second

    float FillPercent = 0, TargetFillPercent = 0; // shown and earned, as shares; both may go beyond 1

    void Reset();
    void UpdateStarPositions();
    int GetActiveStarCount() const; // by what is earned, shown or not

    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override;

private:
    bool reaches(float fill, std::size_t star) const;
    void lightStars();
    void moveFill();
    void beginToMove();
    void rest();
    void placeFill();
    engine::Routine HapticTrigger();
    engine::Vec2 at(float share) const;

    float TargetFillPercentCurrent = 0;
    float barWidth = 0, barHeight = 0;
    std::vector<bool> isCollected, isActivated;
    float fillDelay = 0;
    bool isEqualLastFrame = true; // the fill rested
};
