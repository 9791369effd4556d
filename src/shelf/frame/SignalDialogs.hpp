// Lets the frame's buttons raise the common signals, and its dialogs follow them: for titles without a RoundController.
//
//   GameFrame frame(scene);
//   makeSignalDialog<CommonPauseGameDialog>(frame.pause);
//   makeSignalDialog<CommonEndGameDialog>(frame.end);
//   raiseSignals(frame, controller);
#pragma once
#include "frame/GameFrame.hpp"
#include "shelf/frame/CommonGameDialogs.hpp"

engine::Animator& addOpening(const DialogParts& parts); // its seal pops up at the trigger "Open"

template <class Dialog> Dialog& makeSignalDialog(const DialogParts& parts)
{
    Dialog& dialog = parts.object->add<Dialog>();
    dialog.CanvasGroup = parts.object->get<engine::CanvasGroup>();
    dialog.DialogTransform = parts.box->transform();
    if constexpr (requires { dialog.Animator; }) dialog.Animator = addOpening(parts);
    parts.object->setActive(true); // it hides itself
    return dialog;
}

void raiseSignalsBesidePause(const GameFrame& frame);
// Only the pause button asks the controller: it has to stop clock, input and music before the dialog opens.
template <class Controller> void raiseSignals(const GameFrame& frame, Controller& controller)
{
    frame.hud.pause->clicked.add(controller, &Controller::requestPauseGame);
    raiseSignalsBesidePause(frame);
}
