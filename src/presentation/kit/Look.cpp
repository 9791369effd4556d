/*
 * Joins a title's accent, theme and ground colours into a Look. The list of looks is built by
 * makeLook() at the first call of Look::of() and then only searched. References handed out stay
 * valid, since the list doesn't change afterwards.
 */
#include "presentation/kit/Look.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Errors.hpp"
#include <algorithm>
#include <iterator>

using engine::operator""_rgb;

// The values follow the order of Theme's fields, from panel to loss; a field added in between
// shifts those after it in both themes.
constexpr Look::Theme Look::dark{"panel-dark", 0xF4F6FA_rgb, 0x9AA6BC_rgb, 0xFFD166_rgb, 0x1A2238_rgb, 0x3F4C70_rgb,
                                 0x232D47_rgb, 0x141B2E_rgb, 0x2F3B5A_rgb, 0x141B2E_rgb, 0x86DD6E_rgb, 0xFF7F63_rgb};
constexpr Look::Theme Look::light{"panel-light", 0x222833_rgb, 0x525967_rgb, 0xB8324A_rgb, 0xF1E9D8_rgb, 0xFFFFFF_rgb,
                                  0xF7F0E2_rgb,  0xE6DAC2_rgb, 0xFFFFFF_rgb, 0xFFFFFF_rgb, 0x1C8250_rgb, 0xB82238_rgb};

namespace {

using namespace Colors;

constexpr engine::Color bright = 0xFFFFFF_rgb, brown = 0x3A1E0A_rgb; // on deep and on light accents

struct Accent {
    std::string_view name;
    const Ramp& ramp;
    engine::Color onBase;
};
constexpr Accent accents[] = {
    {"violet", violetRamp, bright}, {"coral", coralRamp, bright},   {"leaf", leafRamp, brown},
    {"steel", steelRamp, bright},   {"aqua", aquaRamp, brown},      {"orange", orangeRamp, brown},
    {"indigo", indigoRamp, bright}, {"walnut", walnutRamp, bright}, {"lime", limeRamp, brown},
    {"teal", tealRamp, brown},      {"plum", plumRamp, bright},     {"sky", skyRamp, bright},
    {"sun", sunRamp, brown},        {"pink", pinkRamp, bright},
};

Look makeLook(std::string_view title, std::string_view accentName, bool isLight, const std::string& themeFile)
{
    const auto accent = std::ranges::find(accents, accentName, &Accent::name);
    if (accent == std::end(accents)) throw engine::Error("titles.json: no accent is called " + std::string(accentName));
    // front() needs at least one theme in the file.
    const ColorTheme ground = readColorThemes(themeFile).front();
    // The theme must be Look::light itself, not a copy, because isLight() compares addresses. The
    // title is kept as a view, so its characters must outlive the list.
    return {title,
            accent->ramp,
            accent->onBase,
            isLight ? Look::light : Look::dark,
            ground.backgroundGradient1,
            ground.backgroundGradient2};
}

} // namespace

const Look& Look::of(std::string_view title)
{
    static const std::vector<Look> all = [] {
        // The neutral look has to stay first: of() falls back on front() when it finds no title.
        // Titles without an accent are left out below and so get it too.
        std::vector<Look> looks{makeLook("", "violet", false, "klo-theme.json")};
        for (AppModel::GameConfig each : AppModel::GameConfigs())
            if (const std::string& accent = AppModel::Accent(each); !accent.empty())
                looks.push_back(
                    makeLook(AppModel::AppTitle(each), accent, AppModel::IsLight(each), AppModel::ThemeFile(each)));
        return looks;
    }();
    const auto found = std::ranges::find(all, title, &Look::title);
    return found == all.end() ? all.front() : *found;
}

const Look& Look::ofRunningTitle() { return of(AppModel::Emblem(AppModel::ActiveConfig())); }
