// The cloud services: analytics, crash reports, remote configuration and deep links. Everything that is sent is
// appended to files in the data folder; CloudStandIn sets the answers.
#pragma once
#include "engine/base/Event.hpp"
#include <exception>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace sdk {

struct Cloud {
    enum class Status { Available, Missing };
    static std::string name(Status status); // "Available"
    enum class LogLevel { Debug, Info, Warning, Error };
    static void setLogLevel(LogLevel least); // of the services' own log; the stand-in writes down everything anyway
    // Checks what the services depend on. The answer comes on the main thread, at least a frame later.
    static void start(std::function<void(Status)> answer);
};

struct CloudAnalytics {
    using Parameter = std::pair<std::string, std::variant<std::string, long long, double>>;
    static void track(const std::string& event, const std::vector<Parameter>& parameters = {});
    static void trackAppOpen(); // the services' own event, which everybody sends once
    static void setUserProperty(const std::string& name, const std::string& value);
};

// May be called from any thread.
struct CrashReporter {
    static bool isCollecting(); // on at first
    static void setCollecting(bool on);
    static void log(const std::string& line); // goes with the next report
    static void record(const std::exception& error);
    static void setUser(const std::string& id);
    static void setKey(const std::string& key, const std::string& value);
};

struct RemoteConfig {
    enum class Source { Static, Default, Remote }; // static: nobody knows the key
    struct Value {
        Source source = Source::Static;
        std::string text;
        // A double, long long, bool or std::string. Throws engine::Error if the text is no such value.
        template <class T> T as() const;
    };
    static void setDefaults(std::map<std::string, std::string> values);
    // Always asks anew. `ended` is called on the main thread in a later frame, also after a failure.
    static void fetch(std::function<void()> ended);
    static void activate(); // what was fetched last counts from now on
    static Value value(const std::string& key);
    static long long lastFetchTime(); // UTC seconds since 1970 of the last fetch that worked, else 0
};

struct DeepLinks {
    enum class Match { None, Weak, Default, Strong, Perfect }; // how surely the link was meant for this installation
    static std::string name(Match strength);
    struct Link {
        std::string address;
        Match strength = Match::Perfect;
    };
    // Links that arrive before anybody listens wait for the first listener's next frame.
    static engine::Event<const Link&>& received();
};

// What the services answer on this machine; for tests and play scripts. resetWorld() brings the defaults back.
struct CloudStandIn {
    Cloud::Status status = Cloud::Status::Available;
    float startDelay = 0, fetchDelay = 0; // in seconds; an answer always takes a frame
    bool failsToFetch = false;
    std::string remoteFile = "content/remote-config.json"; // an object; found by assetPath
    std::string appTitle; // of the game that asks: what it is told gives its own advertisement no weight
    static CloudStandIn& instance();
    // "status=Missing startDelay=2 fetchDelay=1 fetch=fails remoteFile=PATH", any of them. Throws
    // engine::ArgumentError.
    void set(std::string_view words);
    static void deliver(const DeepLinks::Link& link);
};

} // namespace sdk
