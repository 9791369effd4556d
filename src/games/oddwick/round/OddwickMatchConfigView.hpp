// The panel that tells the mode before the first move: its name and time, the goal, and how much help and trouble come.
#pragma once
#include "games/oddwick/board/PieceFace.hpp"
#include "games/oddwick/round/OddwickGameSession.hpp"

class OddwickMatchConfigView : public engine::Component {
public:
    engine::Ref<engine::Transform> moveParent; // what slides away
    engine::Ref<engine::Label> labelMode, labelTime;
    PieceFace goal;
    std::vector<engine::Ref<engine::Image>> starImages, bombImages, mobImages;
    std::vector<engine::Ref<engine::SceneObject>> parents; // parts that fade in one after the other
    static constexpr float fadeTime = 0.25f;               // then its place is free

    void show(const OddwickRules& rules, const OddwickTileModel& victory);
    void hide(); // once, until it is shown again

private:
    bool wasHidden = false;
};

OddwickMatchConfigView& addModePanel(engine::SceneObject& hud, const Look& look);
