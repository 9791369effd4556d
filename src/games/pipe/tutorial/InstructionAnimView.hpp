// A page of the tutorial. The controller runs its show(): it fades in, plays, holds for a moment and fades out. The
// player may leave it earlier, once its "Next" has appeared.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Component.hpp"
#include "games/pipe/board/PipeShape.hpp"

class InstructionAnimView : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Object = Ref<engine::SceneObject>;
    using Side = PipeShape::Side;
    using Texts = std::vector<Ref<engine::Label>>;

    // A pipe, and the side by which water enters it.
    struct Pipe {
        Ref<PipeShape> shape;
        Side from = Side::Left;
    };
    using Pipes = std::vector<Pipe>;

    Object skipBtn;                         // optional: without one the page may be left when all has been shown
    Texts textPhase1, textPhase2;           // before anything moves, and where the page tells more
    Object tapHandParent;                   // optional: a hand that shows what to touch
    bool hideAtEnd = true;                  // off: it stays until the player leaves
    float skipDelay = 1, skipShowSpeed = 1; // until skipBtn begins to show, and until it may be used

    bool canSkip() const { return skipAllowed; }
    virtual void reset(); // to its beginning
    void shutdown() { stopRoutines(); }
    engine::Routine show();

protected:
    static constexpr float animSpeed = 0.3f;
    float endPageDelay = 3;      // seconds that it stays when all has been shown
    float textSpeed = animSpeed; // from text to text
    float pipeShowStep = 0.3f;   // from one pipe that slides in to the next
    float pipeSlideSpeed = 0.5f; // of each
    float flowTimeMax = 0.8f;    // in which water fills one

    virtual engine::Routine play() = 0;

    void fadeIn(const Object& item, float time = animSpeed) { start(Anims::fadeIn(item, time)); }
    void fadeOut(const Object& item, float time = animSpeed) { start(Anims::fadeOut(item, time)); }
    engine::Routine showTexts(Texts texts);
    void showTouchHint(); // unless the player has touched it before
    void hideTouchHint(); // and from then on
    void slideIn(PipeShape& pipe, Side from, float time);
    engine::Routine slideInAll(Pipes pipes, Side from); // those that aren't there yet
    static void putAway(const Pipes& pipes);            // empty, and ready to be filled from their side
    engine::Routine fillAll(Pipes pipes);               // one after the other
    engine::Routine fill(Pipe pipe);

private:
    engine::Routine allowSkip();
    bool skipAllowed = false, tapDone = false;
};
