// What comes between the player and a round: pause and end dialog, help pages, what a title adds, other programs.
// RoundController derives from it, and GameFrame::wire() connects it with the scene.
//
// Clock and input start again in one place only, resumePlay(): it knows whether anything still lies over the board.
// While the clock may stand and does, so does the whole round, and goes on from the same moment: scaled time is the
// round's own. What lies above it goes on (engine/scene/Standstill.hpp).
#pragma once
#include "frame/help/InstructionsView.hpp"
#include "frame/round/TimedGameController.hpp"
#include <functional>
#include <vector>

class AlertDialog;
class PauseAlertDialog;
class ScoreSummaryView;

class PausableGameController : public TimedGameController, public IInstructionViewDelegate {
public:
    engine::Ref<PauseAlertDialog> pauseGameDialog, endGameDialog;
    engine::Ref<InstructionsView> helpView; // optional
    // Optional, too: a menu that leads to the help pages and to a score guide.
    engine::Ref<AlertDialog> helpTopicDialog;
    engine::Ref<InstructionsView> scoreGuideView;
    float timeScalePaused = 0; // of the round, while the clock stands: it may go on slowly

    // The scene's controls. Requests are heard whenever a round is on and nothing covers it.
    virtual void requestPauseGame();
    virtual void requestUnpauseGame();
    virtual void requestEndGame();
    virtual void cancelEndGame();
    virtual void confirmEndGame(int reasonCode) = 0; // see GameSession::reasonOf
    virtual void viewHelp(bool forced = false);
    // No for a moment after something else gave way to what shows now: one question to another, the help pages to the
    // board. People tap twice, and the second tap was meant for the button that lay there before.
    bool wasScreenRead() const;
    void viewHelpHome();
    void hideHelpHome();
    void leaveHelpHome();  // for the back key: to the pause dialog, if the menu was opened there
    void viewScoreGuide(); // above the menu, to which it leads back

    // Whatever else can lie over the board: a help menu, a score guide, cards before the round. Clock and input stay
    // off while it is open, and the back key closes it. `close` is called for that key. `stopsTime`: not for what
    // belongs to the round itself. Add the uppermost first, as on the home screens.
    void addCover(std::function<bool()> isOpen, std::function<void()> close, bool stopsTime = true);
    void addCover(InstructionsView& pages);

    void instructionsDone() override { resumePlay(); }
    void appPaused() override;  // brings up the pause dialog, unless the player has opened something himself
    void appResumed() override; // its button starts clock and input again

protected:
    virtual bool isInPlay() const = 0;            // from the start of the round to the last moment of play
    virtual bool mayMove() const { return true; } // no while the board is dealt, or while a sound panel is open
    virtual bool mayInterrupt() const { return isInPlay() && !isCovered(); }
    // While a move that was made may still decide the round: behind the question before the end it would stand.
    virtual bool mustPlayOut() const { return false; }
    bool isCovered() const; // by a question, help pages, or what a title adds
    void update() override;
    void resumePlay();
    void hideQuestions();
    // A question was closed in this very frame: "End round" of the pause dialog does so first, and is no second one.
    bool followsQuestion() const;
    void stopForCover();                     // before it opens: nobody moves until it has closed
    void showPages(InstructionsView& pages); // help pages or a score guide
    // The back key: closes what covers the game, submits from the summary, else asks to end the round.
    void goBack(ScoreSummaryView& summary);

    virtual const char* helpSeenKey() const = 0; // the setting that counts how often the help pages were opened
    bool wasHelpSeen() const;                    // also if the player has read them on the home screen

    // How a title looks and sounds meanwhile.
    virtual void showPlaying(bool /*isPlaying*/) {}
    virtual void controlTapped() {}
    virtual void musicPaused() {}
    virtual void musicResumed() {}
    virtual bool asksInSilence() const { return false; } // whether to end the round; else the music plays on

    bool wasLeftInPlay = false; // the program, with nothing over the board

private:
    struct Cover {
        std::function<bool()> isOpen;
        std::function<void()> close;
        bool stopsTime;
    };
    bool standsStill() const;
    void keepTime();
    const Cover* openCover() const; // the uppermost
    bool isFadingAway() const;
    bool isHelpOpen() const { return helpView && helpView->isVisible(); }
    engine::Routine askToEnd();
    void interrupt(AlertDialog& question);
    void dismiss(AlertDialog& question);

    std::vector<Cover> covers;
    bool wasHeld = false; // at the end of the last frame
    bool isHelpFromPause = false;
    bool hasGrace = false;  // the round also stands while what covers it fades, and the board can be read
    float lastGrace = -60;  // of the clock, when it last was given
    int answeredIn = -1;    // the frame in which the last question was closed
    double replacedAt = -1; // the real time when something last gave way to what shows now
};
