// Authored sequences: steps on different objects, the letters of a word, or messages one after the other.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <string>
#include <vector>

namespace engine {
class Label;
}

// Fades, slides and scales its elements in order, each a little after the one before.
class AnimSequence : public engine::Component {
public:
    struct AnimSequenceElem {
        enum class AnimAction : int { FadeIn, FadeOut, FadeInOut, SlideIn, SlideOut, Scale };

        engine::Ref<engine::SceneObject> obj;
        AnimAction action = AnimAction::FadeIn;      // FadeInOut only takes its time
        float customDelay = -1;                      // until the next element; below 0: the sequence's speed
        float customSpeed = -1;                      // of this one; below 0: the sequence's speed
        Anims::Modes mode = Anims::Modes::EaseInOut; // of Scale
        Anims::SlideDir dir = Anims::SlideDir::Down; // of the slides

        engine::Routine show(float defaultSpeed) const;
        void reset() const;
        float duration(float defaultDelay = 0) const { return customDelay >= 0 ? customDelay : defaultDelay; }
    };

    float animSpeed = 0.3f;
    std::vector<AnimSequenceElem> elements;

    engine::Routine show(); // start it on this component
    void reset();           // hides what will fade in or grow
    float duration() const; // counts only the delays that elements name themselves
};

// Letters fly in one by one, hold, and fly out again. It plays whenever it is switched on, and then switches itself
// off.
class AnimSequenceLetters : public engine::Component {
public:
    std::vector<engine::Ref<engine::Label>> elems;
    float fadeTime = 0.3f, fadeOutDelay = 0.3f;
    float moveOffset = 200, moveTime = 1, moveDelay = 0.025f;
    Anims::Modes moveMode = Anims::Modes::Spring;
    float moveOutDelay = 1, moveOutTime = 0.6f;
    Anims::Modes moveOutMode = Anims::Modes::EaseIn;
    float outroDelay = 2;
    bool animDirDown = false; // else sideways

    void hide();

protected:
    void created() override;
    void enabled() override;

private:
    std::vector<engine::Vec3> positions; // at rest

    engine::Routine animate();
    engine::Routine animateDown(); // from and to the parent's origin
    engine::Routine fly(std::vector<engine::Vec3> from, std::vector<engine::Vec3> to);
    std::vector<engine::Vec3> placesAside(float way) const;
};

// Shows messages in one label, fading each in and out.
class AnimSequenceText : public engine::Component {
public:
    engine::Ref<engine::Label> label;
    std::vector<std::string> messages;
    float displayTime = 2, delayChar = 0.01f; // and so much more for each character
    float delayTime = 1;                      // between two messages

    void reset();

protected:
    void enabled() override;
    void disabled() override { reset(); }

private:
    engine::Routine displayMessages();
};
