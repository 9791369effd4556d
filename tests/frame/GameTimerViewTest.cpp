/*
 * Checks the hud's clock, score and flying texts by calling its setters, stepping the engine and
 * then reading labels and the objects under FxLayer. The view under test is also its own delegate,
 * so the warnings it reports and the texts it would show for them end up in one list, in the order
 * they happen. A new score takes hold at once in trueScore, while the label counts up to it and
 * the texts wait for their turn. Several tests therefore first let the scene's start or earlier
 * texts pass.
 */
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/SceneObject.hpp"
#include "frame/hud/Hud.hpp"
#include "tests/frame/FrameTesting.hpp"
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Hud : public GameTimerView, public ITimerViewDelegate {
public:
    std::vector<std::string> warnings;
    void warnTime(int mins, int secs) override
    {
        // For a minute warning, mins is the mark just passed and secs the seconds on the clock: at
        // 239 seconds, the first below 4:00, this notes "4/59".
        warnings.push_back(std::to_string(mins) + "/" + std::to_string(secs));
    }
    std::string clock() const { return timer->text; }
    std::string points() const { return score->text; }

protected:
    // Notes the text instead of showing it, so time warnings add nothing to FxLayer.
    void spawnTimeEffect(const std::string& text) override { warnings.push_back(text); }
};

class GameTimerViewTest : public FrameTest {
protected:
    GameTimerViewTest()
    {
        load([](engine::Scene& scene) {
            engine::SceneObject& canvas = scene.addRect("Canvas");
            canvas.add<engine::Canvas>();
            const Look& look = Look::of("golf");
            const HudParts parts = buildHud(addLayer(canvas, "HudLayer"), look, {.hasStages = true});
            auto& view = parts.object->add<Hud>();
            wireHud(view, parts, scene, look);
            view.fxParent = addLayer(canvas, "FxLayer").transform();
        });
        hud = engine::findComponent<Hud>();
        hud->setDelegate(hud.get());
        hud->warmup();
    }
    std::vector<std::string> warningsOfRound(float length) const
    {
        hud->warnings.clear();
        hud->setTimer(length, length);
        // Counts down in whole seconds, both ends included. The opening call above must not warn,
        // as the list has already been cleared by then.
        for (float time = length; time >= 0; time -= 1) hud->setTimer(time, length, true);
        return hud->warnings;
    }
    static int textsInFlight()
    {
        int count = 0;
        // Counts active objects, including texts that are still invisible while they wait for
        // their turn.
        for (const auto& object : engine::findObject("FxLayer")->children()) count += object->isActive();
        return count;
    }
    engine::Ref<Hud> hud;
};

} // namespace

TEST_F(GameTimerViewTest, TheClockDropsTheMinutesWhenThereAreNone)
{
    const std::pair<float, const char*> cases[] = {
        {300, "5:00"}, {65.4f, "1:05"}, {59.99f, ":59"}, {9.5f, ":09"}, {0, ":00"}};
    for (const auto& [time, text] : cases) {
        hud->setTimer(time, 300);
        EXPECT_EQ(hud->clock(), text);
    }
    // From here the full time shows as a dash. The first time below it, 299.9, brings the clock
    // back, cut to 4:59 rather than rounded up.
    hud->hideTimeDisplay();
    hud->setTimer(300, 300);
    EXPECT_EQ(hud->clock(), "-");
    hud->setTimer(299.9f, 300);
    EXPECT_EQ(hud->clock(), "4:59");
}

TEST_F(GameTimerViewTest, ItWarnsAtFullMinutesAndNearTheEnd)
{
    EXPECT_THAT(warningsOfRound(300),
                ElementsAre("4/59", "4 minutes left", "3/59", "3 minutes left", "2/59", "2 minutes left", "1/59",
                            "1 minute left", "0/30", "30 seconds left", "0/10", "10 seconds left"));
    // This round passes the two minute mark at 119, only 31 seconds in, and no warning is expected
    // for it.
    EXPECT_THAT(warningsOfRound(150),
                ElementsAre("1/59", "1 minute left", "0/30", "30 seconds left", "0/10", "10 seconds left"));
    // This silences the texts, but the delegate is still told at 30 and 10 seconds.
    hud->showMinuteWarnings = false;
    EXPECT_THAT(warningsOfRound(90), ElementsAre("0/30", "0/10"));
}

TEST_F(GameTimerViewTest, AfterTimeAwayItDoesNotPromiseMoreThanIsLeft)
{
    hud->setTimer(170, 300);
    // The jump from 170 to 66 passes the mark of 120, so the delegate hears "2/6", but no text may
    // say 2 minutes with 66 seconds left. At 59 the next mark brings both.
    hud->setTimer(66, 300, true);
    hud->setTimer(59, 300, true);
    EXPECT_THAT(hud->warnings, ElementsAre("2/6", "1/59", "1 minute left"));
}

TEST_F(GameTimerViewTest, TheClocksColourFollowsWhatIsLeft)
{
    const auto colorAt = [&](float time) {
        hud->setTimer(time, 100);
        return hud->timer->color;
    };
    // 50 and 20 still belong to the higher band; the colour changes below them.
    EXPECT_EQ(colorAt(50), ColorController::textPrimary());
    EXPECT_EQ(colorAt(49), hud->colorTimeMid);
    EXPECT_EQ(colorAt(20), hud->colorTimeMid);
    EXPECT_EQ(colorAt(19), hud->colorTimeMin);
}

TEST_F(GameTimerViewTest, TheScoreCountsToItsTargetInAboutASecond)
{
    const std::pair<float, float> cases[] = {{10, 0.2f}, {1000, 1}, {10000, 5}}; // points and seconds
    for (const auto& [points, time] : cases) {
        hud->setScore(0, false);
        EXPECT_EQ(hud->setScore(points, true), points);
        // Looks at 80 percent of the time and again just after its end: 1000 points are still
        // counting at 0.8 seconds and done at 1.1.
        wait(time * 0.8f);
        EXPECT_NE(hud->points(), Formatter::commaSep(int(points)));
        wait(time * 0.2f + 0.1f);
        EXPECT_EQ(hud->points(), Formatter::commaSep(int(points)));
        EXPECT_EQ(hud->score->color, ColorController::textPrimary());
    }
    EXPECT_EQ(hud->setScore(10000, true), 0);
}

TEST_F(GameTimerViewTest, ScoreTextsOfABurstStartOneAfterTheOther)
{
    wait(1); // texts also keep apart from the scene's start
    for (int i = 1; i <= 10; i++) hud->setScore(float(i), true, {0, -100, 0});
    // All ten objects are active from the start, yet only one text is visible after 0.1 seconds
    // and two after 0.25.
    EXPECT_EQ(textsInFlight(), 10);
    const auto visible = [] {
        int count = 0;
        for (const auto& item : engine::visible().items)
            if (auto* label = dynamic_cast<engine::Label*>(item.graphic))
                count += label->text == "+1" && label->color.a > 0;
        return count;
    };
    wait(0.1f);
    EXPECT_EQ(visible(), 1);
    wait(0.15f);
    EXPECT_EQ(visible(), 2);
    wait(5);
    EXPECT_EQ(textsInFlight(), 0);
}

TEST_F(GameTimerViewTest, GainsAndLossesAreWrittenDifferently)
{
    hud->setScore(1500, true, {0, -100, 0});
    hud->setScore(0, true, {0, -100, 0});
    wait(0.6f);
    EXPECT_TRUE(seen("+1,500"));
    EXPECT_TRUE(seen("-1500"));
}

TEST_F(GameTimerViewTest, EveryStyleBringsItsTextHome)
{
    for (int style = 0; style <= 10; style++)
        for (const engine::Vec3 from : {engine::Vec3(0), engine::Vec3(0, -100, 0)}) {
            if (style == int(GameTimerView::ScoreDeltaStyle::FlyToScore3D)) continue; // needs cameras
            // Adding to trueScore makes each pass a gain of 5, whatever the passes before it left.
            hud->setScore(hud->trueScore() + 5, true, from, GameTimerView::ScoreDeltaStyle(style));
            EXPECT_EQ(textsInFlight(), 1) << style;
            wait(5);
            EXPECT_EQ(textsInFlight(), 0) << style;
        }
}

TEST_F(GameTimerViewTest, PointsEndBelowTheScore)
{
    wait(1);
    hud->setScore(5, true, {0, -100, 0});
    wait(1.1f);
    const engine::Graphic* points = seen("+5");
    ASSERT_TRUE(points);
    EXPECT_LT(points->transform().position().y, hud->scoreBG->rect().worldRect().y);
}

TEST_F(GameTimerViewTest, PointsOfABurstAreReadOneByOne)
{
    wait(2);
    hud->setScore(30, true, {0, -100, 0});
    // From 30 to 40 to 140 the gains are 30, 10 and 100, so the third text reads "+100" and must
    // stand right below the first one's line.
    hud->setScore(40, true, {0, -100, 0}, GameTimerView::ScoreDeltaStyle::Static); // takes no line
    hud->setScore(140, true, {0, -100, 0});
    wait(1.35f);
    const engine::Graphic *first = seen("+30"), *second = seen("+100");
    ASSERT_TRUE(first && second);
    EXPECT_GT(first->transform().position().y, second->transform().position().y + 20);
}

TEST_F(GameTimerViewTest, BannersGoTheSameWayOnLargerCanvases)
{
    const auto begins = [&](float scale) {
        for (const char* layer : {"HudLayer", "FxLayer"}) engine::findObject(layer)->transform().setLocalScale(scale);
        // Lets the banner of an earlier call leave first. The new one's place is read in the
        // layer's own units, which is why doubling the scale must not change it.
        wait(3);
        hud->spawnInfoEffect("Hello");
        wait(1 / 60.f);
        return engine::findObject("FxLayer/Info")->transform().localPosition().x;
    };
    const float way = begins(1);
    EXPECT_LT(way, -100);
    EXPECT_NEAR(begins(2), way, 1);
}

TEST_F(GameTimerViewTest, ABannerWaitsOutsideOfAWideScreen)
{
    const engine::Vec2 wide{667, 375};
    engine::findObject("FxLayer")->rect().setSize(wide);
    hud->spawnInfoEffect("Hello");
    // Half of 667 puts the screen's left edge at -333.5, and the banner's right edge may not lie
    // beyond it.
    EXPECT_LE(engine::findObject("FxLayer/Info")->rect().worldRect().xMax(), -wide.x / 2);
}

TEST_F(GameTimerViewTest, ABonusHoldsItsValueUntilItIsHandedOver)
{
    hud->setScoreWithBonus(450, 99);
    EXPECT_EQ(hud->trueScore(), 450);
    wait(1.2f);
    EXPECT_EQ(hud->points(), "0");
    wait(4);
    EXPECT_EQ(hud->points(), "450");
    EXPECT_EQ(textsInFlight(), 0);
}

TEST_F(GameTimerViewTest, StagesCountDownAndRoundsCountUp)
{
    wait(2); // banners keep apart from the scene's start
    hud->showStages = true;
    hud->stagesMax = 3;
    // Stages run 3, 2, 1 and the rounds below 0, 1, 2, yet both must give the same banners: stage
    // 2 and round 1 are both "Round 2". The label shows the stages left, 3 - round.
    const std::pair<int, const char*> stages[] = {{3, "Round 1"}, {2, "Round 2"}, {1, "Final Round"}};
    for (const auto& [stage, banner] : stages) {
        hud->setStage(stage, true, {});
        EXPECT_TRUE(waitFor(banner, 2)) << stage;
        wait(3);
    }
    const std::pair<int, const char*> rounds[] = {{0, "Round 1"}, {1, "Round 2"}, {2, "Final Round"}};
    for (const auto& [round, banner] : rounds) {
        hud->setRound(round, true);
        EXPECT_EQ(hud->stageLabel->text, std::to_string(3 - round));
        EXPECT_TRUE(waitFor(banner, 2)) << round;
        wait(3);
    }
    hud->setStage(-1, false, {});
    EXPECT_FALSE(hud->stageLabel->object().isActive());
}

TEST_F(GameTimerViewTest, ClearedEffectsDontComeBack)
{
    // Texts of a burst take turns, so some have not appeared yet when they are cleared; the 2
    // seconds waited afterwards show that none starts late.
    for (int i = 1; i <= 5; i++) hud->setScore(float(i), true, {0, -100, 0});
    hud->spawnTimesUp();
    wait(0.2f);
    hud->clearEffects();
    EXPECT_EQ(textsInFlight(), 0);
    wait(2);
    EXPECT_EQ(textsInFlight(), 0);
    hud->spawnTimesUp();
    EXPECT_TRUE(waitFor("Time's Up!", 1));
    wait(3);
    EXPECT_EQ(textsInFlight(), 0);
}

TEST_F(GameTimerViewTest, EveryRoundPlaysWithTheSameObjects)
{
    // Counted after the fixture's warmup. Later rounds have to reuse these objects, or the count
    // would grow.
    const std::size_t made = hud->transform().object().children().size();
    for (int round = 0; round < 3; round++) {
        hud->warmup();
        hud->setScore(100.f * float(round + 1), true);
        wait(5);
        hud->clearEffects();
    }
    EXPECT_EQ(hud->transform().object().children().size(), made);
}
