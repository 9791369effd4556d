/*
 * Sends copies of templates into a home screen at random intervals. Once the scene's time has
 * passed nextDorvoTime, update() calls the spawnDorvo() of the derived class, which must call
 * planNext(), or a piece would come every frame. The tiles also remember the hue and the height of
 * the last one, so that neighbours differ in both.
 */
#include "frame/home/scenery/HomeDorvoAnimator.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "frame/home/scenery/HomeDorvoMover.hpp"
#include "presentation/kit/ImageSorter.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

void HomeSpawner::update()
{
    if (Time::scene() > nextDorvoTime) spawnDorvo();
}

void HomeSpawner::planNext() { nextDorvoTime = Time::scene() + Random::cosmetic().range(dorvoDelayMin, dorvoDelayMax); }

SceneObject* HomeSpawner::makeOne(const TemplatePool::Template& otherwise) const
{
    const int count = int(dorvoTemplateList.size());
    const auto& chosen = count ? dorvoTemplateList[std::size_t(Random::cosmetic().range(0, count))] : otherwise;
    return chosen ? &copy(*chosen, dorvoChannel.get()) : nullptr;
}

float HomeSpawner::anyHeight() const
{
    const Rect area = rect().worldRect();
    return Random::cosmetic().range(area.y, area.yMax());
}

void HomeSpawner::place(SceneObject& piece, float height) const
{
    constexpr float outside = 100;
    const float depth = Random::cosmetic().range(dorvoDepthMin, dorvoDepthMax);
    piece.transform().setPosition({rect().worldRect().x - outside, height, depth});
    // Sorted after the move, since the new depth counts only from then on.
    if (auto* sorter = object().get<ImageSorter>()) sorter->sortChildren();
}

void HomeDorvoAnimator::spawnDorvo()
{
    // Planned before anything can return, so that a spawner without templates waits as well
    // instead of trying again each frame.
    planNext();
    SceneObject* piece = makeOne(dorvoTemplate);
    if (!piece) return;
    piece->transform().start(Anims::fadeIn(Ref(piece), 0.3f));
    if (setRandomColors) {
        const Color tint = nextTint();
        for (Image* image : piece->allBelow<Image>(true)) image->color = tint;
    }
    place(*piece, freeHeight());
}

Color HomeDorvoAnimator::nextTint()
{
    const Color tint = Colors::fromHsv(dorvoHue, dorvoSat, dorvoVal, dorvoAlpha);
    dorvoHue = std::fmod(dorvoHue + dorvoHueStep, 1.f);
    return tint;
}

float HomeDorvoAnimator::freeHeight()
{
    float height = anyHeight();
    // Too close to the last one, it goes to the edge of the zone on its own side: after 300, a 340
    // becomes 400 and a 260 becomes 200.
    if (std::abs(height - blockHeight) < blockZone)
        height = height < blockHeight ? blockHeight - blockZone : blockHeight + blockZone;
    return blockHeight = height;
}

void HomeBubbleAnimator::spawnDorvo()
{
    planNext();
    SceneObject* bubble = makeOne();
    if (!bubble) return;
    place(*bubble, anyHeight());
    // Cleared after placing, or the trail would show the jump to the start.
    if (auto* mover = bubble->get<HomeDorvoMover>()) mover->reset();
}
