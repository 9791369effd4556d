// The pause and the end-of-round dialog, as they look in every title. GameFrame adds the title's kind of dialog to the
// parts and gives the buttons their work:
//
//   PauseParts pause = buildPauseDialog(overlay, look);
//   AlertDialog& dialog = makeDialog<AlertDialog>(pause);
//   pause.resume->clicked.add(controller, &PausableGameController::requestUnpauseGame);
#pragma once
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"

struct DialogParts {
    engine::Ref<engine::SceneObject> object; // over the whole screen, with a canvas group and the dim
    engine::Ref<engine::SceneObject> box;    // what grows
    engine::Ref<engine::SceneObject> seal;
    engine::Ref<engine::Label> title, body;
    engine::Ref<engine::Label> bodyNoPause; // second text, for titles with timeouts
};
struct PauseParts : DialogParts {
    engine::Ref<engine::Button> resume, endRound, sound, help;
    std::vector<engine::Ref<engine::Button>> choices; // see PauseRows::choices
};
struct EndParts : DialogParts {
    engine::Ref<engine::Button> keepPlaying, endRound;
};

struct PauseRows {
    bool hasTimeouts = false; // room for the two lines that tell how many are left
    std::string_view seal = "icon-pause";
    bool isWarning = false; // its seal and the button that ends the round are red
    std::string title = "Game Paused", body = "The clock has stopped."; // the body may have two lines
    std::string resume = "Resume";
    // Other buttons side by side in place of those that end the round, open the sound settings and the help pages:
    // {"How to play", "Score guide"}.
    std::vector<std::string> choices = {};
};
PauseParts buildPauseDialog(engine::SceneObject& parent, const Look& look, const PauseRows& rows = {});
// What all dialogs begin with, for those that are arranged otherwise: dim, blurred game, and the panel that grows.
void addDialogBox(DialogParts& parts, engine::SceneObject& parent, const Look& look, std::string name,
                  const Place& panel);
EndParts buildEndDialog(engine::SceneObject& parent, const Look& look);

// Adds the dialog's logic and switches it off until it is shown.
template <class Dialog> Dialog& makeDialog(const DialogParts& parts)
{
    Dialog& dialog = parts.object->add<Dialog>();
    dialog.dialogTransform = parts.box->transform();
    if constexpr (std::is_base_of_v<PauseAlertDialog, Dialog>) {
        dialog.title = parts.title;
        dialog.bodyPaused = parts.body;
        dialog.bodyNoPause = parts.bodyNoPause;
    }
    parts.object->setActive(false);
    return dialog;
}
