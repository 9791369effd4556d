// The key above the board: which homes the cart may bring, and how far the goal is. When the lowest falls out, the row
// moves up; a slow pulse points at the end that will change next.
#pragma once
#include "games/oddwick/board/IOddwickGameDelegate.hpp"
#include "games/oddwick/board/PieceFace.hpp"

class OddwickSpawnerKey : public engine::Component {
public:
    using Object = engine::Ref<engine::SceneObject>;

    engine::Ref<engine::CanvasGroup> group;
    Object labelLower, labelUpper, labelVictory; // which end changes, and that the goal has come into the row
    Object backgroundSoloL, backgroundSoloR;     // behind the first and the last entry: the one that pulses
    Object parentGoal;
    engine::Ref<engine::Label> labelGoal;
    engine::Ref<engine::CanvasGroup> parentBottom; // what falls out of the row
    std::vector<PieceFace> entries;                // from the lowest on, each in a box at its place
    PieceFace leaving;
    std::shared_ptr<const OddwickTileSet> models;
    engine::Ref<IOddwickGameDelegate> gameDelegate; // none on a help page

    void setMaxRank(int rank);
    void setRange(int lowest, bool isLowerHint, bool animated); // entries count from 0
    void show(float delay);
    void hide();

protected:
    void update() override;

private:
    void showEntry(const PieceFace& entry, int rank) const;
    void updateTransition(float step);
    void updatePulse(float step);

    int victoryRank = 99, lastMinRank = -1;
    bool hintLower = true, hintLowerNext = true;
    float transitionTime = -1; // below 0: the row rests
    float pulseTime = 0;
};

OddwickSpawnerKey& addOddwickKey(engine::SceneObject& hud, std::shared_ptr<const OddwickTileSet> models);
