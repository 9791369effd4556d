// The key above the board: which homes the cart may bring, and how far the goal is. When the lowest falls out, the row
// moves up; a slow pulse points at the end that will change next.
#pragma once
#include "games/oddwick/board/IOddwickGameDelegate.hpp"
#include "games/oddwick/board/PieceFace.hpp"
#include "presentation/motion/Anims.hpp"

class OddwickSpawnerKey : public engine::Component {
public:
    using Object = engine::Ref<engine::SceneObject>;

    engine::Ref<engine::CanvasGroup> group;
    Object labelLower, labelUpper, labelVictory; // which end changes, and that the goal comes next
    Object backgroundSoloL, backgroundSoloR;     // behind the first and the last entry: the one that pulses
    Object backgroundPanelL, backgroundPanelR;   // optional: behind the others
    // The goal: its rank in a box of its own, or, where there is a picture for it, as the home of that rank.
    Object parentGoal;
    engine::Ref<engine::Label> labelGoal;
    bool useHeaderGoal = true;
    PieceFace headerGoal;
    engine::Ref<engine::CanvasGroup> parentTop;    // optional: the row, if it shall fade in as it moves up
    engine::Ref<engine::CanvasGroup> parentBottom; // what falls out of it
    std::vector<PieceFace> entries;                // from the lowest on, each in a box at its place
    PieceFace leaving;
    std::vector<const OddwickTileModel*> models; // of the homes, by rank
    const OddwickTileModel* victoryModel = nullptr;
    engine::Vec3 victoryScale{1}; // of its picture
    engine::Ref<IOddwickGameDelegate> gameDelegate;

    float baseWidth = 57; // of an entry
    float transitionTimeMax = 0.5f, transitionFadeTime = 0.3f;
    Anims::Modes transitionMoveMode = Anims::Modes::None, transitionFadeMode = Anims::Modes::None;
    engine::Curve transitionMoveCurve, transitionFadeCurve;         // for modes of their own
    float transitionScaleOut = 0.5f, transitionScaleOutTime = 0.5f; // of the lowest
    float transitionScaleIn = 0.5f, transitionScaleInTime = 0.5f;   // of the highest
    Anims::Modes transitionScaleOutMode = Anims::Modes::Spring, transitionScaleInMode = Anims::Modes::Spring;
    float hintCycleTime = 3; // one way of the pulse
    engine::Vec2 hintDistRange{0.5f, 1};
    Anims::Modes hintAnimMode = Anims::Modes::EaseIn;

    void setMaxRank(int rank);
    void setRange(int lowest, bool isLowerHint, bool animated); // entries count from 0
    void beginTransition();                                     // the row moves up
    void show(bool animated, float delay = 0);
    void hide();

protected:
    void update() override;

private:
    void showEntry(const PieceFace& entry, int index) const;
    void updateTransition(float step);
    void updatePulse(float step);

    int victoryRank = 99, lastMinRank = -1;
    bool hintLower = true, hintLowerNext = true;
    bool transitionActive = false;
    float transitionTime = 0, pulseTime = 0;
};

OddwickSpawnerKey& addOddwickKey(engine::SceneObject& hud, const OddwickTileSet& models);
