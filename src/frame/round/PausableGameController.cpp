/*
 * Decides when a round stands still and when it goes on. Whatever opens goes through
 * stopForCover(), which turns input off, and whatever closes ends in resumePlay(), which does
 * nothing while something else still covers the board. keepTime() turns the present state into the
 * time scale, in each update() and also at once when a question opens. Replacing one question by
 * another relies on the order dismiss(), then interrupt(), within one frame.
 */
#include "frame/round/PausableGameController.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "frame/covers/LoadingScreenView.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include <cmath>

using engine::Store;

bool PausableGameController::isCovered() const
{
    return pauseGameDialog->shown || endGameDialog->shown || isHelpOpen() || openCover();
}

const PausableGameController::Cover* PausableGameController::openCover() const
{
    for (const Cover& cover : covers)
        if (cover.isOpen()) return &cover;
    return nullptr;
}

void PausableGameController::addCover(std::function<bool()> isOpen, std::function<void()> close, bool stopsTime)
{
    covers.push_back({std::move(isOpen), std::move(close), stopsTime});
}
void PausableGameController::addCover(InstructionsView& pages)
{
    addCover([pages = engine::Ref(pages)] { return pages->isVisible(); },
             [pages = engine::Ref(pages)] { pages->hideInstructions(); });
}

// The frame in which a question opens still counts, for the round as for its clock.
void PausableGameController::update()
{
    if (!wasHeld) TimedGameController::update();
    // Renewed as long as the pages are open, so the half second of wasScreenRead() begins when
    // they close.
    if (isHelpOpen()) replacedAt = engine::Time::real();
    keepTime();
    wasHeld = isHeld;
}

void PausableGameController::keepTime()
{
    isHeld = standsStill();
    engine::Time::setScale(isHeld ? timeScalePaused : 1);
}

bool PausableGameController::standsStill() const
{
    if (!allowTimePause || !isInPlay()) return false;
    const Cover* const cover = openCover();
    // A question that was answered, or pages on their way out, hold the clock during their fade
    // only if hasGrace was given.
    return pauseGameDialog->shown || endGameDialog->shown || (isHelpOpen() && !helpView->isOnItsWayOut()) ||
           (cover && cover->stopsTime) || (hasGrace && isFadingAway());
}

// They still take what is meant for the board.
bool PausableGameController::isFadingAway() const
{
    const auto isThere = [](const AlertDialog* question) { return question && question->isActiveAndEnabled(); };
    return isThere(pauseGameDialog.get()) || isThere(endGameDialog.get()) || isThere(helpTopicDialog.get()) ||
           isHelpOpen();
}

void PausableGameController::resumePlay()
{
    if (!isInPlay() || isCovered()) return;
    // The clock starts even if mayMove() says no; only input and the look of play wait for that.
    timerStart();
    if (!mayMove()) return;
    showPlaying(true);
    inputStart();
}

void PausableGameController::goBack(ScoreSummaryView& summary)
{
    // From the top down: one press closes one layer, and the end of the round is asked for only
    // when nothing is open.
    if (const Cover* cover = openCover()) {
        cover->close();
        resumePlay(); // unless it takes a moment to go, and tells then
    } else if (isHelpOpen())
        helpView->hideInstructions();
    else if (endGameDialog->shown)
        cancelEndGame();
    else if (pauseGameDialog->shown)
        requestUnpauseGame();
    else if (summary.isActiveAndEnabled())
        summary.saveGame();
    else
        requestEndGame();
}

void PausableGameController::interrupt(AlertDialog& question)
{
    controlTapped();
    if (&question != endGameDialog.get() || asksInSilence()) musicPaused();
    // Before show(), because stopForCover() asks isCovered(): with the question already shown, the
    // grace would not be worked out anew.
    stopForCover();
    if (followsQuestion()) replacedAt = engine::Time::real();
    question.show(hasGrace);
    keepTime();
}

bool PausableGameController::wasScreenRead() const
{
    constexpr double timeToRead = 0.5;
    return engine::Time::real() - replacedAt >= timeToRead;
}

bool PausableGameController::followsQuestion() const { return answeredIn == engine::Time::frame(); }

void PausableGameController::dismiss(AlertDialog& question)
{
    // Only a question that was really open marks the frame; otherwise followsQuestion() would take
    // the next one for its successor.
    if (question.shown) answeredIn = engine::Time::frame();
    question.hide(true);
}

void PausableGameController::hideQuestions()
{
    using Question = engine::Ref<AlertDialog>;
    for (const Question& question : {Question(endGameDialog), Question(pauseGameDialog), helpTopicDialog})
        if (question) question->hide(true);
}

void PausableGameController::requestPauseGame()
{
    if (mayInterrupt()) interrupt(*pauseGameDialog);
}

void PausableGameController::requestUnpauseGame()
{
    controlTapped();
    musicResumed();
    endGameDialog->hide(false);
    // Both dialogs have to be closed before resumePlay(), which gives up while one is shown.
    dismiss(*pauseGameDialog);
    resumePlay();
}

void PausableGameController::requestEndGame() { start(askToEnd()); }

engine::Routine PausableGameController::askToEnd()
{
    while (mayInterrupt() && mustPlayOut()) co_await engine::anyFrame();
    // Asked again, since the wait also ends when the round is over or something else has opened
    // meanwhile.
    if (mayInterrupt()) interrupt(*endGameDialog);
}

void PausableGameController::cancelEndGame()
{
    controlTapped();
    // Mirrors interrupt(), which pauses the music for this question only if asksInSilence().
    if (asksInSilence()) musicResumed();
    dismiss(*endGameDialog);
    resumePlay();
}

bool PausableGameController::wasHelpSeen() const
{
    return Store::getInt(helpSeenKey()) > 0 || InstructionsView::wasRead();
}

void PausableGameController::viewHelp(bool forced)
{
    if (!helpView || !(forced || isInputActive())) return;
    Store::setInt(helpSeenKey(), Store::getInt(helpSeenKey()) + 1);
    showPages(*helpView);
}

void PausableGameController::viewHelpHome()
{
    // An open pause dialog makes mayInterrupt() say no, so it is let through separately.
    if (!pauseGameDialog->shown && !mayInterrupt()) return;
    // Has to be read before dismiss() closes the dialog; leaveHelpHome() uses it to find the way
    // back.
    isHelpFromPause = pauseGameDialog->shown;
    dismiss(*pauseGameDialog);
    interrupt(*helpTopicDialog);
}

void PausableGameController::leaveHelpHome()
{
    if (!isHelpFromPause) return hideHelpHome();
    dismiss(*helpTopicDialog);
    interrupt(*pauseGameDialog);
}

void PausableGameController::hideHelpHome()
{
    controlTapped();
    musicResumed();
    dismiss(*helpTopicDialog);
    resumePlay();
}

void PausableGameController::viewScoreGuide()
{
    if (!scoreGuideView) return;
    if (!helpTopicDialog->shown) viewHelpHome();
    showPages(*scoreGuideView);
}

// Its fades are free, but not again and again: two taps on the back key, over and over, would stop the clock over a
// board that can be read.
void PausableGameController::stopForCover()
{
    constexpr float between = 5; // seconds of play
    if (!isCovered() && !followsQuestion()) {
        // Example: grace given at 30 s of the clock is refused at 32 s, where the round runs on
        // during the fades, and given again from 35 s. The absolute difference suits a clock that
        // runs down as well. If something covers the board already, or one question follows
        // another, the earlier decision stands.
        hasGrace = !isInPlay() || std::abs(timeNow - lastGrace) >= between;
        if (isInPlay() && hasGrace) lastGrace = timeNow;
    }
    inputPause(true);
    showPlaying(false);
}

void PausableGameController::showPages(InstructionsView& pages)
{
    stopForCover();
    LoadingScreenView::Hide(true);
    // Pages opened above the pause dialog or the help menu lead back there and not to the board.
    pages.leadsToRound = !pauseGameDialog->shown && !(helpTopicDialog && helpTopicDialog->shown);
    pages.showInstructions(this);
}

// Once a round is ending there is nothing left to pause: its clock and input must not start again behind the summary.
void PausableGameController::appPaused()
{
    if (!isInPlay() || !GameSession::appInForeground) return;
    TimedGameController::appPaused();
    // Noted before the pause dialog is shown, which would itself count as a cover.
    wasLeftInPlay = !isCovered();
    if (!wasLeftInPlay) return;
    musicPaused();
    stopForCover();
    pauseGameDialog->show(false);
    keepTime();
}

void PausableGameController::appResumed()
{
    inputResumeOnForeground = false;
    if (allowTimePause || !isInPlay()) timeResumeOnForeground = false; // else the time away is charged
    TimedGameController::appResumed();
}
