// A round of pipe laying: stage after stage, each announced by a card, until the last END is reached, water is spilled,
// or the clock has run out. The same controller plays the levels of the training.
#pragma once
#include "games/pipe/round/PipeIntroCard.hpp"
#include "games/pipe/round/PipeStageController.hpp"
#include "games/pipe/round/PipeTuningModel.hpp"
#include "games/pipe/training/PipeTrainingModel.hpp"

class PipeRoundOutro;
class PipeTrainingSummary;
class SpinPulse;
namespace engine {
class Camera;
}

class PipeGameController : public PipeStageController, public IPipeRoundIntroDelegate, public ITimerViewDelegate {
public:
    PipeGameController() { gameEndDelay = 1; }

    static inline engine::Static<Ref<PipeGameController>> instance; // the scene's

    Ref<PipeRoundOutro> roundOutroView;
    Ref<PipeRoundIntro> roundIntroView; // in a round

    bool isTrainingLevel = false; // then it has these instead:
    Ref<PipeTrainingIntro> trainingIntroView;
    Ref<PipeTrainingSummary> trainingSummaryView;
    Ref<engine::Label> trainingGoalTip; // optional

    Ref<engine::Camera> mainCam;
    Ref<engine::Image> imageBG;
    std::vector<Ref<engine::Image>> fillColorImages; // in the colour of the water
    Ref<SpinPulse> borderPulse;                      // in the last seconds

    // Seconds that the steps of a stage's end take.
    float roundOutroDelay = 1;                                      // the card springs up
    float scoreFillBonusDelay = 0.1f;                               // each piece that is left over
    float perfectBonusDelay = 1;                                    // there is none
    float roundDestroyDelay = 1;                                    // before the path is paid
    float scorePenaltyDelay = 0.1f;                                 // each piece of the path, paid or drained
    float nextLevelCollectDelay = 0.5f, nextLevelClearDelay = 0.5f; // what was counted flies to the score

    void beginRound() override; // the card is gone: the stage begins
    void warnTime(int mins, int secs) override;

    void timeout() override;
    void requestEndGame() override;
    void saveGame() override;
    void exitGame() override;

protected:
    void created() override;
    void started() override;

    const char* highScoreKey() const override { return "HIGHSCORE_pipeV2"; }
    const char* todayKey() const override { return "PIPE_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_pipe"; }
    Reason reasonFor(int reasonCode) const override // whatever is no other reason counts as complete
    {
        const Reason reason = GameSession::reasonOf(reasonCode);
        return reason == Reason::Unknown ? Reason::Complete : reason;
    }
    void newRound() override;
    void setStageColors(int stage) override;
    void stageBegins() override;
    void stageCleared(Side enterDir) override { start(advanceLevel(enterDir)); }
    void stageSpilled(PipeShape& shape, Side side) override { start(animateSpill(shape, side)); }
    void showPlaying(bool isPlaying) override;
    bool isSettled() const override { return !isStageEnding; }
    void showResult(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    void backPressed() override;
    RoundAudioModel* sounds() const override;

private:
    void prepareView();
    void getGameParameters();
    engine::Routine beginGame(float delay);
    PipeIntroCard& card() const;
    void showCard();
    void setTuningParams(int stage);
    PipeStageRules rulesOf(int stage) const;
    void startBorderPulse();
    void stopBorderPulse();

    engine::Routine advanceLevel(Side enterDir);
    engine::Routine scoreGridBonus();
    engine::Routine destroyLeftovers();
    engine::Routine payPath();
    engine::Routine animateSpill(Ref<PipeShape> shape, Side side);
    void saveTrainingStatus(Reason reason);

    PipeTuningModel tuning;
    PipeTrainingModel training;
    PipeTrainingModel::Settings trainingData; // of the level that is played
    int timeoutMax = 5, timeoutRemain = 5;    // where a match sets one, the HUD shows it
    bool isStageEnding = false;               // it pays what it has earned, or drains
    bool crossDoubleFilled = false;           // a bridge, both ways, in this round
};
