// A dialog that explains each subgoal in a line. No round opens it yet.
#pragma once
#include "games/match3/goals/MatchGoalInstance.hpp"
#include <map>

namespace engine {
class Image;
class Label;
} // namespace engine
class AlertDialog;
class MatchGoalView;

class MatchSubgoalTipView : public engine::Component {
public:
    using Sprite = MatchShapeModel::Sprite;

    engine::Ref<engine::Image> goalIcon;
    engine::Ref<engine::Label> labelGoal, labelDesc;

    void show(Sprite icon, const std::string& title, const std::string& text);
    // The same with words that follow from the subgoal.
    void show(const MatchGoalInstance& goal, int which, const MatchShapeModel* tile,
              MatchShapeModel::PowerupType powerup, Sprite icon);
    void hide() { object().setActive(false); }
};

class MatchGoalTipView : public engine::Component {
public:
    struct Tip {
        std::string title, message;
    };

    engine::Ref<AlertDialog> dialog;
    std::vector<engine::Ref<MatchSubgoalTipView>> subTips;
    std::vector<engine::Ref<engine::SceneObject>> subShades; // one for each of them
    std::map<MatchShapeModel::Kind, Tip> tips;
    std::map<MatchShapeModel::PowerupType, Tip> powerupTips;
    Tip breakOverlayTip;

    void show(const MatchGoalInstance& goal, const MatchGoalView& panel);
    void hide();
    void showSubView(int which, const MatchGoalInstance& goal, MatchSubgoalTipView::Sprite icon);

private:
    Tip tipFor(const MatchGoalInstance::Subgoal& subgoal) const;
};
