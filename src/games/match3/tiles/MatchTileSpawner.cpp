/*
 * Hands out tiles, specials, effects, overlays and hints from one pool that is keyed by template,
 * and decides which colour comes next. A type and special are first turned into a model, and the
 * model into a pooled tile that is dressed to match; effects, specials and rockets are also moved
 * under `fxParent`. created() must run before anything is spawned, with the templates already
 * filled in, because it sets up the pool, the random channels and the shared `instance`. Most
 * spawning calls give null when the pool has nothing to offer, so callers must check.
 */
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/helpers/Extensions.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchHintView.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include <algorithm>

using engine::SceneObject;

// The pool is made first, as warming up and gathering both fill it. Ready tiles are filed under
// their model's template, so each needs its model by now. All shapes that share that template can
// then draw on them.
void MatchTileSpawner::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(poolTransform);
    templatePool.warmup(tileHintTemplate, 2);
    for (const auto& tile : prespawnPool) templatePool.gatherTemplate(tile->model->tileTemplate, tile->object());
    randomChannels.assign(channelCount, SeededRandomSequence(randomPoolSize));
}

// ---- the colours

void MatchTileSpawner::resetRandomSeeds()
{
    // Takes one number from the multiplayer generator for each channel, in order. Another number
    // of channels would shift everything drawn from it afterwards.
    for (SeededRandomSequence& channel : randomChannels) channel.setSeed(MultiplayerModel::Random::ValueInt());
    randomFlipX = false;
}

// Stores the numbers first, then works out the count again for the style in use.
void MatchTileSpawner::setTileAdjust(int newSwap, int newTap, int newTapSet)
{
    adjustSwapTileCount = newSwap;
    adjustTapTileCount = newTap;
    setTapTileCount = newTapSet;
    setShapeCount(isSwapStyle);
}

// In tap style a set count above 0 wins over the adjustment: with 4 set, the result is 4 whatever
// the adjustment says. The lower limit of 1 keeps the modulo in getRandomType() from dividing by
// zero.
void MatchTileSpawner::setShapeCount(bool newSwapStyle)
{
    isSwapStyle = newSwapStyle;
    const int wanted = isSwapStyle           ? MatchShapeModel::TypeCountSwap + adjustSwapTileCount
                       : setTapTileCount > 0 ? setTapTileCount
                                             : MatchShapeModel::TypeCountTap + adjustTapTileCount;
    shapeCount = std::max(1, wanted);
}

// Goes through the colours in turn and draws nothing at random: with a count of 5 it gives 3, 4,
// 0, 1. The modulo also brings the index back into range after the count has shrunk, so 5 with a
// count of 4 gives 1.
int MatchTileSpawner::getRandomType()
{
    const int count = std::min(shapeCount, MatchShapeModel::TypeCountSwap);
    const int type = randomTileIndex % count;
    randomTileIndex = (type + 1) % count;
    return type;
}

// Switches between the two sides; the first call after resetRandomSeeds() gives true.
bool MatchTileSpawner::getRandomFlipX()
{
    randomFlipX = !randomFlipX.get();
    return randomFlipX;
}

// Draws from the given channel until the colour differs from both that are passed in. Rejected
// draws use up numbers of the channel too, so its later colours depend on what was excluded. An
// unknown channel makes at() throw.
MatchTile* MatchTileSpawner::spawnRandom(int channel, Type blockType1, Type blockType2)
{
    // With one or two colours, both may be excluded and no draw can fit. The limit ends the
    // search, and the caller gets null.
    constexpr int maxDraws = 1000;
    MatchTileSpawner* spawner = instance->get();
    if (!spawner) return nullptr;
    const int count = std::min(spawner->shapeCount, MatchShapeModel::TypeCountSwap);
    SeededRandomSequence& colors = spawner->randomChannels.at(std::size_t(channel));
    // With a count of 4, a draw of 0.6 gives 2. The inner limit keeps a draw of exactly 1 at the
    // last colour, 3.
    const auto draw = [&] { return Type(std::min(int(colors.next() * float(count)), count - 1)); };
    for (int i = 0; i < maxDraws; i++)
        if (const Type type = draw(); type != blockType1 && type != blockType2)
            return spawner->spawnShape(type, PowerupType::None);
    return nullptr;
}

// ---- what lies on the board and flies over it

MatchTile* MatchTileSpawner::spawnShape(Type type, PowerupType powerupType)
{
    // A negative type becomes the first shape in the default branch. The atoms test the type
    // itself, so there -1 leads to the common atom and not to the first coloured one.
    const std::size_t index = std::size_t(std::max(0, int(type)));
    switch (powerupType) {
    case PowerupType::RocketX:
        return spawnShape(*shapeCommonRow);
    case PowerupType::RocketY:
        return spawnShape(*shapeCommonCol);
    case PowerupType::Bomb:
        return spawnShape(*shapeCommonBomb);
    case PowerupType::Spinner:
    case PowerupType::SpinnerBomb:
    case PowerupType::SpinnerRocket:
    case PowerupType::DoubleSpinner:
        return spawnShape(int(type) >= 0 && index < shapeColoredSpinner.size() ? *shapeColoredSpinner[index]
                                                                               : *shapeCommonSpinner);
    default:
        return spawnShape(*shapesBase.at(index));
    }
}

// Routines are stopped before the new model is set, so that nothing from the tile's earlier use
// goes on working on it.
MatchTile* MatchTileSpawner::spawnShape(const MatchShapeModel& model)
{
    SceneObject* object = templatePool.getInstance(model.tileTemplate);
    MatchTile* tile = object ? object->getBelow<MatchTile>() : nullptr;
    if (!tile) return nullptr;
    tile->stopRoutines();
    tile->setModel(model);
    return tile;
}

// Gives null for a type outside the list, where spawnShape() would take the first shape or throw.
const MatchShapeModel* MatchTileSpawner::getModel(Type type) const
{
    return Extensions::isValidIndex(shapesBase, int(type)) ? shapesBase[std::size_t(type)] : nullptr;
}

SceneObject* MatchTileSpawner::spawnEffect(const Template& effect)
{
    SceneObject* object = templatePool.getInstance(effect);
    if (!object) return nullptr;
    // A pooled object that is already in place keeps its parent; as last sibling it is then drawn
    // over the effects before it.
    if (object->transform().parent() != fxParent.get()) object->transform().setParent(fxParent.get(), false);
    object->transform().setLastSibling();
    return object;
}

// Returns the place itself, so the same switch serves for filling in a template and for spawning
// from it. Null means that the type has no template.
MatchTileSpawner::Template* MatchTileSpawner::powerupTemplate(PowerupType powerupType)
{
    switch (powerupType) {
    case PowerupType::RocketX:
        return &powerupTemplateRocketX;
    case PowerupType::RocketY:
        return &powerupTemplateRocketY;
    case PowerupType::RocketDouble:
        return &powerupTemplateRocketDouble;
    case PowerupType::RocketTriple:
        return &powerupTemplateRocketTriple;
    case PowerupType::Bomb:
        return &powerupTemplateBomb;
    case PowerupType::DoubleBomb:
        return &powerupTemplateDoubleBomb;
    case PowerupType::Spinner:
        return &powerupTemplateSpin;
    case PowerupType::SpinnerBomb:
        return &powerupTemplateSpinBomb;
    case PowerupType::SpinnerRocket:
        return &powerupTemplateSpinRocket;
    case PowerupType::DoubleSpinner:
        return &powerupTemplateSpinSpin;
    default:
        return nullptr;
    }
}

// Null either for a type without a template or when the pool gives no object.
MatchPowerup* MatchTileSpawner::spawnPowerup(PowerupType powerupType)
{
    const Template* powerup = powerupTemplate(powerupType);
    SceneObject* object = powerup ? spawnEffect(*powerup) : nullptr;
    return object ? object->get<MatchPowerup>() : nullptr;
}

MatchGridActor* MatchTileSpawner::spawnRocket(const Template& rocket)
{
    SceneObject* object = spawnEffect(rocket);
    return object ? object->getBelow<MatchGridActor>() : nullptr;
}

// Unlike effects, hints and overlays are not moved under `fxParent`, so clearEffects() does not
// reach them there.
MatchHintView* MatchTileSpawner::spawnTileHint()
{
    SceneObject* object = templatePool.getInstance(tileHintTemplate);
    return object ? object->get<MatchHintView>() : nullptr;
}
MatchGridOverlay* MatchTileSpawner::spawnGridOverlay()
{
    SceneObject* object = templatePool.getInstance(overlayTemplate);
    return object ? object->get<MatchGridOverlay>() : nullptr;
}

// Switches the effects off and keeps the objects for the pool. `fxParent` must be set.
void MatchTileSpawner::clearEffects()
{
    for (const auto& child : fxParent->object().children()) child->setActive(false);
}
