/*
 * Turns random draws into finished bubbles and keeps the row that waits for the cannon. A spawn
 * draws a colour and then a power-up, takes an instance from the template pool and passes it
 * through finish(), which sizes, colours and links it. Field and hopper draw from separate
 * sequences, so how many bubbles one uses never shifts the other. Both must be seeded before a
 * round's first draw, and the cell size set before the first bubble is made. loadBubbles() lays
 * out the row, getNextShape() takes from its front, and clearShapes() hands the bubbles back.
 */
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/helpers/ColorController.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Particles.hpp"
#include "games/bubble/board/BubbleAudioModel.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

void BubbleSpawnerView::created()
{
    // instance() returns the component that was created last. The sequences were first built with
    // the default pool size, so they are built anew here with the current one.
    latest = Ref(this);
    randomValuesGrid = randomValuesHopper = SeededRandomSequence(randomPoolSize);
    templatePool = TemplatePool(transform());
}

void BubbleSpawnerView::warmup()
{
    // The pool size counts for each template, not for all of them together.
    for (const Template& each : gameShapeTemplate) templatePool.warmup(each, poolSizeGameShape);
    for (const auto* list : {&powerupShapeTemplate, &bubblePopParticles})
        for (const Template& each : *list) templatePool.warmup(each, poolSizePowerup);
}

void BubbleSpawnerView::resetRandomSeeds()
{
    // The field's seed is taken from the match stream first. Swapping these lines, or drawing
    // between them on one side only, would give the two players different bubbles.
    randomValuesGrid.setSeed(MultiplayerModel::Random::ValueInt());
    randomValuesHopper.setSeed(MultiplayerModel::Random::ValueInt());
}

void BubbleSpawnerView::setCellSize(Vec2 size, Vec2 spacing)
{
    // Bubbles already made keep their scale; the new size reaches those that finish() prepares
    // from now on.
    cellSize = size;
    cellSpacing = spacing;
}

// ---- chance

SeededRandomSequence& BubbleSpawnerView::sequenceFor(RandomChannel channel)
{
    return channel == RandomChannel::Hopper ? randomValuesHopper : randomValuesGrid;
}

int BubbleSpawnerView::getRandomIndex(RandomChannel channel)
{
    // Gives a position in the list of live colours, not a colour. With three of them a draw of 0.5
    // gives int(1.5) = 1. An empty list gives 0, so callers must check the range.
    return int(float(grid->validColors.size()) * sequenceFor(channel).next());
}

// Draws also in rounds without power-ups, so that they get the same colours.
BubbleSpawnerView::PowerupType BubbleSpawnerView::getPowerupIndex(bool gridType)
{
    const float percent = 100 * sequenceFor(gridType ? RandomChannel::Grid : RandomChannel::Hopper).next();
    const float active = gridType ? powerupGridPercentActive : powerupCannonPercentActive;
    const float bonus = gridType ? powerupGridPercentBonus : powerupCannonPercentBonus;
    if (activePowerup == PowerupType::None) return PowerupType::None;
    // The two chances share one draw, laid end to end. With the field's defaults of 5 and 3, a
    // draw of 0.04 gives the round's power-up, 0.07 a bonus and 0.5 nothing.
    if (percent <= active) return activePowerup;
    return percent <= active + bonus ? PowerupType::Bonus : PowerupType::None;
}

void BubbleSpawnerView::dontSpawn(int spawns)
{
    // Two draws for each bubble, one for the colour and one for the power-up, as spawnRandom()
    // makes them. A further draw there must be matched here.
    for (int i = 0; i < 2 * spawns; i++) randomValuesGrid.next();
}

// ---- bubbles

BubbleShape* BubbleSpawnerView::spawnRandom(IBubbleGameDelegate* delegate, RandomChannel channel)
{
    const int index = getRandomIndex(channel);
    // A miss returns before the power-up is drawn, so it uses up one draw instead of two.
    if (index >= int(grid->validColors.size())) return nullptr;
    const int color = grid->validColors[std::size_t(index)];
    const PowerupType type = getPowerupIndex(channel == RandomChannel::Grid);
    return type == PowerupType::None ? spawnRegular(delegate, color) : spawnPowerup(delegate, color, type);
}

BubbleShape* BubbleSpawnerView::spawnRegular(IBubbleGameDelegate* delegate, int colorIndex)
{
    SceneObject* object = templatePool.getInstance(gameShapeTemplate.at(std::size_t(colorIndex)));
    return object ? &finish(*object, delegate, colorIndex, PowerupType::None, nullptr) : nullptr;
}

BubbleShape* BubbleSpawnerView::spawnPowerup(IBubbleGameDelegate* delegate, int colorIndex, PowerupType type)
{
    const bool isWhole = type == PowerupType::Rainbow;
    // The power-up templates start at the bomb, as None has none: the rainbow, type 2, is at index
    // 1. Passing None would make at() throw.
    SceneObject* object = templatePool.getInstance(isWhole ? powerupShapeTemplate.at(std::size_t(type) - 1)
                                                           : gameShapeTemplate.at(std::size_t(colorIndex)));
    if (!object) return nullptr;
    return &finish(*object, delegate, colorIndex, type, isWhole ? nullptr : makeOverlay(colorIndex, type));
}

SceneObject* BubbleSpawnerView::makeOverlay(int colorIndex, PowerupType type)
{
    SceneObject* overlay = templatePool.getInstance(powerupShapeTemplate.at(std::size_t(type) - 1));
    const auto& sprites = type == PowerupType::Bonus ? bonusSprites : bombSprites;
    // Ice has no sprites by colour and keeps its template's look.
    if (overlay && type != PowerupType::Ice && !sprites.empty())
        overlay->getBelow<SpriteRenderer>(true)->sprite = sprites.at(std::size_t(colorIndex));
    return overlay;
}

BubbleShape& BubbleSpawnerView::finish(SceneObject& object, IBubbleGameDelegate* delegate, int colorIndex,
                                       PowerupType type, SceneObject* overlay)
{
    BubbleShape& shape = BubbleShape::prepareBubble(object, cellSize);
    if (overlay) {
        // Place and scale are set after the new parent, so that they count relative to the bubble
        // and the overlay lies centred on it.
        overlay->transform().setParent(&shape.transform(), false);
        overlay->transform().setLocalPosition({0, 0, 0});
        overlay->transform().setLocalScale(1);
    }
    if (type != PowerupType::None) shape.setPowerup(type, overlay);
    shape.setColor(colorIndex, ColorController::keyColor(colorIndex));
    shape.gameDelegate = delegate;
    return shape;
}

SceneObject* BubbleSpawnerView::spawnPopParticles(int colorIndex)
{
    return templatePool.getInstance(bubblePopParticles.at(std::size_t(colorIndex)));
}

const Sprite* BubbleSpawnerView::regularSprite(int colorIndex) const
{
    // Read from the template itself, so no instance leaves the pool.
    return gameShapeTemplate.at(std::size_t(colorIndex))->need<BubbleShape>().image->sprite;
}
const Sprite* BubbleSpawnerView::rainbowSprite() const
{
    return powerupShapeTemplate.at(std::size_t(PowerupType::Rainbow) - 1)->need<BubbleShape>().image->sprite;
}

// ---- the hopper

float BubbleSpawnerView::hopperPitch(int count) const
{
    const float pitch = cellSize.x + cellSpacing.x;
    // A row of n bubbles has n - 1 gaps; the check on count also keeps a single bubble from
    // dividing by zero. With a pitch of 50 and a length of 400, 11 bubbles close up to 40.
    return hopperLength > 0 && count > 1 ? std::min(pitch, hopperLength / float(count - 1)) : pitch;
}

float BubbleSpawnerView::loadBubbles(IBubbleGameDelegate* delegate, int num, BubbleAudioModel& sounds, bool animated)
{
    constexpr int mostMisses = 100;
    constexpr float stagger = 0.02f;
    const float pitch = hopperPitch(num - 1); // the first one leaves at once
    sounds.Play(num > sounds.loadCannonBigNumber ? sounds.loadCannonSmall : sounds.loadCannonBig);
    nextShapes.clear();
    float delay = 0;
    int misses = 0;
    while (int(nextShapes.size()) < num) {
        BubbleShape* shape = grid->validColors.empty() ? nullptr : spawnRandom(delegate, RandomChannel::Hopper);
        if (!shape) {
            // Misses add up over the whole filling, and the hundredth ends it with a shorter row.
            // Without live colours it ends at once, since no draw could help.
            if (!grid->validColors.empty() && ++misses < mostMisses) continue;
            Log::warning("The hopper gets {} bubbles instead of {}", nextShapes.size(), num);
            break;
        }
        Transform& at = shape->transform();
        at.setParent(spawnPanel.get(), false); // as large as the panel draws them
        at.setFirstSibling();                  // each lies over the one behind it
        // The first bubble stands one pitch right of the panel's origin, the second on it and the
        // others to the left. Once the first is gone, the rest already stand where getNextShape()
        // wants them.
        at.setLocalPosition({pitch * (1 - float(nextShapes.size())), 0, 0});
        shape->disableCollision();
        if (animated && !nextShapes.empty()) {
            for (Particles* particles : shape->object().allBelow<Particles>()) particles->stop();
            // Started on the bubble itself, so that its killAnims() can stop it. The place must be
            // set by now, as loadMove() reads it at once.
            shape->start(loadMove(at, delay));
            delay += stagger;
        }
        nextShapes.emplace_back(shape);
    }
    return delay;
}

Routine BubbleSpawnerView::loadMove(Ref<Transform> bubble, float delay)
{
    const Vec3 place = bubble->localPosition();
    return Anims::localMove(bubble, place - Vec3(200, 0, 0), place, 0.3f, delay, Anims::Modes::EaseOut);
}

BubbleShape& BubbleSpawnerView::getNextShape()
{
    BubbleShape& next = *nextShapes.front();
    nextShapes.pop_front();
    next.killAnims();
    const Vec3 panel = spawnPanel->position();
    // The bubble is already out of the list, so the count is of those that stay, and a row that
    // had closed up widens again. These moves use world positions, hence the panel's scale.
    const float pitch = hopperPitch(bubblesRemaining()) * spawnPanel->worldScale().x;
    for (std::size_t k = 0; k < nextShapes.size(); k++) {
        Transform& at = nextShapes[k]->transform();
        nextShapes[k]->killAnims(); // it may still be rolling in
        nextShapes[k]->start(
            Anims::move(at, at.position(), panel - Vec3(float(k) * pitch, 0, 0), 0.3f, 0, Anims::Modes::EaseOut));
    }
    return next;
}

void BubbleSpawnerView::clearShapes()
{
    // Those in the list hang on the panel, which need not be below this object; the second pass
    // takes what else is found under it.
    for (const auto& shape : nextShapes) shape->deactivate();
    nextShapes.clear();
    for (BubbleShape* shape : object().allBelow<BubbleShape>()) shape->deactivate();
}

// ---- for play scripts

std::string BubbleSpawnerView::letterOf(const BubbleShape* shape)
{
    if (!shape) return "-";
    // The letters follow the order of ColorType and the signs that of PowerupType from the bomb
    // on: a green bubble with a bomb reads "g*".
    const std::string color(1, "roygbpwkx"[shape->colorIndex]);
    return shape->powerupType == PowerupType::None ? color : color + "*?#+"[int(shape->powerupType) - 1];
}

void BubbleSpawnerView::describe(Description& values) const
{
    std::string hopper;
    for (const auto& shape : nextShapes) hopper += (hopper.empty() ? "" : " ") + letterOf(shape.get());
    values("hopper", hopper);
    values("powerup", int(activePowerup));
}
