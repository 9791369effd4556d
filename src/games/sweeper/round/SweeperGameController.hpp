// The course of a round: a fair board is searched for, its largest opening is shown, and with the player's first move
// the clock starts. It runs on behind menu, help and other programs. The round ends with the clock, with the third
// mine, with the last safe tile, or when the player has had enough.
#pragma once
#include "core/signals/GlobalContext.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/ui/Pointer.hpp"
#include "frame/round/RoundController.hpp"
#include "games/sweeper/board/SweeperBoardSearch.hpp"
#include "games/sweeper/round/SweeperGameSession.hpp"

class SweeperAudioModel;
class SweeperGameGrid;
class SweeperGridGenerationView;
class SweeperTimerView;

class SweeperGameController : public RoundController, public engine::PressHandler {
public:
    template <class T> using Ref = engine::Ref<T>;

    // What the scene wires.
    Ref<SweeperTimerView> sweeperTimerView; // the same as timerView
    Ref<SweeperGameGrid> gameGrid;
    Ref<SweeperGridGenerationView> loadingView;
    Ref<SweeperAudioModel> audioModel;
    Ref<engine::Transform> header; // clock, score and menu button: they lie over the menu while it is open
    Ref<engine::Transform> clock;  // a part of it: it also lies over the help pages
    Ref<engine::Transform> backgroundCanvas, overlayCanvas; // the header's place in play, and the one over covers
    Ref<engine::Animator> endGameCharacterAnimator;         // optional: its "TimeFlowing" follows the clock
    engine::Vec2 secondPointer{0};                          // where the right mouse button rests, like a thumb

    // What a title tunes.
    SweeperBoardDifficulty difficulty = SweeperBoardDifficulty::Easy; // where no match says another one
    float introLoadingTime = 3;                                       // seconds; also how many boards may be tried
    float gameCompleteDelay = 2, gameOutOfMovesDelay = 2, gameTimeoutDelay = 2; // before the summary
    float postGameBombFxDelay = 0.333f, postGameBombAudioDelay = 0.03f, postGameBombStepDelay = 0.1f;

    int BombsRemaining() const { return bombsRemaining; } // those without a flag; below 0 if there are too many flags
    void SetBombsRemaining(int count);                    // and tells the HUD

    // The menu is the question before the end, too.
    void requestPauseGame() override; // opens it, or closes it
    void requestEndGame() override { GlobalContext::Invoke<RequestEndGameSignal>(); }
    void requestUnpauseGame() override { GlobalContext::Invoke<ResumeGameSignal>(); }
    void cancelEndGame() override { requestUnpauseGame(); }
    void unpauseGame();
    void ConfirmEndGameFromDialog();
    void viewHelp(bool forced = false) override;

    // The clock runs on, and charges the time away.
    void appPaused() override { TimedGameController::appPaused(); }
    void appResumed() override { TimedGameController::appResumed(); }
    void inputPause(bool allowResume) override;                   // and lets go of whatever is held
    void timerStart() override;                                   // not before the first move
    void pointerDown(const engine::PointerEvent& event) override; // beside the board
    void pointerUp(const engine::PointerEvent& event) override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void late() override;
    void destroyed() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    const char* highScoreKey() const override { return "HIGHSCORE_sweeper"; }
    const char* todayKey() const override { return "Sweeper_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_SWEEPER"; }
    void newRound() override;
    bool mayMove() const override { return isGameStarted && RoundController::mayMove(); }
    bool isMoveUnderWay() const override { return flood.isRunning(); }
    bool isSettled() const override { return !lastShow.isRunning(); }
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    RoundAudioModel* sounds() const override;
    void musicPaused() override {} // nothing stands still behind the menu
    void musicResumed() override {}

private:
    // ---- a new round
    engine::Routine BeginGame();
    void ResetGame();
    void getGameParameters();
    engine::Routine GenerateBoardSeed();
    engine::Routine startMusic();
    void openFirstTile();
    void startPlay();
    void registerFirstInput(); // the clock starts

    // ---- play
    void OnTileRevealedSignal(const Ref<SweeperTile>& tile, EnumRevealedBy revealedBy);
    void OnBombRevealedSignal(const Ref<SweeperTile>& bombTile);
    void OnFlagPlacedSignal(const Ref<SweeperTile>& flagTile);
    void OnFlagDismissedSignal(const Ref<SweeperTile>& flagTile);
    bool isBlindGuess(GridPosition cell);
    bool TryToFloodFill(const SweeperTile& tile);
    engine::Routine DelayReveal(float seconds, Ref<SweeperTile> tile);
    engine::Routine DelayFloodScore(engine::Vec3 position, engine::RoutineHandle lastTile,
                                    engine::RoutineHandle earlier, std::vector<GridPosition> floodedCellList);
    void scoreOneTile(engine::Vec3 position);
    engine::Routine DelayHaptic(float delay);
    void CheckForSolvedBoard(engine::Vec3 lastTile);

    void showAbove(const Ref<engine::Transform>& part, const Ref<engine::Transform>& own,
                   const engine::Transform* cover);

    // ---- the end
    engine::Routine showEnd(Reason reason);
    engine::Routine AnimatePostGameBombFx();
    void revealBoard(); // and pays for the mines that were found

    ListenTo<TileRevealedSignal, &SweeperGameController::OnTileRevealedSignal> tileRevealed{this};
    ListenTo<BombRevealedSignal, &SweeperGameController::OnBombRevealedSignal> bombRevealed{this};
    ListenTo<FlagPlacedSignal, &SweeperGameController::OnFlagPlacedSignal> flagPlaced{this};
    ListenTo<FlagDismissedSignal, &SweeperGameController::OnFlagDismissedSignal> flagDismissed{this};
    ListenTo<RequestEndGameSignal, &SweeperGameController::requestPauseGame> requestEnd{this};
    ListenTo<ResumeGameSignal, &SweeperGameController::unpauseGame> resumeGame{this};
    ListenTo<EndGameSignal, &SweeperGameController::ConfirmEndGameFromDialog> endGame{this};

    std::shared_ptr<SweeperGameSession> game;
    SweeperBoardGoal goal;
    SweeperSolverFast solverFast; // looks at the board anew whenever it is asked
    int foundBoardRank = -1;      // which may be another one
    int strikeCount = 0, bombsRemaining = 0;
    std::vector<Ref<SweeperTile>> revealedBombList; // in the order of the hits
    int revealedThisFrame = 0;
    bool isGameStarted = false;  // the first area has opened
    engine::RoutineHandle flood; // of all areas that still open
    engine::RoutineHandle lastShow;
};
