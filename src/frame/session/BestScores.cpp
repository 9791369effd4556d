/*
 * Compares a round's score with the stored bests and writes back only what it beats, keeping the
 * values from before for the caller.
 */
#include "frame/session/BestScores.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"

using engine::Store;

BestScores BestScores::record(int score, const std::string& allTimeKey, const std::string& todayKey)
{
    Store::refresh();
    BestScores best;
    best.allTime = best.allTimeBefore = Store::getInt(allTimeKey);
    if (score > best.allTime) Store::setInt(allTimeKey, best.allTime = score);
    if (todayKey.empty()) return best;

    const std::string dayKey = todayKey + "Day", yearKey = todayKey + "Year";
    const engine::Time::Date date = engine::Time::localDate();
    // Day and year must both match, or a best from the same day of last year would pass for
    // today's. A missing date reads as -1, which matches no day.
    const bool isOfToday = Store::getInt(dayKey, -1) == date.dayOfYear && Store::getInt(yearKey, -1) == date.year;
    best.today = best.todayBefore = isOfToday ? Store::getInt(todayKey) : 0;
    if (score <= best.today) return best;
    Store::setInt(todayKey, best.today = score);
    Store::setInt(dayKey, date.dayOfYear);
    Store::setInt(yearKey, date.year);
    return best;
}
