// What a title lets people play for, and by which rules: content/matches.json.
#pragma once
#include "sdk/ScoreBook.hpp"

namespace sdk {

struct MatchOffer {
    // A rule that the player may choose: a row of the lobby.
    struct Choice {
        std::string rule, label, icon;
        std::vector<std::pair<std::string, std::string>> options; // label and value
    };
    std::vector<MatchEntry> entries{{}};
    std::vector<Choice> choices;
    MatchEntry entry;        // as long as nobody has chosen another
    Tournament::Rules rules; // the same, with those that can't be chosen
    Purse purse, freePrize;  // at the first start; for a match that costs nothing

    static MatchOffer of(const std::string& title); // one free match if the file is damaged

    static constexpr int mostVariants = 9; // a match code tells them by its last digit, from 1 on
    // All that can be chosen, counted through: with the first option of each choice it is 0.
    int variants() const;
    std::optional<int> variantOf(const Tournament::Rules& chosen) const; // none for those that only scripts know
    Tournament::Rules rulesOf(int variant) const;
};

} // namespace sdk
