// Light and stars over the track.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Math.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Image;
}

// Pictures that grow and fade together as soon as they are switched on. What stays keeps its last size.
class FxView : public engine::Component {
public:
    struct Part {
        engine::Ref<engine::Image> image;
        std::vector<float> widths; // passed through in equal times
        bool stays = false;
    };
    std::vector<Part> parts;
    float time = 0.4f;

protected:
    void enabled() override { start(play()); }

private:
    engine::Routine play();
};

class MarbleFx : public engine::Component {
public:
    using Template = engine::Ref<engine::SceneObject>;
    engine::Ref<engine::Transform> animationParent; // of all effects
    Template pathBonusFxTemplate, gapShotFxTemplate;
    Template meetFxTemplate; // where equal ends meet
    Template glowFxTemplate; // behind a marble that vanishes; takes its colour

    static MarbleFx* instance() { return latest->get(); }

    void spawnPathBonus(engine::Vec3 pos) { spawn(pathBonusFxTemplate, pos); } // stays until it is cleared
    void spawnGapShotFx(engine::Vec3 pos) { spawn(gapShotFxTemplate, pos); }
    void spawnMeeting(engine::Vec3 pos) { spawn(meetFxTemplate, pos); }
    void spawnGlow(engine::Vec3 pos, engine::Color color);
    void clear() { templatePool.deactivateAll(); }

protected:
    void created() override;

private:
    static inline engine::Static<engine::Ref<MarbleFx>> latest;
    engine::SceneObject* spawn(const Template& effect, engine::Vec3 pos);
    TemplatePool templatePool;
};
