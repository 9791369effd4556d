// A panel that slides down over the home screen: the team's other games, and a form for its newsletter.
#pragma once
#include "engine/system/Net.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Animator;
class Particles;
} // namespace engine

class PromoPulldownPanel : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;

    Ref<engine::SceneObject> background;
    Ref<engine::RectTransform> mainPanel;
    Ref<engine::Animator> newsletter; // gets "Send"
    float moveInTime = 0.5f, moveInFadeTime = 0.3f;
    Anims::Modes moveInMode = Anims::Modes::EaseOut;
    float moveOutTime = 0.5f, moveOutFadeTime = 0.3f;
    Anims::Modes moveOutMode = Anims::Modes::EaseOut;
    std::string signupAddress;
    Ref<engine::TextField> emailInputField;
    Ref<engine::Label> emailResponseLabel;
    engine::Color emailColorError, emailColorGood;
    std::vector<Ref<engine::Particles>> particlesToToggle; // they rest while it is open

    // For the look of the form: what came back, once for each time that it was sent.
    enum class Answer { Good, WrongAddress, Trouble, None };
    engine::Event<Answer> answered;

    bool isOpen() const { return shouldShow; }
    // The scene's controls.
    void togglePanel();
    void signupForNewsletter();

protected:
    void started() override;

private:
    engine::Routine slideIn();
    engine::Routine slideOut();
    void computePositions();
    void OnSignupFormResponse(const engine::HttpAnswer& answer);
    void OnSignupFormFail();
    engine::Routine forgetThanks();

    bool shouldShow = false, panelComputed = false;
    engine::Vec3 posOut{0}, posIn{0};
    engine::RoutineHandle sliding, fading, thanks;
};

class PromoPulldownGameButton : public engine::Component {
public:
    std::string appTitle;
    void loadApp(); // its page in the store

protected:
    void started() override; // a game doesn't offer itself
};
