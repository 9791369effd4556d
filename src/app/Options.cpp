/*
 * Reads the command line into Options and throws a StartError with one line for the first thing
 * that is wrong. parse goes through the arguments once from left to right, and options with a
 * value take the argument after them. What depends on several options is checked after the loop,
 * because they may come in any order.
 */
#include "app/Options.hpp"
#include "engine/base/Numbers.hpp"
#include <algorithm>
#include <fmt/format.h>
#include <string_view>

namespace app {

const char* Options::help()
{
    // Written by hand beside parse: an option added there has to be added here, too.
    return "varnel [--title WORD] [--data DIR] [--play FILE] [--offscreen | --headless]\n"
           "\n"
           "  --title WORD    the game to start\n"
           "  --data DIR      keeps settings and scores there\n"
           "  --play FILE     follows a play script, then ends\n"
           "  --offscreen     draws without a display; with --play\n"
           "  --headless      draws nothing and runs as fast as it can; with --play\n"
           "  --window WxH    size of the window, or of pictures, in pixels\n"
           "  --screen WxH    size of the logical screen, in canvas units\n"
           "  --scene NAME    opens this scene first\n"
           "  --log           tells all that goes on, not only what went wrong\n";
}

static engine::Vec2 parseSize(std::string_view option, std::string_view text)
{
    constexpr int largest = 16384;
    // Both sides have to lie between 1 and 16384: 540x960 passes, 0x960 and 20000x100 don't.
    const auto size = engine::parsePair(text, 'x');
    if (!size || std::min(size->x, size->y) <= 0 || std::max(size->x, size->y) > largest)
        throw StartError(fmt::format("{} needs a size like 540x960, not '{}'", option, text));
    return engine::Vec2(*size);
}

Options Options::parse(std::span<const char* const> arguments)
{
    Options options;
    for (std::size_t i = 0; i < arguments.size(); i++) {
        const std::string_view option = arguments[i];
        // Moves the loop's own index on, so the value isn't read as an option: in "--title golf
        // --log" it goes from 0 to 1, and the loop goes on at 2. An empty argument counts as a
        // missing one.
        const auto value = [&] {
            if (i + 1 == arguments.size() || !*arguments[i + 1])
                throw StartError(fmt::format("{} needs a value after it", option));
            return arguments[++i];
        };
        // A value option given twice keeps the last value. The test for both drawing options
        // stands before the branches that set them, so it sees what an earlier argument chose.
        if (option == "--title")
            options.title = value();
        else if (option == "--scene")
            options.scene = value();
        else if (option == "--data")
            options.data = value();
        else if (option == "--play")
            options.play = value();
        else if (option == "--window")
            options.window = parseSize(option, value());
        else if (option == "--screen")
            options.screen = parseSize(option, value());
        else if (option == "--log")
            options.tellsAll = true;
        else if (option == "--help")
            options.wantsHelp = true;
        else if ((option == "--offscreen" || option == "--headless") && options.drawing != Drawing::Window)
            throw StartError("--offscreen and --headless exclude each other");
        else if (option == "--offscreen")
            options.drawing = Drawing::Offscreen;
        else if (option == "--headless")
            options.drawing = Drawing::None;
        else
            throw StartError(fmt::format("there is no option '{}'; --help lists them", option));
    }
    // Nobody could play without a window. Asking for help is exempt, since nothing is started
    // then.
    if (options.drawing != Drawing::Window && options.play.empty() && !options.wantsHelp)
        throw StartError("without a window a play script has to say what happens: --play FILE");
    return options;
}

} // namespace app
