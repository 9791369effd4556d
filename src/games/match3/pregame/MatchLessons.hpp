// What there is to learn in the match-3 titles: the words of the cards before a round, and the lessons with their
// little pictures.
#pragma once
#include "games/match3/goals/MatchGoalModel.hpp"
#include <optional>
#include <string_view>

// A card's words.
struct MatchCardText {
    std::string title, message;
    std::string_view typeName;
};

struct MatchLesson {
    // 4 x 3 tiles as text, top row first, by the letters of the content's boards; `?` and `!` stand for the lesson's
    // own. A big tile stands in its lower left cell and leaves the others blank. The second text says what comes of
    // them: `*` goes with light, `o` also in a bubble, `+` goes without light, `t` first turns into the second of the
    // lesson's tiles, and `v` is taken at the floor.
    struct Picture {
        std::string_view tiles[3], lit[3];
        MatchCell from{0}, to{0}; // of the hand: it slides one tile onto the other; a tap if they are the same
        bool makesTile = false;   // the lesson's own tile appears where the hand was
        MatchCell size{1};        // of the lesson's own tile
    };

    std::string_view label; // of the setting that counts how often it came up
    std::string_view title;
    std::string_view typeName, message; // on its card
    std::string_view text;              // two lines
    char tile = 0, second = 0;          // two specials are joined
    const Picture &swap, &tap;          // with gems and a slide; with blocks and a tap
    std::string_view becomes = {};      // what then stands in the tile's place, or what the two make
    std::string_view gives = {};        // what jumps out of it
};

namespace MatchLessons {

inline constexpr std::string_view basics = "Match3"; // told only when asked

// For a subgoal that counts `tile`; none for what can't be told.
const MatchLesson* lessonFor(MatchGoalModel::Type type, MatchShapeModel::PowerupType powerup,
                             const MatchShapeModel* tile);
std::optional<MatchCardText> cardFor(MatchGoalModel::Type type, MatchShapeModel::PowerupType powerup,
                                     const MatchShapeModel* tile);
// All texts are written for gems that are swapped. Where blocks are tapped, "Match beside it" is "Tap beside it".
std::string worded(std::string_view text);

} // namespace MatchLessons
