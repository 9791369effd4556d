/*
 * Leads a round from the empty grid to the summary. BeginGame resets the state, waits for the help
 * pages, deals the tiles while a board is searched for, and then opens the first tile itself.
 * After that the tiles report by signal, and the handlers keep grid, session, HUD and sounds in
 * step. An area opens through many small routines, which the flood handle stands for as a whole.
 * Play counts as started when the first opening is done, but the clock waits for the player's
 * input. At the end, the handle lastShow keeps the round unsettled until the closing show is over.
 */
#include "games/sweeper/round/SweeperGameController.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/sweeper/board/SweeperAudioModel.hpp"
#include "games/sweeper/board/SweeperGameGrid.hpp"
#include "games/sweeper/board/SweeperSolver.hpp"
#include "games/sweeper/round/SweeperGridGenerationView.hpp"
#include "games/sweeper/round/SweeperScoreSummaryView.hpp"
#include "games/sweeper/round/SweeperTimerView.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "presentation/sound/Vibration.hpp"

using engine::Routine;
using engine::seconds;
using engine::Store;
using engine::Vec3;
using Difficulty = SweeperBoardDifficulty;

// ---- a new round

void SweeperGameController::created()
{
    GlobalContext::RegisterSignals(std::make_shared<SweeperSignalContext>());
    RoundController::created();
    game = GameSession::continueOrBegin<SweeperGameSession>();
    cover = Colors::black();
    allowTimePause = false;
    gameEndDelay = 0; // the last show has pauses of its own
    engine::Input::setMultiTouch(true);
    engine::Input::setSecondPointer(secondPointer);
}

void SweeperGameController::started()
{
    GlobalContext::BindSignals(*this);
    start(BeginGame());
}

void SweeperGameController::destroyed()
{
    GlobalContext::UnbindSignals(*this);
    engine::Input::setSecondPointer({}); // other scenes have something else there
}

void SweeperGameController::newRound()
{
    start(BeginGame());
    GlobalContext::Invoke<UpdateStrikeCountSignal>(strikeCount);
}

void SweeperGameController::ResetGame()
{
    constexpr float roundTime = 180;
    isGameStarted = false;
    inputPause(true);
    revealedBombList.clear();
    strikeCount = 0;
    setRoundTime(roundTime);
    resetRound();
    sweeperTimerView->warmup();
    getGameParameters();
    loadingView->Initialize(introLoadingTime);
    loadingView->ShowFirstTime();
}

void SweeperGameController::getGameParameters()
{
    if (!MultiplayerModel::IsMatchInProgress()) return;
    const Texts rules = MultiplayerModel::GetMatchRules();
    goal = {.targetBombCount = 16, .boardRank = Tools::getInt("Rank", rules, 1)}; // until the difficulty draws its own
    // Rules of another version leave the title's difficulty as it is.
    if (Tools::getString("Version", rules, "0.0") != "1.0") return;
    constexpr Difficulty tournaments[] = {Difficulty::Easy, Difficulty::Intermediate, Difficulty::Hard,
                                          Difficulty::Expert, Difficulty::All}; // from 1 on
    // Ids count from 1: id 3 takes entry 2, Hard. A missing id counts as 1, and ids outside the
    // table, such as 0 or 6, give Easy.
    const int id = Tools::getInt("TournimentId", rules, 1);
    difficulty = id >= 1 && id <= int(std::size(tournaments)) ? tournaments[id - 1] : Difficulty::Easy;
}

Routine SweeperGameController::BeginGame()
{
    ResetGame();
    // Written only where no entry exists, so a choice made earlier survives; the settings are
    // loaded again to take it up.
    if (!Store::has("Setting-haptic")) {
        Store::setInt("Setting-haptic", 0); // new players switch it on themselves
        AudioModel::loadSettings();
    }
    if (!wasHelpSeen()) {
        viewHelp(true);
        while (helpView->isVisible()) co_await engine::frame();
    }
    audioModel->PlayLoop(audioModel->loadingLoop, true);
    start(startMusic());
    solverFast.ClearManagedSolutionCellList();
    gameGrid->ResetTiles();
    gameGrid->SpawnTiles();
    co_await engine::frame();
    co_await engine::frame();

    constexpr float dealTime = 3;
    loadingView->Show();
    // Not awaited: the tiles appear while the search below goes on. Rank, numbers and mine count
    // have to wait for its result.
    gameGrid->AnimateGridGeneration(dealTime);
    foundBoardRank = -1;
    goal = SweeperBoardGoal::draw(difficulty);
    co_await GenerateBoardSeed();
    loadingView->Hide(difficulty);
    sweeperTimerView->timer->text = "Rk." + std::to_string(foundBoardRank);
    gameGrid->DataBindGridTiles();
    SetBombsRemaining(gameGrid->BombsPlaced());
    game->bombsPlaced = gameGrid->BombsPlaced();
    while (loadingView->IsVisible()) co_await engine::frame();
    // isGameStarted is still false here, so mayMove refuses the player until the first opening is
    // done.
    beginRound();
    openFirstTile();
}

// The board takes its time to appear, and so does the music: it begins when the clockwork has run down.
Routine SweeperGameController::startMusic()
{
    co_await seconds(introLoadingTime);
    audioModel->StopLoop(audioModel->loadingLoop, false);
    audioModel->Stop(audioModel->gameMusic);
    audioModel->PlayMusic(audioModel->gameMusic, false, true);
}

Routine SweeperGameController::GenerateBoardSeed()
{
    SweeperBoardSearch search(goal, introLoadingTime);
    // One slice of the search per frame keeps the deal moving; the first slice runs before isDone
    // is asked.
    for (search.tryForAFrame(*gameGrid); !search.isDone(); search.tryForAFrame(*gameGrid)) co_await engine::frame();
    const SweeperBoardSearch::Result result = search.result();
    foundBoardRank = result.foundRank;
    // Settles the mines that are played, whichever board was tried last. The tiles learn their
    // numbers afterwards, in DataBindGridTiles.
    gameGrid->SetupBoardStateWithSeed(result.boardSeed, goal.targetBombCount);
}

void SweeperGameController::openFirstTile()
{
    solverFast.Initialize(*gameGrid);
    const GridPosition first = solverFast.GetFirstTile();
    engine::Log::info("3BV:{}", solverFast.ThreeBeeVeeCount);
    // Chord makes this count as a move, so the area around it floods, but not as a tap by the
    // player, so it has neither the tap's sound nor a check for a blind guess.
    gameGrid->TileAt(first).Reveal(EnumRevealedBy::Chord);
}

void SweeperGameController::startPlay()
{
    isGameStarted = true;
    resumePlay();
}

void SweeperGameController::registerFirstInput()
{
    if (hasMoved) return;
    // Has to come before timerStart, which does nothing while hasMoved is false.
    firstMove();
    if (audioModel->pregameMusic) audioModel->swapMusic(audioModel->gameMusic);
    timerStart();
}

void SweeperGameController::timerStart()
{
    if (hasMoved) RoundController::timerStart();
}

// A finger that lifts while nobody listens would stay on its tile for ever.
void SweeperGameController::inputPause(bool allowResume)
{
    RoundController::inputPause(allowResume);
    gameGrid->CancelInput(isInPlay());
}

// ---- play

void SweeperGameController::pointerDown(const engine::PointerEvent& event) { gameGrid->pointerDown(event); }
void SweeperGameController::pointerUp(const engine::PointerEvent& event) { gameGrid->pointerUp(event); }

void SweeperGameController::OnTileRevealedSignal(const Ref<SweeperTile>& tile, EnumRevealedBy revealedBy)
{
    const GridPosition cell = tile->Cell();
    const Vec3 position = tile->transform().position();
    if (isGameStarted) registerFirstInput();
    // A tile that two areas share may be reported twice; it is scored once.
    if (gameGrid->isTileRevealed(cell.col, cell.row)) return;
    // Asked before the cell is marked as open, because the solver reads the grid as it stands and
    // would then count this cell as known.
    const bool wasGuess = revealedBy == EnumRevealedBy::Player && isBlindGuess(cell);

    gameGrid->isTileRevealed(cell.col, cell.row) = true;
    game->ScoreTileRevealed(revealedBy);
    sweeperTimerView->spawnRevealEffect(position);
    if (revealedBy == EnumRevealedBy::Player)
        audioModel->Play(audioModel->tileRevealTap);
    else if (revealedBy != EnumRevealedBy::Bomb)
        audioModel->PlayButNotTooMuch(audioModel->tileRevealFill, true);

    const bool isMove = revealedBy == EnumRevealedBy::Player || revealedBy == EnumRevealedBy::Chord;
    // Tiles opened by a flood come in as Game: they neither start another flood nor update the
    // shown score. DelayFloodScore does that once for the whole area.
    if (isMove && !TryToFloodFill(*tile)) scoreOneTile(position);
    CheckForSolvedBoard(position);
    gameGrid->MarkEdgeCells(cell);
    if (wasGuess) sweeperTimerView->spawnWildGuess(position);
    gameGrid->UpdateTileTreatments();
}

void SweeperGameController::scoreOneTile(Vec3 position)
{
    constexpr float pause = 0.08f;   // between the taps of tiles that open together
    if (!isGameStarted) startPlay(); // a board without any empty cell
    sweeperTimerView->setScore(game->score, true, position);
    // The first tile of a frame is felt at once, the next after 0.08 seconds and a third after
    // 0.16. late() sets the count back to 0.
    if (revealedThisFrame <= 0)
        Vibration::TriggerImpactLight();
    else
        start(DelayHaptic(float(revealedThisFrame) * pause));
    revealedThisFrame++;
}

Routine SweeperGameController::DelayHaptic(float delay)
{
    co_await seconds(delay);
    Vibration::TriggerImpactLight();
    audioModel->Play(audioModel->tileRevealFill);
}

// Nothing open told whether the cell is safe. Shown to those who tune the boards only.
bool SweeperGameController::isBlindGuess(GridPosition cell)
{
    if (AppModel::TourneyEnvironment() == AppModel::Environment::Production) return false;
    solverFast.Initialize(*gameGrid);
    solverFast.PopulateManagedSolutionCellListWithGuesses();
    const CellSolutionContext& known = solverFast.ManagedSolutionCellList[std::size_t(CellSet::cellAt(cell))];
    return known.IsFlagSet(CellSolutionContext::Unknown);
}

// The area around an empty cell opens from the nearest tile to the farthest.
bool SweeperGameController::TryToFloodFill(const SweeperTile& tile)
{
    constexpr float pause = 0.008f; // between tiles
    std::vector<GridPosition> floodedCellList;
    SweeperSolver solver;
    solver.Initialize(*gameGrid);
    solver.FloodFillFrom(tile.Cell(), floodedCellList);
    floodedCellList.erase(floodedCellList.begin()); // the tile itself
    // Nothing to flood, so the caller scores the tile alone.
    if (floodedCellList.empty()) return false;

    const auto fromFirst = [origin = floodedCellList.front()](GridPosition cell) {
        return engine::length(engine::Vec2(cell.col - origin.col, cell.row - origin.row));
    };
    std::ranges::stable_sort(floodedCellList, {}, fromFirst);
    engine::RoutineHandle last;
    for (std::size_t i = 0; i < floodedCellList.size(); i++) {
        SweeperTile& next = gameGrid->TileAt(floodedCellList[i]);
        // Tiles no longer hidden are skipped but keep their place in the timing. With 50 hidden
        // tiles, the last starts after 49 * 0.008, about 0.39 seconds.
        if (next.IsHidden()) last = start(DelayReveal(float(i) * pause, next));
    }
    // The handle stays empty if no tile was hidden; the single tile is then scored by the caller.
    if (!last.isRunning()) return false;
    // The old handle goes in before the new one replaces it, so flood ends only when the earlier
    // areas have ended too.
    flood = start(DelayFloodScore(tile.transform().position(), last, flood, floodedCellList));
    return true;
}

Routine SweeperGameController::DelayReveal(float delay, Ref<SweeperTile> tile)
{
    co_await seconds(delay);
    tile->SetPressed(true);
    Vibration::TriggerImpactLight();
    // The tile is seen pressed for a frame before it opens.
    co_await engine::frame();
    tile->Reveal(EnumRevealedBy::Game);
}

Routine SweeperGameController::DelayFloodScore(Vec3 position, engine::RoutineHandle lastTile,
                                               engine::RoutineHandle earlier, std::vector<GridPosition> floodedCellList)
{
    // The tile started last has the longest delay, so waiting for it is enough for the whole area.
    co_await lastTile;
    sweeperTimerView->setScore(game->score, true, position);
    // Only now, after the tiles have opened: had play started sooner, the reveals of the first
    // area would have started the clock through registerFirstInput.
    if (!isGameStarted) startPlay();
    for (const GridPosition cell : floodedCellList) gameGrid->MarkEdgeCells(cell);
    gameGrid->MarkSolutionCells();
    gameGrid->UpdateTileTreatments();
    CheckForSolvedBoard(position);
    co_await earlier; // it may have more to open
}

void SweeperGameController::OnBombRevealedSignal(const Ref<SweeperTile>& bombTile)
{
    constexpr int strikes = 3;
    const GridPosition cell = bombTile->Cell();
    const Vec3 position = bombTile->transform().position();
    engine::Log::info("Bomb revealed! {}", cell.ToString());
    if (isGameStarted) registerFirstInput();
    revealedBombList.push_back(bombTile);
    game->ScoreBombRevealed();
    sweeperTimerView->setScore(game->score, true, position);
    sweeperTimerView->spawnBombFx(position);
    // A mine that was hit is accounted for just like a flagged one: 16 mines with three flags and
    // one hit leave 12.
    SetBombsRemaining(bombsRemaining - 1);
    // The count before this hit: 0, 1 and 2 choose the sound, while the HUD is told 1, 2 and 3
    // below.
    audioModel->Play(audioModel->bombRevealed, strikeCount);
    ScreenShakeUI::startShake(false);
    Vibration::TriggerImpactHeavy();
    GlobalContext::Invoke<UpdateStrikeCountSignal>(++strikeCount);
    gameGrid->isTileRevealed(cell.col, cell.row) = true;
    gameGrid->MarkEdgeCells(cell);
    gameGrid->MarkSolutionCells();
    gameGrid->UpdateTileTreatments();
    // Equality lets the end be requested once, on the third hit.
    if (strikeCount == strikes) endSoon(Reason::NoMoves);
}

void SweeperGameController::OnFlagPlacedSignal(const Ref<SweeperTile>& flagTile)
{
    // A flag is a first move too and starts the clock.
    registerFirstInput();
    SetBombsRemaining(bombsRemaining - 1);
    audioModel->playFlagPlaced(audioModel->flagPlaced);
    Vibration::TriggerImpactLight();
    sweeperTimerView->spawnFlagPlacedFx(flagTile->transform().position());
}

void SweeperGameController::OnFlagDismissedSignal(const Ref<SweeperTile>&)
{
    SetBombsRemaining(bombsRemaining + 1);
    audioModel->Play(audioModel->flagRemoved);
}

void SweeperGameController::SetBombsRemaining(int count)
{
    bombsRemaining = count;
    GlobalContext::Invoke<UpdateBombsRemaingSignal>(count);
}

void SweeperGameController::CheckForSolvedBoard(Vec3 lastTile)
{
    // Tiles that were about to open. Those that the clock has overtaken may still solve the board.
    if (isEnding && timeNow > 0) return engine::Log::debug("Shouldn't get here");
    if (!gameGrid->IsBoardSolved()) return;
    engine::Log::info("Board Solved!");
    sweeperTimerView->setScore(game->score, true, lastTile); // before the mines add theirs
    endSoon(Reason::Complete);
}

// ---- the end

void SweeperGameController::playEnds(Reason reason)
{
    lastShow.stop(); // the clock's, if a late area has solved the board
    lastShow = start(showEnd(reason));
}

Routine SweeperGameController::showEnd(Reason reason)
{
    if (reason == Reason::Timeout) co_await flood; // what was tapped in time still opens
    if (reason == Reason::Complete) {
        // The board can be solved without a flag on each mine, so the counter is cleared here.
        SetBombsRemaining(0);
        if (sweeperTimerView->bombPanelAnimator) sweeperTimerView->bombPanelAnimator->reset();
    }
    co_await AnimatePostGameBombFx();
    // The base class gets its turn only now, after the mines have gone off.
    RoundController::playEnds(reason);
    if (reason == Reason::Timeout) audioModel->Play(audioModel->gameDoneTimeout);
    if (reason == Reason::Complete) audioModel->Play(audioModel->gameDoneComplete);
    // isSettled stays false during this pause too.
    co_await seconds(reason == Reason::Timeout    ? gameTimeoutDelay
                     : reason == Reason::Complete ? gameCompleteDelay
                                                  : gameOutOfMovesDelay);
}

void SweeperGameController::revealBoard()
{
    // The mines are paid one by one, so the HUD gets a growing total with the place of each mine.
    for (const SweeperTile* mine : gameGrid->RevealGameOver()) {
        game->ScoreBombFound();
        sweeperTimerView->setScoreBomb(game->score, mine->transform().position());
    }
}

// The mines that were hit go off once more, the latest first; with the last one the whole board shows itself.
Routine SweeperGameController::AnimatePostGameBombFx()
{
    // Without hits there is no last explosion to reveal the board, so it happens here; either way
    // it happens once.
    if (revealedBombList.empty()) revealBoard();
    // Three hits run as 2, 1, 0, and 0 reveals the board. With the default delays a step takes
    // 0.463 seconds, three about 1.4. The index also picks the sound.
    for (int i = int(revealedBombList.size()); i-- > 0;) {
        const Ref<SweeperTile> bomb = revealedBombList[std::size_t(i)];
        bomb->animator->play("Explode");
        if (i == 0) revealBoard();
        co_await seconds(postGameBombFxDelay);
        sweeperTimerView->spawnBombFx(bomb->transform().position());
        co_await seconds(postGameBombAudioDelay);
        audioModel->Play(audioModel->bombExplode, i);
        ScreenShakeUI::startShake(false);
        Vibration::TriggerImpactLight();
        co_await seconds(postGameBombStepDelay);
    }
}

void SweeperGameController::roundEnds(Reason reason)
{
    // The time used, not the time left: 180 seconds with 45 on the clock record 135.
    game->RecordMatchEnd(timeMax - timeNow, goal.boardRank);
    if (reason == Reason::Manual) game->ScoreManualEndGame();
    if (reason == Reason::Complete) {
        game->ScoreTimeBonus(timeNow);
        game->ScoreDifficultyBonus(difficulty);
    }
    if (reason == Reason::Timeout || reason == Reason::Complete)
        audioModel->PauseMusic(true); // the banner had their sound
    else
        RoundController::roundEnds(reason);
    solverFast.ClearManagedSolutionCellList();
}

void SweeperGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    // The cast is unchecked: the scene must wire a SweeperScoreSummaryView here.
    auto& summary = static_cast<SweeperScoreSummaryView&>(*scoreSummaryView);
    summary.object().setActive(true);
    summary.SetStatsLabels(*game);
    summary.Show(this, reason, score, engine::roundedInt(game->timeBonus), game->difficultyBonus, best.allTime,
                 best.today);
}

RoundAudioModel* SweeperGameController::sounds() const { return audioModel.get(); }

// ---- menu and help

void SweeperGameController::late()
{
    revealedThisFrame = 0;
    if (endGameCharacterAnimator) endGameCharacterAnimator->setBool("TimeFlowing", timeFlowing);
    // The running clock stays in sight, and a second tap on the button closes the menu.
    showAbove(header, backgroundCanvas, endGameDialog->shown ? &endGameDialog->transform() : nullptr);
    // The clock's own place is the header, so it rises with it over the menu; only for the help
    // pages does it leave the header.
    showAbove(clock, header, isInPlay() && helpView->isVisible() ? &helpView->transform() : nullptr);
}

// Over what covers the board, or back in its own place.
void SweeperGameController::showAbove(const Ref<engine::Transform>& part, const Ref<engine::Transform>& own,
                                      const engine::Transform* cover)
{
    const Ref<engine::Transform>& place = cover ? overlayCanvas : own;
    // late() asks in each frame, so a part that is already in place is left alone.
    if (part->parent() == place.get()) return;
    part->setParent(place.get(), false);
    if (cover) part->setAfter(*cover);
}

void SweeperGameController::requestPauseGame()
{
    constexpr float doubleTap = 0.3f;
    engine::Log::info("Request end game");
    if (!endGameDialog->shown) {
        RoundController::requestPauseGame();
        // A tap within 0.3 seconds of opening is ignored, or a double tap would close the menu at
        // once.
        inputDelay(doubleTap);
    } else if (engine::Time::scene() >= inputDelayTime)
        requestUnpauseGame();
}

// People tap twice: the second tap must not open what lies below the menu's button.
void SweeperGameController::unpauseGame()
{
    // The base version is called by name: the override here only sends ResumeGameSignal, which
    // leads back to this method.
    RoundController::requestUnpauseGame();
    inputDelay(endGameDialog->animSpeed);
}

void SweeperGameController::ConfirmEndGameFromDialog()
{
    if (!isInPlay()) return; // the menu is on its way out
    controlTapped();
    confirmEndGame(2);
}

void SweeperGameController::viewHelp(bool forced)
{
    endGameDialog->hide(false);
    RoundController::viewHelp(forced);
}

void SweeperGameController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    values("difficulty", nameOf(difficulty));
    values("boardRank", goal.boardRank);
    // Is -1 while the board is still being searched for.
    values("foundBoardRank", foundBoardRank);
    values("strikeCount", strikeCount);
    values("bombsRemaining", bombsRemaining);
    values("isGameStarted", isGameStarted);
}
