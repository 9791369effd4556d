// The signals that all titles on the bus share. A title adds its own:
//
//   class MinesSignals : public SignalContextCommon {
//       void OnRegister() override {
//           SignalContextCommon::OnRegister();
//           RegisterSignal<BombsLeftSignal>();
//       }
//   };
#pragma once
#include "core/signals/SignalManager.hpp"

struct PauseGameSignal : Signal<> {};      // shows the pause dialog
struct ResumeGameSignal : Signal<> {};     // the round goes on
struct RequestEndGameSignal : Signal<> {}; // the player asks to end the round
struct EndGameSignal : Signal<> {};        // and confirms
struct SubmitScoreSignal : Signal<> {};
struct ExitGameSignal : Signal<> {};
struct NewGameSignal : Signal<> {};
struct RequestSettingsSignal : Signal<> {};

class SignalContextCommon : public SimpleSignals::SignalContext {
public:
    void OnRegister() override;
};
