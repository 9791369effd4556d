#include "sdk/ScriptCommands.hpp"
#include "engine/Files.hpp"
#include "engine/PlayScript.hpp"
#include "sdk/Cloud.hpp"
#include "sdk/MatchDesk.hpp"
#include <fmt/format.h>
#include <fstream>

namespace sdk {

using engine::PlayScript;

static void expectSent(PlayScript&, std::string_view words)
{
    const std::size_t cut = words.find(' ');
    const std::string service(words.substr(0, cut));
    const std::string_view wanted = cut == words.npos ? "" : words.substr(words.find_first_not_of(' ', cut));
    std::ifstream file(engine::dataFolder() / (service + ".jsonl"));
    std::string last = "nothing";
    for (std::string line; std::getline(file, line); last = line)
        if (line.find(wanted) != line.npos) return;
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
