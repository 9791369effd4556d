// The title's effects: pops, drops, blasts and what power-ups do. Each switches itself off when it is over.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"

class FX : public engine::Component {
public:
    using Template = engine::Ref<engine::SceneObject>;
    static FX* instance() { return latest->get(); }

    std::vector<Template> popAnims, dropAnims; // by colour index
    std::vector<Template> powerupAnims;        // by BubbleShape::PowerupType; entries may be empty
    Template bombAnim, rainbowAnim;            // optional
    int poolSizePopAnims = 32, poolSizeDropAnims = 16, poolSizePowerupAnims = 8, poolSizeBomb = 8, poolSizeRainbow = 8;

    void warmup();
    // They return what was shown, or none where there is no such effect. An index below 0 takes any, one beyond the
    // list its last entry.
    engine::SceneObject* spawnPopAnim(int index, engine::Vec3 at) { return spawnOneOf(popAnims, index, at); }
    engine::SceneObject* spawnDropAnim(int index, engine::Vec3 at) { return spawnOneOf(dropAnims, index, at); }
    engine::SceneObject* spawnPowerupAnim(int index, engine::Vec3 at);
    engine::SceneObject* spawnBombAnim(engine::Vec3 at) { return show(bombAnim, at); }
    engine::SceneObject* spawnRainbowAnim(engine::Vec3 at) { return show(rainbowAnim, at); }

protected:
    void created() override;

private:
    static inline engine::Static<engine::Ref<FX>> latest;
    engine::SceneObject* spawnOneOf(const std::vector<Template>& list, int index, engine::Vec3 at);
    engine::SceneObject* show(const Template& effect, engine::Vec3 at);

    TemplatePool pool;
};
