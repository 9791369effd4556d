/*
 * Collects check functions under a title word and runs those of one title in the order they were
 * added.
 */
#include "core/titles/ContentCheck.hpp"
#include <map>

static std::multimap<std::string, void (*)()>& contentChecks()
{
    // Local to the function, so it exists as soon as the first static ContentCheck adds to it,
    // whichever source file that stands in.
    static std::multimap<std::string, void (*)()> all;
    return all;
}

ContentCheck::ContentCheck(const char* appTitle, void (*read)()) { contentChecks().emplace(appTitle, read); }

void ContentCheck::run(const std::string& appTitle)
{
    const auto [first, last] = contentChecks().equal_range(appTitle);
    for (auto check = first; check != last; ++check) check->second();
}
