// The cannon: a press and a drag aim it, letting go fires the loaded bubble. Dots show the way to the first wall and a
// stretch beyond it.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Particles.hpp"
#include "games/bubble/board/BubbleShape.hpp"
#include "presentation/motion/Anims.hpp"
#include <optional>

class BubbleAudioModel;

// What a wall of the field does to bubbles and to the aim.
class BubbleBoundary : public engine::Component {
public:
    enum class Type : int { Bouncy, Spawn, Kill };
    Type type = Type::Bouncy;
};

// Moves its camera back until the whole field fits the screen.
class BubbleCamera : public engine::Component {
public:
    static BubbleCamera* Instance() { return latest->get(); }
    float widthOffset = 50, heightOffset = 50; // of the field's own size

    void showGrid(engine::Vec2 gridSize, const engine::Transform& topObj, const engine::Transform& bottomObj);
    float getDepthToFrameWidth(float width) const;
    float getDepthToFrameHeight(float height) const;

protected:
    void created() override;

private:
    static inline engine::Static<engine::Ref<BubbleCamera>> latest;
    engine::Ref<engine::Camera> mCam;
};

class BubbleCannon : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;

    std::vector<const engine::Sprite*> reticleSprites; // by colour index; the rainbow's last
    engine::Ref<IBubbleGameDelegate> gameDelegate;
    engine::Ref<BubbleAudioModel> audioModel; // the title's; the cannon itself is silent
    engine::Ref<engine::Camera> eye;          // sees the field
    engine::Ref<engine::SpriteRenderer> aimCursor;
    engine::Ref<engine::Transform> pointer;          // turns with the aim
    engine::Ref<engine::Image> BackgroundImage;      // the cannon's picture; springs back at a shot
    engine::Ref<engine::Particles> wallHitParticles; // where the aim meets a wall; optional
    engine::Ref<engine::SceneObject> dotTemplate;
    engine::Gradient aimDotsGradient;           // its colours follow the loaded bubble
    engine::Ref<engine::LineRenderer> aimLine1; // has the aim's points, but dots are drawn in its place

    float aimTimeMin = 0.1f;                            // before the cursor shows
    float aimFadeLineMin = 0.1f, aimFadeLineMax = 0.4f; // the dots come in after the first, in the second
    Anims::Modes aimCursorFadeMode = Anims::Modes::EaseOut;
    float aimAngLimit = 85; // degrees from straight up
    Color colorCursorGood = Colors::grayDark(), colorCursorBad = Colors::redLt();
    float aimDirFingerSize = 60; // the cursor stands so far beyond the finger
    float aimLineDistMin = 80, aimLineDistMax = 500, aimLineBounceDistance = 100, aimLineCheck = 2000;
    float aimLineDepth = 5;   // of the way behind the field; the dots lie in it
    bool aimDisabled = false; // until every finger is lifted

    void loadBubble(BubbleShape& shape);
    void clearShapes();
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override { updateInput(); }

private:
    static constexpr std::size_t dotCount = 20;

    void updateInput();
    void setAim(bool enabled);
    void release();
    void settle();
    void computeAimPos(Vec2 inputPos);
    void updateAimCursor();
    void projectAimLines();
    Vec3 aimDirection() const;
    bool isTooFlat(Vec3 direction) const;
    float probeRadius() const;
    struct AimPath {
        std::array<Vec3, 3> corners;
        float spacing; // of the dots
        bool isBounced;
    };
    std::optional<AimPath> aimPath(Vec3 direction) const;
    void showBounce(std::optional<Vec3> at);
    void placeDots(AimPath path);
    void makeDots();
    engine::Routine recoil();

    engine::Ref<BubbleShape> nextShape; // the loaded bubble
    bool aiming = false, wasHeld = false;
    int pointerHeld = 0; // the one that aims
    float aimTime = 0;   // when the aim began
    Vec3 aimPos{0};
    std::vector<engine::Ref<engine::SpriteRenderer>> dots;
    std::size_t activeDots = 1;
    Vec3 restPlace{0}; // of the cannon's picture
};
