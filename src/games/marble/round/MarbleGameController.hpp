// A round of Marble: what happens when marbles land, vanish and meet, and how it ends.
#pragma once
#include "engine/base/Log.hpp"
#include "engine/ui/Pointer.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "frame/round/RoundController.hpp"
#include "games/marble/board/IMarbleGameDelegate.hpp"
#include "games/marble/round/MarbleGameSession.hpp"

class Cannon;
class JoinBursts;
class MarbleAudioModel;
class MarbleTimerView;

// Stands on the play area, whose units all places and speeds of this title count in.
class MarbleGameController : public RoundController,
                             public IMarbleGameDelegate,
                             public ITimerViewDelegate,
                             public engine::ClickHandler {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<Cannon> cannon;
    std::vector<engine::Ref<MovePath>> movePaths;
    engine::Ref<MarbleAudioModel> audioModel;
    engine::Ref<JoinBursts> bursts;
    engine::Ref<engine::SceneObject> confetti; // for a cleared board

    bool AddElementToPath(MarbleBlock& block, float pathPosition, MarbleElement& marble) override;
    void OnMarbleInserted(MarbleBlock& block, MarbleElement& marble) override;
    void OnMarbleMissed() override;
    void OnMagnetizeBlocks(MarbleBlock& rear, MarbleBlock& front) override;
    void OnBlocksMerged(MarbleBlock& result, const MarbleBlock& merged) override;
    void OnElementReachedEndOfPath(PathElement& element) override;
    const ColorSets& GetColorSetInfo() override;
    const std::vector<engine::Ref<MovePath>>& tracks() const override { return movePaths; }

    void pointerClicked(const engine::PointerEvent& event) override;
    void warnTime(int mins, int secs) override { engine::Log::debug("WarnTime: {} mins, {} secs", mins, secs); }
    void timerStart() override;
    void timerPause() override;
    void conditionalTimerPause() override;
    void ClearFirstSet(); // adds to the rearmost run of the first track, for whoever tries things out

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    void beginFirstRound() override { newRound(); }
    void newRound() override;
    bool mayMove() const override { return !isRushing && RoundController::mayMove(); }
    bool isSettled() const override { return !isPayingPath && setsVanishing == 0; } // the last set clears the board
    bool isMoveUnderWay() const override;
    Reason reportedAs(Reason) const override { return Reason::Complete; }
    void playEnds(Reason reason) override;
    void roundEnds(Reason) override {} // its end has been heard
    void showSummary(Reason reason, int score, const BestScores& best) override;
    void controlTapped() override;
    const char* highScoreKey() const override { return "HIGHSCORE_marble"; }
    const char* todayKey() const override { return "Marble_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_marble"; }

private:
    static constexpr int MINIMUM_SET_SIZE = 3;
    static constexpr float pathBonusSegmentSize = 60;
    using Set = std::vector<engine::Ref<PathElement>>;

    engine::Routine BeginGame(float delay);
    engine::Routine CheckForChainStreak();
    void breakChain();
    bool TryToRemoveSet(MarbleBlock& block, const PathElement& marble);
    engine::Routine RemoveSet(Set set);
    void scoreSet(const Set& set);
    void splitAfter(MarbleBlock& block, const Set& set);
    void checkForClearedBoard(MovePath& path, float frontDistance);
    engine::Routine ShowPathBonus(engine::Ref<MovePath> path, int count);
    void payGapShot(const MarbleElement& marble);
    void setPace(float speed);
    void runTracks(bool on);
    Vec3 worldOf(const PathElement& element) const;
    Vec3 aboveCannon(float way) const;

    std::shared_ptr<MarbleGameSession> game;
    engine::Ref<MarbleTimerView> marbleTimerView;
    ColorSets colorSetInfo;
    bool isRushing = false;    // the first marbles run in: no clock, no shots
    bool isPayingPath = false; // that a cleared board has left free
    int setsVanishing = 0;
};
