#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "games/bubble/board/BubbleAudioModel.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

void BubbleSpawnerView::created()
{
    latest = Ref(this);
    templatePool = TemplatePool(transform());
}

void BubbleSpawnerView::warmup()
{
    for (const Template& each : gameShapeTemplate) templatePool.warmup(each, 50);
    for (const auto* list : {&powerupShapeTemplate, &bubblePopParticles})
        for (const Template& each : *list) templatePool.warmup(each, 20);
}

void BubbleSpawnerView::resetRandomSeeds()
{
    randomValuesGrid.setSeed(MultiplayerModel::Random::ValueInt());
    randomValuesHopper.setSeed(MultiplayerModel::Random::ValueInt());
}

// ---- bubbles

BubbleShape* BubbleSpawnerView::spawnRandom(RandomChannel channel)
{
    const bool isHopper = channel == RandomChannel::Hopper;
    SeededRandomSequence& chance = isHopper ? randomValuesHopper : randomValuesGrid;
    const float powerups = isHopper ? 8 : 5, doublers = 3; // percent
    if (grid->validColors.empty()) return nullptr;
    const int color = grid->validColors[std::size_t(float(grid->validColors.size()) * chance.next())];
    const float percent = 100 * chance.next();
    return &spawnBubble(color, percent <= powerups              ? activePowerup
                               : percent <= powerups + doublers ? PowerupType::Bonus
                                                                : PowerupType::None);
}

BubbleShape& BubbleSpawnerView::spawnBubble(int colorIndex, PowerupType type)
{
    const auto copyOf = [this](const Template& each) -> SceneObject& { return *templatePool.getInstance(each); };
    const bool isRainbow = type == PowerupType::Rainbow, isCovered = type != PowerupType::None && !isRainbow;
    const Template& special = powerupShapeTemplate[std::max(int(type) - 1, 0)];
    auto& shape = copyOf(isRainbow ? special : gameShapeTemplate[colorIndex]).need<BubbleShape>();
    shape.reset();
    shape.scaleToSize(grid->cellSize);
    SceneObject* overlay = isCovered ? &copyOf(special) : nullptr;
    if (overlay) {
        overlay->transform().setParent(&shape.transform(), false);
        overlay->transform().setLocalPosition({0, 0, 0});
        overlay->transform().setLocalScale(1);
    }
    shape.setPowerup(type, overlay);
    shape.setColor(colorIndex);
    shape.gameDelegate = gameDelegate;
    return shape;
}

void BubbleSpawnerView::spawnPopParticles(int colorIndex, Vec3 at)
{
    templatePool.getInstance(bubblePopParticles[colorIndex])->transform().setPosition(at);
}

// ---- the hopper

float BubbleSpawnerView::loadBubbles(int num)
{
    constexpr float stagger = 0.02f;
    BubbleAudioModel& sounds = *grid->audioModel;
    sounds.Play(num > sounds.loadCannonBigNumber ? sounds.loadCannonSmall : sounds.loadCannonBig);
    nextShapes.clear();
    float delay = 0;
    for (int i = 0; i < num; i++) {
        BubbleShape& shape = *spawnRandom(RandomChannel::Hopper);
        Transform& at = shape.transform();
        at.setParent(spawnPanel.get(), false); // as large as the panel draws them
        at.setLocalPosition({grid->pitch().x * float(1 - i), 0, 0});
        shape.disableCollision();
        if (i > 0) shape.start(loadMove(at, std::exchange(delay, delay + stagger)));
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
    next.stopRoutines();
    const Vec3 panel = spawnPanel->position();
    const float pitch = grid->pitch().x * spawnPanel->worldScale().x;
    for (std::size_t k = 0; k < nextShapes.size(); k++) {
        Transform& at = nextShapes[k]->transform();
        nextShapes[k]->stopRoutines(); // it may still be rolling in
        nextShapes[k]->start(
            Anims::move(at, at.position(), panel - Vec3(float(k) * pitch, 0, 0), 0.3f, 0, Anims::Modes::EaseOut));
    }
    return next;
}

void BubbleSpawnerView::clearShapes()
{
    for (const auto& shape : nextShapes) shape->deactivate();
    nextShapes.clear();
    for (BubbleShape* shape : object().allBelow<BubbleShape>()) shape->deactivate();
}

// ---- for play scripts

std::string BubbleSpawnerView::letterOf(const BubbleShape* shape)
{
    if (!shape) return "-";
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
