// The pause overlay and the question before a round is ended, for titles on the signal bus.
//
// They open and close by the common signals (SignalDialogs.hpp). Their objects stay active; hidden ones are transparent
// and let the pointer through.
#pragma once
#include "core/signals/SignalContextCommon.hpp"
#include "core/signals/SignalListenerComponent.hpp"

namespace engine {
class Animator;
class CanvasGroup;
} // namespace engine

class CommonGameDialog : public SignalListenerComponent {
public:
    engine::Ref<engine::CanvasGroup> CanvasGroup;
    engine::Ref<engine::Transform> DialogTransform; // the panel that grows
    float animSpeed = 0.25f;
    float scale = 0.9f; // of the panel while hidden

    virtual void Show(bool animated);
    void Hide(bool animated);
    bool IsVisible() const { return isVisible; }

    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void HideWhereverItIs() { Hide(isVisible); }

private:
    void setVisible(bool visible);
    void pose(float visible);
    bool isVisible = false;
};

class CommonEndGameDialog : public CommonGameDialog {
public:
    engine::Ref<engine::Animator> Animator; // optional; gets the trigger "Open"

    void Show(bool animated) override;
    // For controllers that drive the dialog themselves.
    void disableSignals() { signalsEnabled = false; }
    void enableSignals() { signalsEnabled = true; }

    void OnRequestEndGameSignal(); // opens it, or closes it again
    void OnResumeGameSignal();
    void OnEndGameSignal();

private:
    ListenTo<RequestEndGameSignal, &CommonEndGameDialog::OnRequestEndGameSignal> requestEndGame{this};
    ListenTo<ResumeGameSignal, &CommonEndGameDialog::OnResumeGameSignal> resumeGame{this};
    ListenTo<EndGameSignal, &CommonEndGameDialog::OnEndGameSignal> endGame{this};
    bool signalsEnabled = true;
};

class CommonPauseGameDialog : public CommonGameDialog {
public:
    void OnPauseGameSignal() { Show(false); }
    void OnResumeGameSignal() { HideWhereverItIs(); }
    void OnEndGameSignal() { HideWhereverItIs(); }

private:
    ListenTo<PauseGameSignal, &CommonPauseGameDialog::OnPauseGameSignal> pauseGame{this};
    ListenTo<ResumeGameSignal, &CommonPauseGameDialog::OnResumeGameSignal> resumeGame{this};
    ListenTo<EndGameSignal, &CommonPauseGameDialog::OnEndGameSignal> endGame{this};
};
