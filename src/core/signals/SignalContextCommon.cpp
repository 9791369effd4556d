/*
 * Fills a context with the eight signals that titles share; registering one again keeps the
 * instance that is already there.
 */
#include "core/signals/SignalContextCommon.hpp"

void SignalContextCommon::OnRegister()
{
    RegisterSignal<PauseGameSignal>();
    RegisterSignal<ResumeGameSignal>();
    RegisterSignal<RequestEndGameSignal>();
    RegisterSignal<EndGameSignal>();
    RegisterSignal<SubmitScoreSignal>();
    RegisterSignal<ExitGameSignal>();
    RegisterSignal<NewGameSignal>();
    RegisterSignal<RequestSettingsSignal>();
}
