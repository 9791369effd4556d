#include "sdk/StandIn.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include <charconv>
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
std::vector<Waiting>& queue()
{
    static std::vector<Waiting> waiting;
    return waiting;
}
void callDue()
{
    for (std::size_t i = 0; i < queue().size();) {
        if (queue()[i].frame >= engine::Time::frame() || queue()[i].due > engine::Time::real()) {
            i++;
            continue;
        }
        const auto work = std::move(queue()[i].work);
        queue().erase(queue().begin() + std::ptrdiff_t(i));
        engine::Log::attempt(work);
    }
}
const bool isRegistered =
    (engine::atPhase(engine::Phase::Input, callDue), engine::atReset([] { queue().clear(); }), true);
} // namespace

void record(std::string_view service, std::string_view call, const nlohmann::ordered_json& details)
{
    nlohmann::ordered_json line;
    // The clock belongs to the main thread; a crash elsewhere goes without.
    if (std::this_thread::get_id() == mainThread) line["time"] = engine::Time::real();
    line["call"] = call;
    line.update(details);
    const std::string text = line.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace) + '\n';

    static std::mutex oneAtATime;
    static std::map<std::filesystem::path, std::string> unwritten; // tried again with the next call
    static bool isReported = false;
    const std::lock_guard lock(oneAtATime);
    const auto file = engine::dataFolder() / (std::string(service) + ".jsonl");
    std::string& waiting = unwritten[file] += text;
    std::string error;
    if (engine::appendLines(file, waiting, &error)) return void(unwritten.erase(file));
    if (!std::exchange(isReported, true)) std::fprintf(stderr, "%s\n", error.c_str());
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
        if (cut == 0 || cut == word.npos)
            throw engine::ArgumentError(fmt::format("'{}' is not of the form name=value", word));
        settings.emplace_back(word.substr(0, cut), word.substr(cut + 1));
    }
    return settings;
}

template <class T> static T parse(const std::string& text)
{
    T value{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || stop != end || !(value >= 0))
        throw engine::ArgumentError(fmt::format("'{}' is no such number", text));
    return value;
}
double numberIn(const std::string& text) { return parse<double>(text); }
int wholeNumberIn(const std::string& text) { return parse<int>(text); }

double shortest(float value) { return std::strtod(fmt::format("{}", value).c_str(), nullptr); }

} // namespace sdk
