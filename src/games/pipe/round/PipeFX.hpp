// What bursts, splashes and rises over the board.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

// A badge that springs up at a point and glides away from it.
class PipeBadge : public engine::Component {
public:
    // Each from its start to its end.
    struct Flight {
        engine::Vec2 move{0}, scale{0}; // the way from the point, and the size
        float moveTime = 1, scaleTime = 1;
    };

    void fly(engine::Vec3 from, engine::Vec3 dir, const Flight& flight);

private:
    engine::Vec3 keepInSight(engine::Vec3 place, float size) const;
    engine::Routine show();
};

class PipeFX : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    using Template = engine::Ref<engine::SceneObject>;

    static inline engine::Static<engine::Ref<PipeFX>> instance; // the scene's

    engine::Ref<engine::Transform> fxParent;    // of the badges
    engine::Ref<engine::Transform> burstParent; // of bursts and rings: they belong to pieces, below the tally card
    Template bombTemplate, splashTemplate;      // bursts in the colour of the water
    int bombPoolSize = 10;
    Template paidTemplate; // a ring
    Template spillTemplate, perfectTemplate;
    Template timeTemplate, bonusPipeTemplate, freezeTemplate; // what a bridge brings
    PipeBadge::Flight spill, perfect, bonus;                  // of these badges

    void warmup();
    void spawnBombEffect(Vec3 pos, engine::Color color) { spawnBurst(bombTemplate, pos, color); }
    void spawnPaidEffect(Vec3 pos) { spawnBurst(paidTemplate, pos, {}); }
    // Out of the open end of a pipe.
    void spawnSpillEffect(Vec3 pos, Anims::SlideDir side, float pieceSize, engine::Color color);
    void spawnPerfectEffect(Vec3 pos, Vec3 dir) { spawnBadge(perfectTemplate, pos, dir, perfect); }
    void spawnBonusEffect(const Template& original, Vec3 pos, Vec3 dir) { spawnBadge(original, pos, dir, bonus); }
    void spawnTimeEffect(Vec3 pos, Vec3 dir) { spawnBonusEffect(timeTemplate, pos, dir); }
    void spawnBonusPipeEffect(Vec3 pos, Vec3 dir) { spawnBonusEffect(bonusPipeTemplate, pos, dir); }
    void spawnFreezeEffect(Vec3 pos, Vec3 dir) { spawnBonusEffect(freezeTemplate, pos, dir); }
    void clearEffects();

protected:
    void created() override;

private:
    void spawnBurst(const Template& original, Vec3 pos, engine::Color color, float direction = 90);
    void spawnBadge(const Template& original, Vec3 pos, Vec3 dir, const PipeBadge::Flight& flight);

    TemplatePool badges, bursts;
};
