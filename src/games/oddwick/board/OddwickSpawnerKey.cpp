/*
 * Shows a row of consecutive ranks beside the goal and moves it along when the lowest rank rises.
 * setRange redraws the entries and labels and, if asked to animate a rise, starts a transition.
 * update then runs that transition frame by frame; at other times, while the delegate says that
 * time is flowing, it pulses one end of the row. addOddwickKey builds the scene objects and hands
 * them to the component, which needs them in place before a range is set.
 */
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/Time.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {

constexpr Color keyGround = 0x173F42_rgb, keyText = 0x9AD0B8_rgb, keyLight = 0x2F7A63_rgb, keyGoal = 0x0E2B2E_rgb;

SceneObject& addCaption(SceneObject& key, const char* upper, const char* lower)
{
    SceneObject& caption = addLayer(key, upper);
    for (const auto& [text, y] : {std::pair(upper, 7), std::pair(lower, -7)})
        addText(caption, text, {-166, float(y), 70},
                {.size = Type::caption, .color = keyText, .align = Label::Align::Left})
            .letterSpacing = 0.08f;
    return caption;
}

} // namespace

void OddwickSpawnerKey::setMaxRank(int rank)
{
    victoryRank = rank;
    labelGoal->text = Formatter::commaSep(rank);
    // The header picture is looked up in models by rank, so a rank past its end falls back to the
    // box with the number.
    const bool hasHeader = useHeaderGoal && rank < int(models.size());
    if (hasHeader) headerGoal.show(*models[std::size_t(rank)], rank);
    parentGoal->setActive(!hasHeader);
    // lastMinRank is -1 until a range has been set. After that the entries are drawn again,
    // because the victory rank decides which of them show the goal.
    if (lastMinRank >= 0) setRange(lastMinRank, hintLowerNext, false);
}

void OddwickSpawnerKey::showEntry(const PieceFace& entry, int index) const
{
    // The index counts from 0, so it stands for rank index + 1: with a victory rank of 10, index 8
    // may still be a home, and index 9 shows the goal with the number 10. An index past the end of
    // models also gets the goal's picture.
    const bool isHome = index < victoryRank - 1 && index < int(models.size());
    entry.image->transform().setLocalScale(isHome ? Vec3(1) : victoryScale);
    if (isHome)
        entry.show(*models[std::size_t(index)]);
    else
        entry.show(*victoryModel, index + 1);
}

void OddwickSpawnerKey::setRange(int lowest, bool isLowerHint, bool animated)
{
    // True only for a rise after an earlier range; the first range and a step down are redrawn
    // without motion.
    const bool hasMoved = lastMinRank >= 0 && lastMinRank < lowest;
    const int next = int(entries.size()) + lowest + 1; // the first rank above the row
    // Four entries from lowest 0 show ranks 1 to 4, so next is 5. A goal of 4 is in the row, while
    // a goal of 5 is near but still outside it.
    const bool showsGoal = next > victoryRank, isGoalNear = next >= victoryRank;
    // Has to come before lastMinRank is overwritten, as the leaving entry shows the former lowest.
    if (hasMoved) showEntry(leaving, lastMinRank);
    lastMinRank = lowest;
    hintLowerNext = isLowerHint;

    // The three conditions exclude one another, so exactly one label is on.
    labelLower->setActive(isLowerHint);
    labelUpper->setActive(!isLowerHint && !isGoalNear);
    labelVictory->setActive(!isLowerHint && isGoalNear);
    if (!useHeaderGoal) parentGoal->setActive(isLowerHint || !showsGoal);
    backgroundSoloL->setActive(isLowerHint);
    backgroundSoloR->setActive(!isLowerHint);
    if (backgroundPanelL) backgroundPanelL->setActive(!isLowerHint);
    if (backgroundPanelR) backgroundPanelR->setActive(isLowerHint);
    for (std::size_t i = 0; i < entries.size(); i++) showEntry(entries[i], lowest + int(i));
    if (animated && hasMoved) beginTransition();
}

void OddwickSpawnerKey::beginTransition()
{
    transitionActive = true;
    transitionTime = pulseTime = 0;
    // The side changes at once here, whereas the pulse alone would wait for the start of its next
    // cycle.
    hintLower = hintLowerNext;
}

void OddwickSpawnerKey::show(bool animated, float delay)
{
    if (animated)
        start(Anims::fadeIn(Ref(group->object()), 0.3f, delay));
    else
        group->alpha = 1;
}

void OddwickSpawnerKey::hide()
{
    // Comes first, or a fade-in still under way would raise the alpha again.
    stopRoutines();
    group->alpha = 0;
}

void OddwickSpawnerKey::update()
{
    // The two never run in the same frame, since both set the positions of the first and last
    // entries.
    if (transitionActive)
        updateTransition(Time::delta());
    else if (gameDelegate && gameDelegate->isTimeFlowing())
        updatePulse(Time::delta());
}

// The row starts where its pieces have stood, one entry further right, and moves up; what was the lowest shrinks away,
// the new highest grows.
void OddwickSpawnerKey::updateTransition(float step)
{
    transitionTime += step;
    transitionActive = transitionTime < transitionTimeMax;
    const auto pct = [this](float time, Modes mode, const Curve& curve = {}) {
        // In the last frame each part counts as complete, so the row ends exactly at its place
        // whatever the curves and shorter times say.
        return transitionActive ? Anims::getPct(transitionTime, time, mode, curve) : 1;
    };
    const auto boxOf = [](const PieceFace& entry) { return entry.object->transform().parent(); };
    // Starts a full baseWidth to the right and ends at 0: with 50, a quarter of the way leaves
    // 37.5.
    const Vec3 place{baseWidth * (1 - pct(transitionTimeMax, transitionMoveMode, transitionMoveCurve)), 0, 0};
    for (const PieceFace& entry : entries) boxOf(entry)->setLocalPosition(place);
    boxOf(leaving)->setLocalPosition(place);
    boxOf(leaving)->setLocalScale(blend(1.f, transitionScaleOut, pct(transitionScaleOutTime, transitionScaleOutMode)));
    boxOf(entries.back())
        ->setLocalScale(blend(transitionScaleIn, 1.f, pct(transitionScaleInTime, transitionScaleInMode)));
    const float shown = pct(transitionFadeTime, transitionFadeMode, transitionFadeCurve);
    if (parentTop) parentTop->alpha = shown;
    parentBottom->alpha = 1 - shown;
}

// Out and back; the side changes only at the start of a way out.
void OddwickSpawnerKey::updatePulse(float step)
{
    pulseTime += step;
    if (pulseTime >= 2 * hintCycleTime) {
        // Subtracted rather than set to 0, so the time beyond the full cycle is not lost.
        pulseTime -= 2 * hintCycleTime;
        hintLower = hintLowerNext;
    }
    // pingPong turns the rising time into a way out and back: with a cycle time of 3, a pulseTime
    // of 4 gives 2, on the way back.
    const float way = Anims::getPct(pingPong(pulseTime, hintCycleTime), hintCycleTime, hintAnimMode);
    const float distance = blend(hintDistRange.x, hintDistRange.y, way);
    entries.front().object->transform().parent()->setLocalPosition({hintLower ? -distance : 0, 0, 0});
    entries.back().object->transform().parent()->setLocalPosition({hintLower ? 0 : distance, 0, 0});
}

// ---- the scene's part

OddwickSpawnerKey& addOddwickKey(SceneObject& hud, const OddwickTileSet& models)
{
    // gameDelegate is left for the caller to set, and the pulse stands still without it. parentTop
    // and the two panels stay empty, which the component allows for.
    constexpr float places[] = {-82, -32, 18, 68}, pieceSize = 45;
    SceneObject& object = addBox(hud, "Key", {0, -92, 355, 52, From::Top});
    object.transform().setFirstSibling();
    auto& key = object.add<OddwickSpawnerKey>();
    key.baseWidth = places[1] - places[0];
    key.useHeaderGoal = false;
    key.hintDistRange = {0, 4};
    key.group = object.add<CanvasGroup>();
    addPicture(object, "box", {0, 0, 355, 52}, keyGround);
    key.labelLower = addCaption(object, "SOON", "GONE");
    key.labelUpper = addCaption(object, "BUILD", "HIGHER");
    key.labelVictory = addCaption(object, "GOAL", "IN SIGHT");
    const auto addLight = [&](float x) {
        return Ref(addPicture(object, "box", {x, 0, 50, 46}, keyLight, 0.8f).object());
    };
    key.backgroundSoloL = addLight(places[0]);
    key.backgroundSoloR = addLight(places[3]);

    const auto addEntry = [&](SceneObject& row, float x) {
        // Place keeps the x, and the motions shift Entry inside it, so a local position of 0 is
        // always the place at rest.
        SceneObject& moving = addLayer(addBox(row, "Place", {x, 2}), "Entry");
        return addPieceFace(moving, {0, 0, pieceSize});
    };
    SceneObject& bottom = addLayer(object, "Leaving");
    key.parentBottom = bottom.add<CanvasGroup>();
    key.parentBottom->alpha = 0;
    // One width left of the first place, -82 - 50 = -132. The transition starts it one width to
    // the right, just where the lowest entry stood.
    key.leaving = addEntry(bottom, places[0] - key.baseWidth); // where it goes
    for (const float x : places) key.entries.push_back(addEntry(object, x));

    SceneObject& goal = addLayer(object, "Goal");
    key.parentGoal = goal;
    addPicture(goal, "icon-arrow-right", {98, 0, 16, 16}, keyText);
    addPicture(goal, "box", {142, 0, 62, 46}, keyGoal, 0.8f);
    addRays(goal, {142, 0, 54, 54}, Colors::sunRamp.base.withAlpha(0.7f));
    key.victoryModel = models.find(OddwickTileModel::Type::Victory);
    key.models = models.allOf(OddwickTileModel::Type::Type1);
    const PieceFace wick = addPieceFace(goal, {142, 2, pieceSize});
    wick.show(*key.victoryModel, 1);
    // setMaxRank writes the goal's number into this label, replacing the 1 shown above.
    key.labelGoal = wick.rank;
    return key;
}
