// What flies over the board: texts, pictures and banners. They are made once, taken from a pool, and put back when
// their way is over. A HUD derives from it (GameTimerView); what a title adds goes the same way, by spawnEffect().
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Camera;
class Graphic;
class Label;
struct Sprite;
} // namespace engine

class HudEffects : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    using Template = engine::Ref<engine::SceneObject>;
    using AtPosition = std::function<void(Vec3)>;

    engine::Ref<engine::Camera> cameraUI;
    engine::Ref<engine::Transform> fxParent;                        // of all effects; none = the HUD's grandparent
    Template infoTemplate, bonusAddTemplate;                        // every text template must hold a label
    std::vector<const engine::Sprite*> comboSprites, streakSprites; // pictures of the bonus effect

    float infoAnimScaleMin = 0.75f, infoAnimScaleMax = 1.5f;
    float infoAnimOffsetY = -0.333f, infoAnimOffsetYPos = 0; // a part of the parent's height, and units beside it
    float bonusAnimScaleMin = 1, bonusAnimScaleMax = 1.5f, bonusAnimOffsetY = -0.333f, bonusAnimOffsetYPos = 0;

    // `color`: -1 as the template, 0 white, 1 light red, else green.
    void spawnInfoEffect(const std::string& text, int color = 0);
    // The difference on a picture, which then hands it over.
    void spawnBonusEffect(float delta, int bonusIndex, bool combo, float extraScale, AtPosition onDone);
    void spawnSpriteEffect(engine::SceneObject& go, float extraScale, AtPosition onDone); // onDone is never called

protected:
    TemplatePool& pool();
    engine::SceneObject* spawnEffect(const Template& original); // in the middle of its parent; none for no template
    engine::SceneObject* spawnBonus(float delta, int bonusIndex, bool combo); // "+150" on one of the bonus pictures
    engine::Transform* effectParent() const;
    void placeEffect(engine::SceneObject& go) const;
    // Writes into the first label at or below the object and returns it.
    static engine::Label* setText(engine::SceneObject& go, const std::string& str);
    static Anims::Action turnOff(engine::SceneObject& go);    // for the end of its way
    float unit() const { return transform().worldScale().x; } // world units in one of the HUD's own

    // How a banner or bonus comes in from the left, rests in the middle and leaves to the right.
    struct SlideThrough {
        float wait;
        float dist; // in its own widths, at least to beyond the screen's edge
        float offsetY, offsetYPos, scaleMin, scaleMax;
        float timeIn, timeOut, delayOut;
        engine::Ref<engine::Graphic> label = {}; // fades in and out on the way
        AtPosition handOver = {};                // gets the label's place; the label then goes first
    };
    void slideThrough(engine::SceneObject& go, SlideThrough how);
    float bookInfoEffect(); // the seconds to wait until the last banner has had its time

    static constexpr float minInfoEffectTime = 1.333f; // between banners
    float lastInfoEffectTime = 0;

private:
    void leaveToTheRight(engine::SceneObject& go, const SlideThrough& how, float way, float y);

    std::optional<TemplatePool> templatePool;
};
