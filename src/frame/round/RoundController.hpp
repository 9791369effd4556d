// The course of a round, the same for every title: it begins, its clock may wait for the first move, it ends once, a
// banner shows, then the summary; the score is kept, told and reported; the player plays again or leaves.
//
// A title's controller derives from it and says what differs. It calls beginRound() when the player may see the clock,
// firstMove() if the clock waits for one, endSoon() when its rules end the round, and resumePlay() wherever input or
// clock could go on.
#pragma once
#include "engine/base/Math.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "frame/round/PausableGameController.hpp"
#include "frame/session/BestScores.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "presentation/screens/AudioPanel.hpp"
#include "services/Ads.hpp"
#include "services/Analytics.hpp"

class RoundAudioModel;

// What the banner says of a round that was lost or won. Each title has its own words.
struct EndWords {
    std::string noMoves = "Out of Moves", complete = "Game Complete";
};

class RoundController : public PausableGameController,
                        public IGameControllerDelegate,
                        public IAdDisplayDelegate,
                        public IAudioPanelDelegate {
public:
    using Reason = GameSession::EndGameReason;

    engine::Ref<ScoreSummaryView> scoreSummaryView;
    engine::Ref<AudioPanel> audioPanel; // optional: while it is open nobody moves, but the clock runs on
    engine::Color cover;                // of the screen on the way out
    float gameEndDelay = 2;             // seconds between the end of play and the summary, for the banner
    EndWords endWords;

    void appResumed() override;
    void timeout() override;
    void confirmEndGame(int reasonCode) override; // the summary comes at once, or when the round has settled
    virtual int scoreIfEnded() const { return session()->roundedScore(); } // by the player, now
    bool mayStillScore() const { return !isSettled(); }                    // then, too, by what is under way

    // The summary's choices.
    void saveGame() override;
    void startNewGame() override;
    void exitGame() override;

    void instructionsDone() override { gameBegun ? resumePlay() : beginFirstRound(); }
    void adShown() override;
    void adHidden() override { playAgain(); }
    void adFailed() override { playAgain(); }
    void audioPanelShown() override { inputPause(false); }
    void audioPanelHidden() override { resumePlay(); }

    void describe(engine::Description& values) const override;

protected:
    // ---- what a title says

    virtual std::shared_ptr<GameSession> session() const = 0;
    virtual const char* highScoreKey() const = 0;         // the settings that keep its best scores
    virtual const char* todayKey() const { return ""; }   // of the day's best; none: GameFrameRows::hasToday = false
    virtual void newRound() = 0;                          // another one: clears the board and begins
    virtual void beginFirstRound() { resumePlay(); }      // the help has closed: begin, if the round waits for that
    virtual bool clockWaits() const { return false; }     // for the first move, however long that takes
    virtual bool goesOnByItself() const { return false; } // when the player comes back to the program
    // No while something still moves that can score or end the round: its end waits for it.
    virtual bool isSettled() const { return true; }
    // The player has made his move, and until he may make the next one it can end the round.
    virtual bool isMoveUnderWay() const { return false; }
    virtual Reason reasonFor(int reasonCode) const { return GameSession::reasonOf(reasonCode); }
    virtual Reason reportedAs(Reason reason) const { return reason; } // some titles call every end complete
    // Played at taps and the end, and it stops the music in a pause. None: silence, and the scene's music plays on.
    virtual RoundAudioModel* sounds() const { return nullptr; }
    virtual void playEnds(Reason reason);   // the last moment of play: its banner
    virtual void roundEnds(Reason reason);  // the summary comes: its sound
    virtual void showResult(Reason reason); // keeps the score, shows and tells it
    virtual void showSummary(Reason reason, int score, const BestScores& best);
    virtual Analytics::Properties gameDoneProperties(int score) const { return {{"score", score}}; }
    virtual void musicStopped(bool animated);
    void controlTapped() override;
    void musicPaused() override;
    void musicResumed() override;
    virtual void backPressed();

    // ---- the course

    void resetRound(); // full clock, no points
    void beginRound(); // the same, and play is on
    void firstMove() { hasMoved = true; }
    // Nobody moves from now on. The summary comes after the delay, when all has settled.
    void endSoon(Reason reason, float delay);
    void endSoon(Reason reason) { endSoon(reason, gameEndDelay); }
    void endGame(Reason reason); // the summary at once

    void created() override;
    void update() override;
    bool isInPlay() const override { return gameBegun && !isEnding; }
    bool mayMove() const override { return !audioPanel || !audioPanel->isOpen(); }
    bool mayInterrupt() const override { return PausableGameController::mayInterrupt() && RoundController::mayMove(); }
    bool isDecided() const override;

    bool gameBegun = false; // there has been a round in this scene
    bool isEnding = false;  // from the last moment of play on, the summary included
    bool gameEnded = false; // the summary is up
    bool hasMoved = false;

private:
    void stopPlay();
    engine::Routine endWhenSettled(float delay);
    void playAgain();

    engine::RoutineHandle ending;
    Reason endReason = Reason::Unknown; // while `isEnding`
};
