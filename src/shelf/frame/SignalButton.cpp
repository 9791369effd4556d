/*
 * Ties a button's click to a signal chosen by name. started() registers InvokeSignal(), which
 * looks InvokeOnClick up in the table of choices at each click, so the text may still change after
 * the start. signalTypes() lists the names from the same table.
 */
#include "shelf/frame/SignalButton.hpp"
#include "core/signals/GlobalContext.hpp"
#include "core/signals/SignalContextCommon.hpp"
#include "engine/ui/Widgets.hpp"

namespace {

struct Choice {
    const char* name;
    void (*raise)();
};
// Lambdas without captures convert to plain function pointers, which lets the table be constexpr.
// A new row is enough to make a signal both raisable and listed.
constexpr Choice choices[] = {
    {"PauseGameSignal", [] { GlobalContext::Invoke<PauseGameSignal>(); }},
    {"ResumeGameSignal", [] { GlobalContext::Invoke<ResumeGameSignal>(); }},
    {"RequestEndGameSignal", [] { GlobalContext::Invoke<RequestEndGameSignal>(); }},
    {"EndGameSignal", [] { GlobalContext::Invoke<EndGameSignal>(); }},
    {"SubmitScoreSignal", [] { GlobalContext::Invoke<SubmitScoreSignal>(); }},
    {"ExitGameSignal", [] { GlobalContext::Invoke<ExitGameSignal>(); }},
    {"NewGameSignal", [] { GlobalContext::Invoke<NewGameSignal>(); }},
    {"RequestSettingsSignal", [] { GlobalContext::Invoke<RequestSettingsSignal>(); }},
};

} // namespace

void SignalButton::started()
{
    engine::Event<>& clicked = object().need<engine::Button>().clicked;
    clicked.remove(listener); // the copy of a button that was in use listens already
    listener = clicked.add(*this, &SignalButton::InvokeSignal);
}

void SignalButton::InvokeSignal()
{
    // InvokeOnClick is a std::string, so this compares characters, not pointers.
    for (const Choice& choice : choices)
        if (choice.name == InvokeOnClick) return choice.raise();
}

std::vector<std::string> SignalButton::signalTypes()
{
    std::vector<std::string> names;
    for (const Choice& choice : choices) names.emplace_back(choice.name);
    return names;
}
