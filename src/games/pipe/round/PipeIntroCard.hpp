// A card before a stage. The stage begins when the player sends it away.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "games/pipe/PipeAudioModel.hpp"
#include "presentation/motion/Anims.hpp"
#include <vector>

namespace engine {
class Graphic;
class Image;
class Label;
class SceneObject;
} // namespace engine

class IPipeRoundIntroDelegate {
public:
    virtual ~IPipeRoundIntroDelegate() = default;
    virtual void beginRound() = 0;
};

class PipeIntroCard : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Object = Ref<engine::SceneObject>;

    Ref<IPipeRoundIntroDelegate> gameDelegate;
    Ref<PipeAudioModel> audioModel;
    std::vector<Ref<engine::Graphic>> foregroundImages, backgroundImages; // in the colours of the stage
    std::vector<Ref<engine::Label>> hueLabels;                            // in the hue only
    Object background, window;
    Object titleParent;              // a pipe, which fills:
    Ref<engine::Image> titleOverlay; // its empty bore is wiped away
    Ref<engine::Image> titleGlow;    // on the edge of the water
    Ref<engine::Label> roundNumber;
    Object inputParent;       // what the player taps
    bool waitForInput = true; // off: the card goes by itself

    void showBackground(); // at once, before the first card of a round: nothing of the board is seen yet
    void hide();
    void setColor(engine::Color foreground, engine::Color background);

protected:
    static constexpr float springSpeed = 0.8f, animSpeed = 0.25f, postRoundDelay = 0.25f;

    virtual void hideComponents();
    virtual engine::Routine showRows() = 0; // between the window and the title
    void open(int round);
    void fadeIn(const Object& item, float time = animSpeed);

private:
    engine::Routine show();
    engine::Routine wipeTitle();
    bool backgroundActive = false; // it stands already
    bool isOpen = false;           // until it is sent away: people tap twice, and before there is anything to see
};

// Before a stage of a round: time left, and how hard it will be.
class PipeRoundIntro : public PipeIntroCard {
public:
    struct Row {
        Object parent;
        Ref<engine::Label> label, value;
        std::vector<Object> icons; // by how hard the stage is: three, or none
    };
    Ref<engine::Label> roundLabel, roundValue;
    Row time, speed, spill, score;

    void show(int round, int roundMax, float timeLeft);

protected:
    void hideComponents() override;
    engine::Routine showRows() override;

private:
    void setupLabels(int round, int roundMax, float timeLeft);
};

// Before a training level: its goal.
class PipeTrainingIntro : public PipeIntroCard {
public:
    Object goalRow;
    Ref<engine::Label> goalText;

    void show(int level, const std::string& goal);

protected:
    void hideComponents() override;
    engine::Routine showRows() override;
};
