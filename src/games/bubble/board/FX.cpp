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
    for (const Template& each : popAnims) warmup(each, poolSizePopAnims);
    for (const Template& each : dropAnims) warmup(each, poolSizeDropAnims);
    for (const Template& each : powerupAnims) warmup(each, poolSizePowerupAnims);
    warmup(bombAnim, poolSizeBomb);
    warmup(rainbowAnim, poolSizeRainbow);
}

SceneObject* FX::spawnOneOf(const std::vector<Template>& list, int index)
{
    if (list.empty()) return nullptr;
    const int last = int(list.size()) - 1;
    if (index < 0) index = Random::cosmetic().range(0, last + 1);
    return getTemplateFromPool(list[std::size_t(std::min(index, last))]);
}

SceneObject* FX::spawnPowerupAnim(int index)
{
    return index < int(powerupAnims.size()) ? getTemplateFromPool(powerupAnims[std::size_t(index)]) : nullptr;
}
