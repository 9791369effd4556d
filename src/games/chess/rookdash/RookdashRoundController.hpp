// The course of a duel around its turns: what interrupts it, how it ends, its summary and what comes after. The common
// signals drive it, and the dialogs that listen to them.
//
// Clock and input start in one place only, resumePlay(): it knows whether anything still lies over the board.
#pragma once
#include "core/signals/SignalContextCommon.hpp"
#include "frame/BestScores.hpp"
#include "frame/CommonGameDialogs.hpp"
#include "frame/InstructionsView.hpp"
#include "frame/TimedGameController.hpp"
#include "games/chess/ChessAudioModel.hpp"
#include "games/chess/ChessScoreSummaryView.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "presentation/sound/AudioPanel.hpp"

namespace Rookdash {

class RookdashRoundController : public TimedGameController,
                                public IGameControllerDelegate,
                                public IInstructionViewDelegate {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Reason = GameSession::EndGameReason;

    Ref<RookdashScoreSummaryView> scoreSummaryView;
    Ref<ChessAudioModel> audioModel;
    Ref<CommonPauseGameDialog> pauseGameDialog;
    Ref<CommonEndGameDialog> endGameDialog;
    Ref<InstructionsView> helpView;
    Ref<AudioPanel> audioPanel;
    float gameEndDelay = 2; // seconds between the clock running out and the summary

    void timeout() override;
    void confirmEndGame(Reason reason); // the summary, once a match

    // The summary's choices.
    void saveGame() override;
    void startNewGame() override { NextBoard(); }
    void exitGame() override;

    virtual void NextBoard() = 0;
    void requestPauseGame(); // the pause button
    void requestUnpauseGame();
    void appPaused() override;
    void appResumed() override;
    void instructionsDone() override { resumePlay(); }

    void OnRequestEndGameSignal();
    void OnResumeGameSignal();
    void OnEndGameSignal() { confirmEndGame(Reason::Manual); }

    void describe(engine::Description& values) const override;

protected:
    static constexpr const char* helpSeenKey = "FTUE_seen_rookdash";

    void created() override;
    void started() override;
    void update() override;
    void destroyed() override;

    void openMatch();  // full clock, no points; play waits
    void beginMatch(); // play is on
    bool isInPlay() const { return hasBegun && !isEnding; }
    void resumePlay();
    void showHelpOnce(); // at the first visit
    void DelayedEndGame(Reason reason, float minDelay);
    virtual void playEnds() {}                                              // nothing scores from now on
    virtual Analytics::Properties gameDoneProperties() const { return {}; } // beside score, reason and match

    std::shared_ptr<RookdashGameSession> session;

private:
    void interrupt(); // by something that asks the player
    void stopPlay();
    void goBack();
    bool isAsking() const { return pauseGameDialog->IsVisible() || endGameDialog->IsVisible(); }

    ListenTo<RequestEndGameSignal, &RookdashRoundController::OnRequestEndGameSignal> requestEndGame{this};
    ListenTo<ResumeGameSignal, &RookdashRoundController::OnResumeGameSignal> resumeGame{this};
    ListenTo<EndGameSignal, &RookdashRoundController::OnEndGameSignal> endGame{this};

    bool hasBegun = false;  // the match
    bool isEnding = false;  // from the last moment of play on
    bool gameEnded = false; // the summary is up
};

} // namespace Rookdash
