// Settings that survive restarts: integers by free text key. Each title has a store of its own.
#pragma once
#include <string>
#include <string_view>

namespace engine {

struct Store {
    static int getInt(std::string_view key, int fallback = 0);
    static void setInt(std::string_view key, int value);
    static bool has(std::string_view key);
    static void remove(std::string_view key);
    // Written with each new scene and when the program loses the focus or quits: to a new file that then takes the old
    // one's place. A failure is logged, keeps what is stored and is tried again.
    static void save();
    // Takes in what another window of the same title has saved meanwhile. Before comparing with a best score, for
    // example.
    static void refresh();
    // Opens the title's store. A damaged file is set aside, reported and not overwritten.
    static void open(std::string_view title);
    static const std::string& deviceId(); // random, made once, common to all titles
};

} // namespace engine
