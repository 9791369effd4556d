/*
 * Gives a dialog's seal its opening motion and makes the frame's buttons raise signals. The pause
 * button is absent from the table here, since raiseSignals() ties it to the controller.
 */
#include "shelf/frame/SignalDialogs.hpp"
#include "shelf/frame/SignalButton.hpp"

engine::Animator& addOpening(const DialogParts& parts)
{
    constexpr float length = 0.2f;
    engine::Ref<engine::Transform> seal = parts.seal->transform();
    auto& animator = parts.object->add<engine::Animator>();
    animator.states.resize(2);
    animator.states[0].name = "Rest";
    animator.states[1].name = "Open";
    animator.states[1].length = length;
    // Rest has no tracks, so the seal keeps the scale of 1 with which the curve ends.
    animator.states[1].next = "Rest";
    // The seal grows from 0.6 to 1.08 at time 0.12, then settles at 1 at time 0.2.
    animator.states[1].tracks = {{engine::Curve::smooth({{0, 0.6f}, {length * 0.6f, 1.08f}, {length, 1}}),
                                  [seal](float size) { seal->setLocalScale(size); }}};
    animator.transitions = {{"", "Open", "Open"}};
    return animator;
}

// "Keep playing" resumes: a second request to end would close the dialog, but leave clock and input stopped.
void raiseSignalsBesidePause(const GameFrame& frame)
{
    const std::pair<engine::Ref<engine::Button>, const char*> raised[] = {
        {frame.hud.endRound, "RequestEndGameSignal"},
        {frame.pause.resume, "ResumeGameSignal"},
        {frame.pause.endRound, "RequestEndGameSignal"},
        {frame.end.keepPlaying, "ResumeGameSignal"},
        {frame.end.endRound, "EndGameSignal"}};
    for (const auto& [button, signal] : raised)
        if (button) button->object().add<SignalButton>().InvokeOnClick = signal;
    // The listener holds its own copy of frame.help, so it doesn't need the frame to outlive this
    // call.
    frame.pause.help->clicked.add([pages = frame.help] { pages->showInstructions(); });
}
