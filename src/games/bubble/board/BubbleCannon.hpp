// The cannon: a press and a drag aim it, letting go fires the loaded bubble. Dots show the way to the first wall and a
// stretch beyond it.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Particles.hpp"
#include "games/bubble/board/BubbleShape.hpp"
#include "presentation/motion/Anims.hpp"
#include <optional>

class BubbleCannon : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;

    std::vector<const engine::Sprite*> reticleSprites; // by colour index; the rainbow's last
    engine::Ref<IBubbleGameDelegate> gameDelegate;
    engine::Ref<engine::Camera> eye; // sees the field
    engine::Ref<engine::SpriteRenderer> aimCursor;
    engine::Ref<engine::Transform> pointer;          // turns with the aim
    engine::Ref<engine::Transform> BackgroundImage;  // the cannon's picture; springs back at a shot
    engine::Ref<engine::Particles> wallHitParticles; // where the aim meets a wall
    engine::Ref<engine::SceneObject> dotTemplate;
    engine::Gradient aimDotsGradient; // its colours follow the loaded bubble
    bool aimDisabled = false;         // until every finger is lifted

    void loadBubble(BubbleShape& shape);
    void clearShapes();
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override { updateInput(); }

private:
    void updateInput();
    void setAim(bool enabled);
    void release();
    void settle();
    void computeAimPos(Vec2 inputPos);
    void fadeAimIn();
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
    void placeDots(const AimPath& path);
    engine::Routine recoil();

    engine::Ref<BubbleShape> nextShape; // the loaded bubble
    bool aiming = false, wasHeld = false;
    float aimTime = 0; // when the aim began
    Vec3 aimPos{0};
    std::size_t aimPoints = 0;
    std::vector<engine::Ref<engine::SpriteRenderer>> dots;
    Vec3 restPlace{0}; // of the cannon's picture
};
