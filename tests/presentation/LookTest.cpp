#include "presentation/kit/Look.hpp"
#include "core/helpers/ColorController.hpp"
#include "engine/scene/World.hpp"
#include "tests/Titles.hpp"
#include <gtest/gtest.h>

// Shared screens take their colours from the look, views that ask at run time from the theme: they must agree.
TEST(Look, AgreesWithTheTitlesTheme)
{
    for (AppModel::GameConfig title : allTitles()) {
        SCOPED_TRACE(AppModel::name(title));
        engine::resetWorld();
        AppModel::setActiveConfig(title);
        const ColorTheme& theme = *addColorThemes(engine::newObject("scene")).getTheme();
        const Look& look = Look::of(AppModel::Emblem(title));
        EXPECT_EQ(theme.backgroundGradient1, look.groundTop);
        EXPECT_EQ(theme.textPrimary, look.theme.text);
        EXPECT_EQ(theme.textHightlight, look.theme.highlight);
    }
    engine::resetWorld();
}
