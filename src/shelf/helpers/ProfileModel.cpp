/*
 * Sums real time under labels and writes the result to the log. The static calls share one
 * instance. A snap books the time since the last mark and moves the mark on, so the order is
 * start, snaps, stop and only then the text, whose total runs from start to stop.
 */
#include "shelf/helpers/ProfileModel.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

namespace {

float now() { return float(engine::Time::real()); }

} // namespace

ProfileModel& ProfileModel::Instance()
{
    static ProfileModel instance;
    return instance;
}

ProfileModel::ProfileModel() : timeLast(now()) {}

void ProfileModel::start(bool reset)
{
    if (reset) records.clear();
    timeStart = timeLast = now();
}

void ProfileModel::snap(const std::string& label)
{
    auto record = std::find_if(records.begin(), records.end(), [&](const auto& each) { return each.first == label; });
    // A repeated label adds to its first entry: snaps at 1, 3 and 4 s named load, draw, load give
    // load 2 s and draw 2 s.
    if (record == records.end()) record = records.insert(record, {label, 0.f});
    record->second += now() - timeLast;
    timeLast = now();
}

void ProfileModel::stop(const std::string& label, bool output)
{
    // An empty label books nothing; the time since the last snap then shows in the total alone.
    if (!label.empty()) snap(label);
    stop();
    if (output) print(false, 4);
}

void ProfileModel::stop() { timeStop = now(); }

std::string ProfileModel::ToString(bool ms, int places) const
{
    const float unit = ms ? 1000.f : 1.f;
    std::string text = ms ? "Total Time: (ms) " : "Total Time: ";
    text += Formatter::commaSep(unit * (timeStop - timeStart), places);
    for (const auto& [label, seconds] : records)
        text += "\n\t" + label + ": " + Formatter::commaSep(unit * seconds, places);
    return text;
}

void ProfileModel::print(bool ms, int places) const { engine::Log::info("{}", ToString(ms, places)); }
