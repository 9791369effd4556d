/*
 * Builds four pages of small moving examples side by side in a strip: motion that runs by itself,
 * pictures, sequences and panels. DecorationPages::add() makes each page and hands it to one
 * builder, which creates the objects, sets the fields of their components and ties buttons to
 * them. The first two builders lay out their things through Row, which counts the places taken;
 * the other two set their coordinates directly. Afterwards the code here acts only through the
 * callbacks of the buttons.
 */
#include "shelf/screens/DecorationPages.hpp"
#include "engine/sound/Audio.hpp"
#include "presentation/motion/Pulser.hpp"
#include "shelf/motion/AnimSequence.hpp"
#include "shelf/motion/IdleMotion.hpp"
#include "shelf/motion/SimpleMover.hpp"
#include "shelf/motion/SpriteFrameAnimationView.hpp"
#include "shelf/motion/SpriteRandomizer.hpp"
#include "shelf/screens/MeshColors.hpp"
#include "shelf/screens/SlidingControlPanel.hpp"
#include "shelf/screens/TabControl.hpp"
#include "shelf/sound/AudioSequence.hpp"
#include <fmt/format.h>

using engine::Image;
using engine::Ref;
using engine::SceneObject;
using engine::Sprite;
using engine::Vec3;

namespace {

constexpr std::string_view overCanvas = "fx_over"; // where things of the world lie above the page

const Sprite* gem(int which) { return Sprite::find(fmt::format("gem-{}", which)); }

// One page with places for six things and their names.
struct Row {
    SceneObject& page;
    const Look& look;
    int places = 0;

    SceneObject& add(const char* name)
    {
        // The six places are 55 wide and centred on the page: the first lies at x = -137.5, the
        // sixth at 5 × 55 - 137.5 = 137.5.
        SceneObject& place = addBox(page, name, {places++ * 55 - 137.5f, 0, 55, 96});
        addText(place, name, {0, -34}, {.size = Type::caption, .color = look.theme.secondText});
        // Returns the inner box instead of the place, so that a thing can turn, scale or move
        // without taking its caption along.
        return addBox(place, "Thing", {0, 10, 40, 40});
    }
    SceneObject& addGem(const char* name, int which)
    {
        SceneObject& thing = add(name);
        thing.add<Image>().sprite = gem(which);
        return thing;
    }
};

// Row comes by value with its count at 0, so each page fills its places from the left.
void addSelfRunning(Row row)
{
    auto& swing = row.addGem("swing", 1).add<Varnel::AnimAutoRotate>();
    swing.animMin = {0, 0, -30};
    swing.animMax = {0, 0, 30};
    swing.animMode = Anims::Modes::ExpSCurve;

    auto& grow = row.addGem("grow", 2).add<Varnel::AnimAutoScale>();
    grow.animMin = Vec3(0.8f);
    grow.animMax = Vec3(1.1f);

    // A speed other than 0 chooses the steady turn over the swing; 90 degrees a second is one
    // round in 4 s.
    row.addGem("spin", 3).add<Varnel::AnimAutoSpin>().spinSpeed = {0, 0, 90};

    auto& arc = row.addGem("arc", 4).add<AnimAutoMoveCurve>();
    arc.transform().setLocalScale(0.5f);
    arc.animMode = Anims::Modes::CustomCurve;
    // Read as time, value and slopes, x goes evenly from 0 to 1 while y climbs to 1 at the middle
    // and falls back. Between animMin and animMax that makes an arch from (-16, -4) over (0, 24)
    // to (16, -4).
    arc.animCurveX = {{0, 0, 1, 1}, {1, 1, 1, 1}};
    arc.animCurveY = {{0, 0, 4, 4}, {0.5f, 1}, {1, 0, -4, -4}};
    arc.animMin = {-16, -4, 0};
    arc.animMax = {16, 24, 0};

    auto& turns = row.add("in turn").add<AutoAnimObjectSwitcher>();
    turns.animPeriod = 2;
    // The four pictures share one spot, which works because the switcher keeps a single one on.
    for (int i = 1; i <= 4; i++) turns.toggleObjects.push_back(addPicture(turns.object(), gem(i)->name, {}).object());

    SimpleMover& mover = row.addGem("move", 5).add<SimpleMover>();
    mover.transform().setLocalScale(0.5f);
    mover.reflected = true;
    // With reflected set these are local positions, not offsets, so y repeats the 10 at which
    // Row::add() puts a thing.
    mover.start = {-14, 10, 0};
    mover.end = {14, 10, 0};
}

void addPictures(Row row)
{
    auto& pulse = row.addGem("pulse", 6).add<SpinPulse>();
    pulse.scaleMin = Vec3(0.8f);
    pulse.spinSpeed = {0, 0, -60};

    SceneObject& book = row.add("frames");
    book.transform().setLocalScale(0.75f);
    auto& frames = book.add<SpriteFrameAnimationView>();
    auto& screen = book.add<engine::SpriteRenderer>();
    screen.sortingLayer = overCanvas;
    frames.TargetRenderer = screen;
    frames.FramesPerSecond = 4;

    auto& single = row.add("chance").add<SpriteRandomizer>();
    single.transform().setLocalScale(0.75f);
    single.sprite = single.object().add<engine::SpriteRenderer>();
    single.sprite->sortingLayer = overCanvas;

    auto& group = row.add("weight").add<SpriteGroupRandomizer>();
    // Remainder and quotient lay out two by two: i = 1 gives (10, -10), i = 2 gives (-10, 10).
    for (int i = 0; i < 4; i++)
        group.images.push_back(addPicture(group.object(), "white", {i % 2 * 20 - 10.f, i / 2 * 20 - 10.f, 18, 18}));
    // They add up to 12, so the first gem gets half of the draws, the second a sixth and the
    // others a twelfth each. The order must match that of group.sprites.
    group.weights = {6, 2, 1, 1, 1, 1};
    for (int i = 1; i <= 6; i++) {
        frames.SpriteFrameImages.push_back(gem(i));
        single.sprites.push_back(gem(i));
        group.sprites.push_back(gem(i));
    }

    SceneObject& glow = row.add("glow");
    glow.transform().setLocalScale(24);
    glow.add<engine::MeshRenderer>().sortingLayer = overCanvas;
    glow.add<RadialGradientMesh>();

    SceneObject& ground = row.add("ground");
    ground.transform().setLocalScale(40);
    auto& square = ground.add<engine::MeshRenderer>();
    square.sortingLayer = overCanvas;
    // Corners run lower left, upper right, lower right, upper left. Both triangles share the
    // diagonal from 0 to 1 and go clockwise. The square is 1 wide, so the scale of 40 brings it to
    // the size of the other things' boxes.
    square.mesh.vertices = {{-.5f, -.5f, 0}, {.5f, .5f, 0}, {.5f, -.5f, 0}, {-.5f, .5f, 0}};
    square.mesh.triangles = {0, 3, 1, 1, 2, 0};
    auto& colors = ground.add<MeshVertexColorer>();
    colors.colorTop = Colors::sunRamp.base;
    colors.colorBot = Colors::coralRamp.base;
}

// Pictures, words and notes, all one after the other, at each tap.
void addSequences(SceneObject& page, const Look& look)
{
    using Element = AnimSequence::AnimSequenceElem;
    AnimSequence& stars = addBox(page, "Stars", {-50, 0, 120, 40}).add<AnimSequence>();
    for (auto action : {Element::AnimAction::FadeIn, Element::AnimAction::SlideIn, Element::AnimAction::Scale}) {
        // The size is read before this star is added, so x becomes -38, 0 and 38.
        SceneObject& star = addBox(stars.object(), "Star", {stars.elements.size() * 38 - 38.f, 0, 32, 32});
        star.add<engine::CanvasGroup>();
        addPicture(star, "icon-star", {0, 0, 32, 32}, look.theme.highlight);
        // The spring reaches the scaled star only; show() gives fades and slides EaseInOut
        // whatever the mode.
        stars.elements.push_back({.obj = star, .action = action, .mode = Anims::Modes::Spring});
    }

    AnimSequenceText& words = addBox(page, "Words", {90, 0, 140, 40}).add<AnimSequenceText>();
    words.label = addText(words.object(), "", {}, {.color = look.theme.text});
    words.messages = {"Ready?", "Set ...", "Go!"};
    // Much shorter than the defaults: "Ready?" takes 0.3 s to fade in, holds 0.26 s, fades for 0.3
    // s and is followed by a pause of 0.2 s, 1.06 s in all.
    words.displayTime = words.delayTime = 0.2f;

    AudioSequence& notes = page.add("Notes").add<AudioSequence>();
    notes.audioModel = notes.object().add<AudioModel>();
    notes.autoPlay = false;
    for (const engine::AudioClip* clip : engine::AudioClip::series("star")) {
        // Each clip gets a source of its own, and source and time are added in the same turn so
        // that both lists stay equally long.
        auto& source = notes.object().add<engine::AudioSource>();
        source.clip = clip;
        source.authoredVolume = clip->volume;
        notes.sources.push_back(source);
        notes.playTimes.push_back(0.3f);
    }

    addRoundButton(page, "icon-play", {-137, -2})
        .clicked.add([stars = Ref(&stars), words = Ref(&words), notes = Ref(&notes)] {
            // A tap may come while the stars still move. Stopping them comes first, or the old
            // steps would go on changing what reset() has just put back.
            stars->stopRoutines();
            stars->reset();
            stars->start(stars->show());
            // Off and on again restarts the words: disabled() stops the routine and clears the
            // label, enabled() begins with the first message.
            words->object().setActive(false);
            words->object().setActive(true);
            notes->play();
        });
}

void addPanels(SceneObject& page, const Look& look)
{
    TabControl& tabs = page.add("Tabs").add<TabControl>();
    for (const char* name : {"star", "coin", "flag"}) {
        const std::string icon = std::string("icon-") + name;
        // Read before the button is added, so the three stand at x = -137, -83 and -29.
        const float x = tabs.tabButtons.size() * 54 - 137.f;
        engine::Button& button = addRoundButton(tabs.object(), icon, {x, 8});
        button.clicked.add([tabs = Ref(&tabs), own = Ref(&button)] { tabs->pickTab(own->object()); });
        // Button, dot and picture are added in the same turn, so one index stands for the same tab
        // in all three lists.
        tabs.tabButtons.push_back(button);
        tabs.btnHighlights.push_back(addPicture(tabs.object(), "dot-on", {x, -30}, look.theme.highlight));
        tabs.tabParents.push_back(addPicture(tabs.object(), icon, {34, 0, 40, 40}, look.theme.highlight).object());
    }

    // The outer box holds the place on the page; the panel inside it starts at 0 and can slide
    // without a thought for where the box stands.
    SceneObject& rest = addBox(page, "Panel", {84, 0, 48, 52});
    auto& panel = addBox(rest, "Sliding", {0, 0, 48, 52}).add<SlidingControlPanel>();
    // Both fields get the same value, so the direction is sideways whichever of them is read.
    panel.slideDirection = panel.slideDirectionAndroid = {1, 0};
    engine::Button& toggle = addButton(panel.object(), {.picture = "button-round"}, {0, 0, 48, 52});
    toggle.clicked.add(panel, &SlidingControlPanel::toggle);
    panel.showImage = addPicture(*toggle.object().find("Face"), "icon-arrow-right", {0, 0, 24, 24});
    panel.hideImage = addPicture(*toggle.object().find("Face"), "icon-arrow-left", {0, 0, 24, 24});
    // Both arrows lie on the same spot of the button's face, so one has to be off at the start.
    panel.hideImage->setEnabled(false);
}

} // namespace

void DecorationPages::add(SceneObject& strip, const Look& look)
{
    // x belongs to the lambda, hence mutable, and grows by a full width with each call. Pages are
    // 32 narrower than that, which leaves a gap of 32 between neighbours.
    auto addPage = [&, x = 0.f]() mutable -> SceneObject& {
        SceneObject& page = addPicture(strip, "box", {x, 0, width - 32, height - 4}, look.theme.well).object();
        x += width;
        return page;
    };
    // The order of these calls is the order of the pages from left to right.
    addSelfRunning({addPage(), look});
    addPictures({addPage(), look});
    addSequences(addPage(), look);
    addPanels(addPage(), look);
}
