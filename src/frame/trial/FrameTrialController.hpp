// A round in which points are had for a tap. It does what every title's controller does around its game.
#pragma once
#include "frame/GameTimerView.hpp"
#include "frame/InstructionsView.hpp"
#include "frame/ScoreSummaryView.hpp"
#include "frame/TimedGameController.hpp"
#include "presentation/AlertDialog.hpp"

class FrameTrialSession : public GameSession {
public:
    FrameTrialSession() : GameSession("FrameTrialSession") {}
};

class FrameTrialController : public TimedGameController,
                             public IGameControllerDelegate,
                             public IInstructionViewDelegate {
public:
    engine::Ref<AlertDialog> pauseDialog, endDialog;
    engine::Ref<ScoreSummaryView> summary;
    engine::Ref<InstructionsView> help;
    engine::Color cover; // of the screen between scenes

    void addPoints(int points, engine::Vec3 from);
    void pauseGame();
    void resumeGame();
    void requestEnd();
    void confirmEnd() { endRound(GameSession::EndGameReason::Manual); }
    void showHelp() { help->showInstructions(this); }

    void timeout() override;
    void appPaused() override;
    void appResumed() override;
    void saveGame() override { submitRound(session, cover); }
    void startNewGame() override { beginRound(); }
    void exitGame() override { leaveRound(cover); }
    void instructionsDone() override {}

protected:
    void started() override;

private:
    void beginRound();
    void endRound(GameSession::EndGameReason reason);
    void showSummary(GameSession::EndGameReason reason);

    std::shared_ptr<FrameTrialSession> session;
    bool isEnding = false;
};
