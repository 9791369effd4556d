// The card of a subgoal before the round: comes from the middle to its place, and later flies into its counter.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Camera;
class Image;
class Label;
} // namespace engine
class MatchGoalView;

class MatchSubgoalCardView : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    enum class AnimStyle : int { Spin, Scale };
    struct Motion {
        float time = 1;
        Anims::Modes mode = Anims::Modes::None;
        engine::Curve curve = {};
    };
    struct Way {
        float slotDelay = 0.5f; // between one card and the next
        float fadeTime = 0.2f, fadeDelay = 0;
        Motion move = {}, spin = {}, scale = {};
    };

    engine::Ref<engine::Camera> mCam;
    Anims::Item parentBack, parentFront;
    engine::Ref<engine::Image> image;
    engine::Ref<engine::Label> labelTitle, labelBody, labelCount, labelType;
    // There and away, by style.
    float baseShowDelay = 0.333f;
    Way spinIn, spinOut{.slotDelay = 0.25f, .fadeDelay = 1}, scaleIn, scaleOut{.slotDelay = 0.25f, .fadeDelay = 1};
    Vec3 spinStart{0, 180, 0}, exitSpin{0, 180, 0}; // in degrees
    // Wide where there is more room than that; else narrow, and smaller if it must be.
    float widthLG = 300, widthSM = 200;
    engine::Vec2 scaleRange{0, 1};

    void setAnimStyle(AnimStyle style) { animStyle = style; }
    void fitToSize(float availableWidth);
    void setup(MatchShapeModel::Sprite sprite, const std::string& title, const std::string& body, int count,
               const std::string& typeName);
    void show(int slot);
    void hide(const MatchGoalView& goals, int slot);
    void setVisibleSide(); // the one that the camera sees

private:
    engine::Routine enter(Way way, float delay);
    engine::Routine leave(Way way, float delay, Vec3 end);
    bool isSpinning() const { return animStyle == AnimStyle::Spin; }

    AnimStyle animStyle = AnimStyle::Spin;
    float targetScale = 1;
};
