// The one entry for analytics. An event goes to the product analytics, the engine's own and the cloud's, in this order.
//
//   Analytics::track("home Multiplayer");
//   Analytics::track("game Done", {{"score", score}, {"reason", "Timeout"}});
#pragma once
#include "engine/base/Static.hpp"
#include "sdk/ProductAnalytics.hpp"
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

class Analytics {
public:
    using Value = sdk::ProductAnalytics::Value; // none, bool, int, long long, float, double or std::string

    // Labelled values in the order in which they were added.
    class Properties {
    public:
        Properties() = default;
        Properties(std::initializer_list<std::pair<std::string_view, Value>> entries)
        {
            for (const auto& [label, value] : entries) add(label, value);
        }
        void add(std::string_view label, Value value); // throws ArgumentError if the label is there already
        const Value* find(std::string_view label) const;
        auto begin() const { return entries.begin(); }
        auto end() const { return entries.end(); }
        bool empty() const { return entries.empty(); }

    private:
        friend class Analytics;
        sdk::ProductAnalytics::Properties entries;
    };

    static inline engine::Static<bool> trackingEnabled{true};
    static inline engine::Static<bool> trackPlatform{false}; // every event then begins with the property "platform"

    static void Init(); // starts the product analytics with the title's key; every event sees to it
    static void track(const std::string& evt);
    static void track(const std::string& evt, Properties& props); // may gain "platform"
    static void track(const std::string& evt, Properties&& props) { track(evt, props); }

    static void setUserProperty(const std::string& label, const Value& value);     // the cloud gets it as text
    static void SendArrayToCloud(const std::string& evt, const Properties& props); // what it can take of them

private:
    static void send(const std::string& evt, Properties& props, const Properties& forCloud);
    static inline engine::Static<bool> trackingInitiated{false};
    static inline engine::Static<std::string> trackingPlatform{"debug"};
};
