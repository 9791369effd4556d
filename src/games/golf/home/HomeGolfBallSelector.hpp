// The picker on the home screen: whose ball flies there and in every round. It is the panel itself; behind it all goes
// by slowly.
#pragma once
#include "engine/scene/SceneObject.hpp"

class HomeGolfBallSelector : public engine::Component {
public:
    std::vector<engine::Ref<engine::Transform>> ballSelections; // a slot for each ball
    engine::Ref<engine::Transform> selectIcon;
    int selectedBall = 0;
    bool shown = false;

    void selectBall(int index);
    void showPanel();
    void hidePanel();
    void togglePanel() { shown ? hidePanel() : showPanel(); }

protected:
    void created() override;
    void disabled() override;

private:
    void setSelectedIcon();
};
