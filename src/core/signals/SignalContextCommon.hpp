// The signals that all titles on the bus share. A title adds its own:
//
//   class SweeperSignalContext : public SignalContextCommon {
//       void OnRegister() override {
//           SignalContextCommon::OnRegister();
//           RegisterSignal<FlagPlacedSignal>();
//       }
//   };
#pragma once
#include "core/signals/SignalManager.hpp"

struct PauseGameSignal : Signal<> {};      // shows the pause dialog
struct ResumeGameSignal : Signal<> {};     // the round goes on
struct RequestEndGameSignal : Signal<> {}; // the player asks to end the round
struct EndGameSignal : Signal<> {};        // and confirms

// The choices of a summary whose buttons raise signals. The shared one calls its IGameControllerDelegate instead.
struct SubmitScoreSignal : Signal<> {};
struct ExitGameSignal : Signal<> {};
struct NewGameSignal : Signal<> {};
struct RequestSettingsSignal : Signal<> {};

class SignalContextCommon : public SimpleSignals::SignalContext {
public:
    void OnRegister() override;
};
