#include "sdk/StandIn.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include <cstdlib>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <sstream>
#include <thread>

namespace sdk {

namespace {
const std::thread::id mainThread = std::this_thread::get_id();

struct Waiting {
    std::function<void()> work;
    int frame;
    double due;
};
// Created at first use, so it doesn't depend on the order in which static objects are set up.
std::vector<Waiting>& queue()
{
    static std::vector<Waiting> waiting;
    return waiting;
}
void callDue()
{
    // Work queued in frame 10 runs in frame 11 at the earliest, even with a delay of 0, so work
    // that queues itself again can't keep this loop going.
    for (std::size_t i = 0; i < queue().size();) {
        if (queue()[i].frame >= engine::Time::frame() || queue()[i].due > engine::Time::real()) {
            i++;
            continue;
        }
        // Taken out before it is called, since the work may call later() and so move the vector's
        // elements. The index stays, as the next one has slid into this place.
        const auto work = std::move(queue()[i].work);
        queue().erase(queue().begin() + std::ptrdiff_t(i));
        engine::Log::attempt(work);
    }
}
const engine::AtPhase callsDue(engine::Phase::Input, callDue);
const engine::AtReset forgetsCalls([] { queue().clear(); });

struct Unwritten {
    std::mutex oneAtATime;
    std::map<std::filesystem::path, std::string> lines; // tried again with the next call
    bool isReported = false;

    // The caller holds the mutex. Text leaves the map only once it is written.
    void write(const std::filesystem::path& file, engine::Flush flush)
    {
        std::string error;
        if (engine::appendLines(file, lines[file], &error, flush)) return void(lines.erase(file));
        if (!std::exchange(isReported, true)) std::fprintf(stderr, "%s\n", error.c_str());
    }
};
Unwritten& unwritten()
{
    static Unwritten all;
    return all;
}
} // namespace

void record(std::string_view service, std::string_view call, const nlohmann::ordered_json& details, engine::Flush flush)
{
    nlohmann::ordered_json line;
    // The clock belongs to the main thread; a crash elsewhere goes without.
    if (std::this_thread::get_id() == mainThread) line["time"] = engine::Time::real();
    line["call"] = call;
    // Details come last, so a field named time or call in them wins. They must be an object, even
    // an empty one, or update() throws.
    line.update(details);
    // Broken UTF-8 is replaced, where the default would throw. Line breaks within texts are
    // escaped, so a call stays on one line.
    const std::string text = line.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace) + '\n';

    const std::lock_guard lock(unwritten().oneAtATime);
    const auto file = engine::dataFolder() / (std::string(service) + ".jsonl");
    unwritten().lines[file] += text;
    unwritten().write(file, flush);
}

void recordRest()
{
    const std::lock_guard lock(unwritten().oneAtATime);
    // The paths are copied first because write() erases from the map.
    std::vector<std::filesystem::path> files;
    for (const auto& [file, lines] : unwritten().lines) files.push_back(file);
    for (const auto& file : files) unwritten().write(file, engine::Flush::AtOnce);
}

void later(float seconds, std::function<void()> work)
{
    queue().push_back({std::move(work), engine::Time::frame(), engine::Time::real() + seconds});
}

std::vector<std::pair<std::string, std::string>> settingsIn(std::string_view words)
{
    std::vector<std::pair<std::string, std::string>> settings;
    std::istringstream stream{std::string(words)};
    for (std::string word; stream >> word;) {
        const std::size_t cut = word.find('=');
        // Only the first sign cuts: a=b=c gives a and b=c. An empty value as in a= is accepted, an
        // empty name isn't.
        if (cut == 0 || cut == word.npos)
            throw engine::ArgumentError(fmt::format("'{}' is not of the form name=value", word));
        settings.emplace_back(word.substr(0, cut), word.substr(cut + 1));
    }
    return settings;
}

template <class T> static T parseAmount(const std::string& text)
{
    const auto value = engine::parseNumber<T>(text);
    if (!value || *value < 0) throw engine::ArgumentError(fmt::format("'{}' is no such number", text));
    return *value;
}
double numberIn(const std::string& text) { return parseAmount<double>(text); }
int wholeNumberIn(const std::string& text) { return parseAmount<int>(text); }

// fmt prints the fewest digits that read back as the same float, so 0.6f turns into 0.6, where a
// cast would give 0.60000002384.
double shortest(float value) { return std::strtod(fmt::format("{}", value).c_str(), nullptr); }

} // namespace sdk
