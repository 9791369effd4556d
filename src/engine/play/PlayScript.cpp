/*
 * Turns the text of a play script into a flat list of commands and plays them one after another.
 * The constructor splits the text into lines, and add writes out the repeat and each blocks by
 * recursion, so run meets plain commands and nothing else. Command names are looked up while the
 * script is built, so addCommand has to come before the construction of a script that uses the new
 * command. A command gets the script itself and can call frame or wait, which play through the
 * function handed to run.
 */
#include "engine/play/PlayScript.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/play/PlayCommands.hpp"
#include "engine/play/PlayWords.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Files.hpp"
#include <cmath>

namespace engine {

// A # inside quotes belongs to the text.
static std::string_view withoutComment(std::string_view line)
{
    bool isQuoted = false;
    for (std::size_t i = 0; i < line.size(); i++) {
        if (line[i] == '"') isQuoted = !isQuoted;
        // A # within a word, as in Cell#2, stays; it needs a blank or the start of the line before
        // it.
        if (line[i] == '#' && !isQuoted && (i == 0 || line[i - 1] == ' ' || line[i - 1] == '\t'))
            return line.substr(0, i);
    }
    return line;
}

static bool opensBlock(std::string_view command) { return command == "repeat" || command == "each"; }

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
    std::vector<Line> source;
    for (int number = 1; !text.empty(); number++) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view words = withoutComment(text.substr(0, end));
        // The last line may lack its newline: then end + 1 would reach past the text, which
        // remove_prefix doesn't allow.
        text.remove_prefix(std::min(end + 1, text.size()));
        const std::string_view command = words::takeWord(words);
        if (!command.empty()) source.push_back({number, std::string(command), std::string(words)});
    }
    add(source);
}

void PlayScript::add(Lines source)
{
    for (std::size_t i = 0; i < source.size(); i++) {
        const Line& line = source[i];
        if (opensBlock(line.command)) {
            const Lines block = blockAfter(source, i);
            line.command == "each" ? addEach(line, block) : addRepeated(line, block);
            // Lands on the block's 'end', and the loop's own step goes past it: a head at 2 with
            // three lines leads to 6.
            i += block.size() + 1;
            continue;
        }
        if (line.command == "end") fail(line, "there is nothing to end");
        if (!PlayCommands::find(line.command))
            fail(line, fmt::format("there is no command '{}'; there are {}", line.command, PlayCommands::names()));
        lines.push_back(line);
    }
}

PlayScript::Lines PlayScript::blockAfter(Lines source, std::size_t head) const
{
    int open = 1;
    for (std::size_t i = head + 1; i < source.size(); i++) {
        // Inner blocks raise the count and their ends lower it, so only the 'end' of this very
        // head brings it to 0.
        open += opensBlock(source[i].command) - (source[i].command == "end");
        if (open == 0) return source.subspan(head + 1, i - head - 1);
    }
    fail(source[head], "its 'end' is missing");
}

void PlayScript::addRepeated(const Line& head, Lines block)
{
    const int times = std::atoi(head.words.c_str());
    if (times <= 0) fail(head, "how often? repeat 20");
    for (int i = 0; i < times; i++) add(block);
}

void PlayScript::addEach(const Line& head, Lines block)
{
    for (std::string_view words = head.words; !words.empty();) {
        const std::size_t before = words.size();
        std::vector<Line> filled(block.begin(), block.end());
        for (Line& line : filled)
            for (std::size_t at = 0; (at = line.words.find('@', at)) != std::string::npos;) {
                if (words.empty()) fail(head, "its last round lacks a word");
                const std::string_view word = words::takeWord(words);
                line.words.replace(at, 1, word);
                // Goes on behind the inserted word, so an @ within that word isn't replaced in
                // turn.
                at += word.size();
            }
        // A round that takes no word would repeat without end.
        if (words.size() == before) fail(head, "no @ in the block takes its words");
        add(filled);
    }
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
    for (const Line& line : lines) play(line);
}

void PlayScript::play(const Line& line)
{
    try {
        (*PlayCommands::find(line.command))(*this, line.words);
    } catch (const HasEnded&) {
        // Compares addresses, not contents: the program may end during the last line but no
        // earlier, even if an equal line stands before it.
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
    // The negated comparison turns away NaN too. A negative time passes and plays no frame.
    if (!(std::abs(seconds) <= longest)) throw ArgumentError(fmt::format("{} seconds are no time to wait", seconds));
    // Rounds up to whole frames, less a thousandth of one, so that a quotient like 30.000002 gives
    // 30 frames and not 31.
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
