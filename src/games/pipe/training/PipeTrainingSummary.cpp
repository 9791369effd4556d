/*
 * Shows the result of a training level: show() opens the shared summary, chooses the buttons, sets
 * the texts and then starts the routine that reveals them in turn. The order matters, because
 * reveal() looks at which images and buttons are active and fades in just those.
 */
#include "games/pipe/training/PipeTrainingSummary.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::Graphic;
using engine::Ref;
using engine::seconds;

void PipeTrainingSummary::show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                               const std::string& goal, bool goalComplete, bool allowNext, bool isTrainingDone)
{
    using enum GameSession::EndGameReason;
    // A round that ended as Complete without its goal still opens as Manual, but setText() gets
    // the true reason.
    open(del, goalComplete ? Complete : Manual); // only the goal is worth a feast
    setupButton(allowNext, isTrainingDone);
    setText(reason, finalScore, goal, goalComplete);
    start(reveal());
}

void PipeTrainingSummary::setText(GameSession::EndGameReason reason, int finalScore, const std::string& goal,
                                  bool goalComplete)
{
    using enum GameSession::EndGameReason;
    setTitle(reason);
    // Comes after setTitle(), whose title it replaces for a completed round.
    if (reason == Complete) windowTitle->text = goalComplete ? "Goal Complete" : "Round Complete";
    finalValue->text = Formatter::commaSep(finalScore);
    goalText->text = goal;
    goalResultText->text = goalComplete ? "SUCCESS" : "NOPE";
    goalImageSuccess->setActive(goalComplete);
    goalImageFail->setActive(!goalComplete);
}

// Without allowNext the large retry button shows. With it, and levels still to come, the small
// retry stands next to "next"; once the training is done, both give way to the done button.
void PipeTrainingSummary::setupButton(bool allowNext, bool trainingDone)
{
    restartBtn->object().setActive(false);
    const bool hasNext = allowNext && !trainingDone;
    retryBtn->object().setActive(!allowNext);
    retrySmallBtn->object().setActive(hasNext);
    nextBtn->object().setActive(hasNext);
    doneBtn->object().setActive(trainingDone);
}

void PipeTrainingSummary::saveGame()
{
    // A choice that isn't accepted ends here, so the delegate isn't called for it.
    if (!acceptChoice()) return;
    hide(true);
    if (gameDelegate) gameDelegate->saveGame();
}

void PipeTrainingSummary::hideComponents()
{
    ScoreSummaryView::hideComponents();
    // Hiding is apart from being active: all parts are hidden here, whichever of them
    // setupButton() and setText() have switched on.
    for (const Label& label : {goalTitle, goalText, goalResultTitle, goalResultText}) Tools::Hide(Ref<Graphic>(label));
    for (const Object& image : {goalImageSuccess, goalImageFail}) Tools::Hide(image);
    for (const Button& button : {retryBtn, retrySmallBtn, nextBtn, doneBtn}) Tools::Hide(Object(button->object()));
}

engine::Routine PipeTrainingSummary::reveal()
{
    co_await revealPanel();
    slideInSeparator();
    // The pause grows with animSpeed: at 0.4 it lasts 0.6 seconds.
    co_await seconds(1.5f * animSpeed);
    co_await revealRow(audioModel->finalScoreRow, finalLabel, finalValue);
    co_await revealRow(audioModel->finalScoreRow, goalTitle, goalText);
    // The image's fade is started but not awaited, so it runs alongside the result row that
    // follows.
    for (const Object& image : {goalImageSuccess, goalImageFail})
        if (image->isActive()) start(Anims::fadeIn(image, animSpeed, 0.333f * animSpeed));
    co_await revealRow(audioModel->finalScoreRow, goalResultTitle, goalResultText);
    for (const Button& button : {quitBtn, retryBtn, retrySmallBtn, nextBtn, doneBtn})
        if (button->object().isActiveInScene()) start(Anims::fadeIn(Object(button->object()), animSpeed));
    startFuses(0);
}
