/*
 * Runs a round from the deal to the summary. beginGame() fills the board and the cart; then
 * dropTile() or tapTile() hands a piece to play(), which has the solver mark joins and goes on
 * through animateTileMerge() or straight to animateNextTurn(). That leads to checkGameComplete(),
 * which ends the round or refills the cart. Points are kept in game, and showScore() passes them
 * to the timer view. undoTrackBoard() has to run before a move changes score, board or cart, since
 * undoLastAction() returns to what it stored.
 */
#include "games/oddwick/round/OddwickGameController.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/oddwick/board/JoinFeast.hpp"
#include "games/oddwick/board/OddwickHopper.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "games/oddwick/round/OddwickAudioModel.hpp"
#include "games/oddwick/round/OddwickMatchConfigView.hpp"
#include "games/oddwick/round/OddwickPregameTipsView.hpp"
#include "games/oddwick/round/OddwickScoreSummaryScreen.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"

using namespace engine;
using Impact = AudioModel::Impact;
using Kind = OddwickTileModel::Type;

// ---- the scene begins

void OddwickGameController::created()
{
    RoundController::created();
    instance = Ref(this);
    gameGrid->audioModel = audioModel;
    game = GameSession::continueOrBegin<OddwickGameSession>();
    game->setDefaultParams();
    solver.setupGrid(*this, *gameGrid);
    timerView->setStage(-1, false, {});
    const auto& undoPlace = SmartCanvas::isTablet() ? undoParentTablet : undoParentPhone;
    if (undoButtonParent && undoPlace) undoButtonParent->setParent(undoPlace.get(), false);
}

void OddwickGameController::started()
{
    readParams();
    gameGrid->setupGrid(*this, *this);
    hopper->setup(*this, gameGrid->cellSize);
    timerView->warmup();
    showMode();
    // Stays paused until beginGame() has dealt and calls resumePlay().
    inputPause(true);
    start(beginGame(1));
}

int OddwickGameController::chosenRank(int practiceRank)
{
    if (!MultiplayerModel::IsMatchInProgress()) return practiceRank;
    return Tools::getInt("TileRank", MultiplayerModel::GetMatchRules(), -1);
}

// Rank 2 and any value outside 1 to 4 share the medium goal.
int OddwickGameController::goalRankOf(int gameRank)
{
    switch (gameRank) {
    case 1:
        return maxRank1GameTypeEasy;
    case 3:
        return maxRank1GameTypeHard;
    case 4:
        return maxRank1GameTypeMega;
    default:
        return maxRank1GameTypeMed;
    }
}

void OddwickGameController::readParams()
{
    const int rank = chosenRank(debugGameRank);
    if (MultiplayerModel::IsMatchInProgress()) {
        const auto& match = VarnelTourneyDelegateCommon::lastMatchInfo.get();
        Log::debug("Got entry fee {0}, using tileRank {1}", match ? match->EntryPoints.value_or(0) : 0, rank);
    }
    // Comes first, as roundTime and gameRank are read from game below.
    game->addParams(rank);
    setRoundTime(game->roundTime);
    timerReset();
    tileSpawner->setMaxRanks(goalRankOf(game->gameRank), maxRank2);
    tileSpawner->setMobRank(game->gameRank);
    gameGrid->setMobRank(game->gameRank);
    // A round of 180 still starts with pregameMusic and changes to music at the first move; from
    // 181 on, music4m plays throughout.
    constexpr float longRound = 181;
    useLongMusic = game->roundTime >= longRound;
}

void OddwickGameController::showMode()
{
    if (!showConfigView) return;
    struct Mode {
        const char* name;
        int help, mobs; // stars and bombs; both of three
    };
    static constexpr Mode unknown{"NORMAL", 3, 2},
        modes[] = {{"FAST", 3, 1}, {"NORMAL", 2, 2}, {"HARD", 1, 3}, {"ZEN", 2, 3}};
    // gameRank counts from 1: 1 picks modes[0], FAST, and 4 picks the last, ZEN. A rank of 5 or
    // more falls back to unknown.
    const Mode& mode = game->gameRank <= int(std::size(modes)) ? modes[game->gameRank - 1] : unknown;
    configView->setup(mode.name, timeMax, *tileSpawner->models->find(Kind::Victory), tileSpawner->maxRank1, mode.help,
                      mode.help, mode.mobs);
    configView->show();
    tileSpawner->hideKey();
}

// Deals the first round and, through newRound(), later ones. getState() reports PreGame until
// isDealt is set, which is why that waits until the pieces have had time to appear.
Routine OddwickGameController::beginGame(float delay)
{
    isDealt = false;
    undoClear();
    gameGrid->fillRandom();
    hopper->loadTiles(true);
    pregameView->show(*gameGrid, *hopper, solver);
    audioModel->PlayMusic(useLongMusic ? audioModel->music4m : audioModel->pregameMusic, true, true);
    timerView->setStage(0, false, {});
    beginRound();
    // The longer of the two counts: a delay of 1 and a spawn time of 1.5 make a wait of 1.5.
    // newRound() passes 0 and so waits just for the pieces.
    co_await seconds(std::max(delay, gameGrid->getTileSpawnDelay()));
    isDealt = true;
    resumePlay();
}

void OddwickGameController::newRound()
{
    // Let go before the board and cart are cleared, so that no drag goes on with a piece of the
    // old round. Rank and round time aren't read again; they stay as started() had them set.
    heldTile = nullptr;
    tileSpawner->reset();
    OddwickTile::ResetTilePlacements();
    gameGrid->clearBoard();
    hopper->reset();
    showMode();
    start(beginGame(0));
}

OddwickGameController::State OddwickGameController::getState() const
{
    // The order matters: isDealt stays set after the deal, so it has to be asked last, or Ready
    // would hide the later states.
    return gameEnded  ? State::GameDone
           : isEnding ? State::AnimatingPostGame
           : isInTurn ? State::AnimatingTurn
           : isDealt  ? State::Ready
                      : State::PreGame;
}

void OddwickGameController::registerActiveInput() { lastInputTime = Time::scene(); }

void OddwickGameController::noteInput()
{
    registerActiveInput();
    if (hasMoved) return;
    firstMove();
    pregameView->hide();
    configView->hide(true);
    if (!useLongMusic) audioModel->swapMusic(audioModel->music);
}

// ---- what the finger does

bool OddwickGameController::pickupTile(OddwickTile& tile)
{
    if (!isMatchInputActive() || !tile.canPickup()) return false;
    noteInput();
    lastTapCell = {-1, -1}; // a tap that follows means another piece
    heldTile = tile;
    hintStartTime = Time::scene();
    tile.pickup(*animationPanel);
    audioModel->Play(audioModel->tilePickup);
    return true;
}

void OddwickGameController::dragTile(OddwickTile& tile)
{
    // Ignores a piece that isn't the held one, for instance when newRound() has cleared heldTile
    // in the middle of a drag.
    if (!isMatchInputActive() || heldTile != &tile) return;
    registerActiveInput();
    tile.drag();
}

// A piece picked up in time is still put down after the clock has run out; once the summary shows the score, it isn't.
// Nor is it behind a question, where the clock stands.
void OddwickGameController::dropTile(OddwickTile& tile)
{
    heldTile = nullptr;
    registerActiveInput();
    gameGrid->clearHighlight();
    tile.hideHintTip(true);
    const GridPosition cell = gameGrid->gridCellForTile(tile);
    // A piece let go in its slot, behind a dialog, after the end or through an interruption wasn't
    // meant to be placed. It goes back without the error sound, which is kept for a cell that
    // refuses the piece.
    const bool isMeant = !gameEnded && !isCovered() && tile.hasLeftSlot() && !engine::Input::wasInterrupted();
    if (isMeant && gameGrid->canPlaceTile(tile, cell)) return play(tile, cell, true);
    tile.dropToHopper();
    audioModel->Play(audioModel->tileDropToHopper);
    if (isMeant) audioModel->Play(audioModel->tileBlocked);
}

// People tap twice. The second tap was meant for the first piece: the next one, perhaps a bomb, stays in the cart.
void OddwickGameController::tapTile(GridPosition cell)
{
    constexpr float secondTapTime = 0.3f;
    // Worked out before noteInput(), which renews lastInputTime. Two taps on a cell 0.2 s apart
    // count as one; as the second renews the time too, a third 0.2 s later is also dropped.
    const bool isSecondTap = cell == lastTapCell && Time::scene() - lastInputTime < secondTapTime;
    noteInput();
    if (isSecondTap) return;
    lastTapCell = cell;
    lastTapPos = gameGrid->worldPosition(cell);
    OddwickTile* tile = hopper->getActiveTile();
    OddwickTile* there = gameGrid->getTile(cell);
    if (tile) tile->hideHintTip(true);
    if (there && there->isA(Kind::Collectible)) {
        // Collecting uses neither the piece in the cart nor a turn, but it can be undone, so the
        // state is stored before the coin goes.
        undoTrackBoard();
        Log::debug("Collecting tile {0}", there->object().name);
        scoreTileCollected(*there);
        if (tile) audioModel->playTileLanded(*tile);
        return;
    }
    if (!tile) return;
    if (gameGrid->canPlaceTile(*tile, cell)) return play(*tile, cell, false);
    gameGrid->shakeTile(cell);
    audioModel->Play(audioModel->tileBlocked);
}

// ---- a turn

void OddwickGameController::play(OddwickTile& tile, GridPosition cell, bool isDropped)
{
    lastTapPos = gameGrid->worldPosition(cell);
    // Must come before the piece leaves the cart, or undo would return to a cart that already
    // lacks it.
    undoTrackBoard();
    if (isDropped)
        hopper->tileRemoved(tile);
    else
        hopper->popActiveTile();
    audioModel->playTileLanded(tile);
    if (tile.isA(Kind::DamageAny)) {
        audioModel->Play(audioModel->bombUsed);
        AudioModel::TriggerImpact(Impact::Light);
        tileSpawner->spawnEffect(tile.model->fxDamage, lastTapPos);
    }
    // On an occupied cell the piece is used up and never enters the grid. The target is damaged
    // first, and then the solver looks for joins from that cell as it is now.
    if (OddwickTile* target = gameGrid->getTile(cell)) {
        tile.collectAtPos(*gameGrid->animParent, lastTapPos);
        gameGrid->damageTile(*target);
        return solver.markMergesFromTile(cell) ? animateTileMerge() : animateNextTurn();
    }
    if (!isDropped) game->nextStage();
    if (tile.isA(Kind::MergeAny)) {
        audioModel->Play(audioModel->starUsed);
        // A star that joins something is used up as well. One that joins nothing falls through and
        // is put down like other pieces.
        if (solver.markMergeAnyTilesNear(cell)) {
            if (isDropped) ScreenShakeUI::startShake(false);
            tile.collectAtPos(*gameGrid->animParent, lastTapPos);
            return animateTileMerge();
        }
    }
    const OddwickTileModel& model = *tile.model;
    gameGrid->addTile(cell, tile);
    if (solver.markMergesFromTile(cell)) return animateTileMerge();
    // Points for placing are given only when nothing joins; a join has returned above.
    game->scoreTilePlaced(model);
    showScore(lastTapPos);
    animateNextTurn();
}

// Call this after a mark method of the solver has returned true, as it triggers what is marked.
void OddwickGameController::animateTileMerge()
{
    isInTurn = true;
    solver.triggerMarkedMerges();
    showScore(lastTapPos);
    animateNextTurn();
}

void OddwickGameController::animateNextTurn()
{
    isInTurn = true;
    gameGrid->clearHighlight();
    // With a goal piece on the board, the active pieces get no turn. The count is taken again
    // after updateActiveTiles(), which may change the board. If the board is locked then, its
    // coins are collected, so that checkGameComplete() judges it afterwards.
    if (!gameGrid->countVictoryTiles()) {
        solver.updateActiveTiles();
        if (!gameGrid->countVictoryTiles() && solver.checkBoardLocked()) autoCollectForced();
        game->nextStage();
    }
    checkGameComplete();
    isInTurn = false;
}

// The order decides the outcome: a goal wins even at the last stage or on a locked board, and the
// cart is refilled only if the round goes on.
void OddwickGameController::checkGameComplete()
{
    if (gameGrid->countVictoryTiles()) return completeRound();
    if (game->stage >= game->stageMax) {
        AudioModel::TriggerImpact(Impact::Medium);
        return endSoon(Reason::NoMoves);
    }
    if (solver.checkBoardLocked()) return endSoon(Reason::NoMoves); // nothing, if the clock has run out
    if (!hopper->loadTiles(false)) return;
    audioModel->Play(audioModel->tileSpawn);
    // Once the cart has been refilled, the moves before it can't be undone.
    undoClear();
}

// ---- points

void OddwickGameController::showScore(Vec3 from) { timerView->setScore(game->score, true, from); }

// Just the latest coin is watched: a new one replaces coinTile and starts the delay again. With
// showHintForCoins at 2, a third coin changes nothing.
void OddwickGameController::tilePlaced(GridPosition, OddwickTile& tile)
{
    if (!tile.isA(Kind::Collectible) || coinHintsShown >= showHintForCoins) return;
    coinHintsShown++;
    coinTile = tile;
    coinLifeTime = coinHintDelay;
}

void OddwickGameController::scoreTileMergeCreate(GridPosition cell, OddwickTile& tile)
{
    audioModel->playTileCreated(tile);
    AudioModel::TriggerImpact(Impact::Light);
    game->scoreTileCreate(*tile.model);
    const Vec3 place = gameGrid->worldPosition(cell);
    feast->show(place, *tile.model);
    showScore(place);
}

void OddwickGameController::scoreTileDamage(GridPosition cell, OddwickTile& tile)
{
    audioModel->Play(audioModel->tileDamage);
    AudioModel::TriggerImpact(Impact::Light);
    game->scoreTileDamage(*tile.model);
    showScore(gameGrid->worldPosition(cell));
}

void OddwickGameController::scoreVictoryTile(GridPosition cell, Type joined)
{
    AudioModel::TriggerImpact(Impact::Medium);
    game->scoreVictory(joined);
    const Vec3 place = gameGrid->worldPosition(cell);
    feast->show(place, *tileSpawner->models->find(Kind::Victory));
    showScore(place);
}

void OddwickGameController::scoreTileCollected(OddwickTile& coin)
{
    gameGrid->triggerCell(coin.gridPos);
    audioModel->Play(audioModel->tileCollect);
    AudioModel::TriggerImpact(Impact::Light);
    game->scoreTileCollect(*coin.model);
    showScore(gameGrid->worldPosition(coin.gridPos));
}

void OddwickGameController::autoCollectForced()
{
    for (const Tile& coin : gameGrid->tilesOf(Kind::Collectible)) scoreTileCollected(*coin);
}

Routine OddwickGameController::autoCollectAll()
{
    co_await seconds(gameCompleteDelay);
    for (const Tile& coin : gameGrid->tilesOf(Kind::Collectible)) {
        co_await seconds(autoCollectDelay);
        // After the end, roundEnds() sees to the coins that are left; going on here could count
        // them twice.
        if (gameEnded) co_return;
        scoreTileCollected(*coin);
    }
}

// ---- the end

// The winning piece may have been held while the clock ran out.
void OddwickGameController::completeRound()
{
    // As long as autoCollectAll() needs: with delays of 1 and 0.25 and four coins, 1 + 0.25 * 4 =
    // 2.
    const float wait = gameCompleteDelay + autoCollectDelay * float(gameGrid->countCollectibleTiles());
    start(autoCollectAll());
    endSoon(Reason::Complete, wait);
}

void OddwickGameController::playEnds(Reason reason)
{
    undoClear();
    if (reason == Reason::Complete)
        timerView->hideRoundEnd(); // the goal itself has the stage
    else
        RoundController::playEnds(reason);
    audioModel->Play(reason == Reason::Complete  ? audioModel->tileVictory
                     : reason == Reason::NoMoves ? audioModel->gameDoneNoMoves
                                                 : audioModel->timesUp);
    if (reason != Reason::NoMoves) AudioModel::TriggerImpact(Impact::Medium);
    if (!heldTile) gameGrid->clearHighlight(); // a held cell takes nothing any more
}

// What the last turn has earned counts, even if the summary comes before all of it was shown.
void OddwickGameController::roundEnds(Reason reason)
{
    // The board is asked and not the reason, so the coins count beside a goal whatever ended the
    // round.
    if (gameGrid->countVictoryTiles()) autoCollectForced();
    if (reason == Reason::Complete) {
        game->scoreTimeRemain(timeNow);
        showScore(timerView->getTimerPosition());
    }
    if (reason == Reason::NoMoves)
        audioModel->PauseMusic(true); // its sound came at once
    else
        RoundController::roundEnds(reason);
}

void OddwickGameController::showSummary(Reason reason, int, const BestScores& best)
{
    const auto& screen = reason == Reason::Complete ? winSummary : plainSummary;
    if (OddwickTile* goal = gameGrid->getVictoryTile()) screen->registerVictoryTile(goal->face.image->rect());
    scoreSummaryView = screen;
    screen->showResult(*this, reason, *game, int(std::ceil(timeNow)), best);
}

Analytics::Properties OddwickGameController::gameDoneProperties(int score) const
{
    // The time played is rounded up: with 12.3 left of 180, 167.7 becomes 168. showSummary()
    // rounds the time left up too, to 13, so the two can add up to one more than timeMax.
    return {{"score", score},
            {"mode", game->gameRank},
            {"victoryType", int(game->victoryType)},
            {"time", int(std::ceil(timeMax - timeNow))}};
}

RoundAudioModel* OddwickGameController::sounds() const { return audioModel.get(); }

// ---- hints

void OddwickGameController::update()
{
    RoundController::update();
    if (!isClockRunning()) return;
    updateHover();
    if (hasMoved) updateHints(); // until then the first lesson has the stage
}

void OddwickGameController::updateHints()
{
    const bool isIdle = Time::scene() - lastInputTime > hopperHintDelay;
    if (!isIdle)
        hopper->hideHint(true);
    else if (!hopper->isHintActive())
        hopper->showHint();

    // Counts only while above 0, so the hint comes once, in the frame that reaches it. By then the
    // coin may have been collected, so it is checked before it shows the tip.
    if (coinLifeTime > 0 && (coinLifeTime -= Time::delta()) <= 0)
        if (coinTile && coinTile->isActiveAndEnabled() && coinTile->isA(Kind::Collectible)) coinTile->showHintTip();
}

// The cell that would take the piece lights up, and what would join there leans towards it. The same for the cell that
// the first lesson points at.
void OddwickGameController::updateHover()
{
    // The lesson's move gives way to a held piece, or else to a selected cell with the active
    // piece.
    OddwickMove move = pregameView->getShownMove();
    if (heldTile)
        move = {heldTile, gameGrid->gridCellForTile(*heldTile)};
    else if (gameGrid->isCellSelected())
        move = {Ref(hopper->getActiveTile()), gameGrid->getSelectedCell()};
    const auto& [tile, cell] = move;
    bool joins = false;
    if (tile && gameGrid->canPlaceTile(*tile, cell)) {
        gameGrid->highlightCell(cell);
        // An occupied cell previews no join. The marks serve the display here; play() has the
        // solver mark again.
        joins = !gameGrid->getTile(cell) && solver.markJoinOf(*tile, cell);
    } else {
        gameGrid->clearHighlight();
    }
    // hintStartTime moves along while nothing joins, so the leaning is timed from the moment a
    // join becomes possible.
    if (joins)
        solver.hintMarkedTiles(cell, hintStartTime);
    else
        hintStartTime = Time::scene();
}

// ---- undo

void OddwickGameController::setUndoDepth(int depth)
{
    undoDepth = depth;
    if (!undoButton) return;
    undoButton->isInteractable = undoDepth > 0;
    Tools::setAlpha(Ref(undoButton->object()), undoDepth > 0 ? 1 : 0.4f);
}

void OddwickGameController::undoTrackBoard()
{
    // Keeps two scores. With undoScore at 100 and a score of 150, undoScore2 becomes 100 and
    // undoScore 150; an undo then returns to 150 and leaves 100 for the next.
    undoScore2 = std::exchange(undoScore, game->score);
    gameGrid->trackUndoState();
    hopper->trackUndoState();
    setUndoDepth(undoDepth + 1);
}

void OddwickGameController::requestUndo()
{
    // Refused while a piece is held, as that piece is on its way between cart and board.
    if (isMatchInputActive() && undoDepth > 0 && !heldTile) undoLastAction();
}

void OddwickGameController::undoLastAction()
{
    audioModel->Play(audioModel->undo);
    game->undoScore(undoScore);
    timerView->setScore(game->score, false);
    gameGrid->undo();
    hopper->undo();
    undoScore = undoScore2;
    lastTapCell = {-1, -1}; // it may be tapped again at once
    setUndoDepth(undoDepth - 1);
}

void OddwickGameController::describe(Description& values) const
{
    RoundController::describe(values);
    // The names must stand in the order of State, whose value is the index.
    static constexpr const char* names[] = {"PreGame", "Ready", "AnimatingTurn", "AnimatingPostGame", "GameDone"};
    values("state", names[std::size_t(getState())]);
    values("undoDepth", undoDepth);
}
