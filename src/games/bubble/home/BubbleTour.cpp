/*
 * Builds the tour as one dialog card with its pages stacked in the same place and an animator
 * state for each. Every page after the first also adds a transition whose trigger is the page's
 * title, and BubbleWelcomeView fires these in the order in which they were added. Pages therefore
 * have to be added in reading order and need different titles. The Next button belongs to the card
 * and serves all pages but the last, which brings its own button to close the tour.
 */
#include "games/bubble/home/BubbleTour.hpp"
#include "engine/scene/Animator.hpp"
#include "games/bubble/round/BubblePregame.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/screens/Dialogs.hpp"

using namespace engine;

namespace {

// A page without a special bubble gets the large guide and wider text; one with it gets the small
// guide beside the bubbles and needs a neighbour too.
struct Page {
    const char *title, *text;
    std::string_view special = {}; // the bubble that it is about
    std::string_view neighbour = {};
};

void addGuide(SceneObject& page, bool isLarge)
{
    SceneObject& guide = addPicture(page, "shell/guide", isLarge ? Place{0, 66, 190} : Place{-104, 126, 78}).object();
    if (isLarge) return sway(guide);
    auto& wave = guide.add<Varnel::AnimAutoRotate>();
    wave.animMin = {0, 0, -8}, wave.animMax = {0, 0, 8};
    wave.animMode = Anims::Modes::EaseInOut;
    wave.animPeriod = 0.6f;
}

void addBubbles(SceneObject& page, const Page& content)
{
    constexpr float y = 57, side = 76;
    addPicture(page, "fx-disc", {0, y, 170, 130}, Colors::aquaRamp.light.withAlpha(0.35f));
    for (const float x : {-side, side}) addPicture(page, content.neighbour, {x, y, 54, 54});
    // The rainbow is a whole bubble and takes the middle alone, at the size of a bubble, 78. The
    // bomb and the ice are overlays, so a bubble of 78 goes beneath them and they reach beyond it
    // at 100.
    const bool isWhole = content.special == "bubble/rainbow";
    if (!isWhole) addPicture(page, content.neighbour, {0, y, 78, 78});
    const float size = isWhole ? 78 : 100; // the others lie over a bubble of their colour
    addPicture(page, content.special, {0, y, size, size});
    addSparkle(page, {0, y, 110, 80});
}

void addDots(SceneObject& page, int current, int count)
{
    constexpr float step = 15;
    // Centred on the card: five dots stand at -30, -15, 0, 15 and 30.
    for (int i = 0; i < count; i++)
        addPicture(page, i == current ? "dot-on" : "dot-off", {(float(i) - float(count - 1) / 2) * step, -113},
                   Look::light.text.withAlpha(i == current ? 1 : 0.4f));
}

// A state for each page, which fades in, and a trigger that leads to it.
void addStep(Animator& animator, SceneObject& page, const std::string& name, Button& next, bool isLast)
{
    constexpr float length = 0.25f;
    page.add<CanvasGroup>();
    // Each step sets the whole picture, not just the alpha: this page on, its siblings off, and
    // Next shown or hidden. So it doesn't matter which page was open before, and a reset to the
    // first page brings Next back.
    const auto show = [page = Ref(page), next = Ref(next), isLast](float alpha) {
        next->object().setActive(!isLast);
        for (const auto& each : page->parent()->children()) each->setActive(each.get() == page.get());
        page->need<CanvasGroup>().alpha = alpha;
    };
    animator.states.push_back({.name = name, .length = length, .tracks = {{{{0, 0}, {length, 1}}, show}}});
    // Five pages thus make four transitions, and the one at index 0 leads to the second page,
    // which is where triggerIndex starts.
    if (animator.states.size() == 1) return; // it begins with this one
    animator.transitions.push_back({"", name, name});
}

} // namespace

BubbleWelcomeView& addBubbleTour(SceneObject& overlay)
{
    const Page pages[] = {
        {"Welcome back!", "You have met the new bubbles.\nHere is what they do."},
        {"Bombs", BubblePregameToaster::textOf(0), "bubble/bomb", "samples/bubble-1"},
        {"Rainbows", BubblePregameToaster::textOf(1), "bubble/rainbow", "samples/bubble-4"},
        {"Ice", BubblePregameToaster::textOf(2), "bubble/ice", "samples/bubble-3"},
        {"All set!", "Look out for them\nin your next round."},
    };
    constexpr int count = int(std::size(pages));
    const Look& look = Look::of("bubble");
    DialogParts parts;
    addDialogBox(parts, overlay, look, "Tour", {0, -46, 323, 340});
    // The rays are wider than the card and go first among its children, so that the rest is drawn
    // over them.
    addRays(*parts.box, {0, 66, 560, 560}, Colors::aquaRamp.light.withAlpha(0.4f)).transform().setFirstSibling();
    parts.box->parent()->need<MiddleGroup>().top = 170; // the guide looks over the card
    auto& view = parts.object->add<BubbleWelcomeView>();
    auto& animator = parts.object->add<Animator>();
    view.animator = animator;
    const Place foot{0, -162, 279, 68};
    Button& next = addButton(*parts.box, {.label = "Next", .icon = "icon-arrow-right", .size = Type::primary}, foot);
    next.clicked.add(view, &BubbleWelcomeView::NextButtonClicked);
    SceneObject& book = addLayer(*parts.box, "Pages");
    for (int i = 0; i < count; i++) {
        const Page& content = pages[i];
        SceneObject& page = addLayer(book, content.title);
        if (!content.special.empty()) addBubbles(page, content);
        addGuide(page, content.special.empty());
        addText(page, content.title, {0, -32}, {.size = Type::heading, .color = look.theme.text});
        addText(page, content.text, {0, -76, content.special.empty() ? 240.f : 190.f, 50},
                {.color = look.theme.secondText, .font = "Medium"});
        addDots(page, i, count);
        const bool isLast = i == count - 1;
        // Stands in the same place as Next, which this page's state switches off.
        if (isLast)
            addButton(page, {.label = "Let's go", .icon = "icon-play", .size = Type::primary}, foot)
                .clicked.add(view, &BubbleWelcomeView::Hide);
        addStep(animator, page, content.title, next, isLast);
    }
    parts.object->setActive(false);
    return view;
}
