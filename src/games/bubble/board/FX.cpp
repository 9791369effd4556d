#include "games/bubble/board/FX.hpp"
#include "engine/base/Random.hpp"
#include <algorithm>

using namespace engine;

void FX::created()
{
    latest = Ref(this);
    pool = TemplatePool(transform());
}

void FX::warmup()
{
    for (const Template& each : popAnims) pool.warmup(each, poolSizePopAnims);
    for (const Template& each : dropAnims) pool.warmup(each, poolSizeDropAnims);
    for (const Template& each : powerupAnims) pool.warmup(each, poolSizePowerupAnims);
    pool.warmup(bombAnim, poolSizeBomb);
    pool.warmup(rainbowAnim, poolSizeRainbow);
}

SceneObject* FX::show(const Template& effect, Vec3 at) { return pool.getInstance(effect, at); }

SceneObject* FX::spawnOneOf(const std::vector<Template>& list, int index, Vec3 at)
{
    if (list.empty()) return nullptr;
    const int last = int(list.size()) - 1;
    return show(list[index < 0 ? Random::cosmetic().range(0, last + 1) : std::min(index, last)], at);
}

SceneObject* FX::spawnPowerupAnim(int index, Vec3 at)
{
    return index < int(powerupAnims.size()) ? show(powerupAnims[index], at) : nullptr;
}
