/*
 * Draws a line into a CanvasMesh, first growing straight and then waving. SetEndPoints fixes the
 * local end points and lengths, Animate sets the wait and the growing time, and update chooses
 * between grow and wave by comparing currentLength with targetLength. TendrilSpawner takes
 * tendrils from a pool and resets them before handing them out.
 */
#include "presentation/motion/TendrilView.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/CanvasMesh.hpp"
#include <algorithm>

using engine::normalized;
using engine::Random;
using engine::Time;
using engine::Vec3;

void TendrilView::Reset()
{
    stopRoutines();
    canvasMesh->Clear();
    // With both lengths at zero update turns to wave, which finds no whole segment and draws
    // nothing.
    targetLength = currentLength = 0;
}

void TendrilView::SetEndPoints(Vec3 startWorldPos, Vec3 endWorldPos)
{
    const Vec3 start = GetLocalPos(startWorldPos), end = GetLocalPos(endWorldPos);
    const float radius = StartRadius + Random::cosmetic().range(-RadiusVariation, RadiusVariation);
    // Moves the start towards the end, by 27 to 37 units with the default radius and variation.
    startLocalPos = start + normalized(end - start) * radius;
    endLocalPos = end;
    targetLength = engine::length(end - startLocalPos);
    headLocalPos = startLocalPos + normalized(end - startLocalPos) * SegmentLength;
    currentLength = SegmentLength;
    canvasMesh->Clear();
}

void TendrilView::Animate(float time, float startTimeVariance)
{
    startSecondsDelay = Random::cosmetic().range(0.f, startTimeVariance);
    seekTime = time;
}

Vec3 TendrilView::GetLocalPos(Vec3 worldPos) const
{
    const auto* canvas = object().getAbove<engine::Canvas>();
    const engine::Camera* camera = canvas ? canvas->eye() : nullptr;
    // Projects to the screen and from there into this rectangle; both steps must use the same
    // camera to agree.
    return {engine::Camera::toRectangle(rect(), engine::Camera::worldToScreen(worldPos, camera), camera), 0};
}

void TendrilView::update()
{
    if (startSecondsDelay > 0) {
        startSecondsDelay -= Time::delta();
        return;
    }
    const Vec3 direction = normalized(endLocalPos - startLocalPos);
    if (targetLength > currentLength)
        grow(direction);
    else
        wave(direction);
}

void TendrilView::grow(Vec3 direction)
{
    headLocalPos = startLocalPos + direction * currentLength;
    canvasMesh->setSegments(1);
    canvasMesh->setSegment(0, {startLocalPos, direction, LineWidth}, {headLocalPos, direction, LineWidth});
    // A length of 100 and a seekTime of 0.5 grow 200 units a second; a seekTime of 0 covers the
    // whole length in one step and avoids the division.
    const float step = seekTime > 0 ? targetLength / seekTime * Time::delta() : targetLength;
    // The cap lets currentLength meet targetLength exactly, which is what makes update go over to
    // wave.
    currentLength = std::min(currentLength + step, targetLength);
}

void TendrilView::wave(Vec3 direction)
{
    // Rounds down, and the segments stretch to fill the line: a length of 95 with segments of 10
    // gives 9 of about 10.6.
    const int count = int(targetLength / SegmentLength);
    if (count < 1) return;
    canvasMesh->setSegments(count);
    val += Time::delta() * Speed;
    const auto end = [&](int i) -> CanvasMesh::End {
        return {PerterbatePosition(i, count, direction), direction, PerterbateLineWidth(i, count)};
    };
    // Neighbours compute their common end from the same index, so the quads meet without a gap.
    for (int i = 0; i < count; i++) canvasMesh->setSegment(i, end(i), end(i + 1));
    canvasMesh->setTip();
}

Vec3 TendrilView::PerterbatePosition(int i, int count, Vec3 direction) const
{
    const float along = float(i) / count;
    const Vec3 sideways{-direction.y, direction.x, 0};
    return startLocalPos + direction * (targetLength * along) +
           sideways * (swing(along, Wavelength) * Amplitude * InfluenceCurve.at(along));
}

float TendrilView::PerterbateLineWidth(int i, int count) const
{
    // The swing of -1 to 1 becomes 0 to 1, so the defaults give widths from 5 to 6.
    return MinLineWidth + (swing(float(i) / count, LineWidthWavelength) + 1) * (LineWidth - MinLineWidth) * 0.5f;
}

float TendrilView::swing(float along, float wavelength) const
{
    return std::sin(along * 2 * engine::pi * targetLength / wavelength + val);
}

void TendrilSpawner::created()
{
    // A second spawner removes its object and returns before it fills a pool of its own.
    if (*Instance && *Instance != this) return engine::destroy(object());
    Instance = engine::Ref(this);
    templatePool = TemplatePool(poolTransform);
    templatePool.warmup(tendrilTemplate, 50);
}

TendrilView* TendrilSpawner::SpawnTendril()
{
    engine::SceneObject* object = templatePool.getInstance(tendrilTemplate);
    // The caller gets null if there is no pooled object or no TendrilView in it.
    TendrilView* tendril = object ? object->getBelow<TendrilView>() : nullptr;
    if (tendril) tendril->Reset();
    return tendril;
}
