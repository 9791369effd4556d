// The pages of the tutorial that play by themselves. Each draws its picture, too: the help pages show the same pictures
// at rest.
#pragma once
#include "games/pipe/round/PipeFastButton.hpp"
#include "games/pipe/tutorial/InstructionAnimView.hpp"
#include "presentation/screens/ImageFuse.hpp"

// A piece is dragged into the gap, and the water runs through the row.
class InstructionAnimViewPipe1 : public InstructionAnimView {
public:
    static constexpr const char *heading = "Lay the pipe",
                                *sentence = "Drag pieces to free cells. Until the\nflow comes you can still move them.";
    float moveTime = 1; // of the dragged piece
    Anims::Modes moveMode = Anims::Modes::EaseInOut;
    void draw(engine::SceneObject& picture);
    void reset() override;

private:
    engine::Routine play() override;
    Ref<engine::Transform> moveShape; // with the dragged piece and the hand
    engine::Vec3 moveStart{0}, moveEnd{0};
    Object moveHighlight, movePointer;
    Pipes shapes; // the second one is dragged
};

// Each pipe that the water enters pays more.
class InstructionAnimViewPipe2 : public InstructionAnimView {
public:
    static constexpr const char *heading = "Longer pays more",
                                *sentence = "Each pipe the flow enters\nscores more than the last.";
    float pipeFlowDelay = 2;       // for the words, before the pipes come
    float pipeFlowRepeatDelay = 2; // of a second flow; there is one only
    float scoreMoveDist = 50;      // of points, to their place beside the pipe
    void draw(engine::SceneObject& picture);
    void reset() override;

private:
    engine::Routine play() override;
    engine::Routine scoreFlow();
    Pipes shapes;
    Texts scoreTexts; // one a pipe
    std::vector<engine::Vec3> scorePlaces;
    Ref<engine::Label> totalScore;
};

// Groups of things that make room for the next one.
class InstructionAnimViewPipe3 : public InstructionAnimView {
public:
    static constexpr const char *heading = "Leave nothing over",
                                *sentence = "Filled pipes pay a bonus.\nNo spare pieces: double.";
    struct DisplayPhaseGroup {
        Object parent;
        std::vector<Object> objects{};                   // they appear one by one,
        std::vector<float> stepScale{};                  // each in so many times the usual time; else once
        std::vector<Ref<engine::Graphic>> activeItems{}; // coloured while it is the group's turn
        engine::Vec3 startPos{0}, endPos{0};             // where it appears, and where it makes room
        float endScale = 1;
    };
    float phaseDelay = 1;               // of each group, before it makes room
    float scaleTime = 1, colorTime = 1; // in which it does,
    float moveTime = 1;                 // and of a move without it
    Anims::Modes scaleMode = Anims::Modes::EaseInOut;
    engine::Color activeColor, inactiveColor;
    void draw(engine::SceneObject& picture);
    void reset() override;

private:
    engine::Routine play() override;
    std::vector<DisplayPhaseGroup> phaseGroups;
};

// A second flow crosses the first one.
class InstructionAnimViewPipe4 : public InstructionAnimView {
public:
    static constexpr const char *heading = "Cross over", *sentence = "A bridge carries\ntwo flows at once.";
    InstructionAnimViewPipe4() { flowTimeMax = 1; }
    float postFillDelay = 2; // at the end
    float phase1PipeShowStep = 0.3f, phase2PipeShowStep = 0.3f;
    void draw(engine::SceneObject& picture);
    void reset() override;

private:
    engine::Routine play() override;
    float holdTime() const override { return postFillDelay; }
    Pipes phase1Pipes, phase2Pipes;
};

// The player may tap Fast.
class InstructionAnimViewPipe5 : public InstructionAnimView {
public:
    static constexpr const char *heading = "Speed it up", *sentence = "Path closed? Tap Fast\nand win time.";
    float flowSpeedSlow = 0.1f, flowSpeedFast = 1;         // pipes a second
    float pipeShowStartBefore = 1, pipeShowStartAfter = 1; // START and END come first
    float pipeShowAllAfter = 1;                            // before the hand shows the key
    float pipeFillAfter = 1;                               // at the end
    void draw(engine::SceneObject& picture);
    void reset() override;
    void toggleSpeed();

private:
    engine::Routine play() override;
    float holdTime() const override { return pipeFillAfter; }
    engine::Routine flow();
    void setButtonColor();
    Pipes allPipes;
    Ref<PipeFastButton> speedFastButton;
    bool fastForwardActive = false, fillComplete = false, pathClosed = false;
};

// Last words, line by line.
class InstructionAnimViewPipe7 : public InstructionAnimView {
public:
    std::vector<Object> items;
    std::vector<float> itemDelays;            // after each
    Ref<ImageFuse> nextFuse;                  // optional: burns down until the next page comes
    Object imageBG;                           // optional: a ground that comes before the page
    float imageBGSpeed = 1, imageBGDelay = 1; // in which it fades in, and until the page follows

    void reset() override;
    engine::Routine show() override;

private:
    engine::Routine play() override;
};
