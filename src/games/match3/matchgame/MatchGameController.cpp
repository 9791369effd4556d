/*
 * Runs the match-3 scene from setup through turns to the summary, and passes points on to the
 * session and the views. A tap marks tiles in the active solver, and beginTurn counts the move and
 * starts animateClears, which clears, refills and marks again until nothing is left to clear. The
 * scoring methods first change the session's score and then show it, so that order has to stay.
 * The solver style is stored and decides which of two solvers, both set up on the same grid, is
 * asked.
 */
#include "games/match3/matchgame/MatchGameController.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/system/Store.hpp"
#include "frame/session/MatchRules.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/matchgame/MatchScoreSummaryView.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"

using engine::frame;
using engine::Routine;
using engine::seconds;
using engine::Store;
using BonusType = MatchTimerView::BonusType;
using Impact = AudioModel::Impact;

namespace {
constexpr const char* styleKey = "MATCH_USE_FILL_SOLVER";
}

// ---- the scene begins

void MatchGameController::created()
{
    MatchRoundController::created();
    game = GameSession::continueOrBegin<MatchGameSession>();
    game->setDefaultParams();
    runSolver.setupGrid(this, *gameGrid);
    fillSolver.setupGrid(this, *gameGrid);
    timerView->setStage(-1, false, {});
}

void MatchGameController::started()
{
    // The parameters come first because the round time is read from them, and the solver style is
    // settled before the grid is set up.
    getGameParameters();
    setRoundTime(game->roundTime);
    timerReset();
    setupSolver();
    setupGrid();
    timerView->warmup();
    // Until the help has been seen, no round is started from here; the help opens instead.
    if (!wasHelpSeen()) return viewHelp(true);
    inputPause(true);
    start(beginGame(1));
}

void MatchGameController::getGameParameters()
{
    // Outside a multiplayer match the defaults set in created() stay in force.
    if (!MultiplayerModel::IsMatchInProgress()) return;
    const Texts rules = MultiplayerModel::GetMatchRules();
    game->addParams(MatchRules::roundTime(rules, -1), Tools::getInt("MultiEntryMode", rules, -1),
                    Tools::getInt("EasyTilesOnly", rules, -1));
}

void MatchGameController::setupSolver()
{
    // With nothing stored, the style in use now is kept: swap input gives 0 and so the swap style,
    // otherwise 1 and the fill style.
    setSolverStyle(Store::getInt(styleKey, MatchGameSolver::UseTileSwapInput() ? 0 : 1) > 0);
}

// Sets the stored choice, the spawner's shape count, the shared active style and the label
// together, so they cannot disagree.
void MatchGameController::setSolverStyle(bool setFillStyle)
{
    using enum MatchGameSolver::Style;
    Store::setInt(styleKey, setFillStyle);
    MatchTileSpawner::get().setShapeCount(!setFillStyle);
    MatchGameSolver::ActiveStyle = setFillStyle ? FillStyle : SwapStyle;
    if (inputStyleLabel) inputStyleLabel->text = setFillStyle ? "TAP" : "SWAP";
}

void MatchGameController::swapSolverStyle()
{
    // Swap input being active means true, which selects the fill style, and the other way round,
    // so this call toggles. The board is then begun anew, since the shape count has changed too.
    setSolverStyle(useTileSwapInput());
    resetAndBegin();
}

MatchGameSolver& MatchGameController::activeSolver()
{
    if (useTileSwapInput()) return runSolver;
    return fillSolver;
}

const MatchGameBoardLayoutCatalog& MatchGameController::activeCatalog() const
{
    // Multi-entry is tested first and wins over easy mode when both are set.
    return boards->catalog(game->isMultiEntry ? "tourneyCatalog" : game->isEasyMode ? "easyCatalog" : "boardCatalog");
}

// ---- a round

Routine MatchGameController::boardDealt()
{
    game->setGoal(*currentGoal.model);
    co_return;
}

void MatchGameController::beginTurn()
{
    // Has to come first: the move label and the warning below both read the new stage.
    game->nextStage();
    goalView->updateMoves(game->stage);
    matchTimerView->warnMoves(game->stage, currentGoal.model->getMoveLimit(), goalView->getMovePosition());
    start(animateClears());
}

void MatchGameController::tapTile(MatchCell cell)
{
    registerFirstInput();
    // A tap that marks nothing shakes the tile and costs no move. Otherwise the marks stay in the
    // solver, where animateClears finds them.
    if (activeSolver().markClearsFromTile(cell) < 1) return gameGrid->shakeTile(cell);
    beginTurn();
}

// A turn: what the move clears, and then what falls into place by itself.
Routine MatchGameController::animateClears()
{
    inputPause(true);
    setState(State::AnimatingClears);
    gameGrid->clearHints();
    gameGrid->setCascadeActive(false);
    cascades = 0;
    // The first pass clears what the move has marked, later ones what markClearsAuto finds. The
    // loop ends once neither leaves a mark.
    while (activeSolver().getClearCount() > 0) {
        co_await activeSolver().triggerMarkedClears();
        goalView->updateGoal();
        // Refills at least once and then once a frame, as tiles that have moved can open new gaps.
        // Matches are looked for only on a grid at rest.
        do {
            gameGrid->refill();
            co_await frame();
        } while (!gameGrid->isGridStable());
        gameGrid->setCascadeActive(true);
        cascades++;
        // markClearsAuto has to stand first, because it also marks the next pass; behind the
        // cascade test it would be skipped after the first clear. The first automatic match comes
        // at cascades 1 without a flash, the next at 2 with one.
        if (activeSolver().markClearsAuto() > 0 && cascades > 1) gameGrid->flashFrame(chainLight);
    }
    // Runs once a turn, after the chain has ended, and reports new creepers to the goal before the
    // check for completion.
    if (gameGrid->updateCreepers()) currentGoal.trackCreeperSpawn(*gameGrid);
    gameGrid->startTrackingCreeps();
    game->setComboActive(false);
    co_await checkGameComplete();
}

Routine MatchGameController::checkGameComplete()
{
    // Repeated here because creepers may have changed the goal since the last clear.
    goalView->updateGoal();
    co_await finishTurn(game->stage, true);
}

// A limit of 20 at stage 17 leaves 3. Without a limit the difference is not positive and the
// result is 0, so no bonus follows.
int MatchGameController::movesLeft() const { return std::max(0, currentGoal.model->getMoveLimit() - game->stage); }

Routine MatchGameController::scoreExtraMoves()
{
    constexpr float wait = 0.333f;
    const int left = movesLeft();
    // The bonus is paid either here or in roundEnds, depending on `showMoveBonusEarly`, and so
    // never in both.
    if (left <= 0 || !showMoveBonusEarly) co_return;
    co_await seconds(wait);
    // Passing the limit as the moves made brings the label to 0. The stage itself does not change,
    // so movesLeft() still gives the old number.
    goalView->updateMoves(currentGoal.model->getMoveLimit());
    game->scoreMoveBonus(left);
    matchTimerView->setMatchScoreWithBonus(game->score, BonusType::ExtraMoves, 1, goalView->getMovePosition());
    audioModel->Play(audioModel->moveBonus);
}

// ---- the end

void MatchGameController::roundEnds(Reason reason)
{
    // Added before the base class ends the round, and only for a completed one.
    if (reason == Reason::Complete && !showMoveBonusEarly) game->scoreMoveBonus(movesLeft());
    MatchRoundController::roundEnds(reason);
}

void MatchGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    matchSummaryView->object().setActive(true);
    matchSummaryView->showAnimated(this, reason, *game, score, best.allTime, best.today);
}

// ---- points

void MatchGameController::showBonus(int which, int len, Vec3 pos)
{
    Vec3 place;
    // An index without a place on the panel puts the bonus where the tile was.
    if (!goalView->getGoalPosition(which, place)) place = pos;
    matchTimerView->setMatchScoreWithBonus(game->score, BonusType::SubgoalComplete, len == 1 ? 1 : which, place);
}

void MatchGameController::scoreObjective(int which, int len, Vec3 pos, MatchGoalModel::ScoreType scoreType,
                                         const MatchShapeModel* tileModel)
{
    game->scoreObjective(len, scoreType);
    showBonus(which, len, pos);
    // With a length of zero or less the score is still shown, but nothing flies and there is no
    // sound or impact.
    if (len <= 0) return;
    goalView->animateTileToGoal(which, tileModel, pos);
    MatchGameFlavorView::triggerEvent(MatchGameFlavorView::Event::GoalAdvanced);
    audioModel->Play(audioModel->goalAdvance);
    AudioModel::TriggerImpact(Impact::Light);
}

void MatchGameController::scoreSubgoalComplete(int which, int len, Vec3 pos)
{
    MatchRoundController::scoreSubgoalComplete(which, len, pos);
    game->scoreSubgoalComplete(len);
    showBonus(which, len, pos);
}

void MatchGameController::scorePowerup(PowerupType powerupType, Vec3 pos, bool isScoringPowerup)
{
    constexpr float farthest = 195; // to each side: the large points of joined ones stay on the screen
    MatchRoundController::scorePowerup(powerupType, pos, isScoringPowerup);
    game->scorePowerup(powerupType);
    const bool isJoined = MatchShapeModel::isCombination(powerupType);
    // Only x is limited: 240 becomes 195 and -300 becomes -195. Points of single powerups stay
    // where they arise.
    if (isJoined) pos.x = std::clamp(pos.x, -farthest, farthest);
    matchTimerView->setMatchScore(game->score, pos, isJoined);
}

void MatchGameController::scoreFill(int len, Type, Vec3 pos)
{
    game->scoreFill(len);
    MatchGameFlavorView::triggerEvent(gameGrid->useCascadeTiming ? MatchGameFlavorView::Event::CascadeMatch
                                                                 : MatchGameFlavorView::Event::Match3);
    matchTimerView->setMatchScore(game->score, pos, false);
}

// Shared by runs and crosses. It adds no points itself, so callers have to score in the session
// first or the old total would be shown.
void MatchGameController::scoreMatch(Vec3 pos)
{
    const bool isCascade = gameGrid->useCascadeTiming;
    MatchGameFlavorView::triggerEvent(isCascade ? MatchGameFlavorView::Event::CascadeMatch
                                                : MatchGameFlavorView::Event::Match3);
    audioModel->PlayRandomPitch(isCascade ? audioModel->match3Cascade : audioModel->match3, 0);
    AudioModel::TriggerImpact(Impact::Light);
    matchTimerView->setMatchScore(game->score, pos, false);
}
void MatchGameController::scoreRun(int len, Type, Vec3 pos)
{
    game->scoreRun(len);
    scoreMatch(pos);
}
void MatchGameController::scoreCross(int len, Type, Vec3 pos)
{
    game->scoreCross(len);
    scoreMatch(pos);
}
