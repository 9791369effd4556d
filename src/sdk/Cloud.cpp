/*
 * Stands in for the cloud services on this machine. What the program sends is written down through
 * record(), and answers come back through later(). CloudStandIn holds the settings behind these
 * answers; the callbacks read status, failure and file when they run, so a set() in between still
 * counts. Crash notes gather under one lock until a report takes them along. Remote configuration
 * passes through three tables: fetch() fills one, activate() copies it into the one in force, and
 * value() falls back to the defaults.
 */
#include "sdk/Cloud.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"
#include "sdk/StandIn.hpp"
#include <algorithm>
#include <mutex>

namespace sdk {

using Json = nlohmann::ordered_json;
using engine::Static;

CloudStandIn& CloudStandIn::instance()
{
    static Static<CloudStandIn> only;
    return *only;
}

// In the order of Cloud::Status: name() goes from the value to the text, and set() from the
// position back to the value.
static constexpr const char* statusNames[] = {"Available", "Missing"};

void CloudStandIn::set(std::string_view words)
{
    // Works on a copy, so that words refused halfway change nothing: after "startDelay=2
    // fetch=maybe" the old delay still holds. Settings that aren't named keep their values.
    CloudStandIn next = *this;
    for (const auto& [name, value] : settingsIn(words)) {
        const auto known = std::find(std::begin(statusNames), std::end(statusNames), value);
        // A known name with an unknown value ends up in the last branch, too, and throws.
        if (name == "status" && known != std::end(statusNames))
            next.status = Cloud::Status(known - std::begin(statusNames));
        else if (name == "startDelay")
            next.startDelay = float(numberIn(value));
        else if (name == "fetchDelay")
            next.fetchDelay = float(numberIn(value));
        else if (name == "fetch" && (value == "fails" || value == "works"))
            next.failsToFetch = value == "fails";
        else if (name == "remoteFile")
            next.remoteFile = value;
        else
            throw engine::ArgumentError(fmt::format("the cloud services know no {}={}", name, value));
    }
    *this = next;
}

// ---- start

std::string Cloud::name(Status status) { return statusNames[int(status)]; }
void Cloud::setLogLevel(LogLevel least)
{
    static constexpr const char* names[] = {"Debug", "Info", "Warning", "Error"};
    record("cloud", "logLevel", {{"level", names[int(least)]}});
}
void Cloud::start(std::function<void(Status)> answer)
{
    record("cloud", "start", Json::object());
    // The delay is fixed now, but the status is looked up when the answer is due.
    later(CloudStandIn::instance().startDelay,
          [answer = std::move(answer)] { answer(CloudStandIn::instance().status); });
}

// ---- analytics

void CloudAnalytics::track(const std::string& event, const std::vector<Parameter>& parameters)
{
    // An object from the start, so that an event without parameters is written with {} and not
    // with null.
    Json values = Json::object();
    for (const auto& [name, value] : parameters)
        std::visit([&, &name = name](const auto& held) { values[name] = held; }, value);
    record("cloud", "event", {{"event", event}, {"parameters", std::move(values)}});
}
void CloudAnalytics::trackAppOpen() { track("app_open"); }
void CloudAnalytics::setUserProperty(const std::string& name, const std::string& value)
{
    record("cloud", "userProperty", {{"name", name}, {"value", value}});
}

// ---- crash reports

namespace {
struct CrashNotes {
    std::mutex lock; // an exception may leave any thread
    bool isCollecting = true;
    std::string user;
    Json keys = Json::object(), lines = Json::array();
    // Leaves the lock alone, as the reset calls this while holding it.
    void clear() { isCollecting = true, user.clear(), keys = Json::object(), lines = Json::array(); }
};
// Hands out the notes without locking: the callers ask for them again while they hold the lock,
// and one thread can't take a std::mutex twice.
CrashNotes& notes()
{
    static CrashNotes all;
    static const engine::AtReset resets([] {
        const std::lock_guard lock(all.lock);
        all.clear();
    });
    return all;
}
} // namespace

bool CrashReporter::isCollecting()
{
    const std::lock_guard lock(notes().lock);
    return notes().isCollecting;
}
void CrashReporter::setCollecting(bool on)
{
    const std::lock_guard lock(notes().lock);
    notes().isCollecting = on;
}
void CrashReporter::log(const std::string& line)
{
    const std::lock_guard lock(notes().lock);
    notes().lines.push_back(line);
}
void CrashReporter::setUser(const std::string& id)
{
    const std::lock_guard lock(notes().lock);
    notes().user = id;
}
void CrashReporter::setKey(const std::string& key, const std::string& value)
{
    const std::lock_guard lock(notes().lock);
    notes().keys[key] = value;
}
void CrashReporter::record(const std::exception& error)
{
    const std::lock_guard lock(notes().lock);
    // The lines stay where they are and wait for a report after collecting is back on.
    if (!notes().isCollecting) return;
    // A line goes with one report, while user and keys stay for the following ones.
    const Json lines = std::exchange(notes().lines, Json::array());
    const std::string kind = engine::errorKind(error);
    // Qualified, since the plain name would find this very method.
    sdk::record(
        "crashes", "report",
        {{"kind", kind}, {"message", error.what()}, {"log", lines}, {"user", notes().user}, {"keys", notes().keys}});
    // Not through the engine's logger: the crash reporter may be listening to it.
    std::fprintf(stderr, "crash report: %s: %s\n", kind.c_str(), error.what());
}

// ---- remote configuration

namespace {
using Texts = std::map<std::string, std::string>;
Static<Texts> defaults, fetched, active;
Static<long long> fetchTime{0};

// Brings the values to text: true becomes "true" and 0.5 becomes "0.5", while strings go without
// their quotes. Throws if the file holds no object; fetch() catches that.
Texts readRemoteFile()
{
    const Json values = engine::parseJson(engine::readFile(engine::assetPath(CloudStandIn::instance().remoteFile)));
    if (!values.is_object()) throw engine::Error("expected an object");
    Texts texts;
    for (const auto& [key, value] : values.items())
        texts[key] = value.is_string() ? value.get<std::string>() : value.dump();
    // Sets the asking game's own weight to 0 if the file has one; a missing key isn't added.
    if (const auto own = texts.find("xpromo_" + CloudStandIn::instance().appTitle); own != texts.end())
        own->second = "0";
    return texts;
}
} // namespace

void RemoteConfig::setDefaults(std::map<std::string, std::string> values) { defaults = std::move(values); }
void RemoteConfig::fetch(std::function<void()> ended)
{
    record("cloud", "fetchRemoteConfig", Json::object());
    later(CloudStandIn::instance().fetchDelay, [ended = std::move(ended)] {
        if (!CloudStandIn::instance().failsToFetch) try {
                // The file is read to its end before anything is assigned, so a failure leaves the
                // last good texts and their time in place.
                fetched = readRemoteFile();
                fetchTime = engine::Time::utcSeconds();
            } catch (const std::exception& error) {
                engine::Log::warning("{}: {}", CloudStandIn::instance().remoteFile, error.what());
            }
        if (ended) ended();
    });
}
// Replaces the whole table: a key that the last fetch no longer had falls back to its default.
void RemoteConfig::activate() { active = fetched.get(); }
RemoteConfig::Value RemoteConfig::value(const std::string& key)
{
    if (const auto found = active->find(key); found != active->end()) return {Source::Remote, found->second};
    if (const auto found = defaults->find(key); found != defaults->end()) return {Source::Default, found->second};
    return {};
}
long long RemoteConfig::lastFetchTime() { return fetchTime; }

// Text that fits nothing reaches the throw at the end. For bool the words must match exactly, so
// "True" throws, while the empty text of an unknown key is false.
template <class T> T RemoteConfig::Value::as() const
{
    if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (std::is_same_v<T, bool>) {
        for (const char* yes : {"true", "1", "yes", "on"})
            if (text == yes) return true;
        for (const char* no : {"false", "0", "no", "off", ""})
            if (text == no) return false;
    } else if (const auto number = engine::parseNumber<T>(text)) {
        return *number;
    }
    throw engine::Error(fmt::format("'{}' can't be read as what was asked for", text));
}
// The template's body stands here and not in the header, so these four are the types that other
// files can ask for.
template std::string RemoteConfig::Value::as() const;
template bool RemoteConfig::Value::as() const;
template double RemoteConfig::Value::as() const;
template long long RemoteConfig::Value::as() const;

// ---- deep links

std::string DeepLinks::name(Match strength)
{
    // In the order of Match, whose value is the index.
    static constexpr const char* names[] = {"NoMatch", "WeakMatch", "DefaultMatch", "StrongMatch", "PerfectMatch"};
    return names[int(strength)];
}
engine::Event<const DeepLinks::Link&>& DeepLinks::received()
{
    static Static<engine::Event<const Link&>> event;
    return *event;
}
void CloudStandIn::deliver(const DeepLinks::Link& link)
{
    // Tries again frame by frame. The link is captured as a copy, since the caller's may be gone
    // by then.
    later(0, [link] {
        if (DeepLinks::received().empty())
            deliver(link); // until somebody listens
        else
            DeepLinks::received()(link);
    });
}

} // namespace sdk
