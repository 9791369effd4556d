/*
 * Hands out effect instances from pools that are keyed by their template's id. Once the lists are
 * set, warmup fills the pools with inactive copies; the spawn methods then switch on a free one
 * and return it for the caller to place. Nobody gives an instance back: it is free again as soon
 * as it is inactive.
 */
#include "games/bubble/board/FX.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>

using namespace engine;

void FX::created() { latest = Ref(this); }

void FX::warmup()
{
    // The first list to bring a template sets its pool size: a bomb that is also in powerupAnims
    // gets poolSizePowerupAnims.
    const auto fill = [this](const Template& original, int poolSize) { // some stand in two lists
        if (original && !poolDic.contains(original.id())) poolDic[original.id()] = warmup(original, poolSize);
    };
    for (const Template& each : popAnims) fill(each, poolSizePopAnims);
    for (const Template& each : dropAnims) fill(each, poolSizeDropAnims);
    for (const Template& each : powerupAnims) fill(each, poolSizePowerupAnims);
    fill(bombAnim, poolSizeBomb);
    fill(rainbowAnim, poolSizeRainbow);
}

std::vector<FX::Template> FX::warmup(const Template& original, int poolSize) const
{
    std::vector<Template> instances;
    for (int i = 0; i < poolSize; i++) {
        instances.emplace_back(copy(*original, &transform()));
        instances.back()->setActive(false);
    }
    return instances;
}

SceneObject* FX::getTemplateFromPool(const Template& original)
{
    if (!original) return nullptr;
    const auto pool = poolDic.find(original.id());
    if (pool == poolDic.end()) {
        Log::error("ERROR with pool - prefab not in pool: {0}", original->name);
        return &copy(*original, &transform());
    }
    auto& instances = pool->second;
    auto free = std::ranges::find_if(instances, [](const Template& each) { return !each->isActiveInScene(); });
    // All are busy, so the pool grows by one and keeps the newcomer for later calls.
    if (free == instances.end()) {
        instances.emplace_back(copy(*original, &transform()));
        free = std::prev(instances.end());
    }
    (*free)->setActive(true);
    return free->get();
}

SceneObject* FX::spawnOneOf(const std::vector<Template>& list, int index)
{
    if (list.empty()) return nullptr;
    const int last = int(list.size()) - 1;
    if (index < 0) index = Random::cosmetic().range(0, last + 1);
    return getTemplateFromPool(list[std::size_t(std::min(index, last))]);
}

// The index has to be 0 or more; a negative one doesn't mean a random pick here.
SceneObject* FX::spawnPowerupAnim(int index)
{
    return index < int(powerupAnims.size()) ? getTemplateFromPool(powerupAnims[std::size_t(index)]) : nullptr;
}
