// How a title looks: its accent, its ground and the colours of its theme. Everything else is the same in all titles.
#pragma once
#include "core/helpers/Colors.hpp"
#include <string>
#include <string_view>

struct Look {
    // The colours of a theme, by role.
    struct Theme {
        std::string_view panel; // the picture of panels and dialogs
        engine::Color text, secondText;
        engine::Color highlight;  // figures, active icons
        engine::Color well, chip; // tints of `box` and `chip`
        engine::Color tray, cell, card;
        engine::Color rim;        // outline of texts that float over the game
        engine::Color gain, loss; // of score texts
    };

    std::string_view title; // also the name of its emblem
    const Colors::Ramp& accent;
    engine::Color onAccent; // texts and icons on the accent's base
    const Theme& theme;
    engine::Color groundTop{}, groundBottom{}; // as the first theme of the title's file has them

    bool isLight() const { return &theme == &light; }
    std::string emblem() const { return "emblems/" + std::string(title); }                // its picture
    engine::Color cover() const { return isLight() ? Colors::white() : Colors::black(); } // between two scenes
    engine::Color accentEdge() const { return isLight() ? accent.ink : accent.deep; }

    static const Theme dark, light;
    // By the title's word: "golf", "halvek". An unknown one gets the neutral look of the common screens.
    static const Look& of(std::string_view title);
    static const Look& ofRunningTitle();
};

// Colours that are the same everywhere.
namespace Paint {
using engine::operator""_rgb;
inline constexpr engine::Color switchedOn = 0x1FB2A6_rgb, switchedOff = 0x8D99AE_rgb;
inline constexpr engine::Color gold = 0xFFD166_rgb, onGold = 0x7F2C14_rgb;
inline constexpr engine::Color onPrimary = 0x4A2806_rgb; // label of the primary button
inline constexpr engine::Color dim = 0x1B1840_rgb;       // over the game, behind dialogs
} // namespace Paint
