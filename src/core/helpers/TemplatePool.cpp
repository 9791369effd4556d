/*
 * Keeps one list of copies per template id, holding those in use as well as the free ones; a copy
 * counts as free when it isn't active in the scene. getInstance() scans the list and adds a new
 * copy if none is free, while warmup() and prepare() fill it ahead of time. Activating or
 * deactivating a copy can run code that calls the pool again, which dictates the order of steps
 * here.
 */
#include "core/helpers/TemplatePool.hpp"
#include "core/helpers/Extensions.hpp"

TemplatePool::Template TemplatePool::makeCopy(const engine::SceneObject& original) const
{
    return engine::copy(original, parent.get());
}

void TemplatePool::warmup(const Template& original, int poolSize)
{
    if (!original || poolSize <= 0) return;
    // The old copies are forgotten, not destroyed: deactivateAll() no longer reaches them.
    poolDic[original.id()].clear();
    prepare(original, poolSize);
}

void TemplatePool::prepare(const Template& original, int poolSize)
{
    if (!original || poolSize <= 0) return;
    std::vector<Template>& list = poolDic[original.id()];
    list.reserve(std::size_t(poolSize));
    while (list.size() < std::size_t(poolSize)) list.push_back(Extensions::Deactivate(makeCopy(*original)));
}

engine::SceneObject* TemplatePool::getInstance(const Template& original)
{
    if (!original) return nullptr;
    // Must be asked before the [] below, which creates the entry.
    const bool isNew = !poolDic.contains(original.id());
    std::vector<Template>& list =
        poolDic[original.id()]; // stays in place, whatever a copy's creation takes from the pool
    for (const Template& copy : list) {
        if (!copy || copy->isActiveInScene()) continue;
        const Template taken = copy; // what wakes may take another one, and the list grows
        return Extensions::Activate(taken).get();
    }

    const Template made = makeCopy(*original);
    list.push_back(made);
    if (!isNew) Extensions::Activate(made); // the very first copy is as active as the template
    return made.get();
}

engine::SceneObject* TemplatePool::getInstance(const Template& original, engine::Vec3 at)
{
    engine::SceneObject* copy = getInstance(original);
    if (copy) copy->transform().setPosition(at);
    return copy;
}

// Takes the list by value: what goes may take new copies from the pool.
void TemplatePool::takeBack(std::vector<Template> list) const
{
    for (const Template& copy : list) {
        Extensions::Deactivate(copy);
        // Tested again, since deactivating the copy may have destroyed it.
        if (copy) copy->transform().setParent(parent.get(), false);
    }
}

void TemplatePool::deactivateAll(const Template& original)
{
    // Uses find, not [], because an empty entry would make the template look known and change how
    // getInstance() treats its first copy.
    const auto found = poolDic.find(original.id());
    if (found != poolDic.end()) takeBack(found->second);
}

void TemplatePool::deactivateAll()
{
    // Gathers everything before touching any copy, so the walk over the map is finished when woken
    // code adds templates to it.
    std::vector<Template> all;
    for (const auto& [original, list] : poolDic) all.insert(all.end(), list.begin(), list.end());
    takeBack(std::move(all));
}

void TemplatePool::gatherTemplate(const Template& original, engine::SceneObject& poolItem)
{
    poolDic[original.id()].push_back(Template(poolItem));
}

void TemplatePool::gatherTemplates(const Template& original, const std::vector<Template>& pool)
{
    std::vector<Template>& list = poolDic[original.id()];
    list.insert(list.end(), pool.begin(), pool.end());
}
