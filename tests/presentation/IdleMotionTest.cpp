// Motion that runs by itself, as scenes set it up.
#include "Stage.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/AnimSequence.hpp"
#include "presentation/motion/RoundIntroEffect.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/motion/SlideAcross.hpp"

using engine::Vec3;

namespace {

struct IdleMotionTest : Stage {};

TEST_F(IdleMotionTest, ReflectedMotionGoesThereAndBackForEver)
{
    auto& move = make<Varnel::AnimAutoMove>();
    // Starts half a period in, at 0.5. Each frame of 0.25 s moves it by 0.25, so it reaches 1 in
    // the second frame, turns, reaches 0 in the sixth and turns again.
    move.animPeriodOffset = 0.5f;
    std::vector<float> seen;
    for (int i = 0; i < 9; i++) {
        frames(1, 0.25f);
        seen.push_back(move.transform().localPosition().x);
    }
    EXPECT_THAT(seen, testing::ElementsAre(0.75f, 1, 0.75f, 0.5f, 0.25f, 0, 0.25f, 0.5f, 0.75f));
}

TEST_F(IdleMotionTest, OnceMeansOnePassOrOneWayAndBack)
{
    for (bool reflected : {false, true}) {
        auto& move = make<Varnel::AnimAutoMove>();
        move.looping = false;
        move.autoPlay = true;
        move.animReflected = reflected;
        move.play();
        // One way takes 1 s. A single pass still runs after 3 frames (0.75 s) and is over after 5
        // (1.25 s). There and back takes 2 s, so it still runs after 7 frames (1.75 s) and is over
        // after 9 (2.25 s).
        frames(reflected ? 7 : 3, 0.25f);
        EXPECT_TRUE(move.isPlaying());
        frames(2, 0.25f);
        EXPECT_FALSE(move.isPlaying());
        // Both kinds end at the start, so a single pass doesn't stay at its far end.
        EXPECT_EQ(move.transform().localPosition().x, 0);
    }
}

TEST_F(IdleMotionTest, AGradientSpreadsOverItsGroup)
{
    auto& colors = make<AnimAutoColorGradient>();
    colors.gradient = {{0, {0, 0, 0}}, {1, {1, 1, 1}}};
    for (int i = 0; i < 4; i++) colors.graphics.push_back(make<engine::Image>());
    // The gradient runs from black to white, so red equals the place on it. Offsets are divided by
    // the count of graphics: the last of four lies 3/4 of the spread after the first, giving 0.1 +
    // 0.75 * 1 = 0.85 and 0.1 + 0.75 * 0.5 = 0.475.
    for (const auto& [fit, last] : {std::pair{1.f, 0.85f}, {0.5f, 0.475f}}) {
        colors.fitOffsetsToPercent = fit;
        colors.setOffsetColors(0.1f);
        EXPECT_FLOAT_EQ(colors.graphics[0]->color.r, 0.1f);
        EXPECT_FLOAT_EQ(colors.graphics[3]->color.r, last);
    }
}

TEST_F(IdleMotionTest, ASwitcherKeepsOneObjectOnWhateverItsCurve)
{
    for (auto mode : {Anims::Modes::Linear, Anims::Modes::Sine, Anims::Modes::SpringLoose}) {
        auto& switcher = make<AutoAnimObjectSwitcher>();
        switcher.animMode = mode;
        for (int i = 0; i < 3; i++) switcher.toggleObjects.push_back(makeObject());
        // Covers 4.5 s in uneven steps. Whatever the curve returns on the way has to end as one
        // valid place in the list, for none or two objects on would fail at once.
        for (int i = 0; i < 50; i++) {
            frames(1, 0.09f);
            const int on = int(std::ranges::count_if(switcher.toggleObjects, [](auto& o) { return o->isActive(); }));
            ASSERT_EQ(on, 1);
        }
    }
    frames(1); // an empty list does no harm
    make<AutoAnimObjectSwitcher>();
    frames(1);
}

TEST_F(IdleMotionTest, LettersFlyInHoldFlyOutAndSwitchThemselvesOff)
{
    // The sequence starts when its object is switched on, so the letters must be in the list and
    // in place before that.
    auto& letters = prepare<AnimSequenceLetters>();
    for (int i = 0; i < 5; i++) {
        letters.elems.push_back(make<engine::Label>());
        letters.elems.back()->transform().setLocalPosition({i * 20.f, 0, 0});
    }
    letters.object().setActive(true);
    // Already true before any frame: switching on puts the letter 200 to the left of its own
    // place, so it isn't seen there first.
    EXPECT_EQ(letters.elems[0]->transform().localPosition(), Vec3(-200, 0, 0));
    seconds(1.1f);
    EXPECT_EQ(letters.elems[0]->transform().localPosition(), Vec3(0, 0, 0));
    EXPECT_EQ(letters.elems[0]->color.a, 1);
    // After 2.1 s the first letter is out, 200 to the right and clear, yet the object stays on. It
    // goes off only later, by 3.6 s.
    seconds(1);
    EXPECT_EQ(letters.elems[0]->transform().localPosition(), Vec3(200, 0, 0));
    EXPECT_EQ(letters.elems[0]->color.a, 0);
    EXPECT_TRUE(letters.object().isActive());
    seconds(1.5f);
    EXPECT_FALSE(letters.object().isActive());
}

TEST_F(IdleMotionTest, MessagesComeOneAfterTheOther)
{
    auto& text = prepare<AnimSequenceText>();
    text.label = make<engine::Label>();
    text.messages = {"Hi", "Hello"};
    text.object().setActive(true);
    // The first message is fully visible at 2.2 s, the second has replaced it by 4.4 s.
    seconds(2.2f);
    EXPECT_EQ(text.label->text, "Hi");
    EXPECT_EQ(text.label->color.a, 1);
    seconds(2.2f);
    EXPECT_EQ(text.label->text, "Hello");
    // Switched off in the middle of a message, it must clear the label at once, with no frame in
    // between.
    text.object().setActive(false);
    EXPECT_EQ(text.label->text, "");
}

TEST_F(IdleMotionTest, ARoundIsAnnouncedAndGone)
{
    auto& intro = prepare<RoundIntroEffect>();
    intro.roundText = make<engine::Label>();
    intro.foreground = intro.object().add("panel");
    intro.background = intro.object().add("ground");
    intro.background->add<engine::CanvasGroup>();
    intro.highlight = intro.object().add("glint").add<engine::Image>();
    // The round that equals the total gets the final text instead of its number. The second pass
    // also shows that the effect can run again after it has switched its object off.
    for (const auto& [round, text] : {std::pair{3, "Round 3"}, {5, "Final Round"}}) {
        intro.setupRound(round, 5);
        EXPECT_EQ(intro.roundText->text, text);
        intro.play(0);
        frames(1, 1 / 60.f);
        EXPECT_LT(intro.foreground->transform().localPosition().x, -350);
        seconds(0.48f);
        EXPECT_NEAR(intro.foreground->transform().localPosition().x, 0, 1);
        seconds(0.7f);
        EXPECT_FALSE(intro.object().isActive());
    }
}

TEST_F(IdleMotionTest, ABannerPlayedAgainOnItsWayRunsToItsEnd)
{
    // Text, highlight and canvas group are left out here, so the effect must run without them.
    auto& intro = prepare<RoundIntroEffect>();
    intro.foreground = intro.object().add("panel");
    intro.background = intro.object().add("ground");
    for (UIEffectBase* banner :
         {static_cast<UIEffectBase*>(&intro), static_cast<UIEffectBase*>(&prepare<SlideAcross>())}) {
        banner->object().setActive(true);
        banner->play(0);
        seconds(0.8f);
        // Played again after 0.8 s. At 1.5 s the round banner's first run would be over, as it
        // takes less than 1.2 s, so being active then shows that the second run counts. That one
        // has ended 1.2 s after its own start.
        banner->play(0);
        seconds(0.7f);
        EXPECT_TRUE(banner->object().isActive());
        seconds(0.5f);
        EXPECT_FALSE(banner->object().isActive());
    }
}

TEST_F(IdleMotionTest, ALargeShakeIsNotCutShortByASmallOne)
{
    auto& shake = make<ScreenShakeUI>();
    engine::Transform& board = makeObject().transform();
    shake.shakeParents = {board};
    board.setPosition({10, 20, 0});
    // Never far, and never nowhere.
    const auto isMoved = [&] {
        const float way = engine::length(board.position() - Vec3(10, 20, 0));
        EXPECT_LE(way, 8);
        return way > 0;
    };
    frames(2, 1 / 60.f);

    ScreenShakeUI::startShake(false);
    seconds(0.2f);
    EXPECT_TRUE(isMoved());
    ScreenShakeUI::startShake(true);
    seconds(0.8f);
    // Asked for 0.8 s into the large shake. The board still moves at 0.9 s and rests at 1.1 s, so
    // the small one neither ends the large one nor adds much to it.
    ScreenShakeUI::startShake(false);
    seconds(0.1f);
    EXPECT_TRUE(isMoved());
    for (int i = 0; i < 12; i++) {
        seconds(1 / 60.f);
        // Only the check of the distance inside isMoved matters here; the shake may end in any of
        // these frames.
        isMoved();
    }
    EXPECT_FALSE(isMoved());
}

TEST_F(IdleMotionTest, AShakeSwitchedOffLeavesNothingOutOfPlace)
{
    auto& shake = make<ScreenShakeUI>();
    engine::Transform& board = makeObject().transform();
    shake.shakeParents = {board};
    frames(2, 1 / 60.f);
    for (int round = 0; round < 2; round++) {
        ScreenShakeUI::startShake(true);
        seconds(0.2f);
        EXPECT_NE(board.position(), Vec3(0)) << "a later shake starts anew";
        // Must put the board back during the call, as no frame follows in which it could be done.
        shake.object().setActive(false);
        EXPECT_EQ(board.position(), Vec3(0));
        shake.object().setActive(true);
    }
}

} // namespace
