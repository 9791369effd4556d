/*
 * Takes a round's final score apart into base, star bonus and time bonus, then reveals the rows
 * one after another. Show() writes the values first and then starts showFull() for the animation,
 * so the numbers stand before the first row appears. The star and time details fade in beside
 * their rows without being waited for.
 */
#include "games/match3/mergegame/MergeScoreSummaryView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Animator.hpp"
#include "presentation/sound/SoundSets.hpp"
#include <fmt/format.h>

using engine::Routine;
using engine::seconds;

namespace {

// Right behind the row's name, whatever that says.
void placeBehind(const engine::Label& name, engine::Label& detail)
{
    constexpr float gap = 12;
    const engine::Vec2 at = name.rect().anchoredPosition();
    detail.rect().setAnchoredPosition({at.x + name.preferredSize().x + gap, at.y});
}

} // namespace

void MergeScoreSummaryView::hideComponents()
{
    MatchSummaryView::hideComponents();
    for (const auto* items : {&stars, &litStars})
        for (const Item& item : *items) Tools::Hide(item);
}

void MergeScoreSummaryView::Show(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                 const MergeGameSession& session, int finalScore, int numStars, int highScore,
                                 int topScoreToday)
{
    const bool isComplete = reason == GameSession::EndGameReason::Complete;
    open(del, reason);
    writeValues(finalScore, 0, 0, highScore, topScoreToday);
    write(session, finalScore, numStars);
    dialogAnimator->trigger(isComplete ? "TriggerHappy" : "TriggerSad");
    start(showFull(finalScore, numStars, highScore, topScoreToday));
}

// Works backwards from the sum: time points come off first, since the stars don't multiply them,
// and the rest is divided by the multiplier. With a finalScore of 3500, 500 from time and a
// multiplier of 3, multiplied is 3000, base 1000 and the bonus 2000. The bonus is a difference, so
// the three rows add up to finalScore even where base was rounded.
void MergeScoreSummaryView::write(const MergeGameSession& session, int finalScore, int numStars)
{
    const float multiplier = session.getStarMultiplier(numStars), perSecond = session.ScorePtsPerSecond();
    const int fromTime = int(engine::roundHalfEven(session.scoreFromTime)), multiplied = finalScore - fromTime;
    const int base = multiplier > 0 ? int(engine::roundHalfEven(float(multiplied) / multiplier)) : multiplied;
    engine::Log::info("Score from time: {0} score: {1} starMult:{2}", fromTime, finalScore, multiplier);
    scoreValue->text = Formatter::commaSep(base);
    bonusValue->text = Formatter::commaSep(multiplied - base);
    timeValue->text = Formatter::commaSep(fromTime);
    starsDetail->text = multiplier > 0 ? fmt::format("{0}x", int(multiplier) - 1) : "none"; // of the base
    // Without time points nothing is divided, so perSecond may be zero then.
    timeDetail->text = fromTime ? fmt::format("{0}s", int(session.scoreFromTime / perSecond)) : "";
    timeLabel->text = fmt::format("Time Bonus <size=70%>(x{0})</size>", int(perSecond));
    placeBehind(*bonusLabel, *starsDetail);
    // Measures the name, so timeLabel needs its text first.
    placeBehind(*timeLabel, *timeDetail);
}

Routine MergeScoreSummaryView::showFull(int finalScore, int numStars, int highScore, int topScoreToday)
{
    co_await revealPanel();
    co_await revealRow(audioModel->baseScoreRow, scoreLabel, scoreValue);
    showStars(numStars);
    fadeIn(starsDetail, 0.333f * animSpeed);
    co_await revealRow(audioModel->bonusRow, bonusLabel, bonusValue);
    fadeIn(timeDetail);
    co_await revealRow(audioModel->bonusRow, timeLabel, timeValue, true);
    // animSpeed multiplies durations: a larger one is slower.
    co_await seconds(2 * animSpeed);
    co_await revealResultToRate(finalScore, highScore, topScoreToday);
    co_await seconds(1);
    openRatings();
}

void MergeScoreSummaryView::showStars(int numStars)
{
    constexpr float litTime = 0.3f, litStep = 0.2f;
    for (const Item& star : stars) start(Anims::fadeIn(star, animSpeed));
    // Never more than there are lit stars; the third starts after 0.4 s.
    for (int i = 0; i < std::min(numStars, int(litStars.size())); i++)
        start(Anims::fadeIn(litStars[std::size_t(i)], litTime, float(i) * litStep));
}
