// The card that springs out of END when a stage is cleared, and counts what the path earns.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <vector>

namespace engine {
class Image;
class Label;
class SceneObject;
} // namespace engine

class PipeRoundOutro : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec3 = engine::Vec3;

    std::vector<Ref<engine::Image>> backgroundImages; // in the colour of the stage
    Ref<engine::SceneObject> window;
    // By stage, the last one for all later ones: a word of praise, and the count that takes its place, whose first text
    // is the number.
    std::vector<Ref<engine::SceneObject>> titleParents, pipeBonusParents;
    Ref<engine::Label> scoreValue;
    Ref<engine::SceneObject> feast;       // for a perfect stage
    Ref<engine::Label> perfectBonusLabel; // optional: a word for it
    engine::Vec2 endScale{1}, endMove{0}; // at its start and its end; the way in the direction of the pop
    float endScaleTime = 1, endMoveTime = 0.6f;
    float springSpeed = 0.8f;   // until the count takes the word's place
    float animSpeed = 0.2f;     // of the card, as it goes
    float pipeScaleTime = 0.6f; // of the count
    Anims::Modes pipeScaleMode = Anims::Modes::Spring;

    void show(Vec3 startPos, int round, Vec3 dir, float size); // 1: as drawn
    void addMiss(float scoreDelta);                            // a piece that was left over
    void addHit(float scoreDelta);                             // a piece of the path
    void celebrate();                                          // perfect
    void hideScore();                                          // it flies to the HUD
    void hide(bool animated);
    void setColor(engine::Color color);
    Vec3 getBonusPosition() const { return lastBonusPos; } // where the card comes to rest
    Vec3 getScorePosition() const;

private:
    void setupLabels(int round);
    void setScoreText();
    engine::Routine pop(Vec3 from, Vec3 to, float size);

    Ref<engine::SceneObject> activeTitle, activeBonus;
    Ref<engine::Label> hitValue;
    Vec3 lastBonusPos{0};
    float score = 0;
    int hits = 0;
};
