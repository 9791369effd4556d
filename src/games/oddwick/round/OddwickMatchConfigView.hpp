// The panel that tells the mode at the start of a round, in the key's place: its name and time, the goal, and how much
// help and trouble come.
#pragma once
#include "games/oddwick/board/PieceFace.hpp"
#include "presentation/motion/Anims.hpp"
#include <optional>

class OddwickMatchConfigView : public engine::Component {
public:
    engine::Ref<engine::Transform> moveParent; // what slides away
    engine::Ref<engine::Label> labelMode, labelTime;
    PieceFace goal;
    std::vector<engine::Ref<engine::Image>> starImages, bombImages, mobImages;
    std::vector<engine::Ref<engine::SceneObject>> parents; // parts that fade in one after the other
    engine::Color colorMobOn{0.54509807f, 0.77254903f, 0.23921569f}, colorMobOff{0.6f, 0.6f, 0.6f};
    float parentShowDelay = 0.5f, parentShowTime = 0.5f; // of the first part, and more for each further one
    float showDelay = 5;                                 // then it hides, also without a move
    float moveDist = 200, moveTime = 0.5f;
    Anims::Modes moveMode = Anims::Modes::EaseIn;

    void setup(const std::string& modeName, float timeMax, const OddwickTileModel& victory, int rankMax, int stars,
               int bombs, int mobs);
    void show();
    void hide(bool animated); // once, until it is set up again; then the key shows

private:
    bool wasHidden = false;
    std::optional<engine::Vec3> startPos; // of what slides away
};

OddwickMatchConfigView& addModePanel(engine::SceneObject& hud, const Look& look);
