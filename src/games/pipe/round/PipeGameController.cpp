/*
 * Drives a round from stage to stage with coroutines. Start-up connects the views, reads the match
 * rules and calls newRound, which resets score and flags, draws the seeds and has a card shown;
 * once faded, that card calls beginRound and the stage starts. A cleared stage runs advanceLevel,
 * which pays the bonuses and shows the next card unless the round is ending, while a spill runs
 * animateSpill, which drains the path. isStageEnding keeps isSettled false while paying or
 * draining goes on. isTrainingLevel switches the card, the rules, the summary and the ways out.
 */
#include "games/pipe/round/PipeGameController.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/system/Store.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/board/PipeShapeSpawnerView.hpp"
#include "games/pipe/round/PipeFX.hpp"
#include "games/pipe/round/PipeFastButton.hpp"
#include "games/pipe/round/PipeRoundOutro.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "games/pipe/training/PipeTrainingSummary.hpp"
#include "presentation/motion/Pulser.hpp"
#include "services/CrashHandler.hpp"

using namespace engine;
using State = PipeShape::ShapeState;
using Kind = PipeShape::ShapeType;

// ---- a round begins

void PipeGameController::created()
{
    PipeStageController::created();
    instance = Ref(this);
    tuning = PipeTuningModel::load();
    training = PipeTrainingModel::load();
    // currentStage is static and outlives this controller, so a level chosen earlier is kept; a
    // negative value takes the default.
    if (PipeTrainingModel::currentStage < 0) PipeTrainingModel::currentStage = training.defaultStage;
}

void PipeGameController::started()
{
    prepareView();
    // Has to come before newRound, which draws as many seeds as stageMax says and fills the clock
    // from roundTime.
    getGameParameters();
    timerView->setDelegate(this);
    timerView->warmup();
    effects->warmup();
    inputPause(true);
    newRound();
}

void PipeGameController::prepareView()
{
    fillController->setup(Ref<IPipeDragGameDelegate>(this), audioModel);
    gameGrid->audioModel = spawner->audioModel = audioModel;
    card().setup(Ref<IPipeRoundIntroDelegate>(this), audioModel);
}

void PipeGameController::getGameParameters()
{
    if (MultiplayerModel::IsMatchInProgress()) game->addParams(MultiplayerModel::GetMatchRules());
    timeoutMax = game->timeoutMax;
}

// The names of START and END help whom nobody has told yet what to join.
static bool isFirstRoundEver()
{
    // Asking also uses the answer up: the key is set to 1 at once, so the next call gets false.
    // newRound therefore asks once and keeps the result in keepsNames.
    constexpr const char* playedKey = "PIPE_HasPlayed";
    const bool isFirst = Store::getInt(playedKey) == 0;
    Store::setInt(playedKey, 1);
    return isFirst;
}

void PipeGameController::newRound()
{
    const bool isFirst = !gameBegun;
    isStageOn = isStageEnding = crossDoubleFilled = false;
    keepsNames = isFirstRoundEver();
    timeoutRemain = timeoutMax;
    timerView->setStage(timeoutRemain, false, {});
    effects->clearEffects();
    roundOutroView->hide(false);
    game->resetScore();
    game->computeStageSeeds();
    setRoundTime(game->roundTime);
    // In training these colours last only until the next call, which replaces them with those of
    // the level.
    setStageColors(0);
    setTuningParams(0);
    card().showBackground();
    start(beginGame(isFirst ? 1 : 0));
}

Routine PipeGameController::beginGame(float delay)
{
    // Named with its class, because the override in this controller would start the stage before
    // its card has been shown.
    RoundController::beginRound();
    if (delay > 0) co_await seconds(delay);
    audioModel->PlayMusic(audioModel->music, true, true);
    showCard();
}

// ---- a stage begins

PipeStageRules PipeGameController::rulesOf(int stage) const
{
    // In a match the speed grows by half with each stage: 1, 1.5 and 2 for stages 0, 1 and 2. Only
    // stage 0 is spillSafe, as in the ordinary round below.
    if (MultiplayerModel::IsMatchInProgress()) return {.speed = 1 + 0.5f * float(stage), .spillSafe = stage <= 0};
    if (isTrainingLevel) return trainingData.rulesOf(stage);
    PipeStageRules stageRules = tuning.rulesOf(stage);
    stageRules.spillSafe = stage <= 0;
    return stageRules;
}

void PipeGameController::setTuningParams(int stage)
{
    if (isTrainingLevel) {
        const int number = PipeTrainingModel::currentStage;
        trainingData = training.getParams(number);
        // The level's own number of stages replaces the one set before; advanceLevel compares with
        // it to find the last stage.
        game->setStageMax(trainingData.stages);
        if (trainingGoalTip) trainingGoalTip->text = trainingData.goalText;
        Tools::Hide(trainingGoalTip);
        setStageColors(number);
        Analytics::track("training Start", {{"level", number}, {"stage", stage}});
    }
    prepareStage(rulesOf(stage));
}

void PipeGameController::setStageColors(int stage)
{
    PipeStageController::setStageColors(stage);
    mainCam->background = colors.cameraBG;
    imageBG->color = colors.imageBG;
    for (const auto& image : fillColorImages) image->color = colors.shapeFill;
    roundOutroView->setColor(colors.shapeFill);
    card().setColor(colors.shapeFill, colors.imageBG);
}

PipeIntroCard& PipeGameController::card() const
{
    if (isTrainingLevel) return *trainingIntroView;
    return *roundIntroView;
}

void PipeGameController::showCard()
{
    if (isTrainingLevel)
        trainingIntroView->show(PipeTrainingModel::currentStage);
    else
        roundIntroView->show(game->stage, game->stageMax, timeNow);
}

void PipeGameController::beginRound()
{
    // The intro card calls this at the end of its fade, so the stage does not start while the card
    // still covers the board.
    isStageOn = true;
    start(beginStage());
}

void PipeGameController::stageBegins()
{
    if (isTrainingLevel) start(Anims::fadeIn(Ref<Graphic>(trainingGoalTip)));
}

// ---- clock, pauses

void PipeGameController::showPlaying(bool isPlaying)
{
    if (!isPlaying) dropHeldShape();
    // When play stops, a whole minute is passed instead of the real time, which makes warnTime end
    // the pulse. While playing, 75 seconds become 1 and 15.
    warnTime(isPlaying ? int(timeNow) / 60 : 1, int(timeNow) % 60);
}

void PipeGameController::warnTime(int mins, int secs)
{
    constexpr int lastSeconds = 10;
    // The pulse runs from 0:10 downwards; 0:11 and 1:05 both stop it.
    if (mins > 0 || secs > lastSeconds)
        stopBorderPulse();
    else
        startBorderPulse();
}

void PipeGameController::startBorderPulse() { borderPulse->scaleActive = true; }

void PipeGameController::stopBorderPulse()
{
    borderPulse->scaleActive = false;
    // The pulse can be stopped in mid-swing, so the border is put back to its full size.
    borderPulse->transform().setLocalScale(1);
}

// The water goes on: it reaches END, spills, or comes to a gap.
void PipeGameController::timeout()
{
    // Drops a piece that is still being dragged and stops the border pulse.
    showPlaying(false);
    timerView->spawnTimesUp();
    audioModel->Play(audioModel->timesUp);
    setSpeedFast();
}

// After the clock the round ends by itself, and who asked for it now would lose what the water still earns.
void PipeGameController::requestEndGame()
{
    if (timeNow > 0) PipeStageController::requestEndGame();
}

RoundAudioModel* PipeGameController::sounds() const { return audioModel.get(); }

// ---- a stage is cleared

Routine PipeGameController::advanceLevel(Side enterDir)
{
    // stage counts from 0: with stageMax 3, stage 2 is the last.
    const bool isLast = game->stage + 1 >= game->stageMax;
    flowActive = false;
    isStageEnding = true;
    timerPause();
    stopForCover();
    // The reason is settled before anything is paid, and finishing the last stage counts as
    // Complete even when the clock is at zero. The routine carries on after this, so the bonuses
    // are still earned.
    if (isLast || timeNow <= 0) endSoon(isLast ? Reason::Complete : Reason::Timeout, 0);
    fastButton->show(false, false);
    // The step comes before scoreStreak, which multiplies by the streak, so that END counts as one
    // more piece.
    game->advanceStreak();
    game->scoreStreak();
    game->scoreStageClear();
    showScore(endShape->transform().position());
    co_await fillController->fillShape(endShape, enterDir);
    co_await scoreGridBonus();

    isStageOn = isStageEnding = false;
    // Only now, because the bonuses above are reckoned with the number of the stage just cleared.
    // It also has to precede the return below: showSummary prints game->stage as the number of
    // cleared stages, so the last one would be missing.
    game->nextStage();
    gameGrid->reset();
    spawner->resetShapes();
    if (isEnding) co_return;
    setTuningParams(game->stage);
    setStageColors(game->stage);
    audioPanel->hide();
    showCard();
}

Routine PipeGameController::scoreGridBonus()
{
    const Vec3 toMiddle = normalized(-endShape->transform().localPosition());
    // On low screens everything round the board is smaller.
    const float size = gameGrid->fillSpace->worldScale().x / roundOutroView->transform().worldScale().x;
    audioModel->Play(audioModel->goalBonus);
    audioModel->PlayDelayed(audioModel->goalBonusFlipToCounter, audioModel->goalBonusCounterDelay);
    // Where END lies in the middle of its parent there is no direction towards the middle, and up
    // is used instead.
    roundOutroView->show(endShape->transform().position(), game->stage, toMiddle == Vec3(0) ? Vec3(0, 1, 0) : toMiddle,
                         size);
    co_await seconds(roundOutroDelay);
    // Leftovers go before the path is paid: only when none are found does destroyLeftovers switch
    // on the perfect bonus that scoreFillBonus reads in payPath.
    co_await destroyLeftovers();
    co_await payPath();
    co_await seconds(nextLevelCollectDelay);
    audioModel->Play(audioModel->goalBonusCashIn);
    roundOutroView->hideScore();
    timerView->setScore(game->score, true, roundOutroView->getScorePosition(),
                        GameTimerView::ScoreDeltaStyle::FlyToScore);
    co_await seconds(nextLevelClearDelay);
    roundOutroView->hide(true);
}

// Pieces that the water has never reached. Without any the stage is perfect, and the path pays double.
Routine PipeGameController::destroyLeftovers()
{
    int misses = 0;
    for (const PipeGridSlot& slot : gameGrid->slots) {
        const Ref<PipeShape> shape = slot.shape;
        // Empty slots and pieces in any other state are passed over, and do not spoil a perfect
        // stage.
        if (!shape || shape->getState() != State::BoardDynamic) continue;
        const Vec3 place = shape->transform().position();
        roundOutroView->addMiss(game->scoreDestroy());
        audioModel->Play(audioModel->shapeExplode, misses++);
        effects->spawnBombEffect(place, bombColor);
        showScore(place);
        gameGrid->clearSlot(shape->lastGridPos);
        co_await seconds(scoreFillBonusDelay);
    }
    if (misses == 0) {
        // Stays on until resetStreak clears it.
        game->enablePerfectFillBonus(true);
        audioModel->Play(audioModel->goalBonusPerfectFit);
        effects->spawnPerfectEffect(roundOutroView->getBonusPosition(), {0, 1, 0});
        roundOutroView->celebrate();
        co_await seconds(perfectBonusDelay);
    }
    co_await seconds(roundDestroyDelay);
}

Routine PipeGameController::payPath()
{
    audioModel->PlayLoop(audioModel->shapeFillLoop, false);
    int pipes = 0;
    for (const auto& [shape, enterDir] : solver.path()) {
        // Cleared in newRound alone, so one such bridge in any stage is enough for the CrossFill
        // goal of a training level.
        if (shape->shapeType == Kind::Cross && shape->isFullyFilled()) crossDoubleFilled = true;
        audioModel->Play(audioModel->shapeBonus, pipes++);
        roundOutroView->addHit(game->scoreFillBonus());
        shape->setDoneColors();
        // Started on the shape and not awaited, so the landings overlap while the payment moves on
        // every scorePenaltyDelay seconds.
        shape->start(shape->land());
        effects->spawnPaidEffect(shape->transform().position());
        co_await seconds(scorePenaltyDelay);
    }
    audioModel->StopLoop(audioModel->shapeFillLoop, true);
}

// ---- the round ends

Routine PipeGameController::animateSpill(Ref<PipeShape> shape, Side side)
{
    // Set before endSoon, so that isSettled already answers false when the end is asked for; it is
    // released only after the path has drained and the loss has been on show for gameEndDelay.
    isStageEnding = true;
    endSoon(Reason::NoMoves);
    audioModel->Play(audioModel->cantPlace);
    effects->spawnSpillEffect(shape->transform().position(), side, gameGrid->dragSize.x, colors.shapeFill);
    co_await seconds(1);

    // The water left the piece through this side. If END is the neighbour there, the path did
    // arrive, but where END has no opening, and the message says so.
    const bool wasAtEnd = PipeKind::neighbour(shape->lastGridPos, side) == endGridPos;
    showLoss(wasAtEnd ? "Wrong side of END" : "Spilled!");
    int pipes = 0;
    for (const auto& [drained, enterDir] : solver.path()) {
        // A piece still in this state has had no water in it, so there is nothing to drain.
        if (drained->getState() == State::BoardDynamic) continue;
        audioModel->Play(audioModel->shapeSpill, pipes++);
        drained->setState(State::BoardStatic);
        // Only the axis by which the water came in is emptied, which lets a bridge drain one way
        // at a time.
        drained->setFill(0, enterDir, drained->isPrimaryAxis(enterDir));
        co_await seconds(scorePenaltyDelay);
    }
    co_await seconds(gameEndDelay);
    isStageEnding = false;
}

void PipeGameController::showResult(Reason reason)
{
    if (isTrainingLevel)
        saveTrainingStatus(reason);
    else
        RoundController::showResult(reason);
}

// Stages have no score of their own here: in its place stands how many were cleared.
void PipeGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    scoreSummaryView->show(this, reason, score, 0, game->stage, best.allTime, best.today);
    scoreSummaryView->timeValue->text = std::to_string(game->stage) + " cleared";
    scoreSummaryView->timeSubtext->text.clear();
}

// ---- training

void PipeGameController::saveTrainingStatus(Reason reason)
{
    using Goal = PipeTrainingModel::GoalType;
    const int level = PipeTrainingModel::currentStage, score = game->roundedScore();
    const auto& [type, least] = std::pair(trainingData.goalType, trainingData.goalThreshold);
    // Each goal type has its own test. Finish needs the round to end as Complete, Score compares
    // the rounded score with the threshold, and the remaining type is met one below the threshold:
    // with 10, a streak of 9 will do.
    const bool isMet = type == Goal::Finish      ? reason == Reason::Complete
                       : type == Goal::CrossFill ? crossDoubleFilled
                       : type == Goal::Score     ? score >= least
                                                 : game->streak >= least - 1;
    auto& progress = PipeTrainingProgressModel::instance();
    // A level completed earlier keeps the next one open, even if this attempt missed the goal.
    const bool allowNext = progress.isComplete(level) || isMet;
    const bool isLast = level >= int(training.settings.size()) - 1;
    if (isMet)
        progress.completeLevel(level, score);
    else
        progress.updateLevelScore(level, score);
    Store::save();
    Analytics::track("training Done", {{"level", level}, {"complete", int(isMet)}, {"allowNext", int(allowNext)}});
    trainingSummaryView->object().setActive(true);
    trainingSummaryView->show(this, reason, score, trainingData.goalText, isMet, allowNext, allowNext && isLast);
}

void PipeGameController::saveGame()
{
    if (!isTrainingLevel) return RoundController::saveGame();
    // In training this moves on to the next level. With 8 levels, going from 6 to 7 starts a new
    // game, while going from 7 to 8 leaves the round.
    PipeTrainingModel::currentStage = PipeTrainingModel::currentStage + 1;
    if (PipeTrainingModel::currentStage < int(training.settings.size())) return startNewGame();
    musicStopped(true);
    leaveRound(cover);
}

void PipeGameController::exitGame()
{
    if (!isTrainingLevel) return RoundController::exitGame();
    CrashHandler::GameInProgress = false;
    musicStopped(true);
    TransitionView::LoadScene(true, nameOf(PipeScene::TrainingHome), cover);
}

void PipeGameController::backPressed()
{
    // A training level is left at once, without the usual handling. A covered screen still gets
    // that handling first.
    if (!isTrainingLevel || isCovered()) return RoundController::backPressed();
    if (!isDecided()) exitGame(); // else the level still has to count
}
