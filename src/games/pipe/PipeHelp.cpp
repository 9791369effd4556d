/*
 * Puts together the texts and pictures that explain pipe laying: the how-to-play pages and the
 * table of points. The rules take heading, sentence and drawing from the tutorial's own pages, so
 * both stay alike, and the points are computed from PipePoints, so the table follows when a value
 * there changes.
 */
#include "frame/help/HowToPlay.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/round/PipeGameSession.hpp"
#include "games/pipe/tutorial/PipeIntroPages.hpp"

// The tutorial's picture at rest.
template <class Page> static HelpPages::Rule rule()
{
    // Heading and sentence are read from the class itself, without a page. One is created only
    // when the picture is drawn, and its group lets touches through.
    return {.heading = Page::heading, .sentence = Page::sentence, .draw = [](engine::SceneObject& picture) {
                picture.add<engine::CanvasGroup>().blocksInput = false;
                picture.add<Page>().draw(picture);
            }};
}

HelpPages pipeHelp()
{
    return {.name = "Pipe",
            .lines = {{"icon-hand", "Lay pipes from START to END."},
                      {"icon-star", "Long ways pay more."},
                      {"icon-clock", "Be quick: the clock is running."}},
            .rules = {rule<InstructionAnimViewPipe1>(), rule<InstructionAnimViewPipe2>(),
                      rule<InstructionAnimViewPipe4>(), rule<InstructionAnimViewPipe5>(),
                      rule<InstructionAnimViewPipe3>()}};
}

HelpPages pipeScoreGuide()
{
    const PipePoints worth;
    // The value for a stage grows with its number, so one step is taken off to get the base. If
    // they were 12 and 2, the row would read 10, 20, 30.
    const float first = worth.scorePtsStreak - worth.scorePtsStreakPerStage; // in the first stage
    const auto stage = [&](float number) { return number * worth.scorePtsStageClear; };
    return scoreTable(Look::of("pipe"),
                      {{"samples/pipe-straight", "Pipes filled", points({first, 2 * first, 3 * first}) + " ..."},
                       {"pipe/pipe-end", "Stage cleared", points({stage(1), stage(2), stage(3)})},
                       {"samples/pipe-elbow", "Then, each filled pipe", points({worth.scorePtsFillBonus})},
                       {"icon-star", "Each, if none is left over",
                        points({worth.scorePtsFillBonus * worth.scorePtsPerfectFillBonus})},
                       {"pipe/pipe-cross", "Star bridge, in practice", points({worth.scorePtsBonusShape})}});
}
