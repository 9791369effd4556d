// The social network.
#pragma once
#include <functional>
#include <string>

namespace sdk {

struct Social {
    static void start(const std::string& appId, std::function<void()> started = {}); // answers in a later frame
    static bool isStarted();
    static void activateApp(); // tells the network that the app is in use; only after the start
    static bool isSignedIn();  // the local user
    static std::string user(); // the local user's name; empty while signed out
};

} // namespace sdk
