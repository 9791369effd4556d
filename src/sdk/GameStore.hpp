// The store that players get our games from. Its stand-in has all of them at hand: it writes the visit down, and the
// program goes on with the chosen title.
#pragma once
#include <string>

namespace sdk {

struct GameStore {
    static void visit(const std::string& appTitle, const std::string& link); // a phone's own store opens the link
    static std::string takeChosen(); // the title that the stand-in has been asked for since the last call, if any
};

} // namespace sdk
