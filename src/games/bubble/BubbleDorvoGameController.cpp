/*
 * Runs the bubble shooter's rounds: it deals the board, lets the cannon fire, and turns hits into
 * points, sounds and effects. A shot goes from fireBubble() to bubbleCollided(), which counts a
 * match or a miss and then loads the next bubble. When the supply is used up a new stage begins,
 * and rows are pushed down if the combo meter was not filled. Groups are scored one bubble at a
 * time in a routine, so several can overlap; combosCounting tracks those still open. The streak,
 * the stage and the score live in the game session.
 */
#include "games/bubble/BubbleDorvoGameController.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "frame/HapticManager.hpp"
#include "frame/MultiplayerModel.hpp"
#include "games/bubble/BubbleCannon.hpp"
#include "games/bubble/BubbleComboMeter.hpp"
#include "games/bubble/BubbleFieldView.hpp"
#include "games/bubble/BubblePregame.hpp"
#include "games/bubble/BubbleScoreSummaryView.hpp"
#include "games/bubble/BubbleSpawnerView.hpp"
#include "games/bubble/BubbleTimerView.hpp"
#include "games/bubble/FX.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "presentation/sound/Vibration.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using Modes = Anims::Modes;
using Powerup = BubbleShape::PowerupType;
using Vec3 = engine::Vec3;
using engine::Ref;
using engine::seconds;

namespace {

// The reference returned is one of the arguments, so the sounds passed in must outlive its use.
// Kinds without a case of their own get the plain sound.
const Sound& soundOf(Powerup type, const Sound& plain, const Sound& bomb, const Sound& rainbow, const Sound& ice,
                     const Sound& bonus)
{
    switch (type) {
    case Powerup::Bomb:
        return bomb;
    case Powerup::Rainbow:
        return rainbow;
    case Powerup::Ice:
        return ice;
    case Powerup::Bonus:
        return bonus;
    default:
        return plain;
    }
}

} // namespace

// ---- the scene begins

void BubbleDorvoGameController::created()
{
    RoundController::created();
    engine::Input::setMultiTouch(false);
    // The bus may still be another title's.
    auto* signals = GlobalContext::SignalManager();
    // updateTimer() raises the countdown signal, so a bus that lacks it is replaced by this
    // title's own.
    if (!signals || !signals->GetSignal<TimerCountdownSignal>())
        GlobalContext::RegisterSignals(std::make_shared<BubbleSignalContext>());
    game = GameSession::continueOrBegin<BubbleDorvoGameSession>();
    // Defaults come first; the rules of a match are laid over them in getGameParameters().
    game->setDefaultParams();
    gameGrid->audioModel = audioModel;
    cannon->gameDelegate = this;
}

void BubbleDorvoGameController::started()
{
    // The parameters must be in before the round time is taken from the session. Likewise the cell
    // sizes precede the grid, and the grid precedes the camera, which is fitted to its size.
    getGameParameters();
    setRoundTime(game->roundTime);
    timerReset();
    gameGrid->setGridSize(dorvoSize, dorvoSpacing);
    spawner->setCellSize(dorvoSize, dorvoSpacing);
    setupGameGrid();
    spawner->warmup();
    timerView->warmup();
    FX::instance()->warmup();
    BubbleCamera::Instance()->showGrid(gameGrid->getGridSize(), cannon->transform(),
                                       gameGrid->seedColors.front()->transform());
    // With the help unread, the first round waits for instructionsDone().
    if (!wasHelpSeen()) return viewHelp(true);
    beginGame();
}

void BubbleDorvoGameController::getGameParameters()
{
    if (!MultiplayerModel::IsMatchInProgress()) return;
    const Texts rules = MultiplayerModel::GetMatchRules();
    // A rule that is not in the match's list is passed on as -1.
    const auto rule = [&](const std::string& key) { return Tools::getFloat(key, rules, -1); };
    BubbleDorvoGameSession::Points points;
    points.scorePtsDrop = rule("ScoreDrop");
    points.scorePtsPop = rule("ScorePop");
    points.scorePtsPopPerDepth = rule("ScorePopPerDepth");
    points.scorePtsClearStreak = rule("ScoreClearRowStreak");
    for (std::size_t i = 0; i < points.scoreMultColor.size(); i++)
        points.scoreMultColor[i] = rule("ScoreMultColor" + std::to_string(i + 1));
    points.scorePtsTimeRemain = rule("ScoreTimeRemain");
    game->addParams(rule("RoundTime"), points);
}

void BubbleDorvoGameController::setupGameGrid()
{
    gameGrid->setupGrid(this, gridCols, gridRows);
    const ColorTheme* theme = ColorController::instance()->getTheme();
    // The smaller number wins: with a limit of 6 and a theme of 5 colours, 5 are played.
    // beginGame() runs this again for each round.
    gameGrid->setColors(std::min(maxGameColors, int(theme->keyColors.size())));
}

void BubbleDorvoGameController::instructionsDone()
{
    cannon->aimDisabled = true;
    // Help opened during a round returns to it; help shown before the first round leads into it.
    if (gameBegun)
        resumePlay();
    else
        beginGame();
}

// ---- a round

// How matches are shown; can be changed while a round runs.
void BubbleDorvoGameController::updateCurrentGameplayVariant()
{
    // Remembering the variant lets update() notice a change and apply it just once.
    currentGameplayVariant = gameplayVariant;
    switch (gameplayVariant) {
    case VariantEnum::DefaultCombo:
        comboTuning = {false, false, 0, 0, 1};
        break;
    case VariantEnum::DelayedCombo:
        comboTuning = {true, true, 0.15f, 0.2f, 1.1f};
        break;
    case VariantEnum::SnappyCombo:
        comboTuning = {true, false, 0.05f, 0.25f, 1};
        break;
    }
    // The view keeps its own copy of the delay, so it is handed over after the switch has set it.
    bubbleTimerView->comboDelay = comboTuning.processComboDelay;
}

void BubbleDorvoGameController::beginGame()
{
    combosCounting = 0;
    // Higher than any clock value, so the first check in updateTimer() gets through.
    lastCountDownTime = std::numeric_limits<int>::max();
    updateCurrentGameplayVariant();
    comboMeter->reset();
    bubbleTimerView->reset();

    constexpr Powerup powerups[] = {Powerup::Bomb, Powerup::Rainbow, Powerup::Ice};
    // One draw decides the look, the power-up, the introduction and the music. The lists of
    // power-ups and tracks must therefore keep the same order.
    const int theme = MultiplayerModel::Random::Range(0, 3);
    applyTheme(theme);
    setupGameGrid();
    // Before the first draw for the board, so that the starting rows already come from the fresh
    // seeds.
    spawner->resetRandomSeeds();
    spawner->activePowerup = powerups[theme];
    for (int row = 0; row < startRows; row++)
        for (int col = 0; col < gridCols; col++)
            gameGrid->addShapeToGrid(spawner->spawnRandom(this, BubbleSpawnerView::RandomChannel::Grid), col, row);

    beginRound();
    start(loadCannon());
    // The card appears for a theme whose count of views is still zero, and the shorter way in is
    // used after that.
    if (BubblePregameView::timesSeen(theme) == 0)
        pregameCard->show(theme, *audioModel);
    else
        pregameView->show(theme, *audioModel);
    playMusic(theme);
}

void BubbleDorvoGameController::applyTheme(int index)
{
    // First, because the streak rim and the dialogs take their colours from the theme set here.
    fieldView->setTheme(index);
    bubbleTimerView->streakRim = fieldView->theme().frame.ink;
    for (const auto& dialog : {pauseGameDialog, endGameDialog})
        dialog->object().need<BubbleThemedAlertDialogView>().setTheme(fieldView->theme().frame.base);
}

void BubbleDorvoGameController::playMusic(int index)
{
    const Sound tracks[] = {audioModel->musicBomb, audioModel->musicRainbow, audioModel->musicIce};
    const float delays[] = {audioModel->musicBombDelay, audioModel->musicRainbowDelay, audioModel->musicIceDelay};
    audioModel->PlayMusic(tracks[index], true, true, delays[index]);
}

// The first stage; the others begin in advanceStageCounter().
engine::Routine BubbleDorvoGameController::loadCannon()
{
    co_await seconds(0.5f);
    const int count = int(stageEntries.size());
    // With easy stages the round opens on the first entry; without them the opening is drawn from
    // the whole list.
    const int entry = easyStages < 1 ? MultiplayerModel::Random::Range(0, count) : 0;
    beginStage(stageEntries[std::size_t(entry)], false);
    loadNextBubble();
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
    // Before the base class runs, so this frame already plays by the new tuning.
    if (gameplayVariant != currentGameplayVariant) updateCurrentGameplayVariant();
    RoundController::update();
}

// Tells each whole second once, when the clock first shows it; the first one is the full time.
void BubbleDorvoGameController::updateTimer()
{
    // The base class moves the clock first; the comparison below needs the new time.
    RoundController::updateTimer();
    // Fractions are cut off: 59.98 reports 59, 59.4 is then skipped as a repeat, and 58.99 reports
    // 58. A frame that jumps over a second reports only the one it lands on.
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

// Of several that overlap the longest counts.
void BubbleDorvoGameController::inputDelay(float time)
{
    // Stored as a moment, not a length. At 10.0 a delay of 0.5 gives 10.5, and a delay of 0.2
    // asked for at 10.1 changes nothing. A negative delay cannot shorten a wait already set.
    inputDelayTime = std::max(inputDelayTime, engine::Time::scene() + time);
}

// ---- the end

void BubbleDorvoGameController::playEnds(Reason reason)
{
    if (reason == Reason::NoMoves) audioModel->Play(audioModel->gridFull);
    RoundController::playEnds(reason);
}

bool BubbleDorvoGameController::isAnythingMoving() const
{
    // Looks below both the cannon and the grid, and only bubbles in flight or falling count. Those
    // flying to a swatch or popping do not.
    const auto isMoving = [](const engine::Component& parent) {
        return std::ranges::any_of(parent.object().allBelow<BubbleShape>(), [](const BubbleShape* shape) {
            return shape->state() == BubbleShape::MoveState::Firing ||
                   shape->state() == BubbleShape::MoveState::Dropping;
        });
    };
    return isMoving(*cannon) || isMoving(*gameGrid);
}

void BubbleDorvoGameController::roundEnds(Reason reason)
{
    RoundController::roundEnds(reason);
    const int cleared = BubbleDorvoGameSession::colorCount - int(gameGrid->validColors.size());
    // The time bonus is booked before the one for cleared colours, and the display is touched only
    // when points were added.
    if (game->scoreBonusTime(timeNow, timeMax, cleared) > 0)
        timerView->setScore(game->score, true, timerView->getTimerPosition());
    if (game->scoreGameDone(cleared) > 0) timerView->setScore(game->score, false);
}

void BubbleDorvoGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    // Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4. The final multiplier is
    // passed as a percentage: 0.25 becomes 25.
    const auto rounded = [](float value) { return int(engine::roundHalfEven(value)); };
    bubbleSummaryView->object().setActive(true);
    bubbleSummaryView->setClearedColors(gameGrid->validColors);
    bubbleSummaryView->showBubble(this, reason,
                                  {score, rounded(game->scoreFromTime), rounded(game->scoreFromBonus),
                                   rounded(game->scoreMultGameDone * 100), best.allTime});
}

Vec3 BubbleDorvoGameController::onHud(Vec3 world) const
{
    // The field and the score display have separate cameras, so a position crosses over by way of
    // the screen. The depth is the display camera's z negated, 10 for a camera at -10.
    const Vec3 seen = fieldCamera->toScreen(world);
    return timerView->cameraUI->toWorld(engine::Vec2(seen), -timerView->cameraUI->transform().position().z);
}

// ---- the shot

bool BubbleDorvoGameController::fireBubble(BubbleShape& shape, Vec3 dir)
{
    firstMove();
    // False tells the caller that the bubble was not fired; neither the sound nor the shot has
    // begun.
    if (!isInputActive()) return false;
    const BubbleAudioModel& sounds = *audioModel;
    audioModel->Play(soundOf(shape.powerupType, sounds.fireBubble, sounds.fireBubbleBomb, sounds.fireBubbleRainbow,
                             sounds.fireBubbleIce, sounds.fireBubbleBonus));
    shape.fire(dir);
    return true;
}

void BubbleDorvoGameController::bubbleBounced(BubbleShape& shape, bool wall)
{
    // Side walls have three sounds, and a shot with three or more bounces stays on the third. The
    // top has one of its own.
    audioModel->Play(!wall                ? audioModel->bubbleBounceTop
                     : shape.bounces <= 1 ? audioModel->bubbleBounceSide1
                     : shape.bounces == 2 ? audioModel->bubbleBounceSide2
                                          : audioModel->bubbleBounceSide3);
}

void BubbleDorvoGameController::bubbleCollided(BubbleShape& shape, BubbleShape* otherShape, Vec3 moveDelta)
{
    // A rainbow that meets the top or another rainbow has no colour to take and lands as it is.
    const bool takesColor =
        shape.powerupType == Powerup::Rainbow && otherShape && otherShape->powerupType != Powerup::Rainbow;
    // From here on only the landing bubble counts: the one that was shot may already be switched
    // off and replaced by its copy.
    BubbleShape& landing = takesColor ? takeColorOf(shape, *otherShape, moveDelta) : shape;
    audioModel->Play(audioModel->bubbleStop);
    HapticManager::TriggerImpactMedium();
    if (gameGrid->addShapeWithVel(landing, otherShape, moveDelta))
        countMatch();
    else
        countMiss();
    // The ending is checked after the match is counted, because clearing the last row ends play
    // and nothing more may be loaded.
    if (!isEnding && advanceStageCounter()) loadNextBubble();
}

// A plain bubble of that colour lands in its place.
BubbleShape& BubbleDorvoGameController::takeColorOf(BubbleShape& rainbow, const BubbleShape& other, Vec3 moveDelta)
{
    // Set before copying, so the copy has the colour. If no copy can be had, the rainbow itself
    // lands with it.
    rainbow.colorIndex = other.colorIndex;
    BubbleShape* copy = BubbleShape::copyBubble(rainbow);
    if (!copy) return rainbow;
    if (engine::SceneObject* effect = FX::instance()->spawnRainbowAnim()) {
        effect->transform().setPosition(copy->transform().position());
        effect->transform().lookAlong({0, 0, 1}, moveDelta);
    }
    audioModel->Play(audioModel->powerupRainbowChange);
    rainbow.deactivate();
    return *copy;
}

void BubbleDorvoGameController::countMatch()
{
    // scoreCombos() takes this back after the last bubble of the group.
    combosCounting++; // until it is scored
    game->streak++;
    // One slot for each matching shot, whatever the size of the group.
    comboMeter->setSlotsFilled(comboMeter->filled + 1, true);
    // The first match only starts the streak. The second earns the bonus and plays the first
    // streak sound, index 0.
    if (game->streak > 1) {
        game->scoreStreak();
        audioModel->Play(audioModel->scoreStreaks, game->streak - 2, comboTuning.processComboDelay);
        bubbleTimerView->setScoreWithStreakBonus(game->score, bubbleTimerView->streakRefTransform->position(),
                                                 game->streak);
    }
    // Brings the list of colours up to date, which advanceStageCounter() reads to see whether any
    // are left.
    gameGrid->updateGridColors();
    if (gameGrid->countActiveRows() == 0) endSoon(Reason::Complete);
}

void BubbleDorvoGameController::countMiss()
{
    // Checked before the reset below, and only from 2 up, since a streak of 1 has shown nothing
    // that could break.
    if (game->streak > 1) {
        bubbleTimerView->showStreakBrokenFx(bubbleTimerView->streakRefTransform->position(), 0);
        audioModel->Play(audioModel->streakBroken);
    }
    game->resetStreak();
    // A group still being scored is not affected, as scoreCombos() holds its own multiplier.
    game->setComboMult(1);
    bubbleTimerView->setBonus(0, true);
}

// ---- a group

void BubbleDorvoGameController::processCombinations(const BubbleMatches& matches)
{
    detonateBombs(matches);
    // The particles for the whole group appear at once, while the points and pops follow one by
    // one.
    for (const BubbleMatch& match : matches)
        if (engine::SceneObject* particles = spawner->spawnPopParticles(match.shape->colorIndex))
            particles->transform().setPosition(match.shape->transform().position());
    inputDelay(0.5f - comboTuning.processComboDelay);
    // The routine takes its own copy of the matches, since it goes on after this call has
    // returned.
    start(scoreCombos(matches));
}

// The pushes run through what still hangs around the bombs.
void BubbleDorvoGameController::detonateBombs(const BubbleMatches& matches)
{
    float delay = 0.1f;
    for (const BubbleMatch& match : matches) {
        if (match.shape->powerupType == Powerup::Bomb)
            gameGrid->nudgeGrid(match.col, match.row, 3, match.shape->transform().position(), true, delay);
        // Grows for plain members too, which keeps a bomb's push 0.1 seconds behind its own pop in
        // scoreCombos(). For the third member that is 0.1 plus two pop delays.
        delay += scorePopDelay;
    }
}

int BubbleDorvoGameController::checkForBonuses(const BubbleMatches& matches)
{
    int count = 0;
    for (const BubbleMatch& match : matches) {
        if (match.shape->powerupType != Powerup::Bonus) continue;
        bubbleTimerView->spawnMultiplierEffect(2, 0, onHud(match.shape->transform().position()));
        count++;
    }
    return count;
}

engine::Routine BubbleDorvoGameController::scoreCombos(BubbleMatches matches)
{
    const int bonuses = checkForBonuses(matches);
    // Bonuses add up instead of doubling each other: one gives 2, two give 4, three give 6.
    const float mult = bonuses > 0 ? 2 * float(bonuses) : 1; // to its last bubble, whatever the next shot does
    game->setComboMult(mult);
    bubbleTimerView->setBonus(2 * bonuses, true);
    float fromBonus = 0;
    for (const BubbleMatch& match : matches) {
        // Renewed with each bubble, so a long group extends the wait as it goes.
        inputDelay(scorePopDelay + 0.1f - comboTuning.processComboDelay);
        const float points = game->scorePop(match.depth, mult);
        // The share owed to the multiplier: 40 points at a multiplier of 2 count 20 towards the
        // bonus.
        fromBonus += points - points / mult;
        timerView->setScore(game->score, true, onHud(match.shape->transform().position()));
        popMember(*match.shape);
        co_await seconds(scorePopDelay);
    }
    bubbleTimerView->cashInBonus(fromBonus);
    combosCounting--;
}

void BubbleDorvoGameController::popMember(BubbleShape& shape)
{
    // Puts it last among its siblings, so that it is drawn over them.
    shape.transform().setLastSibling();
    const BubbleAudioModel& sounds = *audioModel;
    const Sound& pop = soundOf(shape.powerupType, sounds.bubblePops.front(), sounds.bubblePopBomb,
                               sounds.bubblePopRainbow, sounds.bubblePopIce, sounds.bubblePopBonus);
    audioModel->Play(pop);
    // Plain bubbles fly to their swatch and pop there; power-ups pop where they are.
    if (shape.powerupType == Powerup::None) {
        Vibration::TriggerImpactLight();
        shape.start(flyToSwatch(shape));
        return;
    }
    if (shape.powerupType == Powerup::Bomb) Vibration::TriggerImpactHeavy();
    shape.pop();
}

// Over everything else, to the swatch of its colour.
engine::Routine BubbleDorvoGameController::flyToSwatch(Ref<BubbleShape> shape)
{
    constexpr float time = 0.5f, smallest = 0.8f;
    constexpr Vec3 closer{0, 0, -5};
    // The colour index must have a swatch, since at() throws on one out of range.
    engine::Image& swatch = *gameGrid->seedColors.at(std::size_t(shape->colorIndex));
    engine::Transform& at = shape->transform();
    shape->raise();
    const float size = at.worldScale().x;
    // Runs beside the move below and is not waited for; both take the same time, so the bubble
    // arrives at 0.8 of its size.
    shape->start(Anims::scale(at, size, smallest * size, time, 0, Modes::EaseIn));
    co_await Anims::move(at, at.position() + closer, swatch.transform().position() + closer, time, 0, Modes::ExpSCurve);
    punchScale(swatch);
    shape->pop();
}

void BubbleDorvoGameController::punchScale(engine::Image& swatch)
{
    constexpr float swollen = 1.375f;
    audioModel->Play(audioModel->bubbleColorCollect);
    // Ends a punch still running on this swatch, as two would fight over its scale. Starting from
    // a fixed 1.375 also keeps quick arrivals from adding up.
    swatch.stopRoutines();
    swatch.start(Anims::scale(swatch.transform(), swollen, 1, 0.3f, 0.1f, Modes::Linear));
}

// ---- what falls

void BubbleDorvoGameController::dropShape(BubbleShape& shape, int column, int row)
{
    // Out of the grid before it falls, so its place is free at once. The points come later, in
    // killShape().
    gameGrid->removeShape(shape, column, row);
    shape.drop(0);
}

void BubbleDorvoGameController::killShape(BubbleShape& shape)
{
    const BubbleAudioModel& sounds = *audioModel;
    audioModel->Play(soundOf(shape.powerupType, sounds.bubbleDrop, sounds.bubbleDropBomb, sounds.bubbleDropRainbow,
                             sounds.bubbleDropIce, sounds.bubbleDropBonus));
    game->scoreDrop();
    // The position is read before the bubble is switched off.
    timerView->setScore(game->score, true, onHud(shape.transform().position()),
                        GameTimerView::ScoreDeltaStyle::FloatUp);
    shape.deactivate();
}

// ---- the stage

void BubbleDorvoGameController::gridFilled() { endSoon(Reason::NoMoves); }

engine::Routine BubbleDorvoGameController::checkRows(float delay)
{
    // Waits for the pushed rows to arrive, so a full board is judged by where they end up.
    co_await seconds(delay);
    if (!gameGrid->checkRows()) gridFilled();
}

// False: there is nothing left to shoot at.
bool BubbleDorvoGameController::advanceStageCounter()
{
    // While the stage still has bubbles, nothing here changes and the caller loads the next one.
    if (spawner->bubblesRemaining() > 0) return true;
    game->nextStage();
    if (gameGrid->validColors.empty()) {
        endSoon(Reason::Complete);
        return false;
    }
    // Read before beginStage() sets the slots for the new stage.
    const bool isPassed = comboMeter->isFilled();
    audioModel->Play(isPassed ? audioModel->comboMeterPass : audioModel->comboMeterFail);
    gameGrid->spreadIce();
    if (!isPassed) pushRowsDown();
    DeviceMonitor::highFPS();
    const int count = int(stageEntries.size());
    // With 3 easy stages and 5 entries, stages 1 and 2 take entries 1 and 2, and from stage 3 on
    // the entry is drawn from all five. The minimum guards against more easy stages than entries.
    const int entry =
        game->stage < easyStages ? std::min(game->stage, count - 1) : MultiplayerModel::Random::Range(0, count);
    beginStage(stageEntries[std::size_t(entry)], true);
    return true;
}

// One row, and one more for each colour that is gone.
void BubbleDorvoGameController::pushRowsDown()
{
    // With 6 colours at the start and 4 left, 6 - 4 + 1 = 3 rows come down.
    const int rows = gameGrid->maxValidColors - int(gameGrid->validColors.size()) + 1;
    bool isOverfull = false;
    float delay = gameGrid->shiftRowsDown(rows, isOverfull);
    DeviceMonitor::highFPS(delay);
    // Started on the grid, not on this controller, so newRound() can stop it together with the
    // grid's other routines.
    gameGrid->start(gameGrid->addRowsToGrid(delay, 0, rows));
    // Allows 0.1 seconds for each new row and one more: 0.4 for three rows. Both the check for a
    // full board and the input wait for this total.
    delay += float(rows + 1) * 0.1f;
    if (isOverfull) start(checkRows(delay));
    inputDelay(delay);
}

void BubbleDorvoGameController::beginStage(const StageEntry& entry, bool animated)
{
    comboMeter->setActiveSlots(entry.needed, animated);
    // Input stays closed for as long as loading the supply takes.
    inputDelay(spawner->loadBubbles(this, entry.bubbles, *audioModel, true));
}

void BubbleDorvoGameController::loadNextBubble()
{
    if (spawner->bubblesRemaining() == 0) return; // no colour could be drawn
    audioModel->Play(audioModel->loadCannonHopper);
    cannon->loadBubble(spawner->getNextShape());
}

bool BubbleDorvoGameController::getValidGridPos(const BubbleShape& shape, engine::Vec2& gridPos) const
{
    const auto [col, row] = gameGrid->getGridOffset(shape.transform().position(), false);
    // Written even when the spot turns out to be taken; the return value tells whether it is free.
    gridPos = {col, row};
    return gameGrid->checkSpotFree(col, row);
}

// ---- for scripts and developers

void BubbleDorvoGameController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    values("moving", isAnythingMoving());
}

void BubbleDorvoGameController::TestRandom()
{
    constexpr double largest = 2147483647;
    engine::Log::info("TEST RAND on system: {0}", engine::Device::processor());
    for (int i = 0; i < 100; i++) {
        const double value = MultiplayerModel::Random::Value();
        // The cast drops the fraction, so 0.1234567 shows as 123 at 1k and 123456 at 1m, and the
        // larger factors bring out the later digits.
        const auto times = [value](double factor) { return static_cast<long long>(value * factor); };
        engine::Log::info("DEBUG RAND {0} = {1} as int 1k[{2}] 1m[{3}] 1b[{4}] max[{5}]", i, value, times(1e3),
                          times(1e6), times(1e9), times(largest));
    }
}
