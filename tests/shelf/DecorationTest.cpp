// What scenes put on objects and no code calls: movers, flip-books, chance, probes, panels and meshes.
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/physics/Physics.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/CanvasMesh.hpp"
#include "presentation/motion/TendrilView.hpp"
#include "shelf/motion/AnimSequence.hpp"
#include "shelf/motion/IdleMotion.hpp"
#include "shelf/motion/SimpleMover.hpp"
#include "shelf/motion/SpriteFrameAnimationView.hpp"
#include "shelf/motion/SpriteRandomizer.hpp"
#include "shelf/screens/CanvasFramer.hpp"
#include "shelf/screens/MeshColors.hpp"
#include "shelf/screens/PerfTester.hpp"
#include "shelf/screens/ShakeDetector.hpp"
#include "shelf/screens/SlidingControlPanel.hpp"
#include "shelf/screens/TabControl.hpp"
#include "shelf/sound/AudioSequence.hpp"
#include "tests/presentation/Stage.hpp"

using engine::Vec3;
using testing::ElementsAre;

namespace {

struct DecorationTest : Stage {
    // Which of the objects are on, as digits.
    static std::string on(const std::vector<engine::Ref<engine::SceneObject>>& objects)
    {
        // Each position is added as a number, so the string can be read digit by digit only for
        // lists of fewer than ten; with objects 0 and 2 on it gives "02".
        std::string seen;
        for (std::size_t i = 0; i < objects.size(); i++)
            if (objects[i]->isActive()) seen += std::to_string(i);
        return seen;
    }
};

TEST_F(DecorationTest, AMoverGoesOnFromWhereItStandsEachTimeItIsSwitchedOn)
{
    // The fields are set while the object is still off, so that the mover finds them when it is
    // switched on.
    auto& mover = prepare<SimpleMover>();
    mover.transform().setLocalPosition({10, 0, 0});
    mover.end = {0, 5, 0};
    // The end is an offset from where the object stands at that moment, not a place: from (10, 0,
    // 0) the first run leads to (10, 5, 0), and the second goes on from there to (10, 10, 0).
    for (float height : {5.f, 10.f}) {
        mover.object().setActive(true);
        seconds(1.5f);
        EXPECT_EQ(mover.transform().localPosition(), Vec3(10, height, 0));
        mover.object().setActive(false);
    }
}

TEST_F(DecorationTest, ASpinTurnsABodyOrTheObjectAndEndsAfterAPeriodUnlessItLoops)
{
    // With a body the turn has to show in the body's rotation, without one in the object's own
    // angles; the rest of the case is the same for both.
    for (bool hasBody : {false, true}) {
        auto& spin = prepare<Varnel::AnimAutoSpin>();
        engine::Body* body = hasBody ? &spin.object().add<engine::Body>() : nullptr;
        spin.looping = false;
        spin.autoPlay = true;
        spin.spinSpeed = {0, 0, 80};
        spin.object().setActive(true);
        // Twenty frames of 0.125 s make 2.5 s, long enough for a spin that doesn't loop to have
        // ended by itself.
        frames(20, 0.125f);
        EXPECT_FALSE(spin.isPlaying());
        // The spin covers 80 degrees in all. One frame turns it by 80 * 0.125 = 10, so a tolerance
        // of 11 forgives a single frame too many or too few.
        EXPECT_NEAR(body ? body->rotation() : spin.transform().localAngles().z, 80, 11);
    }
}

TEST_F(DecorationTest, PicturesAndObjectsTakeTurns)
{
    auto& cycle = prepare<Varnel::AnimAutoImageCycle>();
    auto& turns = prepare<AutoAnimObjectSwitcher>();
    for (int i = 0; i < 4; i++) cycle.images.push_back(makeObject());
    for (int i = 0; i < 3; i++) turns.toggleObjects.push_back(makeObject());
    cycle.object().setActive(true);
    turns.object().setActive(true);
    std::string images, objects;
    for (int i = 0; i < 32; i++) {
        // At 1/16 s a frame, the 32 frames cover two seconds. Each one adds the digits of what is
        // on, so a frame with nothing on, or with two objects at once, would change the strings
        // below.
        frames(1, 1 / 16.f);
        images += on(cycle.images);
        objects += on(turns.toggleObjects);
    }
    EXPECT_EQ(images, "12301230123012303210321032103210"); // a second there, and one back
    // Every object gets its turn on the way up and again on the way down. The turns are of unequal
    // length, 4, 7, 9, 7 and 5 frames, unlike the pictures, which change with each frame.
    EXPECT_EQ(objects, "00001111111222222222111111100000");
}

TEST_F(DecorationTest, AFlipBookShowsOnePictureAFrameAtMost)
{
    const engine::Sprite pictures[3];
    auto& book = make<SpriteFrameAnimationView>();
    book.TargetRenderer = makeObject().add<engine::SpriteRenderer>();
    frames(1); // no pictures: no harm
    for (const auto& each : pictures) book.SpriteFrameImages.push_back(&each);
    std::string seen;
    for (int i = 0; i < 5; i++) {
        frames(1, 1 / 30.f);
        // The distance from the start of the array is the picture's index. This works only because
        // the book was given pointers into this same array.
        seen += std::to_string(book.TargetRenderer->sprite - pictures);
    }
    // The first frame shows picture 0, not 1, and after the last picture the book begins again.
    EXPECT_EQ(seen, "01201");
}

TEST_F(DecorationTest, PicturesByWeightAndNoneWithoutAny)
{
    const engine::Sprite pictures[2];
    auto& chance = make<SpriteGroupRandomizer>();
    // Sprites and weights belong together by position, so the second picture gets the weight 3.
    for (const auto& each : pictures) chance.sprites.push_back(&each);
    for (int i = 0; i < 400; i++) chance.images.push_back(make<engine::Image>());
    chance.weights = {1, 3};
    chance.randomize();
    // Three of four parts of the weight lie on the second picture, hence 300 of 400. The standard
    // deviation is the root of 400 * 0.75 * 0.25, about 8.7, so a tolerance of 40 leaves chance
    // hardly any room to fail the test.
    EXPECT_NEAR(std::ranges::count_if(chance.images, [&](auto& each) { return each->sprite == &pictures[1]; }), 300,
                40);
    // When the weights add up to nothing there is no picture to choose, and the images are
    // disabled instead of keeping the sprite from the first round.
    chance.weights = {0, 0};
    chance.randomize();
    EXPECT_TRUE(std::ranges::none_of(chance.images, [](auto& each) { return each->isEnabled(); }));
}

TEST_F(DecorationTest, AProbeTellsTheMeanOfItsLastFrames)
{
    auto& probe = prepare<PerfTester>();
    // A child that is there beforehand must not come on top of the copies: the probe has to end
    // with three children, as templateTarget asks.
    probe.object().add("old");
    probe.fps = make<engine::Label>();
    probe.templateObject = makeObject("template");
    probe.templateTarget = 3;
    probe.object().setActive(true);
    std::vector<std::string> seen;
    for (int i = 0; i < 16; i++) {
        frames(1, 1 / 30.f);
        seen.push_back(probe.fps->text);
    }
    // The figures fit a window of sixteen frames that starts out full of 60: (15 * 60 + 30) / 16 =
    // 58.125, then 56.25, then 54.375. After sixteen frames only values of 30 are left in it.
    EXPECT_THAT(std::vector(seen.begin(), seen.begin() + 3), ElementsAre("58.1", "56.2", "54.4"));
    EXPECT_EQ(seen.back(), "30");
    EXPECT_EQ(probe.object().children().size(), 3u);

    auto& mover = make<PerfMover>();
    // The steps in y are -2, -4 and +2, which fits a fall that quickens by 2 each frame. At -6 the
    // mover is below the limit of -3, so its -4 is turned into 4 and then slowed by 2. It may thus
    // be outside its bounds for a frame.
    mover.moveMin = {-10, -3, 0};
    mover.moveMax = {10, 10, 0};
    frames(1, 0.02f);
    EXPECT_FLOAT_EQ(mover.transform().position().y, -2);
    frames(1, 0.02f);
    EXPECT_FLOAT_EQ(mover.transform().position().y, -6);
    frames(1, 0.02f);
    EXPECT_FLOAT_EQ(mover.transform().position().y, -4) << "it has bounced";
}

TEST_F(DecorationTest, SoundsFollowEachOtherByTheirGaps)
{
    AudioModel::loadSettings();
    auto& notes = prepare<AudioSequence>();
    notes.audioModel = make<AudioModel>();
    // Each gap counts from the sound before it, so the sounds start at 0, 0.5 and 1 s. Counted
    // from the beginning, the last two would start together.
    for (float gap : {0.f, 0.5f, 0.5f}) {
        auto& source = make<engine::AudioSource>();
        source.clip = engine::AudioClip::find("home");
        notes.sources.push_back(source);
        notes.playTimes.push_back(gap);
    }
    notes.object().setActive(true);
    std::string seen;
    for (int i = 0; i < 10; i++) {
        frames(1);
        seen += std::to_string(std::ranges::count_if(notes.sources, [](auto& each) { return each->isPlaying(); }));
    }
    // The count never falls, since a sound that has started plays on while the next ones join it.
    EXPECT_EQ(seen, "1111222233");
}

TEST_F(DecorationTest, AJoltIsToldOnceInAWhile)
{
    struct Owner : engine::Component, IShakeDelegate {
        int shakes = 0;
        void shakeActivated() override { shakes++; }
    };
    auto& detector = make<ShakeDetector>();
    auto& owner = make<Owner>();
    detector.shakeDelegate = owner;
    detector.shakeThreshold = 0.2f;
    const auto jolt = [](float side) {
        engine::InputFeed::setTilt({side, 0});
        frames(1, 1 / 60.f);
    };
    // Two quiet frames come first, so that the jolt is a change against a level device and not the
    // first reading.
    frames(2, 1 / 60.f);
    jolt(1);
    EXPECT_EQ(owner.shakes, 1);
    // From 1 to -1 is twice the change of the first jolt, yet it isn't reported, because it comes
    // only a frame later. After the 0.6 s below the detector listens again.
    jolt(-1);
    EXPECT_EQ(owner.shakes, 1);
    seconds(0.6f);
    jolt(1);
    EXPECT_EQ(owner.shakes, 2);
}

TEST_F(DecorationTest, APanelSlidesOutByItsOwnSizeAndTabsShowOnePage)
{
    auto& panel = make<SlidingControlPanel>();
    panel.rect().setSize({300, 100});
    // The direction is a factor of the panel's own size, for each axis: 300 * 1 and 100 * -0.5
    // give the place (300, -50).
    panel.slideDirection = {1, -0.5f};
    panel.showImage = make<engine::Image>();
    panel.hideImage = make<engine::Image>();
    // The panel gets a frame to start in before it is toggled.
    frames(1);
    panel.toggle();
    seconds(1);
    EXPECT_EQ(panel.transform().localPosition(), Vec3(300, -50, 0));
    EXPECT_TRUE(panel.hideImage->isEnabled() && !panel.showImage->isEnabled());
    panel.toggle();
    seconds(1);
    EXPECT_EQ(panel.transform().localPosition(), Vec3(0));
    EXPECT_TRUE(!panel.hideImage->isEnabled() && panel.showImage->isEnabled());

    // Tabs mark the chosen button in two ways. Without colours the highlights of the others are
    // switched off; with colours they stay on and take tabColorOff.
    for (bool colors : {false, true}) {
        auto& tabs = prepare<TabControl>();
        tabs.colorTabs = colors;
        // The three lists run in parallel: button, highlight and page of a tab share an index, so
        // each round has to add to all of them.
        for (int i = 0; i < 3; i++) {
            tabs.tabButtons.push_back(make<engine::Button>());
            tabs.btnHighlights.push_back(make<engine::Image>());
            tabs.tabParents.push_back(makeObject());
        }
        tabs.object().setActive(true);
        frames(1);
        EXPECT_EQ(on(tabs.tabParents), "0");
        tabs.pickTab(tabs.tabButtons[2]->object());
        EXPECT_EQ(on(tabs.tabParents), "2");
        EXPECT_EQ(tabs.btnHighlights[0]->object().isActive(), colors);
        if (colors) {
            EXPECT_EQ(tabs.btnHighlights[0]->color, tabs.tabColorOff);
        }
    }
}

TEST_F(DecorationTest, MeshesAreColouredFromTheirLowestToTheirHighestPoint)
{
    // With its own vertices as the range, -2 to 0, the mesh gets 0, 0.5 and 1. Otherwise the range
    // is a fixed one with its middle at 0, so the vertex at 0 gets 0.5 and the one at -1 is
    // already at the bottom.
    for (const auto& [own, top] : {std::pair{true, 1.f}, {false, 0.5f}}) {
        auto& colors = prepare<MeshVertexColorer>();
        auto& mesh = colors.object().add<engine::MeshRenderer>().mesh;
        mesh.vertices = {{0, -2, 0}, {0, -1, 0}, {0, 0, 0}};
        colors.colorToVerts = own;
        colors.colorBot = {0, 0, 0};
        colors.object().setActive(true);
        frames(1);
        EXPECT_FLOAT_EQ(mesh.colors[0].r, 0);
        EXPECT_FLOAT_EQ(mesh.colors[1].r, own ? 0.5f : 0);
        EXPECT_FLOAT_EQ(mesh.colors[2].r, top);
    }
    auto& disc = prepare<RadialGradientMesh>();
    auto& mesh = disc.object().add<engine::MeshRenderer>().mesh;
    disc.steps = 4;
    disc.object().setActive(true);
    frames(1);
    EXPECT_LT(engine::length(mesh.vertices[2] - Vec3(1, 0, 0)), 1e-6f);
    // Vertex 0 is the hub and 1 to 4 are the rim, a quarter turn apart. The last triangle returns
    // to vertex 1 instead of needing a fifth one on the rim.
    EXPECT_THAT(mesh.triangles, ElementsAre(0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 1));
}

TEST_F(DecorationTest, ACameraStandsWhereTheCanvasFillsItsHeight)
{
    auto& canvas = make<engine::Canvas>();
    canvas.object().rect().setSize({300, 400});
    canvas.transform().setPosition({20, 30, 0});
    auto& framer = make<CanvasFramer>();
    auto& camera = framer.object().add<engine::Camera>();
    camera.isOrthographic = false;
    camera.fieldOfView = 90;
    framer.canvas = canvas;
    frames(1);
    // Half the height is 200, and the tangent of half of 90 degrees is 1, so the camera stands 200
    // in front of the canvas. The width of 300 plays no part.
    EXPECT_LT(engine::length(framer.transform().position() - Vec3(20, 30, -200)), 1e-3f);
}

TEST_F(DecorationTest, ATendrilGrowsThenWavesInWholeSegments)
{
    auto& mesh = prepare<CanvasMesh>();
    mesh.object().rect().setSize({100, 100});
    auto& view = mesh.object().add<TendrilView>();
    view.canvasMesh = mesh;
    // No variation of the radius and a curve that stays at 0 keep the tendril straight, so that x
    // shows nothing but half its width.
    view.RadiusVariation = 0;
    view.InfluenceCurve = {{0, 0}, {1, 0}};
    mesh.object().setActive(true);
    view.Reset();
    view.SetEndPoints({0, 0, 0}, {0, 142, 0});
    view.Animate(0.5f, 0);
    frames(2);
    // The check stops the test here if the count is wrong, because the lines below index into the
    // vertices.
    ASSERT_EQ(mesh.mesh.vertices.size(), 4u);
    EXPECT_GT(mesh.mesh.vertices[2].y, 32);
    EXPECT_LT(mesh.mesh.vertices[2].y, 142);
    seconds(0.6f);
    ASSERT_EQ(mesh.mesh.vertices.size(), 44u);
    // The strip doesn't begin at its start point but 32 further on, and from there runs 110 to the
    // end point at 142.
    EXPECT_NEAR(mesh.mesh.vertices[0].y, 32, 1e-3f);
    EXPECT_NEAR(mesh.mesh.vertices[43].y, 142, 1e-3f);
    for (const Vec3& each : mesh.mesh.vertices) EXPECT_NEAR(std::abs(each.x), 2.75f, 0.26f) << "half of 5 to 6";
}

TEST_F(DecorationTest, StepsFollowEachOtherAndOneWithoutAnActionOnlyTakesItsTime)
{
    using Element = AnimSequence::AnimSequenceElem;
    auto& sequence = make<AnimSequence>();
    for (auto action : {Element::AnimAction::FadeIn, Element::AnimAction::FadeInOut, Element::AnimAction::Scale}) {
        engine::SceneObject& object = makeObject();
        object.add<engine::CanvasGroup>();
        sequence.elements.push_back({.obj = object, .action = action});
    }
    sequence.elements[1].customDelay = 0.5f;
    // This is the custom delay alone. The run below takes longer, so the value doesn't tell when
    // show() has finished.
    EXPECT_EQ(sequence.duration(), 0.5f);
    sequence.reset();
    sequence.start(sequence.show());
    seconds(0.35f);
    EXPECT_EQ(sequence.elements[0].obj->get<engine::CanvasGroup>()->alpha, 1);
    seconds(0.43f);
    // After 0.78 s the third step still hasn't begun, though the second has no visible effect: it
    // holds up the sequence for its 0.5 s all the same. By 1.18 s the scaling is complete.
    EXPECT_EQ(sequence.elements[2].obj->transform().localScale(), Vec3(0));
    seconds(0.4f);
    EXPECT_EQ(sequence.elements[2].obj->transform().localScale(), Vec3(1));
}

} // namespace
