// The front of an achievements service that no title uses yet: every request is declined.
#pragma once
#include <string>

struct Achievements {
    static Achievements& Instance()
    {
        static Achievements instance;
        return instance;
    }
    void checkAuthentication() {}
    void processAuthentication(bool /*success*/) {}
    bool increment(const std::string& /*label*/, int /*steps*/) { return false; }
    bool reportProgress(const std::string& /*label*/, float /*pct*/) { return false; }
    void recordScore(int /*score*/, int /*rounds*/) {}
};
