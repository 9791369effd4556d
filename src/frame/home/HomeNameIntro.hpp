// Open a home screen: a ground of one colour with the title's name covers it for a moment, then gives way.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"

namespace engine {
class Animator;
}

class HomeIntro : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;

    Ref<engine::Image> overlayBG;
    Ref<engine::SceneObject> overlayFG; // emblem and name, as one group
    float fadeDelayFG = 0.4f;           // seconds; before the name comes
    float fadeTime = 0.4f;              // in which it comes, and goes
    float fadeTimeBG = 0.3f;
    float fadeDelay = 0.4f; // before it goes
    engine::Color overlayColorBG, overlayColorFG;

protected:
    void started() override;
    virtual void fadeOut() = 0;
    void hideName(std::function<void()> onDone);
    void hideGround(std::function<void()> onDone);
};

class HomeNameIntro : public HomeIntro {
public:
    std::vector<Ref<engine::SceneObject>> objectsToEnableOnDone, objectsToEnableOnFade;
    float animatorDelayFromFade = 0;
    std::vector<Ref<engine::Animator>> animators;
    std::vector<std::string> animTriggers; // one an animator

protected:
    void created() override { disableStuff(); }
    void fadeOut() override;

private:
    void enableStuff(bool isDone);
    void disableStuff();
};

// With a movement of its own for what comes to light.
class HomeNameIntroWithAnimator : public HomeIntro {
public:
    Ref<engine::Animator> HomeLogoAnimator; // gets "StartIntro"

protected:
    void fadeOut() override;
};
