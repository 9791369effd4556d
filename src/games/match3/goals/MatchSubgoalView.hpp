// The counter of one subgoal in the goal panel: its icon swells when a tile arrives, its number goes down one by one,
// and at last a tick takes its place.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Image;
class Label;
} // namespace engine

class MatchSubgoalView : public engine::Component {
public:
    using Sprite = MatchShapeModel::Sprite;

    engine::Ref<engine::Image> icon1, icon2, icon3; // two joined specials and their result; or a tile and what it opens
                                                    // into
    engine::Ref<engine::Label> countLabel;
    Anims::Item doneParent;

    void show(Sprite first, Sprite second, Sprite third, int count);
    void hide() { object().setActive(false); }
    void updateCount(int count) { targetCount = count; }
    void setDone(bool isNowDone);
    void animateBump();
    bool tryToShowBumpFX(); // not too often
    Sprite getSprite() const;
    engine::Vec3 getGoalPosition() const;

    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    engine::Image& mainIcon() const;
    void write(int count);
    engine::Routine bump();

    bool isDone = false;
    float bumpAnimTime = -1, bumpFXTime = -1;
    engine::RoutineHandle bumping;
    int targetCount = 0, labelCount = 0; // the one wanted and the one shown
    float deltaTime = 0, changeThreshold = 0.2f;
};
