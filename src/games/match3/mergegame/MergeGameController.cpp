/*
 * Runs a round in which taps clear groups of blocks, from the start of the scene to the final
 * score. A tap marks a group in the solver and begins a turn, whose routine clears it, refills
 * until the grid is stable and then checks for the end. The score methods take what happens
 * meanwhile: goal blocks score in the session and feed the combo popup, and specials fill the star
 * bar. Combo bonuses join the score only when the popup pays them, so the end of a round settles
 * the open ones before it applies stars and time.
 */
#include "games/match3/mergegame/MergeGameController.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/mergegame/ComboBonusScoreView.hpp"
#include "games/match3/mergegame/MergeScoreSummaryView.hpp"
#include "games/match3/mergegame/StarProgressBarView.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"

using engine::frame;
using engine::Ref;
using engine::Routine;
using Impact = AudioModel::Impact;

void MergeBackgroundView::setup()
{
    // One draw serves all images. It comes from the match's random stream, so another draw here
    // would shift those that follow.
    const auto* sprite = sprites.at(std::size_t(MultiplayerModel::Random::Range(0, int(sprites.size()))));
    for (const auto& image : background) image->sprite = sprite;
}

// ---- the scene begins

void MergeGameController::created()
{
    MatchRoundController::created();
    game = GameSession::continueOrBegin<MergeGameSession>();
    game->setDefaultParams();
    solver.setupGrid(this, *gameGrid);
    timerView->setStage(-1, false, {});
    backgroundView->setup();
}

void MergeGameController::started()
{
    // Comes before setupCatalog, which chooses by the version and the easy flag that are set here.
    getGameParameters();
    timerReset();
    setSolverStyle();
    setupCatalog();
    setupGrid();
    timerView->warmup();
    comboBonusScoreView->restart();
    inputPause(true);
    start(beginGame(1));
}

void MergeGameController::getGameParameters()
{
    useEasyCatalog = false;
    catalogVersion = defaultCatalogVersion;
    if (MultiplayerModel::IsMatchInProgress()) {
        const Texts rules = MultiplayerModel::GetMatchRules();
        game->addParams(-1, -1, -1);
        useEasyCatalog = Tools::getInt("useEasyMode", rules, -1) >= 0; // 0, too
        catalogVersion = Tools::getString("useCatalogVersion", rules, defaultCatalogVersion);
    }
    setRoundTime(game->roundTime);
}

void MergeGameController::setSolverStyle()
{
    MatchTileSpawner::get().setShapeCount(false);
    MatchGameSolver::ActiveStyle = MatchGameSolver::Style::FillStyle;
}

void MergeGameController::setupCatalog()
{
    // A version that no entry has leaves boardCatalog as the scene set it. An entry needs each
    // list that may be asked of it, since activeCatalog dereferences the pointer.
    for (const VersionedCatalog& catalog : versionedCatalogs)
        if (catalog.Version == catalogVersion) boardCatalog = useEasyCatalog ? catalog.Easy : catalog.All;
    if (debugLabel)
        debugLabel->text = fmt::format("{}v{} isEasy:{} {}", MultiplayerModel::IsMatchInProgress() ? "*" : "",
                                       catalogVersion, useEasyCatalog ? "True" : "False", boardCatalog->name);
}

const MatchGoalModel& MergeGameController::adjustGoal(const MatchGoalModel& layoutGoal)
{
    // Work on a copy, so that the new move limit does not stick to the layout. The returned
    // reference points to the member and changes with the next call.
    goal = layoutGoal;
    if (layout->moveCount > 0) {
        goal.moveLimitTap = layout->moveCount;
        engine::Log::info("Overriding move count to :{0}", goal.moveLimitTap);
    }
    return goal;
}

// ---- a round

Routine MergeGameController::boardDealt()
{
    comboBonusScoreView->restart();
    // Blocks still waiting for their text belong to the previous board.
    steps = {};
    solver.markTilePowerupFills();
    game->setGoal(*currentGoal.model);
    game->InitialzeGoalPoints(currentGoal, *gameGrid);
    // Must be known before prepareBar, which writes it on the label, and before the first special,
    // whose share is a part of it.
    maxPowerupPoints = barMaximum();
    Tools::Show(goalView->parentMoves);
    co_await frame();
    prepareBar();
}

int MergeGameController::countColors() const
{
    return std::min(MatchTileSpawner::get().activeShapeCount(), MatchShapeModel::TypeCountSwap);
}

// The fewer colours and the more basic tiles, the easier specials are made, and the more the bar asks for.
int MergeGameController::barMaximum() const
{
    // A layout's own number is taken as it is, without the curve or the scalar for three colours.
    if (layout->maxPowerupPoints > 0) {
        engine::Log::info("PowerupBar max overriden to {0}", layout->maxPowerupPoints);
        return layout->maxPowerupPoints;
    }
    const int cells = gameGrid->backgroundCellCount(), tiles = gameGrid->basicTileCount(), colors = countColors();
    // A cell without a basic tile counts half. 64 cells with 48 basic tiles and 5 colours give 56
    // / 4.5, cut to 12.
    const int raw = int((float(cells) - 0.5f * float(cells - tiles)) / (float(colors) - 0.5f));
    engine::Log::info("PowerupBarTotal:{0}, TotalCells:{1}, BasicTileCount:{2}, colorCount:{3}", raw, cells, tiles,
                      colors);
    const float ratio = float(tiles) / float(cells), scalar = PowerupBarCurve.at(ratio);
    engine::Log::info("Curve evaluated at {0} and calculated scalar to be {1}", ratio, scalar);
    // Each stage cuts off the fraction: 12 with a scalar of 1.5 becomes 18, and a layout with
    // three colours then gets 21 from 21.6.
    int maximum = int(scalar * float(raw));
    if (layout->setTilesTap == 3) maximum = int(threeColorPowerupBarScalar * float(maximum));
    // Never 0, because scorePowerup divides by it.
    return std::max(1, maximum);
}

void MergeGameController::prepareBar()
{
    starProgressBar->Reset();
    const int colors = countColors();
    // Any other number of colours keeps the offsets that the bar already has.
    if (colors == 5) starProgressBar->StarOffsets = FiveColorBoardStarPositions;
    if (colors == 4) starProgressBar->StarOffsets = FourColorBoardStarPositions;
    if (colors == 3) starProgressBar->StarOffsets = ThreeColorBoardStarPositions;
    starProgressBar->UpdateStarPositions();
    // Adds nothing to the bar; it only brings the developers' label up to date.
    fillBar(0);
}

void MergeGameController::fillBar(float share)
{
    // The bar itself keeps the sum, as a share of the maximum. It is not capped here: 1.25 of 20
    // reads 25/20.
    float& earned = starProgressBar->TargetFillPercent;
    earned += share;
    if (starProgressDebugLabel)
        starProgressDebugLabel->text = fmt::format("{0}/{1}", int(earned * float(maxPowerupPoints)), maxPowerupPoints);
}

void MergeGameController::setState(State newState)
{
    // Any change of state closes the running combo. A new turn changes the state before its
    // clears, so its goal blocks open a popup turn of their own instead of adding to the last
    // tap's.
    comboBonusScoreView->FadeOut();
    MatchRoundController::setState(newState);
}

void MergeGameController::tapTile(MatchCell cell)
{
    constexpr float above = 80; // the tap
    registerFirstInput();
    // Nothing to clear: the tap costs no move, and only a tile that can be selected shakes.
    if (solver.markClearsFromTile(cell) < 1) {
        const MatchTile* tile = gameGrid->getTile(cell);
        if (tile && tile->model->canSelect) gameGrid->shakeTile(cell);
        return;
    }
    // Set before the turn begins, since the popup reads it when the first combo step opens its
    // turn. A popup that still shows keeps its own place.
    comboBonusScoreView->SetStartPosition(gameGrid->worldPosition(cell) + Vec3(0, above, 0));
    beginTurn();
}

// A round never ends for lack of moves: when they are used up, the figure has nothing more to tell.
void MergeGameController::beginTurn()
{
    constexpr float fadeTime = 0.4f;
    // Asked before nextStage changes the stage: with a stageMax of 20 it is true at stage 19. As
    // it tests for equality, turns beyond the limit do not start the fade again.
    const bool isLast = game->stage + 1 == game->stageMax;
    game->nextStage();
    goalView->updateMoves(game->stage);
    if (isLast) goalView->start(Anims::fadeOut(goalView->parentMoves, fadeTime));
    start(DoAnimateClears());
}

void MergeGameController::spreadFires()
{
    if (gameGrid->updateCreepers()) currentGoal.trackCreeperSpawn(*gameGrid);
}

Routine MergeGameController::DoAnimateClears()
{
    co_await animateClears();
    co_await checkGameComplete();
}

// The blocks show all the time what a tap on them would make.
Routine MergeGameController::animateClears()
{
    // Stays paused when this routine ends; the checks that follow still belong to the turn.
    inputPause(true);
    setState(State::AnimatingClears);
    gameGrid->clearHints();
    gameGrid->setCascadeActive(false);
    co_await solver.triggerMarkedClears();
    // Fires spread either here or after the refill, as the grid decides, and not in both places
    // while its answer stays the same.
    if (!gameGrid->shouldCreepLate()) spreadFires();
    do {
        // Runs at least once, and again each frame until the grid is stable. The marks are renewed
        // each time, because new blocks change the groups.
        gameGrid->refill();
        solver.markTilePowerupFills();
        co_await frame();
    } while (!gameGrid->isGridStable());
    gameGrid->setCascadeActive(true);
    if (gameGrid->shouldCreepLate()) spreadFires(); // a special may still have put one out
    gameGrid->startTrackingCreeps();
    // Once more, since fires that spread after the loop may have changed the groups.
    solver.markTilePowerupFills();
}

Routine MergeGameController::checkGameComplete()
{
    constexpr float arrivalTime = 0.3f; // of the first collected blocks at their counters
    // Runs on the goal view without being awaited, so the 0.3 s do not hold up the end of the
    // turn.
    goalView->start(goalView->delayedUpdateGoal(arrivalTime));
    game->setComboActive(false);
    co_await finishTurn(game->stage, false);
}

void MergeGameController::scoreGoalComplete()
{
    // Before the session counts the goal, so the text gets the score as the blocks left it. It
    // does not wait for the gap between texts.
    showPoints(); // of the last blocks
    game->scoreObjectiveComplete();
}

void MergeGameController::showHintTiles()
{
    MatchCell cell = noCell, none = noCell;
    // The solver fills in two cells, but a tap needs only the first.
    solver.getHintCells(cell, none);
    if (MatchTile* tile = gameGrid->getTile(cell)) gameGrid->showHintOver(*tile);
}

// ---- the end

void MergeGameController::playEnds(Reason reason)
{
    MatchRoundController::playEnds(reason);
    comboBonusScoreView->makeRoomForBanner();
}

int MergeGameController::scoreIfEnded() const
{
    // Counts the open combos as payAll would: a score of 1200 with 150 unpaid gives 1350. Stars
    // and time are left out, as they come only with a completed goal.
    return engine::roundedInt(game->score + comboBonusScoreView->unpaid());
}

void MergeGameController::roundEnds(Reason reason)
{
    // First of all, so that everything below finds the combos in the score. Turns that the popup
    // has already paid are skipped.
    comboBonusScoreView->payAll();
    starCount = 0;
    if (reason == Reason::Complete) {
        starCount = starProgressBar->GetActiveStarCount();
        // Only a completed round gets stars and time; otherwise starCount stays 0. The member
        // keeps the count for showSummary.
        game->scoreStarMultiplier(starCount);
        game->scoreBonusTime(timeNow);
    }
    engine::Log::info("Score from time: {0} score: {1} starcount:{2}", game->scoreFromTime, game->score, starCount);
    MatchRoundController::roundEnds(reason);
}

void MergeGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    mergeSummaryView->object().setActive(true);
    mergeSummaryView->Show(this, reason, *game, score, starCount, best.allTime, best.today);
}

Analytics::Properties MergeGameController::gameDoneProperties(int score) const
{
    Analytics::Properties properties = MatchRoundController::gameDoneProperties(score);
    const Facts told = facts();
    properties.add("powerupBarMax", told.powerupBarMax);
    properties.add("powerupPoints", fmt::format("{0:.2f}", told.powerupPoints));
    return properties;
}

MatchRoundController::Facts MergeGameController::facts() const
{
    Facts told = MatchRoundController::facts();
    told.powerupBarMax = maxPowerupPoints;
    // Turns the share back into points: 0.75 of a bar of 20 is 15.
    told.powerupPoints = starProgressBar->TargetFillPercent * float(maxPowerupPoints);
    return told;
}

// ---- points

// What has spread since the start is put out for a few points.
bool MergeGameController::isSpreadFire(const MatchShapeModel* tile) const
{
    if (!tile || !tile->willCreep) return false;
    // With a startCount of 3, blocks of this tile count as spread once collected has reached 3. It
    // is the number that decides, not which fire is put out.
    return std::ranges::any_of(currentGoal.subgoals, [tile](const auto& subgoal) {
        return subgoal.tile == tile && subgoal.collected >= subgoal.startCount;
    });
}

void MergeGameController::scoreObjective(int which, int len, Vec3 pos, MatchGoalModel::ScoreType scoreType,
                                         const MatchShapeModel* tileModel)
{
    if (gameEnded) return;
    // A call with a len of 0 has no flight, sound or impact and goes straight to the points.
    if (len > 0) {
        goalView->animateTileToGoal(which, tileModel, pos);
        MatchGameFlavorView::triggerEvent(MatchGameFlavorView::Event::GoalAdvanced);
        audioModel->PlayButNotTooMuch(audioModel->goalAdvance, false);
        AudioModel::TriggerImpact(Impact::Light);
        if (tileModel && tileModel->popAtBottom) return; // it has scored on its way down
    }
    // The session scores first; the combo state, bonus and count read below are those after this
    // step.
    game->scoreObjective(scoreType, isSpreadFire(tileModel));
    steps.count++;
    steps.sum += pos;
    steps.isCombo = game->isComboTime;
    if (!game->isComboTime) return;
    // The payment runs later, from the popup's routine or from payAll, and gets the bonus of the
    // turn's last step, not this one's.
    comboBonusScoreView->SetScoreWithComboBonus(
        game->baseComboScore, game->comboCount,
        [self = Ref(this)](Vec3 place, float points) { self->payCombo(place, points); });
}

void MergeGameController::payCombo(Vec3 place, float points)
{
    // Must come before the bonus is added: the waiting text takes the score of the blocks alone,
    // and the bonus then flies to the score by itself.
    showPoints();
    game->score += points;
    timerView->setScore(game->score, true, place, GameTimerView::ScoreDeltaStyle::FlyToScore);
}

void MergeGameController::showPoints(bool atOnce)
{
    constexpr double newTime = 0.3;
    constexpr float farthest = 280; // to each side: the whole text stays on the screen
    // Without atOnce, steps keep gathering until the last text is 0.3 s old. The check for a count
    // of 0 also guards the division below.
    if (steps.count == 0 || (!atOnce && gameGrid->now() - lastPointsTime < newTime)) return;
    lastPointsTime = gameGrid->now();
    // Taking the steps out empties the collection, so no block appears in two texts.
    const auto shown = std::exchange(steps, {});
    Vec3 middle = shown.sum / float(shown.count);
    // Steps at 100 and 200 put the text at 150; a middle of 400 is drawn in to 280.
    middle.x = std::clamp(middle.x, -farthest, farthest);
    matchTimerView->setMatchScoreFizzbang(game->score, comboBonusScoreView->freePlace(middle), shown.isCombo);
}

// A subgoal brings no points of its own.
void MergeGameController::scoreSubgoalComplete(int which, int len, Vec3 pos)
{
    MatchRoundController::scoreSubgoalComplete(which, len, pos);
    game->scoreSubgoalComplete();
}

void MergeGameController::scorePowerup(PowerupType powerupType, Vec3 pos, bool isScoringPowerup)
{
    constexpr float pointsOfOthers = 0.4f; // made by an atom, not by the player
    MatchRoundController::scorePowerup(powerupType, pos, isScoringPowerup);
    // Both cases give a share of the bar. With a maximum of 20, a special made by an atom adds 0.4
    // / 20 = 0.02.
    fillBar(isScoringPowerup ? game->calculatePowerupBarProgress(powerupType, maxPowerupPoints)
                             : pointsOfOthers / float(maxPowerupPoints));
}

// Groups bring no points. While the last specials go off, the solver reports empty ones, too.
void MergeGameController::scoreFill(int len, Type, Vec3)
{
    constexpr int smallest = 2;
    if (len < smallest) return;
    MatchGameFlavorView::triggerEvent(gameGrid->useCascadeTiming ? MatchGameFlavorView::Event::CascadeMatch
                                                                 : MatchGameFlavorView::Event::Match3);
    audioModel->PlayRandomPitch(audioModel->tileFill, 0);
}

void MergeGameController::describe(engine::Description& values) const
{
    MatchRoundController::describe(values);
    // The catalog may still be null here, before setupCatalog has chosen one.
    values("catalog", boardCatalog ? boardCatalog->name : "");
    values("starBarPoints", maxPowerupPoints);
}
