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
#include "presentation/screens/PauseAlertDialog.hpp"
#include "services/CrashHandler.hpp"

using namespace engine;
using State = PipeShape::ShapeState;
using Kind = PipeShape::ShapeType;

// ---- a round begins

void PipeGameController::created()
{
    PipeStageController::created();
    tuning = PipeTuningModel::load();
    training = PipeTrainingModel::load();
    gameEndDelay = 1;
}

void PipeGameController::started()
{
    if (MultiplayerModel::IsMatchInProgress()) game->addParams(MultiplayerModel::GetMatchRules());
    timerView->setDelegate(this);
    timerView->warmup();
    fillController->setup(Ref<IPipeDragGameDelegate>(this), audioModel);
    card().gameDelegate = this;
    card().audioModel = audioModel;
    inputPause(true);
    newRound();
}

void PipeGameController::newRound()
{
    const bool isFirst = !gameBegun;
    isStageOn = isStageEnding = crossDoubleFilled = false;
    end.reset();
    effects->clearEffects();
    roundOutroView->hide(false);
    game->resetScore();
    game->computeStageSeeds();
    setRoundTime(game->roundTime);
    setTuningParams();
    card().showBackground();
    start(beginGame(isFirst ? 1 : 0));
}

Routine PipeGameController::beginGame(float delay)
{
    RoundController::beginRound();
    if (delay > 0) co_await seconds(delay);
    audioModel->PlayMusic(audioModel->music, true, true);
    showCard();
}

// ---- a stage begins

PipeStageRules PipeGameController::stageRules() const
{
    if (MultiplayerModel::IsMatchInProgress())
        return {.speed = 1 + 0.5f * float(game->stage), .spillSafe = game->stage <= 0};
    if (!isTrainingLevel) {
        PipeStageRules rules = tuning.rulesOf(game->stage);
        rules.spillSafe = game->stage <= 0;
        return rules;
    }
    const auto& level = training.getParams(PipeTrainingModel::currentStage);
    PipeStageRules rules = level.stage;
    rules.speed += level.speedStageScale * float(game->stage);
    return rules;
}

void PipeGameController::setTuningParams()
{
    const int level = PipeTrainingModel::currentStage, number = isTrainingLevel ? level : game->stage;
    if (isTrainingLevel) {
        const auto& settings = training.getParams(level);
        game->stageMax = settings.stages;
        trainingGoalTip->text = settings.goalText;
        Tools::Hide(trainingGoalTip);
        Analytics::track("training Start", {{"level", level}, {"stage", game->stage}});
    }
    timerView->setStage(game->timeoutMax >= 0 ? game->timeoutMax : number + 1, false, {});
    prepareStage(stageRules(), PipeColorModel::getColorBlockFromBase(number));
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
        trainingIntroView->show(PipeTrainingModel::currentStage, trainingGoalTip->text);
    else
        roundIntroView->show(game->stage, game->stageMax, timeNow);
}

void PipeGameController::beginRound()
{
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
    warnTime(isPlaying ? int(timeNow) / 60 : 1, int(timeNow) % 60);
}

void PipeGameController::warnTime(int mins, int secs)
{
    constexpr int lastSeconds = 10;
    borderPulse->scaleActive = mins <= 0 && secs <= lastSeconds;
    if (!borderPulse->scaleActive) borderPulse->transform().setLocalScale(1);
}

// The water goes on: it reaches END, spills, or comes to a gap.
void PipeGameController::timeout()
{
    showPlaying(false);
    timerView->spawnTimesUp();
    audioModel->Play(audioModel->timesUp);
    setSpeedFast(true);
}

RoundAudioModel* PipeGameController::sounds() const { return audioModel.get(); }

// ---- a stage is cleared

Routine PipeGameController::advanceLevel(Side enterDir)
{
    const bool isLast = game->stage + 1 >= game->stageMax;
    flowActive = false;
    isStageEnding = true;
    timerPause();
    stopForCover();
    if (isLast || timeNow <= 0) endSoon(isLast ? Reason::Complete : Reason::Timeout, 0);
    fastButton->show(false, false);
    game->scoreStreak();
    game->scoreStageClear();
    showScore(endShape->transform().position());
    co_await fillController->fillShape(endShape, enterDir);
    co_await scoreGridBonus();

    isStageOn = isStageEnding = false;
    game->stage++;
    if (isEnding) co_return;
    setTuningParams();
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
    roundOutroView->show(endShape->transform().position(), game->stage, toMiddle == Vec3(0) ? Vec3(0, 1, 0) : toMiddle,
                         size);
    co_await seconds(roundOutroDelay);
    co_await destroyLeftovers();
    co_await payPath();
    co_await seconds(nextLevelCollectDelay);
    audioModel->Play(audioModel->goalBonusCashIn);
    roundOutroView->hideScore();
    timerView->setScore(game->score, true, roundOutroView->getScorePosition(),
                        GameTimerView::ScoreDeltaStyle::FlyToScore);
    co_await seconds(nextLevelClearDelay);
    effects->clearPerfectEffect();
    roundOutroView->hide(true);
}

// Pieces that the water has never reached. Without any the stage is perfect, and the path pays double.
Routine PipeGameController::destroyLeftovers()
{
    int misses = 0;
    for (const auto& [shape] : std::vector(gameGrid->slots)) {
        if (!shape || shape->getState() != State::BoardDynamic) continue;
        const Vec3 place = shape->transform().position();
        roundOutroView->addMiss(game->scoreDestroy());
        audioModel->Play(audioModel->shapeExplode, misses++);
        effects->spawnBombEffect(place, colors.shapeFill);
        showScore(place);
        gameGrid->clearSlot(shape->lastGridPos);
        co_await seconds(scoreFillBonusDelay);
    }
    if (misses == 0) {
        game->perfectBonusActive = true;
        audioModel->Play(audioModel->goalBonusPerfectFit);
        effects->spawnPerfectEffect(roundOutroView->getBonusPosition());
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
        if (shape->shapeType == Kind::Cross && shape->isFullyFilled()) crossDoubleFilled = true;
        audioModel->Play(audioModel->shapeBonus, pipes++);
        roundOutroView->addHit(game->scoreFillBonus());
        shape->setDoneColors();
        shape->start(shape->land());
        effects->spawnPaidEffect(shape->transform().position());
        co_await seconds(scorePenaltyDelay);
    }
    audioModel->StopLoop(audioModel->shapeFillLoop, true);
}

// ---- the round ends

Routine PipeGameController::animateSpill(Ref<PipeShape> shape, Side side)
{
    isStageEnding = true;
    endSoon(Reason::NoMoves);
    audioModel->Play(audioModel->cantPlace);
    effects->spawnSpillEffect(shape->transform().position(), side, gameGrid->dragSize.x, colors.shapeFill);
    co_await seconds(1);

    const bool wasAtEnd = PipeKind::neighbour(shape->lastGridPos, side) == end->cell;
    showLoss(wasAtEnd ? "Wrong side of END" : "Spilled!");
    int pipes = 0;
    for (const auto& [drained, enterDir] : solver.path()) {
        if (drained->getState() == State::BoardDynamic) break;
        audioModel->Play(audioModel->shapeSpill, pipes++);
        drained->setState(State::BoardStatic);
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
    const auto& settings = training.getParams(level);
    const bool isMet = settings.goalType == Goal::Finish      ? reason == Reason::Complete
                       : settings.goalType == Goal::CrossFill ? crossDoubleFilled
                       : settings.goalType == Goal::Score     ? score >= settings.goalThreshold
                                                              : game->streak >= settings.goalThreshold - 1;
    auto& progress = PipeTrainingProgressModel::instance();
    const bool allowNext = progress.isComplete(level) || isMet;
    const bool isLast = level >= int(training.settings.size()) - 1;
    if (isMet)
        progress.completeLevel(level, score);
    else
        progress.updateLevelScore(level, score);
    Store::save();
    Analytics::track("training Done", {{"level", level}, {"complete", int(isMet)}, {"allowNext", int(allowNext)}});
    trainingSummaryView->object().setActive(true);
    trainingSummaryView->show(this, reason, score, settings.goalText, isMet, allowNext, allowNext && isLast);
}

void PipeGameController::saveGame()
{
    if (!isTrainingLevel) return RoundController::saveGame();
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
    if (isTrainingLevel)
        exitGame();
    else if (roundIntroView->isActiveAndEnabled())
        roundIntroView->hide(); // it lies on top
    else
        RoundController::backPressed();
}
