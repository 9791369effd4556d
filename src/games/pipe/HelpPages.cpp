/*
 * Builds the help of the pipe game from three short lines and five tutorial pages, each drawn as a
 * still picture by its own page type.
 */
#include "frame/screens/HowToPlay.hpp"
#include "games/pipe/PipeIntroPages.hpp"
#include "games/pipe/Scenes.hpp"

// The tutorial's picture at rest.
template <class Page> static HelpPages::Rule rule()
{
    return {.heading = Page::heading, .sentence = Page::sentence, .draw = [](engine::SceneObject& picture) {
                // The picture must not swallow input meant for what lies around it.
                picture.add<engine::CanvasGroup>().blocksInput = false;
                picture.add<Page>().draw(picture);
            }};
}

HelpPages pipeHelp()
{
    // The rules are listed in reading order, which is not the order of the page numbers: page 3
    // comes last.
    return {.name = "Pipe",
            .lines = {{"icon-hand", "Lay pipes from START to END."},
                      {"icon-star", "Long ways pay more."},
                      {"icon-clock", "Be quick: the clock is running."}},
            .rules = {rule<InstructionAnimViewPipe1>(), rule<InstructionAnimViewPipe2>(),
                      rule<InstructionAnimViewPipe4>(), rule<InstructionAnimViewPipe5>(),
                      rule<InstructionAnimViewPipe3>()}};
}
