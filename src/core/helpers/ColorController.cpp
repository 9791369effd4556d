/*
 * Serves colours from the active theme of a scene and builds the themes from content files. A
 * theme is read in layers, each overwriting only what it names: the defaults of ColorTheme, the
 * family's stock theme, then the title's own file. The controller picks one by index, and lookups
 * by role or key index fall back to white when there is no theme to ask.
 */
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Colors.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/Content.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include <set>

using engine::Color;

void ColorController::created() { latest = engine::Ref<ColorController>(this); }

ColorTheme* ColorController::getTheme() const
{
    const int active = activeTheme;
    return active >= 0 && active < int(themes.size()) ? themes[std::size_t(active)].get() : nullptr;
}

bool ColorController::setTheme(int newTheme, bool forced)
{
    if (newTheme == activeTheme && !forced) return false;
    // Must be set before the calls below, because getTheme() and setThemeColors() both go by it.
    // An index without a theme is stored too and still returns true.
    activeTheme = newTheme;
    if (ColorTheme* theme = getTheme()) setThemeColors(*theme);
    return true;
}

void ColorController::setThemeColors(ColorTheme& theme)
{
    if (activeTheme >= 0 && activeTheme < int(themes.size())) themes[std::size_t(activeTheme)] = theme;
}

Color ColorController::getColor(Element role) const
{
    // Indexed by the value of Element, so the entries must keep the order of that enum.
    static constexpr Color ColorTheme::*byElement[] = {
        &ColorTheme::textPrimary,
        &ColorTheme::textSecondary,
        &ColorTheme::gridColor,
        &ColorTheme::backgroundGradient1,
        &ColorTheme::backgroundGradient2,
        nullptr, // there are many key colours: see keyColor()
        &ColorTheme::textHightlight,
    };
    const ColorTheme* theme = getTheme();
    const auto color = byElement[int(role)];
    // A role without a member, such as KeyColor, gives white.
    return theme && color ? theme->*color : Colors::white();
}

Color ColorController::hueStep(int step, bool clamped, bool reverse) const
{
    const ColorTheme* theme = getTheme();
    if (!theme) return Colors::hueStep(step);
    const float way = theme->randomOffset + theme->randomHStep * float(step);
    // With offset 0 and a step of 0.05, step 25 comes to 1.25: that is hue 0.25 when wrapped and 1
    // when clamped. Reversed, these become 0.75 and 0.
    const float hue = clamped ? engine::clamp01(way) : std::fmod(way, 1.f);
    return Colors::fromHsv(reverse ? 1 - hue : hue, theme->randomSat, theme->randomVal);
}

Color ColorController::keyColor(int index)
{
    const ColorTheme* theme = instance() ? instance()->getTheme() : nullptr;
    if (!theme || index < 0 || index >= int(theme->keyColors.size())) return Colors::white();
    return theme->keyColors[std::size_t(index)];
}

namespace {

struct Role {
    const char* key;
    Color ColorTheme::*color;
};
// The keys a theme may set in a file. A colour added to ColorTheme is read only once it has a row
// here.
constexpr Role roles[] = {
    {"background", &ColorTheme::background},
    {"backgroundGradient1", &ColorTheme::backgroundGradient1},
    {"backgroundGradient2", &ColorTheme::backgroundGradient2},
    {"textPrimary", &ColorTheme::textPrimary},
    {"textSecondary", &ColorTheme::textSecondary},
    {"textHightlight", &ColorTheme::textHightlight},
    {"colorSliderEnabled", &ColorTheme::colorSliderEnabled},
    {"colorSliderDisabled", &ColorTheme::colorSliderDisabled},
    {"gridColor", &ColorTheme::gridColor},
};

void readTheme(const Content& from, ColorTheme& theme)
{
    // The present value serves as the default, so a missing key leaves what an earlier layer has
    // set.
    for (const Role& role : roles) theme.*role.color = from.get(role.key, theme.*role.color);
    theme.randomOffset = from.get("randomOffset", theme.randomOffset);
    theme.randomHStep = from.get("randomHStep", theme.randomHStep);
    theme.randomSat = from.get("randomSat", theme.randomSat);
    theme.randomVal = from.get("randomVal", theme.randomVal);
}

void readKeyColors(const Content& file, ColorTheme& theme)
{
    if (!file.has("keyColors")) return;
    // A list replaces the earlier one as a whole; the two are not merged. A file without a list
    // keeps the colours read before.
    theme.keyColors.clear();
    for (const Content& color : file["keyColors"].items()) theme.keyColors.push_back(color.color());
}

// The family's theme of that name; a title's file only tells what differs from it.
void readStock(const Content& stock, const std::string& name, ColorTheme& theme)
{
    readKeyColors(stock, theme);
    for (const Content& each : stock["themes"].items())
        if (each["name"].text() == name) return readTheme(each, theme);
    stock["themes"].fail("there is no '" + name + "'");
}

std::vector<ColorTheme> readFile(const std::string& file)
{
    const Content stock = Content::load("themes/klo-theme.json");
    const Content own = Content::load("themes/" + file);
    std::vector<ColorTheme> themes;
    for (const Content& each : own["themes"].items()) {
        ColorTheme& theme = themes.emplace_back();
        // The stock theme to start from is named by "like", or else by the theme's own name, or
        // else it is "Dark". An entry named "Light" without "like" thus builds on the stock
        // "Light".
        readStock(stock, each.get("like", each.get("name", "Dark").c_str()), theme);
        // The title's layers must come after the stock, or it would overwrite them. Key colours
        // stand beside the list of themes, so all themes of the file share them.
        readKeyColors(own, theme);
        readTheme(each, theme);
    }
    if (themes.empty()) own["themes"].fail("expected at least one theme");
    return themes;
}

} // namespace

// A scene in plain colours is better than none.
std::vector<ColorTheme> readColorThemes(const std::string& file)
{
    try {
        return readFile(file);
    } catch (const engine::Error& error) {
        static std::set<std::string> told;
        // Each message is logged once per process, however often scenes ask for the same broken
        // file.
        if (told.insert(error.what()).second) engine::Log::error("{}", error.what());
        ColorTheme plain;
        plain.textPrimary = plain.textSecondary = plain.textHightlight = Colors::black();
        return {plain};
    }
}

void readColorThemes(ColorController& controller)
{
    // Themes are added in the order of the file, and their position is the number that setTheme()
    // takes: the first is Dark, the second Light.
    for (const ColorTheme& theme : readColorThemes(AppModel::ThemeFile(AppModel::ActiveConfig())))
        controller.themes.emplace_back(controller.object().add<ColorTheme>(theme));
}
