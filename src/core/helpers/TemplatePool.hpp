// Copies of templates, kept for reuse. Taking one activates it; give it back by deactivating it. Copies are never
// destroyed by the pool, and inactive ones cost nothing a frame.
//
//   pool = TemplatePool(transform());
//   pool.warmup(burst, 5);
//   SceneObject* effect = pool.getInstance(burst);
//
// Author templates as active ones outside the scene (Scene::addTemplate): the first copy of a template that was never
// warmed up keeps the template's own active state.
#pragma once
#include "engine/scene/World.hpp"
#include <map>
#include <vector>

class TemplatePool {
public:
    using Template = engine::Ref<engine::SceneObject>;

    TemplatePool() = default;
    explicit TemplatePool(const engine::Ref<engine::Transform>& poolParent) : parent(poolParent) {}

    void warmup(const Template& original, int poolSize);  // a new list of so many inactive copies
    void prepare(const Template& original, int poolSize); // only those that are missing; for what is called every round
    // A free copy, the first in the list that isn't active in the scene, or a new one. None for no template.
    engine::SceneObject* getInstance(const Template& original);
    engine::SceneObject* getInstance(const Template& original, engine::Vec3 at);
    // The same by one of the template's components: the copy's own component of that type.
    template <class T>
    requires std::derived_from<T, engine::Component> T* getInstance(const engine::Ref<T>& original)
    {
        engine::SceneObject* copy = original ? getInstance(Template(original->object())) : nullptr;
        return copy ? copy->template get<T>() : nullptr;
    }
    void deactivateAll(const Template& original); // and puts them back under the pool's parent
    void deactivateAll();                         // the copies of every template
    // Takes objects that exist already into a template's list.
    void gatherTemplate(const Template& original, engine::SceneObject& poolItem);
    void gatherTemplates(const Template& original, const std::vector<Template>& pool);

private:
    Template makeCopy(const engine::SceneObject& original) const;
    void takeBack(std::vector<Template> list) const;

    std::map<std::uint64_t, std::vector<Template>> poolDic; // by the template's id
    engine::Ref<engine::Transform> parent;
};
