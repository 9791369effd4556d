// The clock and the input gate of a round, and the common ways out of it. Every title's controller derives from it.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "frame/session/GameSession.hpp"
#include "services/Analytics.hpp"

class GameTimerView;

// How the score summary hands over the player's choice.
class IGameControllerDelegate {
public:
    virtual ~IGameControllerDelegate() = default;
    virtual void saveGame() = 0;     // submit the result
    virtual void startNewGame() = 0; // another practice round
    virtual void exitGame() = 0;     // leave for the home screen
};

class TimedGameController : public engine::Component {
public:
    TimedGameController();

    float timeBufferMax = 2; // grace at the start of a round, in which the clock stands
    float timeBuffer = 2;
    float timeMax = 300;
    float timeNow = 0;
    bool allowTimePause = true; // off: the clock runs on through dialogs, and time away is charged on return
    engine::Ref<GameTimerView> timerView;

    // The program leaves and regains the foreground. A title with a pause dialog calls these and then shows it; it
    // clears the two ...OnForeground flags before appResumed(), so that only the dialog's button starts clock and input
    // again.
    virtual void appPaused();
    virtual void appResumed();

    virtual bool isInputActive() const; // no while what is held is taken from the player: it goes home
    virtual bool allowInputResume() const { return inputAllowResume; }
    virtual void inputDelay(float time); // blocks input for that long
    virtual void inputPause(bool allowResume);
    virtual void inputStart();
    virtual void conditionalTimerPause(); // for dialogs: does nothing while the clock may not be paused
    virtual void timerPause() { timeFlowing = false; }
    virtual void timerStart() { timeFlowing = true; }
    virtual void setRoundTime(float newTimeMax); // a day at most; shows at the next timerReset()
    virtual void timerReset();                   // full clock and buffer; neither starts nor stops it
    virtual void timeout() {}                    // the round ends here
    // No while a move or turn must finish first: the clock then stands at 0 and asks again each frame.
    virtual bool canTimeout() const { return true; }
    // One frame of the clock. Titles with an update() of their own call it from there.
    virtual void updateTimer();

    float getTimeNow() const { return timeNow; }

    // The program is closed. A round that nobody can play on any more comes to its end first, unseen, and a match is
    // reported with the score that its summary has or would have shown. Any other counts as left.
    static void programEnds();

    int rank() const override { return 100; }
    void describe(engine::Description& values) const override;

protected:
    virtual bool isDecided() const { return false; } // nobody can move any more, and the summary is still to come
    bool isClockRunning() const { return timeFlowing && !isHeld; }

    void update() override;
    void appPaused(bool paused) final { paused ? appPaused() : appResumed(); }

    // The common end of a round. The score goes out once, however often it is called before the scene changes.
    void submitRound(std::shared_ptr<GameSession> session, engine::Color cover);
    void leaveRound(engine::Color cover);
    // The "game Done" event; reason and entry fee follow what is given.
    static void trackGameDone(Analytics::Properties props, GameSession::EndGameReason reason);

    float inputDelayTime = 0; // scene time before which input stays blocked
    bool inputAllowResume = false;
    bool inputActive = false;
    bool timeFlowing = false;
    bool isHeld = false; // by a dialog or pages, until they have gone
    bool inputResumeOnForeground = false;
    bool timeResumeOnForeground = false;
    double lastPauseTime = 0;

private:
    static inline engine::Static<bool> isRoundOver{false};
    void chargeTimeAway();
    bool isLeaving = false;
};
