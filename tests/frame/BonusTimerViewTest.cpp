/*
 * Checks the popups that announce bonus points: how they queue, add up by kind, stay within the
 * screen and hand their points to the score. A bonus is shown through a small hud subclass that
 * opens the view's inner state, and the popups live under FxLayer. Two sums tell how far a bonus
 * got: trueScore holds it as soon as it is shown, counted only once its popup has been paid out.
 * The expected times rest on turns of one second per popup.
 */
#include "frame/hud/BonusTimerView.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "frame/hud/Hud.hpp"
#include "tests/frame/FrameTesting.hpp"

namespace {

class BonusHud : public BonusTimerView {
public:
    // newScore is the whole score after the bonus, not the points gained: 100 and then 300 make a
    // second popup worth 200. Returns the seconds until this popup's turn, 0 if it is up at once.
    float show(float newScore, const std::string& title, std::uint64_t kind = 0, Vec3 place = {})
    {
        return showBonus(newScore, {.title = title, .subtitle = "BONUS", .color = {}, .place = place, .kind = kind});
    }
    const engine::Label& title() const { return *latest->streakLabel; }
    using BonusTimerView::takeBackBonus;
    float counted() const { return collectTarget; }
};

class BonusTimerViewTest : public FrameTest {
protected:
    BonusTimerViewTest()
    {
        load([](engine::Scene& scene) {
            engine::SceneObject& canvas = scene.addRect("Canvas");
            canvas.add<engine::Canvas>();
            const Look& look = Look::of("marble");
            const HudParts parts = buildHud(addLayer(canvas, "HudLayer"), look, {});
            auto& view = parts.object->add<BonusHud>();
            wireHud(view, parts, scene, look);
            view.fxParent = addLayer(canvas, "FxLayer").transform();
        });
        hud = engine::findComponent<BonusHud>();
        hud->warmup();
    }
    // Joins the titles of the popups scaled above 0.01, so two at once would read "AB" and fail a
    // comparison with "A"; an empty result means none is up.
    static std::string up() // the titles that can be seen
    {
        std::string titles;
        for (auto* popup : engine::findObject("FxLayer")->allBelow<BackgammonStreakView>())
            if (popup->transform().localScale().x > 0.01f) titles += popup->streakLabel->text;
        return titles;
    }
    engine::Ref<BonusHud> hud;
};

TEST_F(BonusTimerViewTest, AStreakAddsUpAndHandsItsTotalOver)
{
    engine::SceneObject& popup = engine::copy(*hud->bonusTemplateText, hud->fxParent.get());
    auto& streak = popup.need<BackgammonStreakView>();
    float total = 0;
    const auto done = [&](engine::Vec3, float value) { total += value; };
    streak.show(120, "Streak x2", "", {}, {});
    streak.appear(0, 0.1f, 0, 1, 0.3f, Anims::Modes::Spring);
    streak.scheduleRemove(1, 1, 0.2f, 0.2f, done);
    wait(0.8f);
    // The 80 joins the 120 here. The new scheduleRemove then takes the place of the first: 1.6
    // seconds in nothing is paid yet, and later 200 arrives once.
    streak.show(80, "Streak x3", "", {}, {}, true);
    EXPECT_TRUE(seen("+200"));
    streak.scheduleRemove(1, 1, 0.2f, 0.2f, done);
    wait(0.8f);
    EXPECT_EQ(total, 0);
    wait(0.3f);
    const auto& plate = streak.valueLabel->object().need<engine::Image>();
    EXPECT_EQ(plate.color.a, streak.valueLabel->color.a) << "no empty plate stays behind";
    EXPECT_LT(plate.color.a, 1);
    wait(0.3f);
    EXPECT_EQ(total, 200);
    EXPECT_FALSE(streak.object().isActive());
}

TEST_F(BonusTimerViewTest, EachHasItsTurnAndIsPaidAsItLeaves)
{
    EXPECT_EQ(hud->show(100, "A"), 0);
    EXPECT_NEAR(hud->show(300, "B"), 1, 0.01f);
    wait(0.5f);
    EXPECT_NEAR(hud->show(600, "C"), 1.5f, 0.02f);
    EXPECT_NEAR(hud->show(1000, "D"), 2.5f, 0.02f);
    EXPECT_EQ(hud->trueScore(), 1000);
    // Half a second in, A is up, and steps of one second land in the middle of each turn. The paid
    // sum is what earlier popups brought, so at C it is 100 + 200 = 300. D gets 1.5 seconds
    // because it must also have left before the last check.
    for (const auto& [title, paid] : std::initializer_list<std::pair<const char*, float>>{
             {"A", 0}, {"B", 100}, {"C", 300}, {"D", 600}, {"", 1000}}) {
        EXPECT_EQ(up(), title);
        EXPECT_EQ(hud->counted(), paid) << title;
        wait(*title == 'D' ? 1.5f : 1);
    }
    EXPECT_EQ(hud->show(1100, "E"), 0);
}

TEST_F(BonusTimerViewTest, OneOfAKindThatWaitsKeepsItsTurn)
{
    hud->show(100, "A", 1);
    hud->show(300, "B", 2);
    EXPECT_NEAR(hud->show(600, "C", 3), 2, 0.01f);
    EXPECT_NEAR(hud->show(1000, "B", 2), 1, 0.01f);
    // The gains so far are 100, 200, 300 and 400, and this adds 10. The 400 joined the waiting B,
    // making 600; the 10 joins A, which is up, making 110.
    EXPECT_EQ(hud->show(1010, "A", 1), 0);
    for (const auto& [title, points] :
         std::initializer_list<std::pair<const char*, const char*>>{{"A", "+110"}, {"B", "+600"}, {"C", "+300"}}) {
        wait(0.5f);
        EXPECT_EQ(up(), title);
        EXPECT_TRUE(seen(points));
        wait(0.5f);
    }
    wait(2);
    EXPECT_EQ(hud->counted(), 1010);
}

TEST_F(BonusTimerViewTest, ThoseOfAKindAddUpUntilTheyArePaid)
{
    hud->show(100, "A", 1);
    wait(1);
    EXPECT_EQ(hud->show(250, "A", 1), 0);
    EXPECT_TRUE(seen("+250"));
    wait(1);
    EXPECT_EQ(hud->counted(), 0) << "it stays for the last one's time";
    hud->takeBackBonus();
    EXPECT_EQ(hud->trueScore(), 0);
    EXPECT_EQ(up(), "");
}

TEST_F(BonusTimerViewTest, NoTitleTouchesTheEdgeOfTheScreen)
{
    const engine::Rect screen = hud->fxParent->object().rect().worldRect();
    for (const float edge : {screen.x, screen.xMax()}) {
        hud->show(hud->trueScore() + 100, "Block", 1, {edge, 0, 0});
        for (int frame = 0; frame < 90; frame++) {
            // A longer title of the same kind widens the popup while it is up, so the bounds have
            // to hold for the new width too.
            if (frame == 30) hud->show(hud->trueScore() + 100, "Double block", 1);
            wait(1 / 60.f);
            const engine::Transform& title = hud->title().transform();
            const float half = hud->title().preferredSize().x * title.worldScale().x / 2;
            EXPECT_GE(title.position().x - half, screen.x) << frame;
            EXPECT_LE(title.position().x + half, screen.xMax()) << frame;
        }
        wait(2);
    }
}

TEST_F(BonusTimerViewTest, TheyStandWithTheRoundAndEndWithIt)
{
    hud->show(100, "A");
    wait(0.5f);
    engine::Time::setScale(0);
    wait(5);
    EXPECT_EQ(up(), "A");
    EXPECT_EQ(hud->counted(), 0);
    engine::Time::setScale(1);
    hud->show(300, "B");
    hud->show(600, "C");
    // Pays out all three at once, 100 + 200 + 300, though B and C have not had their turn.
    hud->playEnds();
    EXPECT_EQ(hud->counted(), 600);
    wait(0.2f);
    EXPECT_TRUE(seen("+600")) << "in one";
    wait(1);
    EXPECT_EQ(up(), "");
}

} // namespace
