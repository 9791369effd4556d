/*
 * Takes a shot from the cannon to the score. fireBubble() sends it off, bubbleCollided() puts it
 * into the grid, and the grid's answer decides between countMatch() and countMiss(); then the
 * stage is advanced and the next bubble loaded. A matched group comes in through
 * processCombinations(), and scoreCombos() pops and scores it bubble by bubble. Two values tie the
 * steps together: gameComboCounting, raised with a match and lowered once a group is scored, and
 * inputDelayTime, a point in scene time that further delays can only push later.
 */
#include "games/bubble/round/BubbleShots.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/scene/Time.hpp"
#include "games/bubble/board/BubbleCannon.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/FX.hpp"
#include "games/bubble/round/BubbleComboMeter.hpp"
#include "games/bubble/round/BubbleTimerView.hpp"
#include "presentation/sound/Vibration.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;
using Powerup = BubbleShape::PowerupType;

// Of several that overlap the longest counts.
void BubbleShots::inputDelay(float time) { inputDelayTime = std::max(inputDelayTime, Time::scene() + time); }

// A pause in between doesn't shorten it: a shot would push bubbles out of rows that are still coming in.
void BubbleShots::inputStart()
{
    // This is a point in scene time, not a remaining duration, so it can be put back unchanged
    // after the base call, whatever that does to it.
    const float until = inputDelayTime;
    RoundController::inputStart();
    inputDelayTime = until;
}

// isSettled() relies on this. Bubbles in flight or falling may hang below the cannon or below the
// grid, so both are searched.
bool BubbleShots::isAnythingMoving() const
{
    const auto isMoving = [](const Component& parent) {
        return std::ranges::any_of(parent.object().allBelow<BubbleShape>(), [](const BubbleShape* shape) {
            return shape->state() == BubbleShape::MoveState::Firing ||
                   shape->state() == BubbleShape::MoveState::Dropping;
        });
    };
    return isMoving(*cannon) || isMoving(*gameGrid);
}

// Goes through the screen: the field camera projects the point, the HUD camera takes it back into
// its own world. The depth is the negated z of the HUD camera, so one at z = -10 gets 10.
Vec3 BubbleShots::onHud(Vec3 world) const
{
    const Vec3 seen = fieldCamera->toScreen(world);
    return timerView->cameraUI->toWorld(Vec2(seen), -timerView->cameraUI->transform().position().z);
}

// The enum value is the index, so a list must name its sounds in the order of PowerupType. A type
// added there needs an entry in the lists of fireBubble(), popMember() and killShape().
void BubbleShots::playFor(const BubbleShape& shape, std::initializer_list<Sound> sounds)
{
    audioModel->Play(sounds.begin()[int(shape.powerupType)]);
}

// ---- the shot

bool BubbleShots::fireBubble(BubbleShape& shape, Vec3 dir)
{
    // Called before the input check, so a shot that is then refused gets here too. On false the
    // bubble has not been touched.
    firstMove();
    if (!isInputActive()) return false;
    const BubbleAudioModel& sounds = *audioModel;
    playFor(shape, {sounds.fireBubble, sounds.fireBubbleBomb, sounds.fireBubbleRainbow, sounds.fireBubbleIce,
                    sounds.fireBubbleBonus});
    shape.fire(dir);
    return true;
}

// Side walls have a sound for the first, the second and all later bounces; the top has one sound
// whatever the count.
void BubbleShots::bubbleBounced(BubbleShape& shape, bool wall)
{
    audioModel->Play(!wall                ? audioModel->bubbleBounceTop
                     : shape.bounces <= 1 ? audioModel->bubbleBounceSide1
                     : shape.bounces == 2 ? audioModel->bubbleBounceSide2
                                          : audioModel->bubbleBounceSide3);
}

void BubbleShots::bubbleCollided(BubbleShape& shape, BubbleShape* otherShape, Vec3 moveDelta)
{
    // Without a neighbour, or beside another rainbow, there is no colour to take and the bubble
    // lands as it is.
    const bool takesColor =
        shape.powerupType == Powerup::Rainbow && otherShape && otherShape->powerupType != Powerup::Rainbow;
    BubbleShape& landing = takesColor ? takeColorOf(shape, *otherShape, moveDelta) : shape;
    audioModel->Play(audioModel->bubbleStop);
    Vibration::TriggerImpactMedium();
    if (gameGrid->addShapeWithVel(landing, otherShape, moveDelta))
        countMatch();
    else
        countMiss();
    // countMatch() may just have asked for the end of the round. Once isEnding is set, the stage
    // isn't advanced and nothing is loaded.
    if (!isEnding && advanceStageCounter()) loadNextBubble();
}

// A plain bubble of that colour lands in its place.
BubbleShape& BubbleShots::takeColorOf(BubbleShape& rainbow, const BubbleShape& other, Vec3 moveDelta)
{
    // Set before the copy is made, so that the copy has the colour. If no copy can be had, the
    // recoloured rainbow itself lands; callers must go on with the returned bubble, as the old one
    // is switched off.
    rainbow.colorIndex = other.colorIndex;
    BubbleShape* copy = BubbleShape::copyBubble(rainbow);
    if (!copy) return rainbow;
    if (SceneObject* effect = FX::instance()->spawnRainbowAnim()) {
        effect->transform().setPosition(copy->transform().position());
        effect->transform().lookAlong({0, 0, 1}, moveDelta);
    }
    audioModel->Play(audioModel->powerupRainbowChange);
    rainbow.deactivate();
    return *copy;
}

void BubbleShots::countMatch()
{
    gameComboCounting++; // until it is scored
    game->streak++;
    comboMeter->setSlotsFilled(comboMeter->filled + 1, true);
    if (game->streak > 1) {
        game->scoreStreak();
        // The streak is already raised here, so the second match in a row is the first to score:
        // streak 2 plays entry 0, streak 3 entry 1.
        audioModel->Play(audioModel->scoreStreaks, game->streak - 2, comboTuning.processComboDelay);
        bubbleTimerView->setScoreWithStreakBonus(game->score, bubbleTimerView->streakRefTransform->position(),
                                                 game->streak);
    }
    gameGrid->updateGridColors();
    if (solver.checkGameComplete()) endSoon(Reason::Complete);
}

void BubbleShots::countMiss()
{
    // Read before the reset below: only a streak of 2 or more was shown, so only that is seen to
    // break. The lamps of the combo meter stay lit, since a miss costs the streak and not the
    // stage's goal.
    if (game->streak > 1) {
        bubbleTimerView->showStreakBrokenFx(bubbleTimerView->streakRefTransform->position(), 0);
        audioModel->Play(audioModel->streakBroken);
    }
    game->resetStreak();
    game->setComboMult(1);
    bubbleTimerView->setBonus(0, true);
}

// ---- a group

void BubbleShots::processCombinations(const BubbleMatches& matches)
{
    // Bombs and particles come before the scoring because they need the places of the bubbles, and
    // the pops move these away.
    detonateBombs(matches);
    spawnRemoveParticles(matches);
    // With a processComboDelay of 0.2 this blocks input for 0.3 seconds; with 0.5 or more it
    // blocks nothing.
    inputDelay(0.5f - comboTuning.processComboDelay);
    start(scoreCombos(matches));
}

// The pushes run through what still hangs around the bombs.
int BubbleShots::detonateBombs(const BubbleMatches& matches)
{
    int count = 0;
    float delay = 0.1f;
    for (const BubbleMatch& match : matches) {
        if (match.shape->powerupType == Powerup::Bomb) {
            gameGrid->nudgeGrid(match.col, match.row, 3, match.shape->transform().position(), true, delay);
            count++;
        }
        // Grows with each member, not just with bombs, to keep step with the pops in
        // scoreCombos(). At 0.05 a pop, a bomb in third place pushes after 0.1 + 2 * 0.05 = 0.2
        // seconds.
        delay += scorePopDelay;
    }
    return count;
}

void BubbleShots::spawnRemoveParticles(const BubbleMatches& matches)
{
    for (const BubbleMatch& match : matches)
        if (SceneObject* particles = spawner->spawnPopParticles(match.shape->colorIndex))
            particles->transform().setPosition(match.shape->transform().position());
}

int BubbleShots::checkForBonuses(const BubbleMatches& matches)
{
    int count = 0;
    for (const BubbleMatch& match : matches) {
        if (match.shape->powerupType != Powerup::Bonus) continue;
        bubbleTimerView->spawnMultiplierEffect(2, 0, onHud(match.shape->transform().position()));
        count++;
    }
    return count;
}

// The multiplier stays the group's own to its last bubble, whatever the next shot does.
Routine BubbleShots::scoreCombos(BubbleMatches matches)
{
    const int bonuses = checkForBonuses(matches);
    // Bonus bubbles add up and don't multiply: one gives 2, two give 4, three give 6. Without any
    // it is 1, so the division below never meets a zero.
    const float mult = bonuses > 0 ? 2 * float(bonuses) : 1;
    game->setComboMult(mult);
    bubbleTimerView->setBonus(2 * bonuses, true);
    float fromBonus = 0;
    for (const BubbleMatch& match : matches) {
        inputDelay(scorePopDelay + 0.1f - comboTuning.processComboDelay);
        // The extra is what the multiplier has added: of 40 points at 4x, 40 / 4 = 10 are plain
        // and 30 go to the badge. At 1x it is 0.
        const float points = game->scorePop(match.depth, mult), extra = points - points / mult;
        fromBonus += extra;
        bubbleTimerView->setScoreWithBadge(game->score, extra, onHud(match.shape->transform().position()));
        popMember(*match.shape);
        co_await seconds(scorePopDelay);
    }
    bubbleTimerView->cashInBonus(fromBonus);
    // The counterpart of the increment in countMatch(). Until it is reached isSettled() stays
    // false, so a way out of this routine that skips it would keep the round unsettled.
    gameComboCounting--;
}

void BubbleShots::popMember(BubbleShape& shape)
{
    shape.transform().setLastSibling();
    const BubbleAudioModel& sounds = *audioModel;
    playFor(shape, {sounds.bubblePops.front(), sounds.bubblePopBomb, sounds.bubblePopRainbow, sounds.bubblePopIce,
                    sounds.bubblePopBonus});
    // Only plain bubbles fly to their swatch and pop there; the others pop where they are.
    if (shape.powerupType == Powerup::None) {
        Vibration::TriggerImpactLight();
        shape.start(flyToSwatch(shape));
        return;
    }
    if (shape.powerupType == Powerup::Bomb) Vibration::TriggerImpactHeavy();
    shape.pop();
}

// Over everything else, to the swatch of its colour.
Routine BubbleShots::flyToSwatch(Ref<BubbleShape> shape)
{
    constexpr float time = 0.5f, smallest = 0.8f;
    // Added to both ends of the flight, so the bubble keeps the same distance in front of the
    // field all the way.
    constexpr Vec3 closer{0, 0, -5};
    Image& swatch = *gameGrid->seedColors.at(std::size_t(shape->colorIndex));
    Transform& at = shape->transform();
    shape->image->sortingLayer = "fx_over";
    shape->place(at.position()); // the late push of a bomb would take it back to the field
    const float size = at.worldScale().x;
    shape->start(Anims::scale(at, size, smallest * size, time, 0, Modes::EaseIn));
    co_await Anims::move(at, at.position() + closer, swatch.transform().position() + closer, time, 0, Modes::ExpSCurve);
    // Started on the round, not on the bubble, which pops in the next line.
    start(punchScale(swatch));
    shape->pop();
}

Routine BubbleShots::punchScale(Ref<Image> swatch)
{
    audioModel->Play(audioModel->bubbleColorCollect);
    co_await seconds(0.1f);
    // Bubbles of one colour arrive shortly after each other. Ending the earlier punch keeps two of
    // them from pulling at the same scale.
    swatch->stopRoutines();
    swatch->start(Anims::scale(swatch->transform(), 2, 1, 0.3f, 0, Modes::Linear));
}

// ---- what falls

void BubbleShots::dropShape(BubbleShape& shape, int column, int row)
{
    // The cell is given up before the fall starts. The points come later, in killShape().
    gameGrid->removeShape(shape, column, row);
    shape.drop(0);
}

void BubbleShots::killShape(BubbleShape& shape)
{
    const BubbleAudioModel& sounds = *audioModel;
    playFor(shape, {sounds.bubbleDrop, sounds.bubbleDropBomb, sounds.bubbleDropRainbow, sounds.bubbleDropIce,
                    sounds.bubbleDropBonus});
    game->scoreDrop(shape.dropMultiplier);
    timerView->setScore(game->score, true, onHud(shape.transform().position()),
                        GameTimerView::ScoreDeltaStyle::FloatUp);
    // Comes last, since type, multiplier and position are still read above.
    shape.deactivate();
}

// ---- the stage

void BubbleShots::gridFilled()
{
    // Both the grid and checkRows() can report this; the exchange lets only the first report ask
    // for the end.
    if (!std::exchange(outOfMoves, true)) endSoon(Reason::NoMoves);
}

// The first stage; the others begin in advanceStageCounter().
Routine BubbleShots::loadCannon()
{
    co_await seconds(0.5f);
    beginStage(false);
    loadNextBubble();
}

Routine BubbleShots::checkRows(float delay)
{
    isOverfull = true;
    co_await seconds(delay);
    isOverfull = false;
    // The grid is asked afresh after the wait; that the push went too low doesn't decide it alone.
    if (!gameGrid->checkRows()) gridFilled();
}

// False: there is nothing left to shoot at.
bool BubbleShots::advanceStageCounter()
{
    if (spawner->bubblesRemaining() > 0) return true;
    // Must come before beginStage(), which picks its entry by game->stage.
    game->nextStage();
    if (gameGrid->validColors.empty()) {
        endSoon(Reason::Complete);
        return false;
    }
    // Read before beginStage() gives the meter its new slots.
    const bool isPassed = comboMeter->isFilled();
    audioModel->Play(isPassed ? audioModel->comboMeterPass : audioModel->comboMeterFail);
    gameGrid->spreadIce();
    if (!isPassed) pushRowsDown();
    // inputDelay() keeps the later end, so the hopper's time can't shorten what pushRowsDown() has
    // asked for.
    inputDelay(beginStage(true));
    return true;
}

// One row, and one more for each colour that is gone.
void BubbleShots::pushRowsDown()
{
    // With 6 colours at most and 4 left this is 6 - 4 + 1 = 3 rows; with all of them left it is 1.
    const int rows = gameGrid->maxValidColors - int(gameGrid->validColors.size()) + 1;
    bool isTooLow = false;
    float delay = gameGrid->shiftRowsDown(rows, isTooLow);
    DeviceMonitor::highFPS(delay);
    gameGrid->start(gameGrid->addRowsToGrid(delay, 0, rows));
    delay += float(rows + 1) * 0.1f;
    if (isTooLow) start(checkRows(delay));
    inputDelay(delay);
}

// Returns the seconds that the hopper takes to fill.
float BubbleShots::beginStage(bool animated)
{
    DeviceMonitor::highFPS();
    const int count = int(bubblesNeededPerStage.size()), stage = game->stage;
    // With easyStages at 2, stages 0 and 1 take entries 0 and 1, held to the last one if the list
    // is shorter; from stage 2 on the entry is drawn. The same entry indexes both lists, so they
    // must be equally long and not empty.
    const int entry = stage < easyStages ? std::min(stage, count - 1) : MultiplayerModel::Random::Range(0, count);
    comboMeter->setActiveSlots(bubblesNeededPerStage[entry], animated);
    return spawner->loadBubbles(this, bubblesPerStage[entry], *audioModel, true);
}

void BubbleShots::loadNextBubble()
{
    if (spawner->bubblesRemaining() == 0) return; // no colour could be drawn
    audioModel->Play(audioModel->loadCannonHopper);
    cannon->loadBubble(spawner->getNextShape());
}

bool BubbleShots::getValidGridPos(const BubbleShape& shape, Vec2& gridPos) const
{
    const auto [col, row] = gameGrid->getGridOffset(shape.transform().position(), false);
    // Written as column and row even when the spot is taken; only the return value tells whether
    // it is free.
    gridPos = {col, row};
    return gameGrid->checkSpotFree(col, row);
}
