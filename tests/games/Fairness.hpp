// Both players of a match must get the same boards, whatever their program was built with.
#pragma once
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <gtest/gtest.h>
#include <string>
#include <string_view>

inline constexpr std::uint32_t emptyFingerprint = 2166136261;
inline void addTo(std::uint32_t& fingerprint, std::uint32_t value) { fingerprint = (fingerprint ^ value) * 16777619; }
inline std::uint32_t fingerprintOf(std::string_view text, std::uint32_t fingerprint = emptyFingerprint)
{
    for (const char letter : text) addTo(fingerprint, std::uint32_t(letter));
    return fingerprint;
}

// `board` makes the fingerprint of one seed. `expected` has a letter for each seed from 1 on, and never changes: all
// boards up to that one shape it.
template <class Board> void expectBoards(const Board& board, std::string_view expected)
{
    std::string found;
    std::uint32_t all = emptyFingerprint;
    for (std::uint32_t seed = 1; seed <= expected.size(); seed++) {
        addTo(all, board(seed));
        found += char('A' + all % 25);
    }
    const auto differs = std::ranges::mismatch(found, expected).in1;
    EXPECT_EQ(found, expected) << "from seed " << differs - found.begin() + 1 << " on";
}

// VARNEL_ROUNDS=5000 plays more random rounds than usual.
inline int roundsToPlay(int usual)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    return wanted ? std::atoi(wanted) : usual;
}
