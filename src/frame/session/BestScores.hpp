// A title's best scores, kept in its settings:
//
//   const BestScores best = BestScores::record(score, "HIGHSCORE_marble", "Marble_TopScoreToday");
#pragma once
#include <string>

struct BestScores {
    int allTime = 0, today = 0;
    int allTimeBefore = 0, todayBefore = 0; // without the round

    // Takes the score of a round in, if it is better, and returns the bests with it. The day and the year of today's
    // best are stored beside it, under its key with "Day" and "Year" behind; without a key there is no such best.
    static BestScores record(int score, const std::string& allTimeKey, const std::string& todayKey = "");
};
