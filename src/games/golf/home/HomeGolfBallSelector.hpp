// The picker on the home screen: whose ball flies there and in every round. It is the panel itself; behind it all goes
// by slowly.
#pragma once
#include "engine/scene/SceneObject.hpp"

class GolfHomeShooter;

class HomeGolfBallSelector : public engine::Component {
public:
    engine::Ref<GolfHomeShooter> shooter;
    std::vector<engine::Ref<engine::Transform>> ballSelections; // a slot for each ball
    int ballIndexMax = 6;
    float panelTimeScale = 0.25f;
    int selectedBall = 0;
    bool shown = false;
    bool startedAwake = false; // built active, so that the shooter hears of the stored ball; hides itself at once
    engine::Ref<engine::Transform> selectIcon;

    void updateFromModel();
    void setSelectedIcon();
    void selectBall(int index);
    void showPanel(bool animated = true);
    void hidePanel(bool animated = true);
    void togglePanel(bool animated = true);

protected:
    void created() override;
    void started() override { updateFromModel(); }
    void disabled() override;
};
