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
                                              const BackgammonGameSession& game, int finalScore, const BestScores& best)
{
    open(del, reason);
    setLabels(game, finalScore, best);
    animSpeed = customAnimSpeed;
    start(showSequence(finalScore, best));
}

void BackgammonScoreSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    popupWindow->transform().setLocalScale(1);
    for (const Object& part : {statsWindow, statParentCap, statParentBlock, statParentGoals, statParentMoves})
        Tools::Hide(part);
    Tools::Hide(Ref<engine::Graphic>(windowTitle));
}

// ---- what it says

void BackgammonScoreSummaryView::setLabels(const BackgammonGameSession& game, int finalScore, const BestScores& best)
{
    const int fromTime = engine::roundedInt(game.scoreFromTime), fromMoves = engine::roundedInt(game.scoreFromMoves);
    writeValues(finalScore, fromTime, 0, best.allTime, best.today);
    scoreValue->text = Formatter::commaSep(finalScore - fromTime - fromMoves);
    moveBonusValue->text = Formatter::commaSep(fromMoves);
    labelCaps->text = Formatter::commaSep(game.playerCaps);
    labelBlocks->text = Formatter::commaSep(game.playerBlocks);
    labelGoals->text = Formatter::commaSep(game.playerGoals);
    labelMoves->text = Formatter::commaSep(game.totalMoves);
    totalMoves = game.totalMoves;
    isProgressFxNeeded = fromMoves > 0;
    labelMoves->color = isProgressFxNeeded ? colorFire : colorNormal;
    Extensions::Deactivate(progressFx);
    imageProgress->setValue(imageProgress->max);
    imageBarRemaining->color = backgammonScoreView->colorTiers.at(0);
    lightMedal(0);
}

void BackgammonScoreSummaryView::lightMedal(int tier)
{
    backgammonScoreView->colorMedals(moveBarMedals, tier, backgammonScoreView->expiredColor, medalSize);
}

// ---- how it appears

Routine BackgammonScoreSummaryView::showSequence(int finalScore, BestScores best)
{
    co_await showWindow();
    co_await showStats();
    co_await seconds(animSpeed);
    co_await revealRow(audioModel->baseScoreRow, scoreLabel, scoreValue);
    co_await revealRow(audioModel->baseScoreRow, moveBonusLabel, moveBonusValue);
    co_await revealRow(audioModel->bonusRow, timeLabel, timeValue, true);
    co_await seconds(animSpeed);
    co_await revealResult(finalScore, best.allTime, best.today);
}

Routine BackgammonScoreSummaryView::showWindow()
{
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
    start(Anims::fadeIn(statParentMoves, rowTime));
    co_await runDownBar();
    progressFx->setActive(isProgressFxNeeded);
    if (!isProgressFxNeeded) lightMedal(-1); // nobody has won the one that is lit
}

// The bar takes the colour of the tier that the moves have come to.
Routine BackgammonScoreSummaryView::runDownBar()
{
    const float started = engine::Time::scene();
    int tier = 0;
    Color colorBefore;
    float tierReached = 0;
    for (float time = 0; time < moveBarFillTimeSeconds;) {
        co_await engine::frame();
        const float now = engine::Time::scene();
        time = now - started;
        const float moves = float(totalMoves) * Anims::getPct(time, moveBarFillTimeSeconds, Modes::EaseInOut);
        imageProgress->setValue(
            engine::lerp(imageProgress->max, imageProgress->min, BackgammonScoreView::drained(moves)));
        if (const int reached = BackgammonGameSession::moveTier(moves); reached != tier) {
            tier = reached;
            tierReached = now;
            colorBefore = imageBarRemaining->color;
            lightMedal(tier);
        }
        imageBarRemaining->color = engine::lerp(colorBefore, backgammonScoreView->colorTiers.at(std::size_t(tier)),
                                                (now - tierReached) / moveBarColorLerpSeconds);
    }
}
