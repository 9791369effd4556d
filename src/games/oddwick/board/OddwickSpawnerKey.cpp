#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;
using Modes = Anims::Modes;
using Kind = OddwickTileModel::Type;

namespace {

constexpr Color keyGround = 0x173F42_rgb, keyText = 0x9AD0B8_rgb, keyLight = 0x2F7A63_rgb, keyGoal = 0x0E2B2E_rgb;
constexpr float entryWidth = 50;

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
    if (lastMinRank >= 0) setRange(lastMinRank, hintLowerNext, false);
}

void OddwickSpawnerKey::showEntry(const PieceFace& entry, int rank) const
{
    if (rank < victoryRank)
        entry.show(*models->find(Kind::Type1, rank));
    else
        entry.show(*models->find(Kind::Victory), rank);
}

void OddwickSpawnerKey::setRange(int lowest, bool isLowerHint, bool animated)
{
    const bool hasMoved = lastMinRank >= 0 && lastMinRank < lowest;
    const bool showsGoal = int(entries.size()) + lowest >= victoryRank;
    if (hasMoved) showEntry(leaving, lastMinRank + 1);
    lastMinRank = lowest;
    hintLowerNext = isLowerHint;

    labelLower->setActive(isLowerHint);
    labelUpper->setActive(!isLowerHint && !showsGoal);
    labelVictory->setActive(!isLowerHint && showsGoal);
    parentGoal->setActive(isLowerHint || !showsGoal);
    backgroundSoloL->setActive(isLowerHint);
    backgroundSoloR->setActive(!isLowerHint);
    for (std::size_t i = 0; i < entries.size(); i++) showEntry(entries[i], lowest + int(i) + 1);
    if (!animated || !hasMoved) return;
    transitionTime = pulseTime = 0;
    hintLower = isLowerHint;
}

void OddwickSpawnerKey::show(float delay) { start(Anims::fadeIn(Ref(group->object()), 0.3f, delay)); }

void OddwickSpawnerKey::hide()
{
    stopRoutines();
    group->alpha = 0;
}

void OddwickSpawnerKey::update()
{
    if (transitionTime >= 0)
        updateTransition(Time::delta());
    else if (gameDelegate && gameDelegate->isTimeFlowing())
        updatePulse(Time::delta());
}

// The row starts where its pieces have stood, one entry further right, and moves up; what was the lowest shrinks away,
// the new highest grows.
void OddwickSpawnerKey::updateTransition(float step)
{
    constexpr float time = 0.5f, fadeTime = 0.3f, smallSize = 0.5f;
    transitionTime += step;
    const bool isOver = transitionTime >= time;
    const float way = Anims::getPct(transitionTime, time, Modes::EaseInOut);
    const float growth = Anims::getPct(transitionTime, time, Modes::Spring);
    const Vec3 place{entryWidth * (1 - way), 0, 0};
    const auto entrySize = [&](const PieceFace& entry) { return entry.object->transform().parent(); };
    for (const PieceFace& entry : entries) entrySize(entry)->setLocalPosition(place);
    entrySize(leaving)->setLocalPosition(place);
    entrySize(leaving)->setLocalScale(blend(1.f, smallSize, growth));
    entrySize(entries.back())->setLocalScale(isOver ? 1 : blend(smallSize, 1.f, growth));
    parentBottom->alpha = 1 - Anims::getPct(transitionTime, fadeTime, Modes::Linear);
    if (isOver) transitionTime = -1;
}

// Out and back; the side changes only at the start of a way out.
void OddwickSpawnerKey::updatePulse(float step)
{
    constexpr float wayTime = 3, farthest = 4;
    pulseTime += step;
    if (pulseTime >= 2 * wayTime) {
        pulseTime -= 2 * wayTime;
        hintLower = hintLowerNext;
    }
    const float distance = farthest * Anims::getPct(pingPong(pulseTime, wayTime), wayTime, Modes::EaseIn);
    entries.front().object->transform().parent()->setLocalPosition({hintLower ? -distance : 0, 0, 0});
    entries.back().object->transform().parent()->setLocalPosition({hintLower ? 0 : distance, 0, 0});
}

// ---- the scene's part

OddwickSpawnerKey& addOddwickKey(SceneObject& hud, std::shared_ptr<const OddwickTileSet> models)
{
    constexpr float places[] = {-82, -32, 18, 68}, pieceSize = 45;
    SceneObject& object = addBox(hud, "Key", {0, -92, 355, 52, From::Top});
    object.transform().setFirstSibling();
    auto& key = object.add<OddwickSpawnerKey>();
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
        SceneObject& moving = addLayer(addBox(row, "Place", {x, 2}), "Entry");
        return addPieceFace(moving, {0, 0, pieceSize});
    };
    SceneObject& bottom = addLayer(object, "Leaving");
    key.parentBottom = bottom.add<CanvasGroup>();
    key.parentBottom->alpha = 0;
    key.leaving = addEntry(bottom, places[0] - entryWidth); // where it goes
    for (const float x : places) key.entries.push_back(addEntry(object, x));

    SceneObject& goal = addLayer(object, "Goal");
    key.parentGoal = goal;
    addPicture(goal, "icon-arrow-right", {98, 0, 16, 16}, keyText);
    addPicture(goal, "box", {142, 0, 62, 46}, keyGoal, 0.8f);
    addRays(goal, {142, 0, 54, 54}, Colors::sunRamp.base.withAlpha(0.7f));
    const PieceFace wick = addPieceFace(goal, {142, 2, pieceSize});
    wick.show(*models->find(Kind::Victory), 1);
    key.labelGoal = wick.rank;
    key.models = std::move(models);
    return key;
}
