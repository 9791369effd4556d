/*
 * Fills in the end-of-race window and then plays its appearance. showAnimated writes every text
 * first and starts a single sequence, in which window, achievements and scores are each awaited
 * before the next begins. setTotalMovesBar leaves the bar full and works out progressMax, the
 * point to which runDownBar later lets it run. Medal and tier colours come from
 * backgammonScoreView, so that reference has to be set before the summary is shown.
 */
#include "games/backgammon/round/BackgammonScoreSummaryView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::Ref;
using engine::Routine;
using engine::seconds;
using Modes = Anims::Modes;

void BackgammonScoreSummaryView::showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                              const BackgammonGameSession& game, int finalScore, int scoreFromTime,
                                              int scoreFromMoves, int highScore, int topScoreToday)
{
    // Has to be stored before setLabels, because setTotalMovesBar reads it to decide whether the
    // effect is due.
    endGameReason = reason;
    open(del, reason);
    setLabels(game, finalScore, scoreFromTime, scoreFromMoves, highScore, topScoreToday);
    // The fades of the sequence take their length from animSpeed, so it is set before the sequence
    // starts.
    animSpeed = customAnimSpeed;
    start(showSequence(finalScore, highScore, topScoreToday));
}

void BackgammonScoreSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    // These are the parts that showWindow and showStats fade in again, each at its own moment.
    for (const Object& part : {statsWindow, statParentCap, statParentBlock, statParentGoals, statParentMoves})
        Tools::Hide(part);
    Tools::Hide(Ref<engine::Graphic>(windowTitle));
}

// ---- what it says

void BackgammonScoreSummaryView::setLabels(const BackgammonGameSession& game, int finalScore, int scoreFromTime,
                                           int scoreFromMoves, int highScore, int topScoreToday)
{
    writeValues(finalScore, scoreFromTime, 0, highScore, topScoreToday);
    // The base score is what remains without both bonuses: 5000 points with 1200 for time and 800
    // for moves show as 3,000.
    scoreValue->text = Formatter::commaSep(finalScore - scoreFromTime - scoreFromMoves);
    // What the computer's hits cost is kept as a negative number, so the sign is turned: -250 adds
    // "(red took 250)" to the label, and 0 adds nothing.
    const int lost = int(-game.scoreFromCpuCaps);
    scoreLabel->text = lost > 0 ? "Score (red took " + Formatter::commaSep(lost) + ")" : "Score";
    moveBonusValue->text = Formatter::commaSep(scoreFromMoves);
    labelCaps->text = Formatter::commaSep(game.playerCaps);
    labelBlocks->text = Formatter::commaSep(game.playerBlocks);
    labelGoals->text = Formatter::commaSep(game.playerGoals);
    // Comes before the loop, which needs the isProgressFxNeeded that is worked out in there.
    setTotalMovesBar(game);
    for (const Label& label : {labelMoves, labelProgressTitle})
        if (label) label->color = isProgressFxNeeded ? colorFire : colorNormal;
}

void BackgammonScoreSummaryView::setTotalMovesBar(const BackgammonGameSession& game)
{
    Extensions::Deactivate(progressFx);
    imageProgress->setValue(imageProgress->max);
    // Start and target are the same colour, so the blend in runDownBar changes nothing until a
    // second tier is reached.
    imageBarRemaining->color = startBarColor = targetBarColor = backgammonScoreView->colorTiers.at(0);
    timeBarColorStarted = 0;
    labelMoves->text = Formatter::commaSep(game.totalMoves);
    moveTiers = game.moveTiers;
    const float most = imageProgress->max, least = imageProgress->min;
    // With a bar from 0 to 200, 150 moves leave 0.25 of it; more moves than the bar holds leave 0,
    // not a negative part.
    progressMax = engine::clamp01((most - float(game.totalMoves)) / (most - least));
    // All three must hold: the race was completed, the moves earned points, and no more of the bar
    // is left than the threshold.
    isProgressFxNeeded = endGameReason == GameSession::EndGameReason::Complete && game.scoreFromMoves > 0 &&
                         progressMax <= progressFxThreshold;
    lightMedal(0, backgammonScoreView->inactiveColor);
}

void BackgammonScoreSummaryView::lightMedal(int tier, Color later)
{
    // Passing -1 matches no medal and puts none before it, so they all take the colour `later`.
    backgammonScoreView->colorMedals(moveBarMedals, tier, later, medalSize);
}

// ---- how it appears

Routine BackgammonScoreSummaryView::showSequence(int finalScore, int highScore, int topScoreToday)
{
    co_await showWindow();
    co_await showStats();
    co_await showScores(finalScore, highScore, topScoreToday);
}

Routine BackgammonScoreSummaryView::showWindow()
{
    // Not awaited, so that window and background fade in together; the blur and the title wait for
    // the background.
    start(Anims::fadeIn(popupWindow, animSpeed));
    co_await Anims::fadeIn(background, animSpeed);
    if (blurScript) blurScript->setEnabled(true);
    co_await Anims::fadeIn(Ref<engine::Graphic>(windowTitle), animSpeed);
}

Routine BackgammonScoreSummaryView::showStats()
{
    const float rowTime = animSpeed * 0.666f;
    co_await Anims::fadeIn(statsWindow, animSpeed);
    for (int i = 0; i < 3; i++) {
        audioModel->Play(audioModel->baseScoreRow);
        co_await Anims::fadeIn(i == 0 ? statParentCap : i == 1 ? statParentBlock : statParentGoals, rowTime);
    }
    // Runs beside the bar instead of before it, so the row is still fading in when the moves begin
    // to count.
    start(Anims::fadeIn(statParentMoves, rowTime));
    lightMedal(0, backgammonScoreView->expiredColor);
    co_await runDownBar();
    progressFx->setActive(isProgressFxNeeded);
    if (!isProgressFxNeeded) lightMedal(-1, backgammonScoreView->expiredColor); // nobody has won the one that is lit
}

// The bar takes the colour of the tier that the moves have come to.
Routine BackgammonScoreSummaryView::runDownBar()
{
    const float started = engine::Time::scene(), most = imageProgress->max, least = imageProgress->min;
    int tier = 0;
    for (float time = 0; time < moveBarFillTimeSeconds;) {
        co_await engine::frame();
        const float now = engine::Time::scene();
        time = now - started;
        const float part = Anims::getPct(time, moveBarFillTimeSeconds, Modes::EaseInOut);
        // Goes from the least value up to the moves of the race. For a bar from 0 to 200 and 150
        // moves, half way is 75 moves and a slider value of 125; the end is 150 moves and a value
        // of 50.
        const float moves = least + part * (1 - progressMax) * (most - least);
        imageProgress->setValue(least + most - moves);
        // Past the last tier the index equals the number of tiers; colorTiers has an entry for
        // that, and every medal then counts as missed.
        if (const int reached = BackgammonGameSession::tierOf(moves, moveTiers); reached != tier) {
            lightMedal(tier = reached, backgammonScoreView->expiredColor);
            // Blending from the colour on show, not from that of the tier before, avoids a jump
            // when tiers follow faster than a blend takes.
            startBarColor = imageBarRemaining->color;
            targetBarColor = backgammonScoreView->colorTiers.at(std::size_t(tier));
            timeBarColorStarted = now;
        }
        imageBarRemaining->color =
            engine::lerp(startBarColor, targetBarColor, (now - timeBarColorStarted) / moveBarColorLerpSeconds);
    }
}

Routine BackgammonScoreSummaryView::showScores(int finalScore, int highScore, int topScoreToday)
{
    if (scoreWindow) start(Anims::fadeIn(scoreWindow, animSpeed));
    co_await seconds(animSpeed);
    co_await revealRow(audioModel->baseScoreRow, scoreLabel, scoreValue);
    co_await revealRow(audioModel->baseScoreRow, moveBonusLabel, moveBonusValue);
    co_await revealRow(audioModel->bonusRow, timeLabel, timeValue, true);
    co_await seconds(animSpeed);
    co_await revealResult(finalScore, highScore, topScoreToday);
}
