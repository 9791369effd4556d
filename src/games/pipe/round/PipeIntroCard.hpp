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
    Object inputParent;           // what the player taps
    bool waitForInput = true;     // off: the card goes by itself,
    float postRoundDelay = 0.25f; // so long after all has been shown
    float springSpeed = 0.8f, animSpeed = 0.25f;

    void setup(Ref<IPipeRoundIntroDelegate> del, Ref<PipeAudioModel> newAudioModel);
    void showBackground(); // at once, before the first card of a round: nothing of the board is seen yet
    void hide(bool animated = true);
    void setColor(engine::Color foreground, engine::Color background);

protected:
    virtual void hideComponents();
    virtual engine::Routine showRows() = 0; // between the window and the title
    void open(int round);
    void fadeIn(const Object& item) { fadeIn(item, animSpeed); }
    void fadeIn(const Object& item, float time);

    int whichRoundParent = 0; // of what the card has for each stage or level, what is shown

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
        std::vector<Object> iconParents; // by how hard the stage is: three, or none
    };
    Ref<engine::Label> roundLabel, roundValue;
    Row time, speed, spill, score;
    Ref<engine::Label> tipLabel; // optional: a word for the stage

    void setTip(const std::string& text);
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
    std::vector<Object> goalRowParents; // one a level

    void show(int level);

protected:
    void hideComponents() override;
    engine::Routine showRows() override;
};
