#include "engine/play/PlayScript.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/play/PlayCommands.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Files.hpp"
#include <cmath>

namespace engine {

constexpr std::string_view repeatWord = "repeat", endWord = "end";

// A # inside quotes belongs to the text.
static std::string_view withoutComment(std::string_view line)
{
    bool isQuoted = false;
    for (std::size_t i = 0; i < line.size(); i++) {
        if (line[i] == '"') isQuoted = !isQuoted;
        if (line[i] == '#' && !isQuoted && (i == 0 || line[i - 1] == ' ' || line[i - 1] == '\t'))
            return line.substr(0, i);
    }
    return line;
}

PlayScript PlayScript::read(const std::filesystem::path& file)
{
    try {
        return {file.string(), readFile(file)};
    } catch (const Error& error) {
        throw Failure(error.what());
    }
}

PlayScript::PlayScript(std::string name, std::string_view text) : name(std::move(name))
{
    for (int number = 1; !text.empty(); number++) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = trimmed(withoutComment(text.substr(0, end)));
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty()) continue;
        const std::size_t gap = std::min(line.find_first_of(" \t"), line.size());
        lines.push_back({number, std::string(line.substr(0, gap)), std::string(trimmed(line.substr(gap)))});
        const std::string& command = lines.back().command;
        if (!PlayCommands::find(command) && command != repeatWord && command != endWord)
            fail(lines.back(), fmt::format("there is no command '{}'; there are {}", command, PlayCommands::names()));
    }
    findBlocks();
}

void PlayScript::findBlocks()
{
    std::vector<std::size_t> open;
    for (std::size_t i = 0; i < lines.size(); i++) {
        if (lines[i].command == repeatWord) {
            if (std::atoi(lines[i].words.c_str()) <= 0) fail(lines[i], "how often? repeat 20");
            open.push_back(i);
        } else if (lines[i].command == endWord) {
            if (open.empty()) fail(lines[i], "there is nothing to end");
            lines[open.back()].end = i;
            open.pop_back();
        }
    }
    if (!open.empty()) fail(lines[open.back()], "its 'end' is missing");
}

void PlayScript::addCommand(std::string name, Command command)
{
    PlayCommands::add(std::move(name), std::move(command));
}

void PlayScript::fail(const Line& line, std::string_view reason) const
{
    throw Failure(fmt::format("{}:{}: {}\n    {}", name, line.number, line.text(), reason));
}

void PlayScript::run(Frame frame)
{
    playFrame = std::move(frame);
    exceptions = Log::exceptionCount();
    play(0, lines.size());
}

void PlayScript::play(std::size_t from, std::size_t to)
{
    for (std::size_t i = from; i < to; i++) {
        if (lines[i].command != repeatWord) {
            play(lines[i]);
            continue;
        }
        for (int times = std::atoi(lines[i].words.c_str()); times > 0; times--) play(i + 1, lines[i].end);
        i = lines[i].end;
    }
}

void PlayScript::play(const Line& line)
{
    try {
        (*PlayCommands::find(line.command))(*this, line.words);
    } catch (const HasEnded&) {
        if (&line != &lines.back()) fail(line, "the program has ended");
    } catch (const std::exception& error) {
        fail(line, error.what());
    }
    if (Log::exceptionCount() != exceptions) fail(line, "an exception was reported meanwhile, see the log");
}

void PlayScript::frame()
{
    if (!playFrame(frameStep)) throw HasEnded{};
}

void PlayScript::wait(float seconds)
{
    constexpr float longest = 7 * 24 * 3600;
    if (!(std::abs(seconds) <= longest)) throw ArgumentError(fmt::format("{} seconds are no time to wait", seconds));
    const int frames = int(std::ceil(seconds / frameStep - 1e-3f));
    for (int i = 0; i < frames; i++) frame();
}

void PlayScript::fixChance()
{
    Random::match().setSeed(1);
    Random::local().setSeed(2);
    Random::cosmetic().setSeed(3);
    Time::setLocalDate({2025, 1});
    Time::setUtcSeconds(1735732800); // noon of that day
}

} // namespace engine
