#include "games/pipe/training/PipeTrainingController.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/training/PipeTrainingModel.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "presentation/screens/AlertDialog.hpp"

using engine::Store;

void PipeTrainingStatusRow::show(bool isDone, bool isReady, int bestScore)
{
    constexpr float locked = 0.55f;
    imageDone->setActive(isDone);
    imageNotDone->setActive(!isDone);
    parentReady->setActive(isReady && !isDone);
    parentNotReady->setActive(!isReady || isDone);
    primaryButton->isInteractable = isReady;
    Tools::setAlpha(engine::Ref<engine::SceneObject>(object()), isReady ? 1 : locked);
    subtitleLabel->text = bestScore > 0 ? "Best score " + Formatter::commaSep(bestScore)
                          : isReady     ? "Not played yet"
                                        : "Finish the level above";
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
    bool areEarlierDone = true;
    for (int level = 0; level < int(rows.size()); level++) {
        const bool isDone = progress.isComplete(level);
        rows[std::size_t(level)]->show(isDone, areEarlierDone, progress.bestScore(level));
        areEarlierDone = areEarlierDone && isDone;
    }
    finalRow->setActive(areEarlierDone);
}

void PipeTrainingController::loadTraining(int which)
{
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
    if (resetDialog->shown) return keepTraining();
    exit();
}
