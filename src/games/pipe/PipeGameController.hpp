// A round of pipe laying: stage after stage, until the water has reached the last END, has been spilled, or the clock
// has run out. The same controller plays the levels of the training.
//
// After the clock the water runs on, fast, and between two stages everything stands still: `flowActive` says whether
// there is water on its way.
#pragma once
#include "frame/RoundController.hpp"
#include "games/pipe/PipeFillImage.hpp"
#include "games/pipe/PipeGameSession.hpp"
#include "games/pipe/PipeIntroCard.hpp"
#include "games/pipe/PipeSolver.hpp"
#include "games/pipe/PipeTrainingModel.hpp"
#include "games/pipe/PipeTuningModel.hpp"

class PipeFX;
class PipeFastButton;
class PipeRoundOutro;
class PipeShapeSpawnerView;
class PipeTrainingSummary;
class SpinPulse;
namespace engine {
class Camera;
}

class PipeGameController : public RoundController,
                           public IPipeDragGameDelegate,
                           public IPipeRoundIntroDelegate,
                           public ITimerViewDelegate {
public:
    using Side = Anims::SlideDir;
    template <class T> using Ref = engine::Ref<T>;

    Ref<PipeGameGrid> gameGrid;
    Ref<PipeShapeSpawnerView> spawner;
    Ref<PipeFillImage> fillController;
    Ref<PipeFX> effects;
    Ref<PipeFastButton> fastButton;
    Ref<PipeAudioModel> audioModel;
    Ref<engine::Transform> inPlayPanel; // holds the piece in the hand
    Ref<PipeRoundOutro> roundOutroView;
    Ref<PipeRoundIntro> roundIntroView;       // in a round
    Ref<PipeTrainingIntro> trainingIntroView; // in the training
    Ref<PipeTrainingSummary> trainingSummaryView;
    Ref<engine::Label> trainingGoalTip;

    Ref<engine::Camera> mainCam;
    Ref<engine::Image> imageBG;
    std::vector<Ref<engine::Image>> fillColorImages; // in the colour of the water
    Ref<SpinPulse> borderPulse;                      // in the last seconds

    bool isTrainingLevel = false;
    bool allowReplace = false;    // a dropped piece may take the place of a dry one, which is lost
    bool allowBoardPickup = true; // dry pieces may be moved and swapped

    void requestFastForward();

    bool pickupShape(PipeShape& shape) override;
    void dragShape(PipeShape& shape) override;
    void dropShape(PipeShape& shape) override;
    Exit exitShape(PipeShape& shape, GridPosition cell, Side exitDir) override;
    void beginRound() override; // the card is gone: the stage begins
    void warnTime(int mins, int secs) override;

    void timeout() override;
    void timerStart() override;
    void confirmEndGame(int reasonCode) override;
    void saveGame() override;
    void exitGame() override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;

    std::shared_ptr<GameSession> session() const override { return game; }
    const char* highScoreKey() const override { return "HIGHSCORE_pipeV2"; }
    const char* todayKey() const override { return "PIPE_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_pipe"; }
    void newRound() override;
    bool clockWaits() const override { return true; }
    bool isInPlay() const override { return isStageOn && !isEnding; }
    bool mayMove() const override { return flowActive && timeNow > 0 && RoundController::mayMove(); }
    void showPlaying(bool isPlaying) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    void backPressed() override;
    void controlTapped() override;
    void musicPaused() override;
    void musicResumed() override;
    void musicStopped(bool animated) override;

private:
    // A stage begins.
    void setTuningParams();
    void setStageColors();
    void prepareFlow();
    engine::Routine beginGame(float delay);
    void showCard();
    engine::Routine beginStage();
    PipeStagePlan planStage() const;
    PipeShape& land(const PipeStagePlan::End& end);
    void landStart(const PipeStagePlan::End& start);
    void landEnd(const PipeStagePlan::End& end);
    void addSpecialPieces(const PipeStagePlan& plan);
    void deal();

    // It is played.
    void dropHeldShape();
    void updateSolver();
    void showPathClosed();
    void showPathOpen();
    void setSpeedFast(bool isFast);
    void enterShape(PipeShape& shape);
    Exit waitForPlayer();
    void showScore(engine::Vec3 from);

    // It ends.
    engine::Routine advanceLevel(Side enterDir);
    engine::Routine scoreGridBonus();
    engine::Routine destroyLeftovers();
    engine::Routine payPath();
    engine::Routine animateSpill(Ref<PipeShape> shape, Side side);
    void endAfter(float delay, int reasonCode);
    void saveTrainingStatus(Reason reason);

    bool isAway() const;        // the sequences hold meanwhile
    bool isInterrupted() const; // so does the water

    std::shared_ptr<PipeGameSession> game;
    PipeSolver solver;
    PipeTuningModel tuning;
    PipeTrainingModel training;
    PipeColorModel::ColorBlock colors;

    PipeFlowHead flowHead; // the last piece that water has entered
    GridPosition startPos;
    std::optional<PipeStagePlan::End> end; // of this stage, then of the last one
    Ref<PipeShape> endShape, heldShape;
    bool spillSafe = false; // the water waits at an open end
    bool isStageOn = false; // from the card's end to the tally's end
    bool flowActive = false;
    bool pathClosed = false;
    bool isWaiting = false; // the water, for the player
    bool crossDoubleFilled = false;
};
