// Both players of a match must get the same boards, whatever their program was built with. A title has one number for
// those of its first seeds, and it never changes.
#pragma once
#include <cstdint>
#include <cstdlib>
#include <gtest/gtest.h>
#include <string_view>

inline constexpr std::uint32_t emptyFingerprint = 2166136261;
inline void addTo(std::uint32_t& fingerprint, std::uint32_t value) { fingerprint = (fingerprint ^ value) * 16777619; }
inline std::uint32_t fingerprintOf(std::string_view text, std::uint32_t fingerprint = emptyFingerprint)
{
    for (const char letter : text) addTo(fingerprint, std::uint32_t(letter));
    return fingerprint;
}

// `board` makes the fingerprint of one seed.
template <class Board> std::uint32_t ofAllSeeds(const Board& board)
{
    constexpr std::uint32_t seeds = 120;
    std::uint32_t all = emptyFingerprint;
    for (std::uint32_t seed = 1; seed <= seeds; seed++) addTo(all, board(seed));
    return all;
}

// VARNEL_ROUNDS=5000 plays more random rounds than usual.
inline int roundsToPlay(int usual)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    return wanted ? std::atoi(wanted) : usual;
}
