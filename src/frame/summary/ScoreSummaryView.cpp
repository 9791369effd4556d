/*
 * Runs the panel at the end of a round, from the first fade to the player's choice. show calls
 * open, which stops old routines, hides the parts, sets up buttons and title and turns the camera
 * manager on; showFull then writes the numbers and reveals window, rows, final score and bests one
 * after another. The buttons come last, and acceptChoice lets a single choice through. saveGame,
 * newGame and exitGame start the way out and then call the delegate, while releaseCameraOnDone
 * tells goAway whether to give the game's cameras back.
 */
#include "frame/summary/ScoreSummaryView.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "frame/summary/EndgameCameraMgr.hpp"
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/screens/ButtonFuse.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::Color;
using engine::Graphic;
using engine::Ref;
using engine::seconds;
using Modes = Anims::Modes;

namespace {

void write(const Ref<engine::Label>& label, int value)
{
    if (label) label->text = Formatter::commaSep(value);
}

void tint(const Ref<engine::Label>& label, Color color)
{
    if (label) label->color = color;
}

Ref<engine::SceneObject> objectOf(const Ref<engine::Button>& button) { return button ? &button->object() : nullptr; }

} // namespace

// One row with a best score. revealResult fills it in by position, so the order of the fields
// matters. `best` may already include this round, as BestScores::record returns it, while `before`
// is the value to compare it with.
struct ScoreSummaryView::Best {
    Label label, value, badge, old;
    Object badgeParent;
    int score, best, before;
    bool isForced = false;

    // With a best of 500, a score of 500 reaches it and 499 does not. A score of 0 reaches nothing
    // unless forced.
    bool isReached() const { return isForced || (score > 0 && score >= best); }
    // A score that only equals the best counts, too, unless the old one is shown.
    bool isNew() const { return old ? before < best : isReached(); }
};

// open has to come first: it stops all routines, and would end a reveal that had already been
// started.
void ScoreSummaryView::show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                            int scoreFromStage, int stage, int highScore, int topScoreToday)
{
    open(del, reason);
    start(showFull(finalScore, scoreFromStage, stage, highScore, topScoreToday));
}

// Brings the view back to its hidden starting state, whatever the last round left behind, and
// allows a choice again.
void ScoreSummaryView::open(IGameControllerDelegate* del, GameSession::EndGameReason reason)
{
    gameDelegate = del;
    inputDelayUntil = engine::Time::scene() + inputDelayMax;
    stopRoutines(); // one still on its way out would switch itself off
    // Before the camera: a blur left over from the last round would count as finished and keep an empty picture.
    hideComponents();
    setupButton();
    setTitle(reason);
    isWon = reason == GameSession::EndGameReason::Complete;
    if (cameraMgr) cameraMgr->turnOn();
    releaseCameraOnDone = bool(cameraMgr);
}

// Without animation the view goes at once. Otherwise the shrinking takes a tenth longer than the
// background's fade, so that goAway at its end doesn't cut the fade short.
void ScoreSummaryView::hide(bool animated)
{
    stopFuses();
    if (!animated) return goAway();
    start(Anims::fadeOut(background, animSpeed));
    // The callback checks a Ref, since the view may be gone before the shrinking ends.
    start(Anims::scale(popupWindow->transform(), 1, 0.3f, 1.1f * animSpeed, 0, Modes::EaseIn, [self = Ref(this)] {
        if (self) self->goAway();
    }));
}

void ScoreSummaryView::goAway()
{
    // The cameras come back only here, at the end of the way out, so the still picture stays
    // behind the panel while it shrinks.
    if (releaseCameraOnDone && cameraMgr) cameraMgr->release();
    Extensions::Deactivate(&object());
}

// Choices

bool ScoreSummaryView::acceptChoice()
{
    // An inactive or fully transparent button doesn't count as seen, which refuses a choice until
    // the buttons begin to fade in. One without a CanvasGroup counts as soon as it is active.
    const auto isSeen = [](const Button& button) {
        if (!button || !button->object().isActiveInScene()) return false;
        const auto* group = button->object().get<engine::CanvasGroup>();
        return !group || group->alpha > 0;
    };
    // A view with none of the three buttons takes its choice in another way, so there is nothing
    // that must be seen first.
    const bool hasOwnWay = !submitBtn && !quitBtn && !restartBtn;
    const bool areSeen = hasOwnWay || isSeen(submitBtn) || isSeen(quitBtn) || isSeen(restartBtn);
    // The exchange stands last on purpose: a press that comes too early leaves the choice open,
    // while the first accepted one closes it, so a double press acts once. setupButton opens it
    // again.
    return areSeen && engine::Time::scene() >= inputDelayUntil && std::exchange(isChoiceOpen, false);
}

void ScoreSummaryView::saveGame()
{
    if (!acceptChoice()) return;
    // The still picture stays after the panel has gone, as goAway then leaves the cameras alone.
    // hide reads nothing of this at once, but the flag must be set before its animation ends.
    releaseCameraOnDone = false;
    hide(true);
    if (gameDelegate) gameDelegate->saveGame();
}

void ScoreSummaryView::newGame()
{
    if (!acceptChoice()) return;
    // The next round needs live cameras, so goAway gives them back. That happens when the
    // shrinking ends, whereas startNewGame is called right away.
    releaseCameraOnDone = true;
    hide(true);
    if (gameDelegate) gameDelegate->startNewGame();
}

void ScoreSummaryView::exitGame()
{
    if (!acceptChoice()) return;
    // As with saving, the still picture is kept. Without a delegate the view itself leads to the
    // home scene.
    releaseCameraOnDone = false;
    hide(true);
    if (gameDelegate)
        gameDelegate->exitGame();
    else
        TransitionView::LoadScene(true, AppModel::HomeScene());
}

// In a match only the submit button is active, otherwise restart and quit. acceptChoice and
// revealResult both go by what is set here.
void ScoreSummaryView::setupButton()
{
    isChoiceOpen = true;
    const bool isMatch = MultiplayerModel::IsMatchInProgress();
    if (submitBtn) submitBtn->object().setActive(isMatch);
    if (restartBtn) restartBtn->object().setActive(!isMatch);
    if (quitBtn) quitBtn->object().setActive(!isMatch);
}

void ScoreSummaryView::startFuses(float delay) { ButtonFuse::startAll(object(), delay); }
void ScoreSummaryView::stopFuses() { ButtonFuse::stopAll(object()); }

// Texts and colours

void ScoreSummaryView::setTitle(GameSession::EndGameReason reason)
{
    using enum GameSession::EndGameReason;
    // Manual and Unknown have no headline of their own and share the last one.
    windowTitle->text = reason == Timeout    ? "Time's Up"
                        : reason == NoMoves  ? "Out of Moves"
                        : reason == Complete ? "Game Complete"
                                             : "Game Over";
}

void ScoreSummaryView::setColors(Color colorText, Color)
{
    // The labels' alpha is replaced together with the colour; labels that a title doesn't have are
    // passed over.
    for (const Label& label : {windowTitle, scoreValue, scoreLabel, timeValue, timeLabel, timeSubtext, cardsValue,
                               cardsLabel, finalValue, finalLabel})
        tint(label, colorText);
}

void ScoreSummaryView::updateScore(int newScore, int newHighScore)
{
    write(finalValue, newScore);
    if (!highScoreValue) return;
    write(highScoreValue, newHighScore);
    // An equal score takes the new colour: 500 against 500 is new, 499 is old. Each label keeps
    // its alpha, so one that is still hidden stays hidden.
    const Color color = newScore < newHighScore ? colorHighScoreOld : colorHighScoreNew;
    for (const Label& label : {highScoreLabel, highScoreValue, highScoreNew})
        if (label) label->color = color.withAlpha(label->color.a);
}

void ScoreSummaryView::hideComponents()
{
    if (blurScript) blurScript->setEnabled(false);
    Tools::setAlpha(background, 0);
    Tools::setAlpha(popupWindow, 0);
    popupWindow->transform().setLocalScale(1); // the last one has shrunk on its way out
    Tools::setAlpha(scoreWindow, 0);
    // What the reveal fades in must start transparent. A label missing from this list would appear
    // together with the window and not in its turn.
    for (const Label& label : {scoreLabel, scoreValue, timeLabel, timeValue, timeSubtext, finalLabel, finalValue,
                               finalSubtext, dayScoreNew, dayScoreLabel, dayScoreValue, dayScoreValueOld, highScoreNew,
                               highScoreLabel, highScoreValue, highScoreValueOld})
        Tools::setAlpha(label, 0);
    for (const Row& row : moreRows)
        for (const Label& label : {row.label, row.value}) Tools::setAlpha(label, 0);
    Tools::setAlpha(finalSeparator, 0);
    Extensions::Deactivate(dayScoreNewParent);
    Extensions::Deactivate(highScoreNewParent);
    Extensions::Deactivate(confetti);
    for (const Button& button : {submitBtn, restartBtn, quitBtn}) Tools::setAlpha(objectOf(button), 0);
}

// The reveal

void ScoreSummaryView::writeValues(int finalScore, int scoreFromStage, int stage, int highScore, int topScoreToday)
{
    write(dayScoreValue, topScoreToday);
    write(highScoreValue, highScore);
    write(finalValue, finalScore);
    write(timeValue, scoreFromStage);
    // The first row shows what remains without the stages: a final 1200 with 300 from stages gives
    // 900.
    write(scoreValue, finalScore - scoreFromStage);
    // With no stage cleared the subtext keeps the text it had.
    if (timeSubtext && stage > 0) timeSubtext->text = Formatter::commaSep(stage) + " cleared";
}

engine::Routine ScoreSummaryView::showFull(int finalScore, int scoreFromStage, int stage, int highScore,
                                           int topScoreToday)
{
    // The numbers are written while the labels are still transparent. Each later step is awaited,
    // so the parts appear in order.
    writeValues(finalScore, scoreFromStage, stage, highScore, topScoreToday);
    co_await revealPanel();
    co_await revealRows();
    co_await seconds(animSpeed);
    co_await revealResult(finalScore, highScore, topScoreToday);
}

engine::Routine ScoreSummaryView::revealRows()
{
    // The separator normally follows the last row. Without rows it is started here, and the pause
    // keeps the final score from coming at the same moment.
    if (!showStages) {
        slideInSeparator();
        co_await seconds(rowTime({}));
        co_return;
    }
    if (scoreValue) co_await revealRow(audioModel->baseScoreRow, scoreLabel, scoreValue);
    if (!timeValue) co_return;
    fadeIn(timeSubtext);
    // The last argument makes the row bring in the separator after its fade. That falls to this
    // row if there are no more; with two more, to the one at i = 1.
    co_await revealRow(audioModel->timeRow, timeLabel, timeValue, moreRows.empty());
    for (std::size_t i = 0; i < moreRows.size(); i++)
        co_await revealRow(audioModel->bonusRow, moreRows[i].label, moreRows[i].value, i + 1 == moreRows.size());
}

engine::Routine ScoreSummaryView::revealPanel()
{
    // Not awaited, so the window opens while the background fades in. The blur is switched on only
    // when that fade is done.
    start(Anims::fadeIn(background, animSpeed, 0, Modes::EaseInOut, [blur = blurScript] {
        if (blur) blur->setEnabled(true);
    }));
    co_await revealWindow();
    if (isWon) Extensions::Activate(confetti);
}

engine::Routine ScoreSummaryView::revealWindow()
{
    start(Anims::fadeIn(popupWindow, animSpeed));
    start(Anims::scale(popupWindow->transform(), 0.3f, 1, springSpeed, 0, Modes::SpringTight));
    // The two animations run side by side; half of animSpeed is added as a pause before the first
    // row.
    co_await seconds(0.5f * animSpeed + springSpeed);
}

// Sound and labels are taken by value, because a coroutine can outlive the arguments it was called
// with. The value begins to fade in a third of animSpeed after its label.
engine::Routine ScoreSummaryView::revealRow(Sound sound, Label label, Label value, bool isLast)
{
    audioModel->Play(sound);
    fadeIn(label);
    start(Anims::fadeIn(value, animSpeed, 0.333f * animSpeed, Modes::EaseInOut, [self = Ref(this), isLast] {
        if (self && isLast) self->slideInSeparator();
    }));
    co_await seconds(rowTime(label));
}

engine::Routine ScoreSummaryView::revealResult(int finalScore, int highScore, int topScoreToday)
{
    if (showFinalSubtext)
        fadeIn(finalSubtext, 0.666f * animSpeed);
    else
        tint(finalSubtext, Colors::white(0));
    co_await revealRow(audioModel->finalScoreRow, finalLabel, finalValue);

    // Without its old label a Best judges by the score alone, and revealBest takes the plain way
    // instead of replacing a number.
    const auto old = [this](const Label& label) { return showsOldBests ? label : Label(); };
    constexpr int anyLower = -69;
    // When a best is forced, `before` becomes anyLower. It is below any best from 0 up, so isNew
    // holds with an old label as well.
    const Best today{dayScoreLabel,     dayScoreValue, dayScoreNew,   old(dayScoreValueOld),
                     dayScoreNewParent, finalScore,    topScoreToday, forceHighToday ? anyLower : topScoreTodayOld,
                     forceHighToday};
    const Best allTime{highScoreLabel,     highScoreValue, highScoreNew, old(highScoreValueOld),
                       highScoreNewParent, finalScore,     highScore,    forceHighAllTime ? anyLower : highScoreOld,
                       forceHighAllTime};
    if (dayScoreLabel) co_await revealBest(today);
    // A first best has nothing to beat: 500 over an old 0 brings no confetti here, over an old 400
    // it does. A completed game has had its confetti with the window.
    if (highScoreOld > 0 && finalScore > highScoreOld) Extensions::Activate(confetti);
    co_await revealBest(allTime);

    // Buttons that setupButton has switched off are left out. The fade of the others is what makes
    // acceptChoice see them.
    for (const Button& button : {submitBtn, restartBtn, quitBtn})
        if (button && button->object().isActiveInScene()) start(Anims::fadeIn(objectOf(button), animSpeed));
    startFuses(0);
}

// The colour comes first: a fade keeps the one it finds.
engine::Routine ScoreSummaryView::revealBest(const Best& row)
{
    // No coroutine itself, this only picks one: colours, scale and celebration are done during the
    // call. So a reference is enough here, while replaceBest, which goes on later, takes a copy.
    for (const Label& label : {row.label, row.value, row.badge})
        tint(label, (row.isReached() ? colorHighScoreNew : colorHighScoreOld).withAlpha(0));
    row.value->transform().setLocalScale(1); // the last summary may have been left while it fell
    if (row.old && row.isNew()) return replaceBest(row);
    if (row.isNew()) celebrate(row);
    // celebrate has already played the sound of a new best, so the row gets an empty one and not
    // that of an old best.
    return revealRow(row.isNew() ? Sound() : audioModel->highScoreRowOld, row.label, row.value);
}

// Shows the old number in the row first and then brings in the new best with a change of scale.
engine::Routine ScoreSummaryView::replaceBest(Best row)
{
    write(row.old, row.before);
    tint(row.old, colorHighScoreOld.withAlpha(0));
    // Started but not awaited, so that the waits below decide when the new value comes. If the old
    // number is kept, only the short delay lies between them.
    start(revealRow(audioModel->highScoreRowOld, row.label, row.old));
    if (!keepsOldBests) co_await seconds(rowTime(row.label)); // it is read before it goes
    co_await seconds(newLabelFadeOutDelay);
    if (!keepsOldBests) start(Anims::fadeOut(row.old, newLabelFadeOutTime));
    start(Anims::fadeIn(row.value, newLabelFadeInTime));
    start(Anims::scale(row.value->transform(), newLabelScale.x, newLabelScale.y, newLabelScaleTime, 0,
                       newLabelScaleMode));
    celebrate(row);
    co_await seconds(rowTime(row.label));
}

// Shared by both ways to a new best, with and without an old number. The badge follows the sound
// after two thirds of animSpeed.
void ScoreSummaryView::celebrate(const Best& row)
{
    audioModel->Play(audioModel->highScoreRowNew);
    fadeIn(row.badge, 0.666f * animSpeed);
    Extensions::Activate(row.badgeParent);
}

// Called by revealRows or at the end of a row's fade, where nothing can be awaited, so it only
// starts the slide.
void ScoreSummaryView::slideInSeparator()
{
    audioModel->Play(audioModel->separatorRow);
    start(Anims::slideIn(finalSeparator, Anims::SlideDir::Left, animSpeed, 0, Modes::EaseOut));
}

void ScoreSummaryView::fadeIn(const Label& label, float delay)
{
    // Titles may lack some labels; those are skipped, and the reveal goes on.
    if (label) start(Anims::fadeIn(label, animSpeed, delay));
}

void ScoreSummaryView::describe(engine::Description& values) const
{
    values("title", windowTitle ? windowTitle->text : "");
    values("isChoiceOpen", isChoiceOpen);
}
