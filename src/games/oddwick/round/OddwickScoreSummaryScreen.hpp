// The end of a round: the score with what the time left has earned, and the bests, each with the one it has beaten. For
// a round that was won, the goal first flies from the lawn, and the panel unrolls below it.
#pragma once
#include "engine/scene/Transform.hpp"
#include "frame/session/BestScores.hpp"
#include "frame/summary/Summary.hpp"
#include "games/oddwick/round/OddwickGameSession.hpp"

class OddwickScoreSummaryScreen : public ScoreSummaryView {
public:
    using Xform = engine::Ref<engine::Transform>;
    using Vec3 = engine::Vec3;
    using Modes = Anims::Modes;

    // A won round: the goal flies from the board to the middle, grows, rises with its banner, and the panel unrolls.
    struct Victory {
        float scaleDelayPhase0 = 0.1f, scaleTimePhase0 = 1.3f, moveTimePhase0 = 0.1f;
        Modes scaleModePhase0 = Modes::SpringLoose, moveModePhase0 = Modes::Linear;
        float showDelay = 2, moveTime = 0.4f, moveDelay = 0.4f; // the second delay counts from the rise
        Modes moveMode = Modes::EaseInOut;
    };
    Victory v1, v2;                                        // the Great Wick's, and the sun's
    float v1PanelOpenTime = 0.5f, v1PanelOpenDelay = 0.5f; // also from the beginning
    Modes v1PanelOpenMode = Modes::EaseInOut;

    // Adds what the frame's summary lacks; to that of won rounds also the trophy, in the emblem's place.
    void finish(const SummaryParts& parts, bool isWin);
    void showResult(IGameControllerDelegate& controller, GameSession::EndGameReason reason,
                    const OddwickGameSession& game, int secondsLeft, const BestScores& best);
    void registerVictoryTile(engine::RectTransform& tile) { trophyTile = tile; } // on the board

protected:
    void hideComponents() override;

private:
    using Routine = engine::Routine;
    Routine reveal(Victory victory, int score, BestScores best);
    Routine revealTrophy(Victory victory);
    Routine unrollPanel();
    void addTrophy(const SummaryParts& parts);
    void place(float way) const; // of the risers, from the first to the last place

    // What shows in the middle first, and then goes to its place.
    struct Riser {
        Xform part;
        Vec3 first, last;
        float firstSize = 1;
    };

    engine::Ref<engine::RectTransform> trophyTile;
    engine::Ref<engine::Image> trophy; // this and the following only for rounds that were won
    std::vector<Riser> risers;         // the trophy is the first
    engine::Ref<engine::RectTransform> panelBG;
    float panelHeight = 0;
};
