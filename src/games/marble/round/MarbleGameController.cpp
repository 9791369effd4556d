/*
 * Runs a round of marbles: it starts the tracks and the clock, puts shot marbles into blocks,
 * removes sets and pays points. ShootBehavior hands in a landed marble through AddElementToPath,
 * which opens a spacer for it, and OnMarbleInserted looks for a set. A set found there or in
 * OnBlocksMerged vanishes in the routine RemoveSet, which later splits the block and looks whether
 * the board is cleared. Blocks can change while it waits, so it looks them up anew afterwards.
 */
#include "games/marble/round/MarbleGameController.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/ui/Input.hpp"
#include "games/marble/board/Cannon.hpp"
#include "games/marble/board/MarbleAudioModel.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MarbleFx.hpp"
#include "games/marble/board/MarbleSpawner.hpp"
#include "games/marble/board/MovePath.hpp"
#include "games/marble/board/ShootBehavior.hpp"
#include "games/marble/board/SpacerElement.hpp"
#include "games/marble/round/MarbleScoreSummaryView.hpp"
#include "games/marble/round/MarbleTimerView.hpp"
#include "presentation/kit/JoinBursts.hpp"

using namespace engine;

// ---- a round

void MarbleGameController::created()
{
    if (instance()) return setEnabled(false), destroy(object()); // one is enough
    RoundController::created();
    Input::setMultiTouch(true); // one thumb shoots while the other is still down
    latest = Ref(this);
    game = GameSession::continueOrBegin<MarbleGameSession>();
    // Null if timerView is of another kind, and the bonus methods use it unchecked, so the scene
    // must give a MarbleTimerView.
    marbleTimerView = dynamic_cast<MarbleTimerView*>(timerView.get());
    timerReset();
}

void MarbleGameController::started()
{
    timerView->warmup();
    timerView->setDelegate(this);
    if (!wasHelpSeen()) return viewHelp(true);
    newRound();
}

// The order of the draws is part of the rules: seeds, hopper, tracks.
void MarbleGameController::newRound()
{
    MarbleSpawner::instance()->ResetRandomSeeds();
    // Marbles in flight belong to no block, so the reset of the tracks would not bring them back
    // to the pool.
    for (ShootBehavior* shot : object().allBelow<ShootBehavior>())
        if (shot->isFlying()) {
            shot->stop();
            shot->marble->Recycle();
        }
    cannon->Reset();
    setPace(0); // every round of a scene begins at rest
    for (const auto& path : movePaths) path->Reset();
    MarbleFx::instance()->clear();
    Extensions::Deactivate(confetti);
    isPayingPath = false;
    setsVanishing = 0;
    timerReset();
    timerView->setScore(0, false);
    start(BeginGame(1));
}

// The rush: the first marbles run in until they have come `rushEnd` of the way. How long that takes follows from their
// speed.
Routine MarbleGameController::BeginGame(float delay)
{
    constexpr float rushSpeed = 1500, playSpeed = 100, rushEnd = 0.35f;
    isRushing = true;
    beginRound(); // already in the quiet moment before the rush the player may pause
    co_await seconds(delay);
    // The first block must hold an element from here on, as its foremost one is read in each
    // frame. On a track of 5000 units, 0.35 is 1750 units, a little over a second at full speed.
    setPace(rushSpeed);
    while (movePaths.front()->marbleBlocks.front()->GetLastElement()->pathPosition < rushEnd) co_await frame();
    setPace(playSpeed);
    // timerStart holds the clock back while this is set, so it has to fall before resumePlay.
    isRushing = false;
    cannon->LoadMarbles();
    resumePlay();
}

void MarbleGameController::setPace(float speed)
{
    for (const auto& path : movePaths) path->targetSpeed = speed;
}
void MarbleGameController::runTracks(bool on)
{
    for (const auto& path : movePaths) path->isRunning = on;
}

void MarbleGameController::timerStart()
{
    runTracks(true);
    if (!isRushing) RoundController::timerStart();
}
void MarbleGameController::timerPause()
{
    // Shots stop with the tracks, as ShootBehavior asks the first track whether it runs.
    runTracks(false);
    RoundController::timerPause();
}

void MarbleGameController::conditionalTimerPause()
{
    runTracks(false);
    RoundController::conditionalTimerPause();
}

void MarbleGameController::pointerClicked(const PointerEvent& event)
{
    constexpr float reloadTime = 0.2f;
    if (isEnding) return;
    cannon->TryShootMarble({Camera::toRectangle(rect(), event.position, event.pressCamera.get()), 0}, reloadTime);
}

// ---- landing

bool MarbleGameController::AddElementToPath(MarbleBlock& block, float pathPosition, MarbleElement& marble)
{
    constexpr float glideTime = 0.15f;
    // Past the end there is no track to open; on false the shot counts as missed.
    if (pathPosition > 1) return false;
    audioModel->Play(audioModel->cpuCheckPlaced);
    SpacerElement& spacer = MarbleSpawner::instance()->SpawnSpacer(*block.movePath);
    spacer.pathPosition = std::max(pathPosition, 0.f);
    // Expand measures the marble's way from the spacer's transform and direction, so both must be
    // up to date by then.
    spacer.UpdateTransform();
    block.InsertElement(spacer);
    spacer.Expand(2 * marble.radius, glideTime, marble);
    spacer.setNamedColor(marble.namedColor());
    marble.transform().setLastSibling();
    return true;
}

void MarbleGameController::OnMarbleInserted(MarbleBlock& block, MarbleElement& marble)
{
    // A combo counts merges that make sets after one shot, so each landed marble starts it again,
    // before its own set can lead to new ones.
    game->resetComboStreak();
    if (!TryToRemoveSet(block, marble)) return void(start(CheckForChainStreak()));
    constexpr float chainHeight = 175;
    if (game->TryScoreChainStreak()) marbleTimerView->SetScoreWithStreakBonus(game->score, aboveCannon(chainHeight));
    audioModel->Play(audioModel->captureStreak, game->comboStreak);
    // Only a shot that also completes a set is paid for its gaps.
    payGapShot(marble);
}

void MarbleGameController::payGapShot(const MarbleElement& marble)
{
    constexpr float fromGap = 150, fromCannon = 140; // whose marbles stay in sight
    const ShootBehavior& shot = *marble.shootBehavior;
    if (!game->TryScoreGapBonus(shot.numGapsInShot, shot.shortestGapLength)) return;
    MarbleFx::instance()->spawnGapShotFx(transform().toWorld(shot.firstGapPos));
    audioModel->Play(audioModel->goalOpen);
    Vec3 place = shot.firstGapPos + normalized(cannon->transform().localPosition() - shot.firstGapPos) * fromGap;
    // A height of 60 becomes 140 and one of -60 becomes -140, so the text keeps to its side of the
    // middle.
    if (std::abs(place.y) < fromCannon) place.y = std::copysign(fromCannon, place.y);
    marbleTimerView->SetScoreWithGapShot(game->score, transform().toWorld(place));
}

Routine MarbleGameController::CheckForChainStreak()
{
    co_await frame();
    co_await frame();
    breakChain();
}
void MarbleGameController::OnMarbleMissed() { breakChain(); }

void MarbleGameController::breakChain()
{
    constexpr float below = -175;
    if (game->chainStreak > 0) {
        marbleTimerView->SpawnStreakBokenEffect(aboveCannon(below));
        audioModel->Play(audioModel->streakBroken);
    }
    game->resetChainStreak();
}

// ---- blocks that meet

void MarbleGameController::OnMagnetizeBlocks(MarbleBlock&, MarbleBlock& front)
{
    // The call comes in each frame while the equal ends face each other; without this, the speed
    // would be set back to 0 every time.
    if (front.isMagnetized) return;
    front.speed = 0;
    front.isMagnetized = true;
    // Negative speeds run towards the track's start: a combo streak of 2 gives -900.
    front.magnetSpeed = -700 - 100 * float(game->comboStreak);
    dynamic_cast<MarbleElement&>(*front.GetFirstElement()).Lean();
}

void MarbleGameController::OnBlocksMerged(MarbleBlock& result, const MarbleBlock& merged)
{
    constexpr float knockBack = -600, shortHold = 0.1f, longHold = 0.3f;
    // The merged elements are the last ones of the result. With 7 in all and 3 merged, joint is 4,
    // and the elements that met have the indices 3 and 4. Below 1, nothing lay behind the joint.
    const int joint = int(result.blockElements.size()) - int(merged.blockElements.size());
    if (joint < 1 || merged.isEmpty()) return;
    const PathElement &a = *result.blockElements[std::size_t(joint - 1)],
                      &b = *result.blockElements[std::size_t(joint)];
    if (!a.isMarble() || !b.isMarble() || a.namedColor().name != b.namedColor().name) return;
    if (merged.isMagnetized) {
        result.speed = knockBack;
        // A streak of 0 gives 0.1 seconds, 1 gives 0.2, and from 2 on it stays at 0.3.
        result.backSpeedSeconds = std::clamp(0.1f * float(game->comboStreak) + 0.1f, shortHold, longHold);
        MarbleFx::instance()->spawnMeeting((worldOf(a) + worldOf(b)) / 2.f);
    }
    if (a.isCollider && b.isCollider && TryToRemoveSet(result, a)) {
        game->ScoreCombo();
        audioModel->Play(audioModel->captureStreak, game->comboStreak);
        marbleTimerView->SetScoreWithComboBonus(game->score, game->comboStreak - 1, false);
        return;
    }
    result.backSpeedSeconds = shortHold;
    audioModel->Play(audioModel->cpuCheckPlaced);
}

// ---- sets

bool MarbleGameController::TryToRemoveSet(MarbleBlock& block, const PathElement& marble)
{
    const MarbleBlock::Run run = block.GetSetLength(marble);
    if (run.length < MINIMUM_SET_SIZE || run.isWaitingForSpacer) return false;
    const auto from = block.blockElements.begin() + run.start;
    // A copy, since the routine works on it after the block's own list may have changed.
    const Set set(from, from + run.length);
    MovePath& path = *block.movePath;
    // Those of its colour that would come in right behind it go, too, without points.
    const bool isOnTrack =
        std::ranges::any_of(path.marbleBlocks, [&](const auto& each) { return each.get() == &block; });
    // OnBlocksMerged may come for a block that has itself been merged away in the same frame; its
    // first marble then says nothing about where the supply comes in.
    if (run.start == 0 && isOnTrack) Log::debug("Addtl: {}", path.TryClearSetFromMarbleQueue(marble.namedColor().name));
    start(RemoveSet(set));
    return true;
}

void MarbleGameController::ClearFirstSet()
{
    const auto& blocks = movePaths.front()->marbleBlocks;
    const auto first = std::ranges::find_if(blocks, [](const auto& each) { return !each->isEmpty(); });
    if (first == blocks.end()) return;
    // A marble of the rearmost colour is put in at the start; the set goes only if that makes it
    // long enough.
    MarbleElement& marble = MarbleSpawner::instance()->SpawnMarble(nullptr);
    marble.setNamedColor((*first)->GetFirstElement()->namedColor());
    AddElementToPath(**first, 0, marble);
}

void MarbleGameController::scoreSet(const Set& set)
{
    constexpr float burstSize = 94; // about two marbles
    for (const auto& element : set) {
        if (auto* marble = dynamic_cast<MarbleElement*>(element.get())) marble->PlayRemove();
        MarbleFx::instance()->spawnGlow(worldOf(*element), element->namedColor().color);
        game->ScoreSetElement();
        // From here on shots pass it, TryGetGapSize takes it for part of a gap, and a merge that
        // meets at it removes no set.
        element->isCollider = false;
    }
    const PathElement& middle = *set[set.size() / 2];
    timerView->setScore(game->score, true, worldOf(middle), GameTimerView::ScoreDeltaStyle::Static);
    bursts->show(worldOf(middle), middle.namedColor().color, burstSize * transform().worldScale().x);
}

Routine MarbleGameController::RemoveSet(Set set)
{
    constexpr float vanishTime = 0.3f, stopTime = 0.5f;
    const Ref<MovePath> path = set.front()->movePath;
    if (!path) co_return Log::error("SetElement 0 has no movePath");
    setsVanishing++;
    scoreSet(set);
    // After this, the first of the set is the rearmost and the last the foremost, which the stop
    // below and frontDistance rely on.
    std::ranges::stable_sort(set, {}, [](const auto& each) { return each->distanceAlongPath(); });

    // The last colours of the board must not wait for marbles of colours that are gone.
    std::vector<MarbleColor> valid;
    for (const SetInfo& set : GetColorSetInfo()) valid.push_back(set.color);
    if (!movePaths.front()->HasMarblesInQueue() && valid.size() < MarbleSpawner::instance()->namedColors.size())
        cannon->OverrideColor(valid);
    if (MarbleBlock* block = path->GetMarbleBlockFor(*set.front()))
        if (!block->isFixedSpeed && block->indexOf(*set.front()) == 0 && block->speed > 0) {
            // A free block whose rear end vanishes is stopped for 0.5 seconds, longer than the 0.3
            // that the vanishing takes.
            block->speed = 0;
            block->backSpeedSeconds = stopTime;
        }
    co_await seconds(vanishTime);
    setsVanishing--;

    // Read before splitAfter recycles the marbles. The block is looked up again after it, because
    // it may have merged or split during the wait.
    const float frontDistance = set.back()->distanceAlongPath();
    if (MarbleBlock* block = path->GetMarbleBlockFor(*set.front())) splitAfter(*block, set);
    checkForClearedBoard(*path, frontDistance);
}

// What lies ahead of the set stands still from now on, until it is pulled back, pushed or let go. Blocks may have
// merged or split while the set vanished, so each marble is taken out of the one that holds it.
void MarbleGameController::splitAfter(MarbleBlock& block, const Set& set)
{
    MovePath& path = *block.movePath;
    auto& elements = block.blockElements;
    std::size_t after = 0;
    // One past the set's foremost place in this block; indexOf must give -1 for marbles held
    // elsewhere, which leaves the result as it is. In a block of 8 with the set at 2 to 4, after
    // is 5, and 5 to 7 move to the new block.
    for (const auto& element : set) after = std::max(after, std::size_t(block.indexOf(*element) + 1));
    MarbleBlock* ahead = nullptr;
    if (after < elements.size()) {
        ahead = &path.addBlockAfter(block, *elements[after]);
        // Replaces the list whole, the element given to addBlockAfter included, so that this one
        // is not in it twice.
        ahead->blockElements.assign(elements.begin() + std::ptrdiff_t(after), elements.end());
        elements.resize(after);
        ahead->isFixedSpeed = true;
        ahead->speed = 0;
        ahead->PackElements();
    }
    for (const auto& element : set)
        if (MarbleBlock* holder = path.GetMarbleBlockFor(*element)) {
            holder->Remove(*element);
            element->Recycle();
            holder->SettleBlockElements();
        }
    if (!block.isEmpty()) return;
    // With no supply left, nothing will push the part ahead, so the emptied block passes its
    // motion on.
    if (!path.HasMarblesInQueue() && ahead) block.ImpartMotion(*ahead);
    // The first block stays even when empty: insertBlock points at it, and a cleared board is told
    // by it. It starts at exactly one marble size, so feed lets marbles in as soon as it has moved
    // on.
    if (path.marbleBlocks.front().get() == &block)
        block.startDistance = block.endDistance = float(MarbleSpawner::instance()->marbleSize);
    else
        path.removeBlock(block);
}

void MarbleGameController::checkForClearedBoard(MovePath& path, float frontDistance)
{
    const bool isCleared = std::ranges::all_of(movePaths, [](const auto& each) {
        return each->marbleBlocks.size() == 1 && each->marbleBlocks.front()->isEmpty() && !each->HasMarblesInQueue();
    });
    if (!isCleared || isPayingPath) return;
    // With a track of 5000, a foremost marble at 3000 and a marble size of 50, 1950 units are
    // left. Only whole segments pay, and a negative rest pays none.
    const float way = path.length() - frontDistance - float(MarbleSpawner::instance()->marbleSize);
    const int segments = std::max(0, int(way / pathBonusSegmentSize));
    Log::debug("PathRemaining:{} numSegments:{}", way, segments);
    start(ShowPathBonus(path, segments));
}

// The rest of the way pays out.
Routine MarbleGameController::ShowPathBonus(Ref<MovePath> path, int count)
{
    constexpr float before = 1, between = 0.08f, after = 1.5f;
    isPayingPath = true;
    endSoon(Reason::Complete, 0);
    runTracks(true); // a marble in the air flies on
    co_await seconds(before);
    const float segment = path->GetDistanceAsPercent(pathBonusSegmentSize);
    for (int i = 0; i < count; i++) {
        co_await seconds(between);
        if (i == 0) Extensions::Activate(confetti);
        // Starts count segments before the end and walks towards it: with a count of 5, the first
        // place lies 5 segments before the end and the last lies one.
        const Vec3 place = path->spline->GetPoint(1 - segment * float(count - i), true);
        MarbleFx::instance()->spawnPathBonus(place);
        audioModel->Play(audioModel->pathStars, i);
        game->ScorePathBonus();
        timerView->setScore(game->score, true, place, GameTimerView::ScoreDeltaStyle::StaticSpring);
    }
    co_await seconds(after);
    isPayingPath = false;
}

const ColorSets& MarbleGameController::GetColorSetInfo()
{
    // The returned list is one member filled anew at each call, so a reference kept from before
    // changes with it.
    colorSetInfo.clear();
    for (const auto& path : movePaths)
        for (const auto& block : path->marbleBlocks) block->GetColorSetInfo(colorSetInfo);
    return colorSetInfo;
}

// ---- the end

void MarbleGameController::OnElementReachedEndOfPath(PathElement& element)
{
    constexpr float delay = 1;
    // Once the round is ending, marbles that arrive later neither sink nor end it again.
    if (isEnding) return;
    if (auto* marble = dynamic_cast<MarbleElement*>(&element)) marble->Sink();
    endSoon(Reason::NoMoves, delay);
}

bool MarbleGameController::isMoveUnderWay() const
{
    return std::ranges::any_of(object().allBelow<ShootBehavior>(),
                               [](const ShootBehavior* shot) { return shot->isFlying(); });
}

void MarbleGameController::playEnds(Reason reason)
{
    if (reason != Reason::Complete) RoundController::playEnds(reason); // there the path has the stage
    audioModel->Play(reason == Reason::Complete  ? audioModel->gameDoneComplete
                     : reason == Reason::NoMoves ? audioModel->fellIntoHole
                                                 : audioModel->timesUp);
}

void MarbleGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    dynamic_cast<MarbleScoreSummaryView&>(*scoreSummaryView)
        .showAnimated(this, reason, *game, score, best.allTime, best.today);
}

void MarbleGameController::controlTapped() { audioModel->Play(audioModel->buttonTapped); }

Vec3 MarbleGameController::worldOf(const PathElement& element) const { return element.transform().position(); }
Vec3 MarbleGameController::aboveCannon(float way) const
{
    // The offset is added before toWorld, so it counts in play-area units and scales with the
    // board.
    return transform().toWorld(cannon->transform().localPosition() + Vec3(0, way, 0));
}

void MarbleGameController::describe(Description& values) const
{
    RoundController::describe(values);
    values("rushing", isRushing);
    values("payingPath", isPayingPath);
}
