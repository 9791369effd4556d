// Pages side by side on a strip: a finger draws it, a release lets it spring to a page, a flick carries it further. A
// button on a page keeps working: a drag that begins on it doesn't move the strip, and a release over it presses it.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/ui/Pointer.hpp"

namespace engine {
class Button;
}
class PageControl;

class IPagedScrollDelegate {
public:
    virtual ~IPagedScrollDelegate() = default;
    virtual void pageUpdated(int page) = 0;
};

class PagedScrollView : public engine::Component, public engine::DragHandler {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<engine::Transform> content; // the strip
    engine::Ref<PageControl> pageControl;   // optional
    engine::Ref<IPagedScrollDelegate> pageDelegate;
    int maxPages = 5;
    float slideFriction = 500; // slows down what was flicked
    float springStiffness = 333, springDamping = -25, springRestVel = 1;
    bool scrollHorizontal = true, scrollVertical = false;
    bool clampHorizontal = false, clampVertical = false; // a finger can't draw the strip past its ends
    float autoTime = 0;                                  // above 0: turns a page by itself after so many seconds

    int curPage = 0;

    void setPage(int page, bool animated);
    void nextPage(bool animated);
    void prevPage(bool animated);
    void stopTransition() { transActive = false; }
    // A step towards the page: by a spring, as every frame does it, or easing in, for those who move the strip
    // themselves.
    void updateTransition(float step);
    void updateTimedTransition(float step);
    int getPageForPosition(Vec3 position) const; // of the strip, in the world
    Vec3 getPagePosition(int page) const;        // of the strip, in its parent

    void dragBegan(const engine::PointerEvent& event) override;
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override;
    void describe(engine::Description& tell) const override;

protected:
    void started() override;
    void update() override;
    void disabled() override;

private:
    engine::Vec2 dragOffset{0};
    Vec3 dragVel{0}, lastDragPos{0};
    bool dragging = false;
    int dragFinger = -1; // the latest one; another one doesn't move the strip
    engine::Ref<engine::Button> dragStartButton;
    bool transActive = false;
    Vec3 transPosStart{0}, transPosTgt{0}, transVel{0};
    float transTime = 0, transTimeMax = 0;
    float pageWidth = 0;
    float timeNow = 0;
    bool autoDir = true; // forward

    int pageAhead() const;
    engine::Vec2 toStrip(engine::Vec2 pointer) const;
    void moveStrip(engine::Vec2 to);
    void drop();
    void transit(float time);
    void advance();
    void tellPage();
};
