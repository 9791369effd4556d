// The title's effects: pops, drops, blasts and what power-ups do. Whoever asks for one places it; it switches itself
// off when it is over.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/scene/SceneObject.hpp"
#include <map>
#include <vector>

class FX : public engine::Component {
public:
    using Template = engine::Ref<engine::SceneObject>;
    static FX* instance() { return latest->get(); }

    std::vector<Template> popAnims, dropAnims; // by colour index
    std::vector<Template> powerupAnims;        // by BubbleShape::PowerupType; entries may be empty
    Template bombAnim, rainbowAnim;            // optional
    int poolSizePopAnims = 32, poolSizeDropAnims = 16, poolSizePowerupAnims = 8, poolSizeBomb = 8, poolSizeRainbow = 8;

    void warmup();
    // An index below 0 takes any, one beyond the list its last entry.
    engine::SceneObject* spawnPopAnim(int index) { return spawnOneOf(popAnims, index); }
    engine::SceneObject* spawnDropAnim(int index) { return spawnOneOf(dropAnims, index); }
    engine::SceneObject* spawnPowerupAnim(int index); // none for an empty entry
    engine::SceneObject* spawnBombAnim() { return getTemplateFromPool(bombAnim); }
    engine::SceneObject* spawnRainbowAnim() { return getTemplateFromPool(rainbowAnim); }

protected:
    void created() override;

private:
    static inline engine::Static<engine::Ref<FX>> latest;
    std::vector<Template> warmup(const Template& original, int poolSize) const;
    engine::SceneObject* spawnOneOf(const std::vector<Template>& list, int index);
    engine::SceneObject* getTemplateFromPool(const Template& original); // one that is free, else a new one

    std::map<std::uint64_t, std::vector<Template>> poolDic; // the instances, by their template's id
};
