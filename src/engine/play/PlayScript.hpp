// Scripts that drive the program as a person would: one command a line, # for comments.
//
//   until "Play" within 10
//   tap "Play"
//   drag Board/Cell 3,4 -> Board/Cell 3,5 in 0.3
//   expect score = 120
//
// What stands between "repeat 20" and "end" is played twenty times; what stands after "each", until its words are used
// up. Every @ in there takes the next one:
//
//   each 3,4 0,7 5,5
//     tap Board/Cell @
//     until Board.isBusy = false within 5
//   end
//
// The table of commands stands in PlayCommands.cpp.
#pragma once
#include "engine/base/Errors.hpp"
#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class PlayScript {
public:
    // A line that can't be followed or that isn't fulfilled: "round.play:12: expect "Play": ...".
    struct Failure : Error {
        using Error::Error;
    };
    // Plays one frame of that many seconds; false: the program has ended.
    using Frame = std::function<bool(float)>;
    using Command = std::function<void(PlayScript&, std::string_view words)>;

    // A further command, for all scripts: `name words...`. It may throw any exception; the line is added to it.
    static void addCommand(std::string name, Command command);

    // Throws Failure if the file can't be read or has a line with an unknown command.
    static PlayScript read(const std::filesystem::path& file);
    PlayScript(std::string name, std::string_view text);

    // Plays all lines. Throws Failure at the first one that fails, and at the end if the program has reported an
    // exception meanwhile.
    void run(Frame frame);

    // For commands:
    void frame();             // plays one; throws HasEnded if the program ends
    void wait(float seconds); // plays as many as it takes
    float step() const { return frameStep; }
    void setStep(float seconds) { frameStep = seconds; }
    struct HasEnded {};

    // All that would differ from run to run: the date, and the seeds of chance. Call it before the first scene.
    static void fixChance();

private:
    struct Line {
        int number;
        std::string command, words;
        std::string text() const { return words.empty() ? command : command + " " + words; }
    };
    using Lines = std::span<const Line>;
    void add(Lines source);
    Lines blockAfter(Lines source, std::size_t head) const;
    void addRepeated(const Line& head, Lines block);
    void addEach(const Line& head, Lines block);
    void play(const Line& line);
    [[noreturn]] void fail(const Line& line, std::string_view reason) const;

    std::string name;
    std::vector<Line> lines; // blocks are written out
    Frame playFrame;
    int exceptions = 0; // reported so far
    float frameStep = 1 / 60.f;
};

} // namespace engine
