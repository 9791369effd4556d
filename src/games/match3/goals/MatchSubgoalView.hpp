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

    // Two joined specials and their result; or a tile and, third, what it opens into. Most counters have the first
    // only.
    engine::Ref<engine::Image> icon1, icon2, icon3;
    engine::Ref<engine::Label> countLabel, descLabel, titleLabel; // the last two are optional
    Anims::Item doneParent;
    // The swelling, and the time between two bursts.
    float bumpAnimTimeMax = 1, bumpFXTimeMin = 0.5f;
    Anims::Modes bumpAnimMode = Anims::Modes::CustomCurve;
    engine::Curve bumpAnimCurve;
    // Seconds that each step of the number takes, and all of them together at most.
    float defaultLabelChangeThreshold = 0.2f, maxUpdateLabelSeconds = 0.5f;

    void show(Sprite sprite, Sprite swapSprite, int count);
    void showCombo(Sprite first, Sprite second, Sprite result, int count);
    void hide() { object().setActive(false); }
    void showDescription(const std::string& title, const std::string& text);
    void updateSprite(Sprite sprite, Sprite swapSprite);
    void updateCount(int count, bool animated);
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
    void begin(int count);
    void write(int count);
    engine::Routine bump();

    bool isDone = false;
    float bumpAnimTime = -1, bumpFXTime = -1;
    engine::RoutineHandle bumpAnimCO;
    int targetCount = 0, labelCount = 0; // the one wanted and the one shown
    float deltaTime = 0, changeThreshold = 0.2f;
};
