// A round in which points are had for a tap. It does what every title's controller does around its game.
#pragma once
#include "frame/GameTimerView.hpp"
#include "frame/PausableGameController.hpp"
#include "frame/ScoreSummaryView.hpp"

class FrameTrialSession : public GameSession {
public:
    FrameTrialSession() : GameSession("FrameTrialSession") {}
};

class FrameTrialController : public PausableGameController, public IGameControllerDelegate {
public:
    engine::Ref<ScoreSummaryView> scoreSummaryView;
    engine::Color cover; // of the screen between scenes

    void addPoints(int points, engine::Vec3 from);
    void confirmEndGame(int reasonCode) override { endRound(GameSession::reasonOf(reasonCode)); }

    void timeout() override;
    void saveGame() override { submitRound(session, cover); }
    void startNewGame() override { beginRound(); }
    void exitGame() override { leaveRound(cover); }

protected:
    void started() override;
    bool isInPlay() const override { return !isEnding; }
    const char* helpSeenKey() const override { return "FTUE_seen_frame"; }

private:
    void beginRound();
    void endRound(GameSession::EndGameReason reason);
    void showSummary(GameSession::EndGameReason reason);

    std::shared_ptr<FrameTrialSession> session;
    bool isEnding = false;
};
