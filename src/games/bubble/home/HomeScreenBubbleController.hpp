// Bubble's home screen. Who has met the rainbow bubbles by the first visit gets a tour of all special ones, once.
#pragma once
#include "frame/home/HomeController.hpp"

namespace engine {
class Animator;
class TrailRenderer;
} // namespace engine

// The pages of the tour; each trigger of the animator leads to the next one.
class BubbleWelcomeView : public engine::Component {
public:
    engine::Ref<engine::Animator> animator;
    int triggerIndex = 0;

    void NextButtonClicked();
    void Hide();

protected:
    void started() override { triggerIndex = 0; }
};

class HomeScreenBubbleController : public HomeController {
public:
    Panel soloPanel, multiplayerPanel, panelBubble;
    engine::Ref<BubbleWelcomeView> bubbleWelcome;
    Color colorBubbleCamera, colorBubbleTransition;

    void PlayGame();
    void PlayMultiplayer() { openMatch(colorBubbleTransition); }

protected:
    void started() override { start(begin()); }
    void playMusic() override;

private:
    engine::Routine begin();
    void offerTour();
};

// A bubble that drifts by, and what it leaves behind it.
class HomeBubble : public engine::Component {
public:
    engine::Ref<engine::TrailRenderer> colorTrail;

protected:
    void started() override;
};
