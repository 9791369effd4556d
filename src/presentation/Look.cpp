/*
 * Holds the colours of the games' screens and finds them by title. Two themes, a dark and a light
 * one, carry what several games have in common; each row of the table joins one of them to a
 * game's own ramp and colours. of() searches the rows and falls back on the last, so a caller gets
 * a look for any title. It returns a reference into a constant table, which stays valid while the
 * program runs.
 */
#include "presentation/Look.hpp"
#include <algorithm>
#include <iterator>

using engine::operator""_rgb;

// Values are matched to Theme's members by position alone. As the colours share one type, two in
// the wrong order would still compile.
constexpr Look::Theme Look::dark{"panel-dark", 0xF4F6FA_rgb, 0x9AA6BC_rgb, 0xFFD166_rgb, 0x1A2238_rgb, 0x3F4C70_rgb,
                                 0x232D47_rgb, 0x141B2E_rgb, 0x2F3B5A_rgb, 0x141B2E_rgb, 0x86DD6E_rgb, 0xFF7F63_rgb};
// Same order as in `dark`: each value is the counterpart of the one at its position there.
constexpr Look::Theme Look::light{"panel-light", 0x222833_rgb, 0x525967_rgb, 0xB8324A_rgb, 0xF1E9D8_rgb, 0xFFFFFF_rgb,
                                  0xF7F0E2_rgb,  0xE6DAC2_rgb, 0xFFFFFF_rgb, 0xFFFFFF_rgb, 0x1C8250_rgb, 0xB82238_rgb};

namespace {

using namespace Colors;

constexpr engine::Color bright = 0xFFFFFF_rgb, brown = 0x3A1E0A_rgb; // on deep and on light accents

// clang-format off
const Look looks[] = {
    {"match",      violetRamp, bright, 0x25204E_rgb, 0x141329_rgb, Look::dark},
    {"blast",      coralRamp,  bright, 0x431B31_rgb, 0x20111D_rgb, Look::dark},
    {"merge-town", leafRamp,   brown,  0x153739_rgb, 0x0E1C20_rgb, Look::dark},
    {"mines",      steelRamp,  bright, 0x202B47_rgb, 0x121726_rgb, Look::dark},
    {"bubble",     aquaRamp,   brown,  0xF1FEFF_rgb, 0xDBECE7_rgb, Look::light},
    {"chess-duel", orangeRamp, brown,  0x482725_rgb, 0x221618_rgb, Look::dark},
    {"chess-path", indigoRamp, bright, 0x1E254A_rgb, 0x111527_rgb, Look::dark},
    {"backgammon", walnutRamp, bright, 0x261D24_rgb, 0x151218_rgb, Look::dark},
    {"golf",       limeRamp,   brown,  0xFBFEE7_rgb, 0xEAECC4_rgb, Look::light},
    {"pipe",       tealRamp,   brown,  0x133546_rgb, 0x0D1C25_rgb, Look::dark},
    {"marble",     plumRamp,   bright, 0x2D1F40_rgb, 0x181323_rgb, Look::dark},
    {"blocks",     skyRamp,    bright, 0x182C52_rgb, 0x0F182A_rgb, Look::dark},
    {"slide-a",    sunRamp,    brown,  0xFFFCED_rgb, 0xF0EACC_rgb, Look::light},
    {"slide-b",    pinkRamp,   bright, 0xFFF4F8_rgb, 0xF0DDDD_rgb, Look::light},
    {"",           violetRamp, bright, 0x1B2333_rgb, 0x0E1119_rgb, Look::dark},
};
// clang-format on

} // namespace

const Look& Look::of(std::string_view title)
{
    // Compares the whole title, case included: "blocks" finds its row, "Blocks" doesn't. The first
    // match wins, so a second row with the same title would never be reached.
    const auto found = std::ranges::find(looks, title, &Look::title);
    // The fallback is whichever row stands last, so a new game's row goes before it; appended at
    // the end, it would become the look of unknown titles.
    return found == std::end(looks) ? looks[std::size(looks) - 1] : *found;
}
