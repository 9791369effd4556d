/*
 * Runs a scroll view of three pages with its row of dots in a scene of its own. The fixture
 * registers and loads that scene, then looks up the view and button it made. Drags go straight to
 * the view's dragBegan, dragged and dragEnded, in that order and with frames between the steps,
 * since speed matters as well as distance. Results are read from the strip's x, the current page
 * and the colours of the dots.
 */
#include "presentation/screens/PagedScrollView.hpp"
#include "Stage.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/screens/PageControl.hpp"

using engine::PointerEvent;
using engine::Vec2;

namespace {

// Pages rest with the strip at 0, -375 and -750.
constexpr float pageWidth = 375;

struct PagedScrollViewTest : Stage, IPagedScrollDelegate {
    engine::Ref<PagedScrollView> view;
    engine::Ref<engine::Button> button; // on the first page
    std::vector<int> told;
    int presses = 0;

    PagedScrollViewTest()
    {
        engine::registerScene("pages", [](engine::Scene& scene) {
            engine::SceneObject& object = scene.addRect("Canvas").add("view");
            object.rect().stretch();
            auto& view = object.add<PagedScrollView>();
            view.content = object.add("strip").transform();
            view.content->object().rect().setSize({pageWidth, 100});
            view.content->object().add("button").add<engine::Button>();
            view.maxPages = 3;
            auto& dots = scene.addRect("dots").add<PageControl>();
            dots.pagePrefab = scene.addRectTemplate("dot");
            dots.pagePrefab->add<engine::Image>();
            // Black, so that lit() can tell the current page's dot by its red being above 0.
            dots.inactivePageColor = {0, 0, 0, 1};
            view.pageControl = dots;
        });
        engine::loadScene("pages");
        frames(2);
        view = engine::findComponent<PagedScrollView>();
        button = engine::findComponent<engine::Button>();
        button->clicked.add([this] { presses++; });
    }
    void pageUpdated(int page) override { told.push_back(page); }

    float strip() const { return view->content->localPosition().x; }
    std::vector<int> lit() const
    {
        std::vector<int> lit;
        for (auto* dot : view->pageControl->object().allBelow<engine::Image>()) lit.push_back(dot->color.r > 0);
        return lit;
    }
    // Over `way` units in so many frames of 1/60 s.
    void drag(float way, int steps, engine::SceneObject* from = nullptr, engine::SceneObject* to = nullptr)
    {
        PointerEvent event;
        event.pressed = from;
        event.under = to;
        event.position = {200, 300};
        view->dragBegan(event);
        // The step count sets the speed: -200 in 300 frames is 40 units a second, -100 in 6 frames
        // is 1000.
        for (int i = 0; i < steps; i++) {
            event.position.x += way / steps;
            view->dragged(event);
            frames(1, 1 / 60.f);
        }
        view->dragEnded(event);
    }
};

TEST_F(PagedScrollViewTest, ASlowDragSnapsToTheNearerPage)
{
    // Half a page is 187.5. -150 falls back to page 0 and -200 goes on to 1. From -375, another
    // -200 gives -575, past the middle at -562.5, so page 2. Beyond the last page it stays, and
    // 300 back from -750 gives -450, nearer to page 1.
    for (const auto& [way, page] : {std::pair{-150.f, 0}, {-200.f, 1}, {-200.f, 2}, {-300.f, 2}, {300.f, 1}}) {
        drag(way, 300);
        seconds(2);
        EXPECT_EQ(view->curPage, page);
        EXPECT_NEAR(strip(), -pageWidth * page, 0.01f);
        std::vector<int> dots(3);
        dots[page] = 1;
        EXPECT_EQ(lit(), dots);
    }
}

TEST_F(PagedScrollViewTest, AFlickCarriesFurther)
{
    // Less than half a page, so only its speed can turn the page.
    drag(-100, 6);
    seconds(2);
    EXPECT_EQ(view->curPage, 1);
}

TEST_F(PagedScrollViewTest, ASecondFingerDoesNotMoveTheStrip)
{
    PointerEvent first, second;
    first.pointer = 0, second.pointer = 1;
    first.position = {200, 300}, second.position = {20, 300};
    view->dragBegan(first);
    // The second pointer is 180 away from the first, so a view that mixed them up would jump. Its
    // end must not end the first one's drag either.
    view->dragged(second);
    view->dragEnded(second);
    EXPECT_EQ(strip(), 0);
    first.position.x -= 50;
    view->dragged(first);
    EXPECT_EQ(strip(), -50);
}

TEST_F(PagedScrollViewTest, TheSpringHoldsInLongFrames)
{
    view->setPage(2, true);
    // Steps this long can make a simply integrated spring swing ever wider, so it has to settle
    // even so.
    frames(10, 0.3f);
    EXPECT_NEAR(strip(), -2 * pageWidth, 0.01f);
}

TEST_F(PagedScrollViewTest, ATimedTurnTakesItsTime)
{
    view->setPage(1, true);
    // No frame runs between these two calls, so they alone move the strip. It is still on its way
    // after 0.2 s and exactly there after 0.3 s.
    view->updateTimedTransition(0.2f);
    EXPECT_GT(strip(), -pageWidth);
    view->updateTimedTransition(0.1f);
    EXPECT_EQ(strip(), -pageWidth);
    frames(1);
    EXPECT_EQ(strip(), -pageWidth); // and there it rests
}

TEST_F(PagedScrollViewTest, ADragFromAButtonMovesNothingAndPressesItIfReleasedThere)
{
    engine::SceneObject* onto = &button->object();
    // Released over nothing, so the button isn't pressed. The next drag ends on the button where
    // it began and counts as a press, however far it went.
    drag(-200, 10, onto, nullptr);
    EXPECT_EQ(presses, 0);
    drag(-200, 10, onto, onto);
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(strip(), 0);
}

TEST_F(PagedScrollViewTest, PagesTurnByThemselvesThereAndBack)
{
    view->autoTime = 1;
    std::vector<int> pages{0};
    // 16 s leave ample time for the five turns compared below; the list must hold at least six
    // entries for begin() + 6 to be valid.
    for (int i = 0; i < 60 * 16; i++) {
        frames(1, 1 / 60.f);
        if (pages.back() != view->curPage) pages.push_back(view->curPage);
    }
    EXPECT_THAT(std::vector(pages.begin(), pages.begin() + 6), testing::ElementsAre(0, 1, 2, 1, 0, 1));
}

TEST_F(PagedScrollViewTest, ItsStripMayBeDestroyedOnTheWay)
{
    const Complaints complaints;
    view->setPage(2, true);
    frames(1, 1 / 60.f);
    // The turn to page 2 is still running, so the next frames meet a strip that is gone.
    engine::destroyNow(view->content->object());
    frames(2, 1 / 60.f);
    EXPECT_THAT(complaints.heard, testing::ElementsAre());
}

TEST_F(PagedScrollViewTest, FewerDotsStillShowThePage)
{
    view->setPage(1, false);
    frames(1);
    view->pageControl->setPageCount(2);
    view->pageControl->setPage(1);
    frames(1);
    EXPECT_THAT(lit(), testing::ElementsAre(0, 1));
}

} // namespace
