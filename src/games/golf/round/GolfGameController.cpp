/*
 * Runs a round of golf from the first look at the course to the summary. The club calls
 * fireBall(), and the ball answers with ballStopped(), killBall() or ballEnteredHole(); the last
 * leads through scoreShot() to advanceHole() or the end. shotStarted, shotEnded and isChangingHole
 * decide between them whether a shot may begin and whether the clock may end the round, so each
 * path has to leave them right before it calls resumePlay(). The steps that take time are
 * routines.
 */
#include "games/golf/round/GolfGameController.hpp"
#include "core/helpers/ColorController.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/golf/course/GolfBallSpawner.hpp"
#include "games/golf/course/GolfCamera.hpp"
#include "games/golf/course/GolfClub.hpp"
#include "games/golf/course/GolfFX.hpp"
#include "games/golf/course/GolfHole.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "games/golf/landscape/BackgroundLayerSelector.hpp"
#include "games/golf/landscape/CloudSpawner.hpp"
#include "games/golf/landscape/GolfLandscape.hpp"
#include "games/golf/landscape/GradientSky.hpp"
#include "games/golf/round/GolfDifficultyView.hpp"
#include "games/golf/round/GolfPauseAlertDialog.hpp"
#include "games/golf/round/GolfPregameTipView.hpp"
#include "games/golf/round/GolfShotMeter.hpp"
#include "games/golf/round/GolfTimerView.hpp"

using engine::Routine;
using engine::seconds;
using Style = GameTimerView::ScoreDeltaStyle;

// ---- the scene begins

void GolfGameController::created()
{
    RoundController::created();
    instance = engine::Ref(this);
    timeBufferMax = 0; // the clock waits for the first pull, and then has no more patience
    game = GameSession::continueOrBegin<GolfGameSession>();
    game->setDefaultParams();
    game->resetScore();
    cover = ColorController::instance()->getColor(ColorController::Element::Background1);

    golfClub->gameDelegate = engine::Ref<IGolfGameDelegate>(this);
    golfClub->audioModel = audioModel;
    terrainSpawner->init();
    timerView->setStage(0, false, {});
    shotMeter->reset();
}

void GolfGameController::started()
{
    // It comes first, since the seeds, the number of holes and the round time are used by what
    // follows.
    getGameParameters();
    setupTerrain();
    constexpr float cloudsPerHole = 200; // units of sky
    CloudSpawner::instance.get()->SpawnClouds(game->weatherSeed, float(game->stageMax) * cloudsPerHole);
    GradientSky::instance.get()->setTime(timeMax, timeMax);
    BackgroundLayerSelector::instance.get()->selectLayers(game->clutterSeed);

    showStrokes();
    timerView->warmup();
    ballSpawner->init();
    ballSpawner->warmup();
    effects->warmup();
    inputPause(true);
    // With the default times of the panel the tip waits for at least 1 + 2.7 = 3.7 seconds. A
    // longer delay of its own is kept.
    constexpr float firstLook = 1;
    // The tip takes the place of the difficulty's panel.
    if (hasUnusualDifficulty())
        pregameView->animStartDelay = std::max(pregameView->animStartDelay, firstLook + difficultyView->panelTime());
    pregameView->show();
    start(beginGame(firstLook));
}

void GolfGameController::getGameParameters()
{
    // The match's rules go in before the seeds are computed and the round time is read, so that
    // both can follow them.
    if (MultiplayerModel::IsMatchInProgress()) game->addParams(MultiplayerModel::GetMatchRules());
    game->computeStageSeeds();
    setRoundTime(game->roundTime);
    timerReset();
}

// Seen from its first tee.
void GolfGameController::setupTerrain()
{
    constexpr int leadIn = -1;
    terrainSpawner->spawnTerrain = true;
    terrainSpawner->spawnTerrainForStage(leadIn, game, true);
    engine::SceneObject& before = terrainSpawner->getTerrainObject(leadIn);
    // The ground before the first tee gets the same two calls as a finished hole in raiseTee().
    before.getBelow<GolfHoleTee>(true)->raiseTee(false);
    before.getBelow<GolfHole>(true)->lowerFlag(false);
    for (int stage : {0, 1}) terrainSpawner->spawnTerrainForStage(stage, game, true);
    // This sets the tee and the flag that frameHole() reads.
    updateGolfTee();
    frameHole(false);
}

void GolfGameController::updateGolfTee()
{
    engine::SceneObject& terrain = terrainSpawner->getTerrainObject(std::max(game->stage, 0));
    currentFlag = terrain.getBelow<GolfHole>(true);
    currentTee = terrain.getBelow<GolfTee>(true)->transform();
    currentHoleTee = nullptr;
    prevFlag = nullptr;
    // The first hole is played from a tee of its own, each later one from the cup before it: stage
    // 3 starts where stage 2 ended. If that cup has no tee to raise, the hole's own tee stays, and
    // advanceHole() takes its other branch.
    if (game->stage <= 0) return;
    engine::SceneObject& before = terrainSpawner->getTerrainObject(game->stage - 1);
    prevFlag = before.getBelow<GolfHole>(true);
    currentHoleTee = before.getBelow<GolfHoleTee>(true);
    if (currentHoleTee) currentTee = currentHoleTee->ballSpawnTransform;
}

void GolfGameController::frameHole(bool animated)
{
    Vec3 low, high;
    terrainSpawner->getTerrainLimits(game->stage, low, high);
    const Vec3 tee = currentHoleTee ? currentHoleTee->transform().position() : currentTee->position();
    GolfCamera& camera = *GolfCamera::instance.get();
    camera.showHoleObjects(tee, currentFlag->transform().position(), animated, low);
    // This is where the camera is going, not where it is. setKillLimits() and showBall() can
    // therefore rely on it while the camera still travels.
    holeView = camera.destination();
}

// ---- a round

void GolfGameController::newRound()
{
    game->resetScore();
    game->computeStageSeeds();
    terrainSpawner->init();
    setupTerrain();
    scenery->settle();
    ballSpawner->init();
    start(beginGame(0));
}

Routine GolfGameController::beginGame(float delay)
{
    // With isDealt off, mayMove() refuses until the ball lies on the tee, also during the delay.
    isDealt = isChangingHole = shotStarted = shotEnded = false;
    currentFlag->raiseFlag(false);
    if (delay > 0) co_await seconds(delay);
    audioModel->PlayMusic(audioModel->music, true, true);
    timerView->setStage(game->stage, false, {});
    beginRound();
    showStrokes();
    if (hasUnusualDifficulty()) difficultyView->show(game->difficulty, true);
    placeNewBall(currentTee->position());
    effects->spawnHoleEffect(currentFlag->transform(), game->stage + 1);
    audioModel->Play(audioModel->ballReadyFirst, 0.3f);
    updateDistanceToHole();
    frameHole(false);
    // Only now are ball, flag and view all in place, so play may go on.
    isDealt = true;
    resumePlay();
}

void GolfGameController::showStrokes()
{
    shotMeter->setStrokes(game->allStrokes, game->stageStrokes);
    shotMeter->hideLastStroke();
}

bool GolfGameController::hasUnusualDifficulty() const
{
    constexpr float usual = 0.5f, halfLevel = 0.05f, hair = 1e-4f;
    // A difficulty of 0.6 counts as unusual, 0.55 doesn't. The hair keeps a rounding error from
    // tipping the latter over.
    return std::abs(game->difficulty - usual) > halfLevel + hair;
}

void GolfGameController::placeNewBall(Vec3 position)
{
    golfBall = ballSpawner->spawnBall(engine::Ref<IGolfGameDelegate>(this), audioModel);
    if (golfBall) golfBall->teleport(position);
    lastFirePos = position;
}

void GolfGameController::update()
{
    RoundController::update();
    // The sky stands still whenever the clock does.
    if (timeFlowing) GradientSky::instance.get()->setTime(timeNow, timeMax);
}

// ---- a shot

bool GolfGameController::isShotInputActive() const
{
    return isInputActive() && !shotStarted && !shotEnded && !gameEnded && !endGameDialog->object().isActive();
}

bool GolfGameController::fireBall(Vec3 dir, float forcePct)
{
    if (!golfBall || !isShotInputActive()) return false;
    shotStarted = true;
    // killBall() and skipHole() bring the ball back to this place, so it has to be noted before
    // the launch.
    lastFirePos = golfBall->transform().position();
    setKillLimits();
    game->addStroke(1);
    shotMeter->setStrokes(game->allStrokes, game->stageStrokes);
    shotMeter->setLastStroke(golfClub->displayAimPower, golfClub->displayAimAngle);
    shotMeter->setSpin(*golfBall);
    audioModel->Play(audioModel->ballShot, int(float(audioModel->ballShot.size()) * forcePct));
    golfBall->launch(dir, forcePct);
    currentFlag->hideDistance(true);
    return false;
}

// A little more than can be seen of the hole, wherever the camera stands or travels. Never beyond its end: the next
// hole's ground may have pits from which nothing leads back.
void GolfGameController::setKillLimits()
{
    if (!golfBall) return;
    constexpr float beyondEnd = 1;
    const engine::Rect seen = GolfCamera::instance.get()->seenFrom(holeView);
    const Vec2 low = seen.min() - killBufferMin, high = seen.max() + killBufferMax;
    Vec3 start, end;
    terrainSpawner->getTerrainLimits(game->stage, start, end);
    // If the view with its buffer reaches to x = 60 but the hole ends at 55, the ball is lost
    // beyond 56.
    golfBall->setKillLimits(low.x, low.y, std::min(high.x, end.x + beyondEnd), high.y);
}

void GolfGameController::showBall()
{
    GolfCamera::instance.get()->showBall(holeView, golfBall->transform().position());
}

void GolfGameController::updateDistanceToHole()
{
    if (!golfBall || !currentFlag) return;
    currentFlag->setDistance(golfBall->transform().position());
    currentFlag->showDistance(true);
}

// With no time left the shot stays ended: that lets the clock end the round.
void GolfGameController::ballStopped(GolfBall& ball)
{
    // A ball that comes to rest in the cup has its shot ended already by ballEnteredHole(). It
    // must not free the input here, as scoreShot() is at work.
    if (!shotEnded) {
        shotStarted = false;
        // With shotStarted off, canTimeout() agrees again, while shotEnded keeps another shot from
        // slipping in before the round is over.
        shotEnded = timeNow <= 0;
        resumePlay();
        if (!shotEnded) {
            effects->spawnReadyEffect(ball.transform());
            audioModel->Play(audioModel->ballReady);
        }
        const Vec3 way = ball.transform().position() - currentFlag->transform().position();
        if (length(Vec2(way)) <= tooCloseGroanDist) audioModel->Play(audioModel->tooCloseGroan);
    }
    shotMeter->stopSpin();
    updateDistanceToHole();
    showBall();
}

void GolfGameController::killBall(GolfBall& ball, bool nearGround)
{
    const Vec3 lost = ball.transform().position();
    // A ball shot from x = 40 and lost at 55 is played again from 40. One lost at 35 has gone
    // backwards and returns to the tee. The stroke still counts, for nothing here takes it back.
    const bool wentForward = lost.x >= lastFirePos.x;
    if (!nearGround)
        effects->spawnForeEffect(GolfCamera::instance.get()->nearestSeen(lost), {wentForward ? -1 : 1, 0, 0});
    shotMeter->stopSpin();
    ball.deactivate();
    placeNewBall(wentForward ? lastFirePos : currentTee->position());
    audioModel->Play(audioModel->outOfBounds);
    audioModel->Play(audioModel->ballReadyFirst, 0.3f);
    // The limits belong to a ball, so the new one needs them too.
    setKillLimits();
    updateDistanceToHole();
    showBall();
    shotStarted = shotEnded = false;
    resumePlay();
}

void GolfGameController::ballEnteredHole(GolfBall&)
{
    // The first report sets shotEnded, so a second one for the same ball can't score the hole
    // twice.
    if (shotEnded || isEnding) return;
    shotStarted = false;
    shotEnded = isChangingHole = true;
    shotMeter->stopSpin();
    start(scoreShot());
}

// ---- the hole is done

Routine GolfGameController::scoreShot()
{
    currentFlag->hideDistance(false);
    const Vec3 at = golfBall->transform().position();
    // Kept here because the stage moves on below, while the number still decides about the ace.
    const int strokes = game->stageStrokes;
    float wait = 0;
    if (game->scoreStageStrokes() > 0) {
        golfTimerView->setScoreWithShotBonus(game->score, at, strokes, true, 1);
        audioModel->Play(audioModel->scoreBonuses, strokes - 1);
        wait = bonusDelayStep;
    }
    if (strokes <= 1) {
        scoreAce(wait);
    } else {
        audioModel->Play(audioModel->ballInHole);
        // Anything but an ace breaks the streak.
        game->resetStreak();
    }
    game->scoreStageDone();
    timerView->setScore(game->score, true, at, Style::FlyToScore3D);
    // advanceHole() reads the new stage, so this has to come before it.
    game->nextStage();
    showStrokes();

    if (timeNow <= 0) {
        // shotEnded stays set, so canTimeout() holds and no new shot begins: the clock ends the
        // round instead of a next hole.
        isChangingHole = false;
        resumePlay();
    } else if (game->stage < game->stageMax) {
        co_await advanceHole(false);
    } else {
        isEnding = true; // the clock can't end it any more
        // An ace adds its own step to the wait. With a stroke bonus and a streak it comes to 2 *
        // 1.333 = 2.666 seconds, which lets both be seen before the summary.
        if (wait > 0) co_await seconds(wait);
        endGame(Reason::Complete);
    }
}

void GolfGameController::scoreAce(float& wait)
{
    audioModel->Play(audioModel->ballInHoleOne);
    golfBall->enableDrums(true);
    // A streak pays from two aces on, which is why streak - 2 picks the sound: 2 takes the first,
    // 3 the second.
    if (game->streak <= 1) return;
    const Vec3 at = golfBall->transform().position();
    const bool isPerfect = game->streak >= game->stageMax;
    effects->spawnBombEffect(currentFlag->transform().position());
    game->scoreStreak();
    if (isPerfect)
        golfTimerView->setScoreWithShotBonus(game->score, at, 0, true, perfectBonusScale);
    else
        golfTimerView->setScoreWithShotBonus(game->score, at, game->streak - 2, false, 1);
    audioModel->PlayDelayed(audioModel->scoreStreaks, game->streak - 2, bonusDelayStep);
    wait += bonusDelayStep;
}

// `moveBall`: the last hole was skipped, and the ball lies anywhere.
Routine GolfGameController::advanceHole(bool moveBall)
{
    // The stage has been advanced by the caller, so this finds the tee in the cup just played.
    updateGolfTee();
    if (!moveBall) co_await seconds(1.5f);
    if (currentHoleTee) {
        co_await raiseTee(moveBall);
        frameHole(true);
        audioModel->Play(game->streak >= 1 ? audioModel->levelTransitionStreak : audioModel->levelTransition);
    } else {
        // No cup rises here, so the camera moves over by itself and the ball is simply set on the
        // tee.
        GolfCamera& camera = *GolfCamera::instance.get();
        camera.showHole(game->stage, true);
        holeView = camera.destination();
        currentFlag->raiseFlag(false);
        if (golfBall) golfBall->teleport(currentTee->position());
    }
    co_await seconds(0.5f);

    // Until the first shot of this hole, a lost ball or a skip must lead back to the new tee and
    // not to the last hole.
    lastFirePos = currentTee->position();
    setKillLimits();
    // The player may shoot from here on. The hole's effect follows while the ball is already free.
    shotEnded = isChangingHole = false;
    resumePlay();
    co_await seconds(0.667f);
    effects->spawnHoleEffect(currentFlag->transform(), game->stage + 1);
    audioModel->Play(audioModel->ballReadyFirst);
}

// The last cup becomes the next tee, and lifts the ball out. It ends in the middle, for all players alike.
Routine GolfGameController::raiseTee(bool moveBall)
{
    if (moveBall && golfBall) golfBall->dropInto(currentTee->position());
    currentHoleTee->raiseTee(true);
    prevFlag->lowerFlag(true);
    currentFlag->raiseFlag(false);
    updateDistanceToHole();
    audioModel->Play(audioModel->lowerFlag);
    audioModel->Play(audioModel->raiseTee);
    constexpr float riseTime = 0.6f, rollTime = 0.4f;
    co_await seconds(riseTime);
    // The tee has risen in the meantime, so its place is read only now.
    const Vec3 middle = currentTee->position();
    if (golfBall) {
        const Vec3 at = golfBall->transform().position();
        golfBall->teleport(at); // there it would lie for good
        start(Anims::move(golfBall->transform(), at, middle, rollTime, 0, Anims::Modes::EaseInOut));
    }
    co_await seconds(rollTime);
    // The roll takes as long as the wait, and this sets the ball exactly on the middle. golfBall
    // is asked for again after each wait, because roundEnds() lets go of it.
    if (golfBall) golfBall->teleport(middle);
    currentFlag->setDistance(middle);
}

// ---- what comes between

void GolfGameController::requestEndGame()
{
    // With 9 holes, stage 3 leaves 9 - 1 - 3 = 5 after it. While a hole is changing there is
    // nothing to skip.
    const int left = isChangingHole ? 0 : game->stageMax - 1 - game->stage;
    endGameDialog->object().need<GolfPauseAlertDialog>().setSkips(left);
    RoundController::requestEndGame();
}

// A finger that is down while a dialog closes must not begin to aim.
void GolfGameController::requestUnpauseGame()
{
    RoundController::requestUnpauseGame();
    golfClub->aimDisabled = true;
}
void GolfGameController::cancelEndGame()
{
    RoundController::cancelEndGame();
    golfClub->aimDisabled = true;
}

// The dialog takes taps while it fades: only the first one counts.
void GolfGameController::confirmSkipHole()
{
    if (!endGameDialog->shown || !isInPlay() || !wasScreenRead()) return;
    if (isChangingHole) return cancelEndGame(); // the ball has dropped in meanwhile
    endGameDialog->hide(true);
    start(skipHole());
}

Routine GolfGameController::skipHole()
{
    // A ball in flight is given up, and a new one lies where the shot began, ready for
    // advanceHole() to move.
    if (shotStarted) {
        shotMeter->stopSpin();
        golfBall->deactivate();
        placeNewBall(lastFirePos);
    }
    shotStarted = false;
    // With time left both flags hold back shots until advanceHole() clears them. Without it both
    // are off, and the clock is free to end the round.
    shotEnded = isChangingHole = timeNow > 0;
    controlTapped();
    musicResumed(); // the next hole comes with a fresh fade
    golfClub->aimDisabled = true;
    currentFlag->hideDistance(false);
    game->resetStreak();
    // scoreStageDone() is not called on this path, unlike in scoreShot().
    game->nextStage();
    showStrokes();
    resumePlay(); // the clock at least, which may be at its end
    // The round is left to the clock, and no further hole is set up.
    if (timeNow <= 0) co_return;
    if (game->stage < game->stageMax)
        co_await advanceHole(true);
    else
        endGame(Reason::Complete);
}

// ---- the end

bool GolfGameController::canTimeout() const { return !isEnding && (!shotStarted || shotEnded); }

void GolfGameController::playEnds(Reason reason)
{
    if (reason != Reason::Timeout) return;
    golfClub->stopAim();
    golfClub->aimDisabled = true;
    timerView->spawnTimesUp();
}

void GolfGameController::roundEnds(Reason reason)
{
    pregameView->hide();
    if (golfBall) golfBall->deactivate();
    golfBall = nullptr;
    game->scoreGameDone();
    timerView->setScore(game->score, true);
    // It is taken after the game's own scoring but before the time bonus. If the board says 4200
    // and the final score is 4500, showSummary() passes on 300 as the difference.
    scoreOnBoard = game->roundedScore();
    RoundController::roundEnds(reason);
    if (game->scoreBonusTime(timeNow) > 0) timerView->setScore(game->score, true, timerView->getTimerPosition());
}

void GolfGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    scoreSummaryView->show(this, reason, score, score - scoreOnBoard, game->stage, best.allTime, best.today);
}

// ---- sounds

void GolfGameController::clubPullStart()
{
    firstMove();
    pregameView->hide();
    difficultyView->hidePanel();
    audioModel->Play(audioModel->clubPull);
}
void GolfGameController::clubPullCancel() { audioModel->Play(audioModel->clubRelease); }
void GolfGameController::clubAimUpdate(int) { audioModel->Play(audioModel->clubAdjust); }
void GolfGameController::clubAimLoosened() { audioModel->Play(audioModel->clubAimLoosened); }
void GolfGameController::clubAimTightened() { audioModel->Play(audioModel->clubAimTightened); }

RoundAudioModel* GolfGameController::sounds() const { return audioModel.get(); }
void GolfGameController::musicStopped(bool) { audioModel->StopMusic(false); }

// ---- for tests

void GolfGameController::strokeTheMonkey()
{
    const auto chance = [] { return engine::Random::local().value(); };
    // Two chances add up to between 0 and 2, so the result lies between half and one and a half
    // times the value, most often near the value itself.
    const auto about = [&](float value) {
        const float first = chance();
        return value * (1 + first + chance()) / 2;
    };
    const float distance = currentFlag->currentDistance + 0.25f * currentFlag->currentAltitude;
    const float side = currentFlag->currentDirection ? 1 : -1;
    // The nearer the ball, the likelier a flat shot: at a distance of 15 three times in four, from
    // 60 on never. A cup 4 or more above rules it out.
    if (chance() * 60 > distance && currentFlag->currentAltitude < 4)
        return void(fireBall({side, 0, 0}, std::max(0.02f, about(0.015f * distance))));
    const float angle = about(engine::radians(currentFlag->currentAltitude + 50));
    // The range of a throw grows with the square of its speed and with sin(2 * angle), hence the
    // root. An angle past 90 degrees would make the quotient negative; it becomes 0, and the least
    // force of 0.04 applies.
    const float force = about(std::sqrt(std::max(0.0043f * distance / std::sin(2 * angle), 0.f)));
    fireBall({side * std::cos(angle), std::sin(angle), 0}, std::max(0.04f, force));
}

void GolfGameController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    values("shot", shotStarted);
    values("canShoot", isShotInputActive());
    values("changesHole", isChangingHole);
}
