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
    float animSpeed = 0.3f;                 // in which the page fades, and what belongs to it
    float endPageDelay = 3;                 // seconds that it stays when all has been shown
    float skipDelay = 1, skipShowSpeed = 1; // until skipBtn begins to show, and until it may be used
    float textPhase1Speed = 0.3f, textPhase2Speed = 0.3f; // from text to text
    float pipeShowStep = 0.3f;                            // from one pipe that slides in to the next
    float pipeSlideSpeed = 0.5f;                          // of each
    float pipeFadeSpeed = 0.5f;                           // of one that comes without sliding: so far none does
    float flowTimeMax = 0.8f;                             // in which water fills one
    bool skipped = false;                                 // for who wants to know; a new showing clears it

    bool canSkip() const { return skipAllowed; }
    virtual void reset(); // to its beginning
    virtual void shutdown() { stopRoutines(); }
    virtual engine::Routine hide(bool showPrev); // and on to the page before or after it
    virtual engine::Routine show();

protected:
    virtual engine::Routine play() = 0;
    virtual float holdTime() const { return endPageDelay; }

    void fadeIn(const Object& item) { fadeIn(item, animSpeed); }
    void fadeIn(const Object& item, float time) { start(Anims::fadeIn(item, time)); }
    void fadeOut(const Object& item) { start(Anims::fadeOut(item, animSpeed)); }
    engine::Routine showTexts(Texts texts, float step);
    void showTouchHint(); // unless the player has touched it before
    void hideTouchHint(); // and from then on
    void slideIn(PipeShape& pipe, Side from, float time);
    engine::Routine slideInAll(Pipes pipes, Side from, float step); // those that aren't there yet
    static void putAway(const Pipes& pipes);                        // empty, and ready to be filled from their side
    engine::Routine fillAll(Pipes pipes);                           // one after the other
    engine::Routine fill(Pipe pipe);

private:
    engine::Routine allowSkip();
    bool skipAllowed = false, tapDone = false;
};
