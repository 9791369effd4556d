// The course of a round: a fair board is searched for, its largest opening is shown, and with the player's first move
// the clock starts. It runs on behind menu, help and other programs. The round ends with the clock, with the third
// mine, with the last safe tile, or when the player has had enough.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "frame/InstructionsView.hpp"
#include "frame/TimedGameController.hpp"
#include "games/sweeper/SweeperBoardSearch.hpp"

class AudioPanel;
class CommonEndGameDialog;
class SweeperAudioModel;
class SweeperGameGrid;
class SweeperGridGenerationView;
class SweeperScoreSummaryView;
class SweeperTimerView;

class SweeperGameController : public TimedGameController,
                              public IGameControllerDelegate,
                              public IInstructionViewDelegate,
                              public engine::DownHandler,
                              public engine::UpHandler {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Reason = GameSession::EndGameReason;

    // What the scene wires.
    Ref<SweeperTimerView> sweeperTimerView; // the same as timerView
    Ref<SweeperGameGrid> gameGrid;
    Ref<SweeperGridGenerationView> loadingView;
    Ref<SweeperScoreSummaryView> scoreSummaryView;
    Ref<SweeperAudioModel> audioModel;
    Ref<AudioPanel> audioPanel;
    Ref<CommonEndGameDialog> endGameDialog; // the menu
    Ref<InstructionsView> helpView;
    Ref<engine::Transform> header;      // clock, score and menu button: while the menu is open, they lie over it
    Ref<engine::Transform> headerPlace; // and here otherwise
    engine::Vec2 secondPointer{0};      // where the right mouse button rests, like a thumb

    // What a title tunes.
    SweeperBoardDifficulty difficulty = SweeperBoardDifficulty::Easy; // where no match says another one
    float introLoadingTime = 3;                                       // seconds; also how many boards may be tried
    float gameCompleteDelay = 2, gameOutOfMovesDelay = 2, gameTimeoutDelay = 2; // before the summary
    float postGameBombFxDelay = 0.333f, postGameBombAudioDelay = 0.03f, postGameBombStepDelay = 0.1f;

    void requestPauseGame(); // opens the menu, or closes it
    void unpauseGame();
    void ConfirmEndGameFromDialog();
    void viewHelp(bool forced = false);
    void instructionsDone() override;

    // The summary's choices.
    void saveGame() override;
    void startNewGame() override { NextBoard(); }
    void exitGame() override;

    void inputPause(bool allowResume) override; // and lets go of whatever is held
    bool isDecided() const override { return isGameEnded && !gameEnded; }
    void timeout() override;
    void pointerDown(const engine::PointerEvent& event) override; // beside the board
    void pointerUp(const engine::PointerEvent& event) override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;
    void late() override { revealedThisFrame = 0; }
    void destroyed() override;

private:
    // ---- a new round
    void NextBoard();
    engine::Routine BeginGame();
    void ResetGame();
    void getGameParameters();
    engine::Routine GenerateBoardSeed();
    engine::Routine startMusic();
    void openFirstTile();
    void startPlay();
    void registerFirstInput(); // the clock starts
    void resumeInput();        // wherever it could go on
    bool isPlaying() const { return isGameStarted && !isGameEnded && !gameEnded; }

    // ---- play
    void OnTileRevealedSignal(const Ref<SweeperTile>& tile, EnumRevealedBy revealedBy);
    void OnBombRevealedSignal(const Ref<SweeperTile>& bombTile);
    void OnFlagPlacedSignal(const Ref<SweeperTile>& flagTile);
    void OnFlagDismissedSignal(const Ref<SweeperTile>& flagTile);
    void setBombsRemaining(int count);
    bool isBlindGuess(GridPosition cell) const;
    bool TryToFloodFill(const SweeperTile& tile);
    engine::Routine DelayReveal(float seconds, Ref<SweeperTile> tile);
    engine::Routine DelayFloodScore(engine::Vec3 position, engine::RoutineHandle flood, CellList floodedCells);
    void scoreOneTile(engine::Vec3 position);
    engine::Routine DelayHaptic(float delay);
    void CheckForSolvedBoard(engine::Vec3 lastTile);

    // ---- the end
    void endSoon(Reason reason);
    engine::Routine showEnd(Reason reason);
    engine::Routine AnimatePostGameBombFx();
    void confirmEndGame(Reason reason);
    void scoreEnd(Reason reason);
    void showSummary(Reason reason);

    void showMenu(bool isShown, bool animated);
    void goBack();

    ListenTo<TileRevealedSignal, &SweeperGameController::OnTileRevealedSignal> tileRevealed{this};
    ListenTo<BombRevealedSignal, &SweeperGameController::OnBombRevealedSignal> bombRevealed{this};
    ListenTo<FlagPlacedSignal, &SweeperGameController::OnFlagPlacedSignal> flagPlaced{this};
    ListenTo<FlagDismissedSignal, &SweeperGameController::OnFlagDismissedSignal> flagDismissed{this};
    ListenTo<RequestEndGameSignal, &SweeperGameController::requestPauseGame> requestEndGame{this};
    ListenTo<ResumeGameSignal, &SweeperGameController::unpauseGame> resumeGame{this};
    ListenTo<EndGameSignal, &SweeperGameController::ConfirmEndGameFromDialog> endGame{this};

    std::shared_ptr<SweeperGameSession> session;
    SweeperBoardGoal goal;
    int foundBoardRank = -1; // which may be another one
    int strikeCount = 0, bombsRemaining = 0;
    std::vector<Ref<SweeperTile>> revealedBombList; // in the order of the hits
    int revealedThisFrame = 0;
    bool isGameStarted = false; // the first area has opened
    bool isGameEnded = false;   // the last moment of play has passed
    bool gameEnded = false;     // the summary is up
    bool firstInput = true;     // the clock waits
};
