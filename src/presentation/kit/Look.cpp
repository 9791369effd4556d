#include "presentation/kit/Look.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/titles/AppModel.hpp"
#include <algorithm>
#include <iterator>

using engine::operator""_rgb;

constexpr Look::Theme Look::dark{"panel-dark", 0xF4F6FA_rgb, 0x9AA6BC_rgb, 0xFFD166_rgb, 0x1A2238_rgb, 0x3F4C70_rgb,
                                 0x232D47_rgb, 0x141B2E_rgb, 0x2F3B5A_rgb, 0x141B2E_rgb, 0x86DD6E_rgb, 0xFF7F63_rgb};
constexpr Look::Theme Look::light{"panel-light", 0x222833_rgb, 0x525967_rgb, 0xB8324A_rgb, 0xF1E9D8_rgb, 0xFFFFFF_rgb,
                                  0xF7F0E2_rgb,  0xE6DAC2_rgb, 0xFFFFFF_rgb, 0xFFFFFF_rgb, 0x1C8250_rgb, 0xB82238_rgb};

namespace {

using namespace Colors;

constexpr engine::Color bright = 0xFFFFFF_rgb, brown = 0x3A1E0A_rgb; // on deep and on light accents

// clang-format off
const Look looks[] = {
    {"match",      violetRamp, bright, Look::dark},
    {"blast",      coralRamp,  bright, Look::dark},
    {"merge-town", leafRamp,   brown,  Look::dark},
    {"mines",      steelRamp,  bright, Look::dark},
    {"bubble",     aquaRamp,   brown,  Look::light},
    {"chess-duel", orangeRamp, brown,  Look::dark},
    {"chess-path", indigoRamp, bright, Look::dark},
    {"backgammon", walnutRamp, bright, Look::dark},
    {"golf",       limeRamp,   brown,  Look::light},
    {"pipe",       tealRamp,   brown,  Look::dark},
    {"marble",     plumRamp,   bright, Look::dark},
    {"blocks",     skyRamp,    bright, Look::dark},
    {"slide-a",    sunRamp,    brown,  Look::light},
    {"slide-b",    pinkRamp,   bright, Look::light},
    {"",           violetRamp, bright, Look::dark},
};
// clang-format on

std::string themeFileOf(std::string_view emblem)
{
    for (AppModel::GameConfig title : AppModel::GameConfigs())
        if (!emblem.empty() && AppModel::Emblem(title) == emblem) return AppModel::ThemeFile(title);
    return "klo-theme.json";
}

} // namespace

const Look& Look::of(std::string_view title)
{
    static const std::vector<Look> all = [] {
        std::vector<Look> read(std::begin(looks), std::end(looks));
        for (Look& look : read) {
            const ColorTheme theme = readColorThemes(themeFileOf(look.title)).front();
            look.groundTop = theme.backgroundGradient1;
            look.groundBottom = theme.backgroundGradient2;
        }
        return read;
    }();
    const auto found = std::ranges::find(all, title, &Look::title);
    return found == all.end() ? all.back() : *found;
}

const Look& Look::ofRunningTitle() { return of(AppModel::Emblem(AppModel::ActiveConfig())); }
