// The palette that views take their colours from, and a few ways to vary a colour.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"

namespace Colors {
using engine::Color;

constexpr Color of(int r, int g, int b, float alpha = 1) { return {r / 255.f, g / 255.f, b / 255.f, alpha}; }

constexpr Color white(float alpha = 1) { return of(255, 255, 255, alpha); }
constexpr Color black(float alpha = 1) { return of(0, 0, 0, alpha); }
constexpr Color grayVeryLight(float alpha = 1) { return of(204, 204, 204, alpha); }
constexpr Color grayLight(float alpha = 1) { return of(153, 153, 153, alpha); }
constexpr Color gray(float alpha = 1) { return of(77, 77, 77, alpha); }
constexpr Color grayDark(float alpha = 1) { return of(35, 35, 35, alpha); }
constexpr Color red(float alpha = 1) { return of(166, 39, 15, alpha); }
constexpr Color redLt(float alpha = 1) { return of(207, 32, 55, alpha); }
constexpr Color orangeLt(float alpha = 1) { return of(247, 146, 30, alpha); }
constexpr Color orange(float alpha = 1) { return of(241, 90, 35, alpha); }
constexpr Color yellowLt(float alpha = 1) { return of(255, 255, 160, alpha); }
constexpr Color greenLt(float alpha = 1) { return of(139, 197, 61, alpha); }
constexpr Color green(float alpha = 1) { return of(32, 181, 115, alpha); }
constexpr Color purple(float alpha = 1) { return of(102, 44, 146, alpha); }
constexpr Color blue(float alpha = 1) { return of(0, 112, 186, alpha); }

constexpr Color alpha(Color color, float alpha) { return color.withAlpha(alpha); }

// Hue, saturation and value, each 0 to 1; hue 0 is red, 1/3 green, 2/3 blue.
struct Hsv {
    float h = 0, s = 0, v = 0;
};
Hsv toHsv(Color color);
Color fromHsv(float h, float s, float v, float alpha = 1); // not clamped

// Value and saturation multiplied, the finished channels clamped; opaque.
Color scaleColor(Color color, float value, float saturation);
// 0 steps change nothing; 1 to 3 ever more; anything else is the strongest. The result is opaque.
Color lighter(Color color, int steps);
Color darker(Color color, int steps);
Color hue(Color color, float newHue);   // keeps alpha
Color next(Color color, float hueStep); // so much further round the colour wheel; opaque

// The art's colour ramps. Take tones from them instead of darkening with black or lightening with white.
struct Ramp {
    Color glow, light, base, deep, ink;
};
using engine::operator""_rgb;
inline constexpr Ramp coralRamp{0xFFC2A8_rgb, 0xFF7F63_rgb, 0xF04A3E_rgb, 0xB82238_rgb, 0x74122F_rgb};
inline constexpr Ramp orangeRamp{0xFFE0A8_rgb, 0xFFB65A_rgb, 0xFA8C2C_rgb, 0xC6531A_rgb, 0x7F2C14_rgb};
inline constexpr Ramp sunRamp{0xFFF6C2_rgb, 0xFFE070_rgb, 0xFFC22E_rgb, 0xD98312_rgb, 0x8F480E_rgb};
inline constexpr Ramp limeRamp{0xF2FBB0_rgb, 0xC3E85C_rgb, 0x8CC63C_rgb, 0x4F9138_rgb, 0x23573A_rgb};
inline constexpr Ramp leafRamp{0xD8F8AE_rgb, 0x86DD6E_rgb, 0x3FB85C_rgb, 0x1C8250_rgb, 0x0D4F40_rgb};
inline constexpr Ramp tealRamp{0xBFF7E6_rgb, 0x5FDCC8_rgb, 0x1FB2A6_rgb, 0x0D7C84_rgb, 0x0A4C5E_rgb};
inline constexpr Ramp aquaRamp{0xD0FAFF_rgb, 0x7FE3F2_rgb, 0x2FBBD8_rgb, 0x1480A8_rgb, 0x0D4A70_rgb};
inline constexpr Ramp skyRamp{0xBDEBFF_rgb, 0x65C5FB_rgb, 0x2A92E6_rgb, 0x1A5CB4_rgb, 0x143678_rgb};
inline constexpr Ramp steelRamp{0xDCE8FF_rgb, 0x9DB8EE_rgb, 0x6685CC_rgb, 0x435B9E_rgb, 0x26355F_rgb};
inline constexpr Ramp indigoRamp{0xD3D9FF_rgb, 0x8F9DF8_rgb, 0x5563DA_rgb, 0x3640A6_rgb, 0x212766_rgb};
inline constexpr Ramp violetRamp{0xE2D0FF_rgb, 0xB28FF8_rgb, 0x8259DE_rgb, 0x5433A8_rgb, 0x321C70_rgb};
inline constexpr Ramp plumRamp{0xF6CFF2_rgb, 0xD783D0_rgb, 0xA8489F_rgb, 0x742C78_rgb, 0x431A50_rgb};
inline constexpr Ramp pinkRamp{0xFFD9E8_rgb, 0xFF9AC4_rgb, 0xF0609F_rgb, 0xB4337C_rgb, 0x701B56_rgb};
inline constexpr Ramp slateRamp{0xF1F4F9_rgb, 0xC3CCDB_rgb, 0x8D99AE_rgb, 0x5A667F_rgb, 0x343E58_rgb};
inline constexpr Ramp creamRamp{0xFFFFFF_rgb, 0xFFF9EC_rgb, 0xF7EAD0_rgb, 0xCDAE82_rgb, 0x86663F_rgb};
inline constexpr Ramp walnutRamp{0xE8B488_rgb, 0xB9754A_rgb, 0x8B4C2E_rgb, 0x5A2A1E_rgb, 0x331511_rgb};

// The hue walk: each call of random() hands out the next colour. It follows the scene's colour theme if there is one.
inline engine::Static<float> randomH{0.f};
inline engine::Static<float> randomHStep{0.05f};
inline engine::Static<float> randomSat{0.725f};
inline engine::Static<float> randomVal{0.9f};
Color random(float alpha = 1);
Color hueStep(int step); // the colour so many steps from red, without walking

} // namespace Colors
