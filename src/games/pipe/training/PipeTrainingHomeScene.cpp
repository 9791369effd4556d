// The training menu.
#include "engine/scene/World.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/home/PipeMenu.hpp"
#include "games/pipe/training/PipeTrainingController.hpp"
#include "games/pipe/training/PipeTrainingModel.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include "presentation/screens/Dialogs.hpp"

using namespace engine;

namespace {

// The seal and its content sit in a layer of their own, and that layer is returned, so a row can
// switch the whole mark on or off through one object.
SceneObject& addSealWith(SceneObject& parent, std::string_view content, Color tint)
{
    SceneObject& layer = addLayer(parent, std::string(content));
    addSeal(layer, content, {-134, 2, 48}, tint, {});
    return layer;
}

// Builds one level's row with all its states at once: the done mark, and an "Open" layer that
// holds both the number and the lock. The controller later picks between them, so none is switched
// off here. The level counts from 0, the shown number from 1: level 0 is named "Level 1" and
// carries a "1".
PipeTrainingStatusRow& addRow(SceneObject& parent, int level, const std::string& goal, float y)
{
    const Look& look = Look::of("pipe");
    SceneObject& object = addBox(parent, "Level " + std::to_string(level + 1), {0, y, 345, 76});
    auto& row = object.add<PipeTrainingStatusRow>();
    row.canvasGroup = object.add<CanvasGroup>();
    Image& panel = addPicture(object, look.theme.panel, {0, 0, 345, 76});
    // The panel is the button's target and covers the row's full 345 by 76, so it has to take the
    // hits for the row to answer wherever it is touched.
    panel.takesHits = true;
    auto& button = object.add<Button>();
    button.target = panel;
    row.primaryButton = button;

    row.imageDone = addSealWith(object, "icon-submit", Colors::leafRamp.base);
    SceneObject& open = addLayer(object, "Open");
    // Number and lock are both children of "Open", so switching this one object off takes both
    // away when the done mark is to stand in their place.
    row.imageNotDone = open;
    row.parentReady = addSealWith(open, std::to_string(level + 1), look.accent.base);
    row.parentNotReady = addSealWith(open, "icon-lock", Colors::slateRamp.base);
    row.titleLabel = addText(object, goal, {-98, 12, 220}, {.color = look.theme.text, .align = Label::Align::Left});
    row.subtitleLabel =
        addText(object, "", {-98, -11, 220},
                {.size = Type::note, .color = look.theme.secondText, .align = Label::Align::Left, .font = "Medium"});
    addPicture(object, "icon-arrow-right", {142, 2, 22, 22}, look.theme.secondText);
    row.colorImages = {panel};
    row.colorNotReady = {0.6f, 0.65f, 0.7f, 1};
    return row;
}

// Reuses the shared end dialog: its "keep playing" button becomes the harmless answer and its "end
// round" button the one that erases. Both only call the controller, which holds the finished
// dialog in resetDialog.
void addResetDialog(SceneObject& canvas, PipeTrainingController& controller)
{
    const EndParts dialog = buildEndDialog(canvas, Look::of("pipe"));
    dialog.title->text = "Start from scratch?";
    dialog.body->text = "Levels and best scores will be lost.";
    setButtonLabel(*dialog.keepPlaying, "Keep them");
    setButtonIcon(*dialog.keepPlaying, "icon-submit");
    dialog.keepPlaying->clicked.add(controller, &PipeTrainingController::keepTraining);
    setButtonLabel(*dialog.endRound, "Erase all");
    setButtonIcon(*dialog.endRound, "icon-restart");
    dialog.endRound->clicked.add(controller, &PipeTrainingController::resetTraining);
    dialog.object->getBelow<BackdropBlur>(true)->setEnabled(false); // the menu's only camera sees the dialog, too
    controller.resetDialog = makeDialog<AlertDialog>(dialog);
}

} // namespace

void buildPipeTrainingHome(Scene& scene)
{
    // Rows are 76 high and 86 apart, which leaves 10 between them. Five rows stand at 191, 105,
    // 19, -67 and -153; a sixth would come at -239, past the closing line at -212, so more levels
    // need a new layout.
    constexpr float firstRow = 191, rowHeight = 86;
    PipeMenu menu(scene, true);
    const Look& look = Look::of("pipe");
    SceneObject& canvas = *menu.canvas;
    // The controller has to exist before the buttons, since each of them is bound to it as it is
    // made.
    auto& controller = menu.system->add<PipeTrainingController>();
    addText(canvas, "Training", {0, -34, 0, 0, From::Top}, {.size = Type::primary, .color = look.theme.text});
    addRoundButton(canvas, "icon-arrow-left", {35.5f, -36, 0, 0, From::TopLeft})
        .clicked.add(controller, &PipeTrainingController::exit);
    addRoundButton(canvas, "icon-restart", {-35.5f, -36, 0, 0, From::TopRight})
        .clicked.add(controller, &PipeTrainingController::askForReset);

    const auto levels = PipeTrainingModel::load().settings;
    SceneObject& list = addMiddleGroup(canvas, "Levels", 230, -228, 66, 84);
    for (int level = 0; level < int(levels.size()); level++) {
        auto& row = addRow(list, level, levels[std::size_t(level)].goalText, firstRow - rowHeight * float(level));
        // The level is captured by value because the loop variable changes, and the controller
        // through a Ref because the handler outlives this function.
        row.primaryButton->clicked.add([menu = Ref(controller), level] { menu->loadTraining(level); });
        popIn(row, level + 1);
        // Rows are added in level order, so an index into the controller's rows is the same number
        // that loadTraining() gets.
        controller.rows.push_back(row);
    }
    // Trophy and text share one layer, so the controller can show or hide the closing line through
    // finalRow alone.
    SceneObject& done = addLayer(list, "Done");
    addPicture(done, "icon-trophy", {-112, -212, 22, 22}, Paint::gold);
    addText(done, "All done. Ready for a match!", {12, -212, 300}, {.color = Paint::gold});
    controller.finalRow = done;
    addButton(canvas, {.label = "Play match", .icon = "icon-trophy", .size = Type::primary},
              {0, 47, 286, 68, From::Bottom})
        .clicked.add(controller, &PipeTrainingController::playMultiplayer);
    addResetDialog(canvas, controller);
    menu.finish();
}

template struct engine::RegisteredScene<"PipeTrainingHome", buildPipeTrainingHome>;
