/*
 * Shows the list of training levels, opens them one after another and leads to the chosen level, a
 * tournament or home. prepareView draws the rows from the stored progress, at the start and again
 * after a reset. In a row setup has to come before setReady, which reads the isDone that setup
 * stores.
 */
#include "games/pipe/training/PipeTrainingController.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/training/PipeTrainingModel.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/screens/AlertDialog.hpp"

using engine::Store;

void PipeTrainingStatusRow::setup(bool done)
{
    isDone = done;
    showDone(done);
}

void PipeTrainingStatusRow::setup(const std::string& title, const std::string& subtitle, bool done)
{
    if (titleLabel) titleLabel->text = title;
    if (subtitleLabel) subtitleLabel->text = subtitle;
    showDone(done);
}

void PipeTrainingStatusRow::showDone(bool done)
{
    imageDone->setActive(done);
    imageNotDone->setActive(!done);
}

void PipeTrainingStatusRow::setReady(bool ready, bool animated)
{
    isReady = ready;
    // The button follows ready alone, so a finished level can be played again although its row
    // shows the parentNotReady part.
    primaryButton->isInteractable = ready;
    parentReady->setActive(ready && !isDone);
    parentNotReady->setActive(!ready || isDone);
    setColor(ready ? colorReady : colorNotReady);
    if (!animated)
        canvasGroup->alpha = 1;
    else
        start(ready ? Anims::fadeIn(engine::Ref(object())) : Anims::fadeOut(engine::Ref(object())));
}

void PipeTrainingStatusRow::setColor(engine::Color color)
{
    for (const auto& image : colorImages) image->color = color;
}

void PipeTrainingController::started()
{
    constexpr const char* seenKey = "TRAINING_seen_pipe";
    prepareView();
    Store::setInt(seenKey, Store::getInt(seenKey) + 1);
}

void PipeTrainingController::prepareView()
{
    const auto& progress = PipeTrainingProgressModel::instance();
    // Stays true up to the first unfinished level. With levels 0 and 1 done, rows 0 to 2 are ready
    // and row 3 is not, even if level 3 was once completed.
    bool areEarlierDone = true;
    for (int level = 0; level < int(rows.size()); level++) {
        const bool isDone = progress.isComplete(level);
        const int best = progress.bestScore(level);
        PipeTrainingStatusRow& row = *rows[std::size_t(level)];
        row.setup(isDone);
        row.setReady(areEarlierDone, false);
        // A best score is shown first, also in a row that is not ready.
        if (row.subtitleLabel)
            row.subtitleLabel->text = best > 0         ? "Best score " + Formatter::commaSep(best)
                                      : areEarlierDone ? "No score yet"
                                                       : "Finish the level above";
        // Updated after the row has been drawn, because a level depends on those above it and not
        // on itself.
        areEarlierDone = areEarlierDone && isDone;
    }
    // Appears when the whole list is done.
    finalRow->setActive(areEarlierDone);
}

void PipeTrainingController::loadTraining(int which)
{
    // Set before the scene is loaded, since the level number is not passed to LoadScene.
    PipeTrainingModel::currentStage = which;
    Analytics::track("training Level", {{"level", which}});
    TransitionView::LoadScene(true, nameOf(PipeScene::TrainingGame));
}

void PipeTrainingController::askForReset() { resetDialog->show(true); }
void PipeTrainingController::keepTraining() { resetDialog->hide(true); }

void PipeTrainingController::resetTraining()
{
    resetDialog->hide(true);
    PipeTrainingProgressModel::instance().resetAll();
    // The rows hold what was drawn before, so they must be drawn again to show the emptied
    // progress.
    prepareView();
}

void PipeTrainingController::playMultiplayer()
{
    Analytics::track("training Multiplayer");
    openTournament(Colors::black());
}

void PipeTrainingController::exit() { TransitionView::LoadScene(true, AppModel::HomeScene()); }

void PipeTrainingController::update()
{
    if (!engine::Input::wasBackPressed()) return;
    // With the dialog open, back closes it and keeps the progress; a second press then leaves the
    // screen.
    if (resetDialog->shown) return keepTraining();
    exit();
}
