// Sequences, banners and idle motion, as scenes set them up.
#include "engine/draw/Graphics.hpp"
#include "shelf/motion/AnimSequence.hpp"
#include "shelf/motion/Banners.hpp"
#include "shelf/motion/IdleMotion.hpp"
#include "tests/presentation/Stage.hpp"

using engine::Vec3;

namespace {

struct MotionTest : Stage {};

TEST_F(MotionTest, ASwitcherKeepsOneObjectOnWhateverItsCurve)
{
    // The curve decides which object is on, and whatever it yields, even past either end, has to
    // lead to exactly one of the three. Fifty frames of 0.09 s follow it for 4.5 s.
    for (auto mode : {Anims::Modes::Linear, Anims::Modes::Sine, Anims::Modes::SpringLoose}) {
        auto& switcher = make<AutoAnimObjectSwitcher>();
        switcher.animMode = mode;
        for (int i = 0; i < 3; i++) switcher.toggleObjects.push_back(makeObject());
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

TEST_F(MotionTest, LettersFlyInHoldFlyOutAndSwitchThemselvesOff)
{
    auto& letters = prepare<AnimSequenceLetters>();
    for (int i = 0; i < 5; i++) {
        letters.elems.push_back(make<engine::Label>());
        letters.elems.back()->transform().setLocalPosition({i * 20.f, 0, 0});
    }
    letters.object().setActive(true);
    // No frame has passed yet: switching on must itself move the letters out, or they would flash
    // at their places first.
    EXPECT_EQ(letters.elems[0]->transform().localPosition(), Vec3(-200, 0, 0));
    seconds(1.1f);
    EXPECT_EQ(letters.elems[0]->transform().localPosition(), Vec3(0, 0, 0));
    EXPECT_EQ(letters.elems[0]->color.a, 1);
    seconds(1);
    EXPECT_EQ(letters.elems[0]->transform().localPosition(), Vec3(200, 0, 0));
    EXPECT_EQ(letters.elems[0]->color.a, 0);
    // After 2.1 s the first letter is gone, but the object stays on until the later ones have left
    // too.
    EXPECT_TRUE(letters.object().isActive());
    seconds(1.5f);
    EXPECT_FALSE(letters.object().isActive());
}

TEST_F(MotionTest, MessagesComeOneAfterTheOther)
{
    auto& text = prepare<AnimSequenceText>();
    text.label = make<engine::Label>();
    text.messages = {"Hi", "Hello"};
    text.object().setActive(true);
    seconds(2.2f);
    EXPECT_EQ(text.label->text, "Hi");
    EXPECT_EQ(text.label->color.a, 1);
    seconds(2.2f);
    EXPECT_EQ(text.label->text, "Hello");
    // Switched off in the middle of a message, the label must not keep its text.
    text.object().setActive(false);
    EXPECT_EQ(text.label->text, "");
}

TEST_F(MotionTest, ARoundIsAnnouncedAndGone)
{
    auto& intro = prepare<RoundIntroEffect>();
    intro.roundText = make<engine::Label>();
    intro.foreground = intro.object().add("panel");
    intro.background = intro.object().add("ground");
    intro.background->add<engine::CanvasGroup>();
    intro.highlight = intro.object().add("glint").add<engine::Image>();
    // The second number passed to setupRound is the last round, so 5 of 5 is announced as final.
    // This pass also starts on an object that the first one has left off, so the effect has to
    // switch it on itself.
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

TEST_F(MotionTest, ABannerPlayedAgainOnItsWayRunsToItsEnd)
{
    auto& intro = prepare<RoundIntroEffect>();
    // The round text and the highlight are left out here; the effect has to run without them.
    intro.foreground = intro.object().add("panel");
    intro.background = intro.object().add("ground");
    for (UIEffectBase* banner :
         {static_cast<UIEffectBase*>(&intro), static_cast<UIEffectBase*>(&prepare<SlideAcross>())}) {
        banner->object().setActive(true);
        banner->play(0);
        seconds(0.8f);
        // The first run would end about 1.2 s after its start, which is 0.4 s into the second one.
        // If it weren't stopped, it would switch the banner off too early, and the check 0.7 s
        // after this call would fail.
        banner->play(0);
        seconds(0.7f);
        EXPECT_TRUE(banner->object().isActive());
        seconds(0.5f);
        EXPECT_FALSE(banner->object().isActive());
    }
}

} // namespace
