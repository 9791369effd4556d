// What bursts, splashes and rises over the board.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

// A badge that springs up at a point and glides away from it.
class PipeBadge : public engine::Component {
public:
    engine::Vec2 moveBy{58, 317}; // from there, at its start and its end
    engine::Vec2 scaleBy{0.5f, 1.2f};
    float moveTime = 1, scaleTime = 1;
    bool staysUp = false; // until leave()

    void fly(engine::Vec3 from, engine::Vec3 dir);
    void leave();

private:
    engine::Vec3 keepInSight(engine::Vec3 place) const;
    engine::Routine show();
};

class PipeFX : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    using Template = engine::Ref<engine::SceneObject>;

    engine::Ref<engine::Transform> fxParent;    // of the badges
    engine::Ref<engine::Transform> burstParent; // of bursts and rings: they belong to pieces, below the tally card
    Template bombTemplate, splashTemplate;      // bursts in the colour of the water
    Template paidTemplate;                      // a ring
    Template spillTemplate, perfectTemplate, timeTemplate, bonusPipeTemplate, freezeTemplate; // badges

    void spawnBombEffect(Vec3 pos, engine::Color color) { spawnBurst(bombTemplate, pos, color); }
    void spawnPaidEffect(Vec3 pos) { spawnBurst(paidTemplate, pos, {}); }
    // Out of the open end of a pipe.
    void spawnSpillEffect(Vec3 pos, Anims::SlideDir side, float pieceSize, engine::Color color);
    void spawnPerfectEffect(Vec3 pos); // until clearPerfectEffect()
    void clearPerfectEffect();
    void spawnTimeEffect(Vec3 pos) { spawnBadge(timeTemplate, pos); }
    void spawnBonusPipeEffect(Vec3 pos) { spawnBadge(bonusPipeTemplate, pos); }
    void spawnFreezeEffect(Vec3 pos) { spawnBadge(freezeTemplate, pos); }
    void clearEffects();

protected:
    void created() override;

private:
    void spawnBurst(const Template& original, Vec3 pos, engine::Color color, float direction = 90);
    PipeBadge& spawnBadge(const Template& original, Vec3 pos, Vec3 dir = {0, 1, 0});

    TemplatePool badges, bursts;
    engine::Ref<PipeBadge> perfect;
};
