/*
 * Runs a round of the bubble title from the filling of the field to the summary. created and
 * started prepare the session, the grid and the camera; beginGame resets what a round counts,
 * draws the theme that picks power-up, looks and music, and fills field and cannon. While a round
 * runs, update follows the chosen variant and updateTimer tells the seconds. At the end playEnds
 * starts a routine that waits for the board to settle and then pays the bonuses, and roundEnds
 * pays them if that has not happened yet. showSummary reads the shares that payBonuses leaves in
 * the session, so it needs the payment first.
 */
#include "games/bubble/round/BubbleDorvoGameController.hpp"
#include "core/helpers/ColorController.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Device.hpp"
#include "frame/session/MatchRules.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/bubble/board/BubbleCannon.hpp"
#include "games/bubble/board/BubbleColorTheme.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/FX.hpp"
#include "games/bubble/round/BubbleComboMeter.hpp"
#include "games/bubble/round/BubblePregame.hpp"
#include "games/bubble/round/BubbleScoreSummaryView.hpp"
#include "games/bubble/round/BubbleTimerView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include <algorithm>

using namespace engine;
using Powerup = BubbleShape::PowerupType;

// ---- the scene begins

void BubbleDorvoGameController::created()
{
    RoundController::created();
    latest = Ref(this);
    // The bus may still be another title's.
    auto* signals = GlobalContext::SignalManager();
    if (!signals || !signals->GetSignal<TimerCountdownSignal>())
        GlobalContext::RegisterSignals(std::make_shared<BubbleSignalContext>());
    game = GameSession::continueOrBegin<BubbleDorvoGameSession>();
    game->setDefaultParams();
    solver.setupGrid(gameGrid);
    cannon->gameDelegate = this;
    prepareView();
}

// The round time is still the session's default here; started sets it again once the match rules
// have been read.
void BubbleDorvoGameController::prepareView()
{
    gameGrid->audioModel = cannon->audioModel = audioModel;
    setRoundTime(game->roundTime);
    timerReset();
}

// The rules come first, since the clock depends on them. If the help has not been seen, the round
// does not begin here: instructionsDone calls beginGame when the help closes.
void BubbleDorvoGameController::started()
{
    getGameParameters();
    setRoundTime(game->roundTime);
    timerReset();
    computeBlockSize();
    setupGameGrid();
    spawner->warmup();
    timerView->warmup();
    FX::instance()->warmup();
    // The view is fitted to the grid, so the grid has its size by now. front() needs at least one
    // seed colour.
    BubbleCamera::Instance()->showGrid(gameGrid->getGridSize(), cannon->transform(),
                                       gameGrid->seedColors.front()->transform());
    if (!wasHelpSeen()) return viewHelp(true);
    beginGame();
}

// Outside a match the session keeps its defaults. In a match -1 stands for a missing rule, and
// addParams puts the usual value in its place; a rule of 0 points still counts.
void BubbleDorvoGameController::getGameParameters()
{
    if (!MultiplayerModel::IsMatchInProgress()) return;
    const Texts rules = MultiplayerModel::GetMatchRules();
    const auto rule = [&](const std::string& key) { return MatchRules::points(rules, key, -1); };
    BubbleDorvoGameSession::Points points;
    points.scorePtsDrop = rule("ScoreDrop");
    points.scorePtsPop = rule("ScorePop");
    points.scorePtsPopPerDepth = rule("ScorePopPerDepth");
    points.scorePtsClearStreak = rule("ScoreClearRowStreak");
    // The keys count from 1 and the array from 0: ScoreMultColor3 goes to scoreMultColor[2], the
    // percentage for three cleared colours.
    for (std::size_t i = 0; i < points.scoreMultColor.size(); i++)
        points.scoreMultColor[i] = rule("ScoreMultColor" + std::to_string(i + 1));
    points.scorePtsTimeRemain = rule("ScoreTimeRemain");
    game->addParams(rule("RoundTime"), points);
}

void BubbleDorvoGameController::computeBlockSize()
{
    gameGrid->setGridSize(dorvoSize, dorvoSpacing);
    spawner->setCellSize(dorvoSize, dorvoSpacing);
}

void BubbleDorvoGameController::setupGameGrid()
{
    gameGrid->setupGrid(this, gridCols, gridRows);
    const ColorTheme* theme = ColorController::instance()->getTheme();
    // The field gets no more colours than the theme has: a limit of 6 with 5 key colours gives 5.
    gameGrid->setColors(std::min(maxGameColors, int(theme->keyColors.size())));
}

// Help can close before the first round or in the midst of one, and gameBegun tells which. Aiming
// is switched off first, as for the other dialogs.
void BubbleDorvoGameController::instructionsDone()
{
    cannon->aimDisabled = true;
    if (gameBegun)
        resumePlay();
    else
        beginGame();
}

// ---- a round

// How matches are shown; can be changed while a round runs.
void BubbleDorvoGameController::updateCurrentGameplayVariant()
{
    // One row for each VariantEnum value and in the same order, since the enum's number is the
    // index.
    static constexpr ComboTuning tunings[] = {
        {false, false, 0, 0, 1}, {true, true, 0.15f, 0.2f, 1.1f}, {true, false, 0.05f, 0.25f, 1}};
    // Noted even for a value without a row, which keeps the tuning from before; otherwise update
    // would come here again on every frame.
    currentGameplayVariant = gameplayVariant;
    const auto index = std::size_t(gameplayVariant);
    if (index < std::size(tunings)) comboTuning = tunings[index];
    bubbleTimerView->comboDelay = comboTuning.processComboDelay;
}

// The first round and each restart pass through here, so what a round changes in this class must
// be put back here.
void BubbleDorvoGameController::beginGame()
{
    gameEndScore = 0;
    gameComboCounting = 0;
    outOfMoves = isOverfull = false;
    // No second is as large, so the first updateTimer of the round tells one.
    lastCountDownTime = std::numeric_limits<int>::max();
    updateCurrentGameplayVariant();
    comboMeter->reset();
    bubbleTimerView->reset();

    constexpr Powerup powerups[] = {Powerup::Bomb, Powerup::Rainbow, Powerup::Ice};
    // One draw from the match stream gives the theme. It indexes the power-ups, the tracks and the
    // words of toast and card alike, so their order must be bomb, rainbow, ice everywhere.
    const int theme = MultiplayerModel::Random::Range(0, 3);
    applyTheme(theme);
    setupGameGrid();
    spawner->resetRandomSeeds();
    spawner->activePowerup = powerups[theme];
    // The order of the loops decides which spawn lands in which cell: 10 rows of 10 columns take
    // 100 spawns from the Grid channel, row by row.
    for (int row = 0; row < startRows; row++)
        for (int col = 0; col < gridCols; col++)
            gameGrid->addShapeToGrid(spawner->spawnRandom(this, BubbleSpawnerView::RandomChannel::Grid), col, row);

    beginRound();
    start(loadCannon());
    start(introduce(theme));
    playMusic(theme);
}

// The first time that a power-up comes, its card comes before the toast that tells what it does.
Routine BubbleDorvoGameController::introduce(int theme)
{
    // The card switches its own object off when it has left, and the loop waits for that.
    if (BubblePregameView::timesSeen(theme) == 0) {
        pregameCard->show(theme, *audioModel);
        while (pregameCard->object().isActive()) co_await frame();
    }
    // The round can end while the card is up, and then no toast may follow.
    if (!isEnding) pregameView->show(theme, *audioModel);
}

void BubbleDorvoGameController::applyTheme(int index)
{
    colorTheme->setTheme(index);
    colorTheme->wear(cannon->BackgroundImage, colorTheme->cannonSprites);
    colorTheme->wear(bubbleTimerView->clockPanelImage, colorTheme->panelSprites);
    colorTheme->wear(bubbleTimerView->scorePanelImage, colorTheme->panelSprites);
    bubbleTimerView->streakRim = colorTheme->colors().frame.ink;
    bubbleSummaryView->applyTheme(index);
    for (const auto& dialog : {pauseGameDialog, endGameDialog})
        dialog->object().need<BubbleThemedAlertDialogView>().setTheme(index);
    timerView->score->color = timerView->timer->color = ColorController::textPrimary();
    auto* volumes = endGameDialog->object().getBelow<AudioPanel>(true);
    // The end dialog may have no volume panel. A step that concerns anything else must stand above
    // this return.
    if (!volumes) return;
    const ColorTheme& colors = *ColorController::instance()->getTheme();
    volumes->colorSliderEnabled = colors.colorSliderEnabled;
    volumes->colorSliderDisabled = colors.colorSliderDisabled;
    volumes->updateFromModel(false);
}

void BubbleDorvoGameController::playMusic(int index)
{
    const Sound tracks[] = {audioModel->musicBomb, audioModel->musicRainbow, audioModel->musicIce};
    const float delays[] = {audioModel->musicBombDelay, audioModel->musicRainbowDelay, audioModel->musicIceDelay};
    audioModel->PlayMusic(tracks[index], true, true, delays[index]);
}

// Rows that were still to come, lamps that were still to light, and the words about the last power-up: all end.
void BubbleDorvoGameController::newRound()
{
    gameGrid->stopRoutines();
    comboMeter->stopRoutines();
    pregameView->object().setActive(false);
    pregameCard->object().setActive(false);
    spawner->clearShapes();
    cannon->clearShapes();
    beginGame();
}

void BubbleDorvoGameController::update()
{
    if (gameplayVariant != currentGameplayVariant) updateCurrentGameplayVariant();
    RoundController::update();
    // Matches that still run when the round is over can raise the score after the summary has
    // opened. Only a rise passes, so the record is not written again on every frame.
    if (!gameEnded || game->score <= gameEndScore) return;
    gameEndScore = game->score;
    const int score = game->roundedScore();
    bubbleSummaryView->updateScore(score, BestScores::record(score, highScoreKey()).allTime);
}

// Tells each whole second once, when the clock first shows it; the first one is the full time.
void BubbleDorvoGameController::updateTimer()
{
    RoundController::updateTimer();
    // The cast drops the fraction: 180 s tells 180, 179.98 s gives 179 and tells that, and at
    // 179.5 s nothing more is told.
    const int left = int(timeNow);
    if (left >= lastCountDownTime) return;
    lastCountDownTime = left;
    GlobalContext::Invoke<TimerCountdownSignal>(left);
}

// The touch that closes a dialog must not aim.
void BubbleDorvoGameController::requestUnpauseGame()
{
    cannon->aimDisabled = true;
    RoundController::requestUnpauseGame();
}
void BubbleDorvoGameController::cancelEndGame()
{
    cannon->aimDisabled = true;
    RoundController::cancelEndGame();
}

// ---- the end

void BubbleDorvoGameController::playEnds(Reason reason)
{
    if (reason == Reason::NoMoves) audioModel->Play(audioModel->gridFull);
    RoundController::playEnds(reason);
    paying.stop(); // a late win begins anew
    paying = start(payBelowBanner());
}

// The score on the board reaches the summary's before that covers it.
Routine BubbleDorvoGameController::payBelowBanner()
{
    co_await seconds(0.5f);
    while (!isSettled()) co_await frame();
    payBonuses();
}

void BubbleDorvoGameController::roundEnds(Reason reason)
{
    RoundController::roundEnds(reason);
    // Does nothing if payBelowBanner has already paid; it pays when that routine did not get so
    // far.
    payBonuses();
}

int BubbleDorvoGameController::countClearedColors() const
{
    // Colours that are no longer valid on the grid count as cleared: with 4 valid ones left it is
    // 6 - 4 = 2.
    return BubbleDorvoGameSession::colorCount - int(gameGrid->validColors.size());
}

// Plays the end through on a copy, so the real session is not paid yet. The order must be that of
// payBonuses: time first, so that the percentage for cleared colours covers it too. With 1000
// points, 60 s left, 3 colours cleared and the usual points, time gives 0.5 * 10 * 60 = 300; 30
// percent of 1300 is 390, which makes 1690.
int BubbleDorvoGameController::scoreIfEnded() const
{
    BubbleDorvoGameSession ended = *game;
    ended.scoreBonusTime(timeNow, timeMax, countClearedColors());
    ended.scoreGameDone(countClearedColors());
    return ended.roundedScore();
}

void BubbleDorvoGameController::payBonuses()
{
    // scoreBonusTime has no guard of its own, so this line keeps a second call from paying the
    // time again. scoreGameDone sets the flag even when no colour is cleared.
    if (game->gameCompleted) return;
    const int cleared = countClearedColors();
    using enum GameTimerView::ScoreDeltaStyle;
    if (game->scoreBonusTime(timeNow, timeMax, cleared) > 0)
        timerView->setScore(game->score, !gameEnded, timerView->getTimerPosition(), FlyToScore);
    // The bonus for cleared colours floats up from the middle column; a bonus of 0 shows nothing.
    const Vec3 belowColors = gameGrid->getGridPosition(gridCols / 2, 2);
    if (game->scoreGameDone(cleared) > 0) timerView->setScore(game->score, !gameEnded, onHud(belowColors), FloatUp);
}

void BubbleDorvoGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    const auto rounded = [](float value) { return int(roundHalfEven(value)); };
    // The score that the summary opens with; update then reacts only to points beyond it.
    gameEndScore = game->score;
    bubbleSummaryView->object().setActive(true);
    // Comes before showBubble, whose texts use the number of cleared colours counted here. The
    // multiplier is handed over as a percentage: 1.3 as 130, while 100 means no bonus.
    bubbleSummaryView->setClearedColors(gameGrid->validColors);
    bubbleSummaryView->showBubble(this, reason,
                                  {score, rounded(game->scoreFromTime), rounded(game->scoreFromBonus),
                                   rounded(game->scoreMultGameDone * 100), best.allTime});
}

// ---- for scripts and developers

void BubbleDorvoGameController::describe(Description& values) const
{
    RoundController::describe(values);
    values("moving", isAnythingMoving());
    for (const auto& [label, value] : gameplayVariants)
        if (value == currentGameplayVariant) values("variant", label);
}

void BubbleDorvoGameController::TestRandom()
{
    constexpr double largest = 2147483647;
    Log::info("TEST RAND on system: {0}", Device::processor());
    // Each pass takes one value from the stream and logs it cut to whole numbers at four scales:
    // 0.25 reads 250 at 1k.
    for (int i = 0; i < 100; i++) {
        const double value = MultiplayerModel::Random::Value();
        const auto times = [value](double factor) { return static_cast<long long>(value * factor); };
        Log::info("DEBUG RAND {0} = {1} as int 1k[{2}] 1m[{3}] 1b[{4}] max[{5}]", i, value, times(1e3), times(1e6),
                  times(1e9), times(largest));
    }
}
