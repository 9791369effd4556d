/*
 * Tests colour arithmetic, the walk through the hues, the colours that views ask for by role, and
 * the themes of the titles that have a game. Role queries are static and answer from the
 * controller in the scene. The walk keeps its place between calls, so the order of calls decides
 * which hue is expected.
 */
#include "core/helpers/ColorController.hpp"
#include "tests/FreshWorld.hpp"
#include "tests/Titles.hpp"

using engine::Color;
using ColorsTest = FreshWorld;

static void expectNear(Color made, Color expected)
{
    EXPECT_NEAR(made.r, expected.r, 1e-5f);
    EXPECT_NEAR(made.g, expected.g, 1e-5f);
    EXPECT_NEAR(made.b, expected.b, 1e-5f);
    EXPECT_NEAR(made.a, expected.a, 1e-5f);
}

TEST_F(ColorsTest, StepsLightenAndDarken)
{
    const Color half = Colors::orange(0.5f);
    // Zero steps give back the same colour; a real step must end with an alpha of 1.
    EXPECT_EQ(Colors::lighter(half, 0), half);
    EXPECT_EQ(Colors::lighter(half, 1).a, 1);
    expectNear(Colors::lighter(Colors::white(), 1), Colors::white());
    EXPECT_EQ(Colors::darker(half, -1), Colors::darker(half, 4));
    // The finished channels are clamped, so a bright colour shifts towards white.
    expectNear(Colors::lighter({1, 0, 0, 1}, 2), {1, 0.75f, 0.75f, 1});
    // Both turn the hue by a part of the circle: half of it takes red to cyan, a third takes red
    // to green and keeps the alpha of 0.3.
    expectNear(Colors::next({1, 0, 0, 1}, 0.5f), {0, 1, 1, 1});
    expectNear(Colors::hue({1, 0, 0, 0.3f}, 1 / 3.f), {0, 1, 0, 0.3f});
}

TEST_F(ColorsTest, TheHueWalkFollowsTheTheme)
{
    for (float hue : {0.f, 0.05f, 0.1f}) expectNear(Colors::random(), Colors::fromHsv(hue, 0.725f, 0.9f));

    AppModel::setActiveConfig(AppModel::GameConfig::Halvek);
    ColorController& themes = addColorThemes(engine::newObject("scene"));
    // The walk goes on from 0.1, not from the start: 0.15 still comes from the old step of 0.05,
    // and then the theme's 0.175 leads to 0.325.
    expectNear(Colors::random(), Colors::fromHsv(0.15f, 0.38f, 1));
    expectNear(Colors::random(), Colors::fromHsv(0.325f, 0.38f, 1));
    expectNear(themes.hueStep(1), Colors::fromHsv(0.72f, 0.38f, 1));
    expectNear(themes.hueStep(9, true), Colors::fromHsv(1, 0.38f, 1));
}

TEST_F(ColorsTest, ViewsAskTheSceneForColorsByRole)
{
    // Without a controller in the scene the answer is white, not an error.
    EXPECT_EQ(ColorController::textHighlight(), Colors::white());
    AppModel::setActiveConfig(AppModel::GameConfig::Tumbro);
    engine::SceneObject& scene = engine::newObject("scene");
    ColorController& themes = addColorThemes(scene);
    EXPECT_EQ(ColorController::textPrimary(), *engine::parseColor("#F4F6FA"));
    EXPECT_EQ(themes.getColor(ColorController::Element::KeyColor), Colors::white());
    EXPECT_EQ(ColorController::keyColor(2), *engine::parseColor("#FFC22E"));
    EXPECT_EQ(ColorController::keyColor(8), Colors::white());
    EXPECT_FALSE(themes.setTheme(ColorController::Dark));
    EXPECT_TRUE(themes.setTheme(ColorController::Light));
    EXPECT_EQ(ColorController::textPrimary(), *engine::parseColor("#222833"));
    // Destroys at once, so the next query already finds no controller. The reference to the themes
    // must not be used after this.
    engine::destroyNow(scene);
    EXPECT_EQ(ColorController::textPrimary(), Colors::white());
}

TEST_F(ColorsTest, EveryTitleHasAThemeThatReads)
{
    for (AppModel::GameConfig title : allTitles()) {
        AppModel::setActiveConfig(title);
        ColorController& themes = addColorThemes(engine::newObject("scene"));
        // An empty list would let the loop below pass without checking anything.
        ASSERT_FALSE(themes.themes.empty());
        for (const auto& theme : themes.themes) EXPECT_GE(theme->keyColors.size(), 6u) << AppModel::name(title);
    }
}
