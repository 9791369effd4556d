#include "sdk/ScriptCommands.hpp"
#include "engine/play/PlayScript.hpp"
#include "engine/system/Files.hpp"
#include "sdk/Cloud.hpp"
#include "sdk/MatchDesk.hpp"
#include <fmt/format.h>
#include <fstream>

namespace sdk {

using engine::PlayScript;

// "sent scores "score":300", "sent once scores": a call to the service with that in it.
static void expectSent(PlayScript&, std::string_view words)
{
    constexpr std::string_view onceWord = "once ";
    const bool isOnce = words.starts_with(onceWord);
    if (isOnce) words.remove_prefix(onceWord.size());
    const std::size_t cut = words.find(' ');
    const std::string service(words.substr(0, cut));
    // Without a text to look for, every line fits, so any call to the service will do.
    const std::string_view wanted = cut == words.npos ? "" : words.substr(words.find_first_not_of(' ', cut));
    std::ifstream file(engine::dataFolder() / (service + ".jsonl"));
    std::string last = "nothing";
    int count = 0;
    // Counts lines, not hits within one, and compares with the raw text of the file, where
    // record() puts no blank after a colon. The loop's step keeps each line before getline()
    // overwrites it.
    for (std::string line; std::getline(file, line); last = line) count += line.find(wanted) != line.npos;
    if (count == 1 || (count > 1 && !isOnce)) return;
    if (count > 1) throw engine::Error(fmt::format("'{}' got that call {} times", service, count));
    throw engine::Error(fmt::format("no such call to '{}'; the last one: {}", service, last));
}

void addScriptCommands()
{
    PlayScript::addCommand("match", [](PlayScript&, std::string_view words) { MatchDesk::instance().prepare(words); });
    PlayScript::addCommand("cloud", [](PlayScript&, std::string_view words) { CloudStandIn::instance().set(words); });
    PlayScript::addCommand("link", [](PlayScript&, std::string_view address) {
        CloudStandIn::deliver({.address = std::string(address)});
    });
    PlayScript::addCommand("sent", expectSent);
}

} // namespace sdk
