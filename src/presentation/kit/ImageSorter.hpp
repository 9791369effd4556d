// Puts the pictures of a scene into drawing order by their depth.
#pragma once
#include "engine/scene/Component.hpp"
#include "engine/scene/Transform.hpp"
#include <algorithm>
#include <vector>

namespace engine {
class Image;
}

// Below 0: `lhs` is drawn first, because it is farther away. Depths within 0.1 leave the order as it is, so this is no
// strict order for std::sort.
int compareDepths(const engine::Transform& lhs, const engine::Transform& rhs);

// Gives each part the place among its siblings that `compare` puts it in: by insertion, which any comparison is good
// for.
template <class Part> void sortSiblings(std::vector<Part*> parts, int (*compare)(const Part&, const Part&))
{
    const auto isBefore = [compare](const Part* a, const Part* b) { return compare(*a, *b) < 0; };
    if (std::is_sorted(parts.begin(), parts.end(), isBefore)) return;
    for (auto next = parts.begin(); next != parts.end(); ++next)
        for (auto at = next; at != parts.begin() && isBefore(*at, *(at - 1)); --at) std::iter_swap(at, at - 1);
    for (std::size_t i = 0; i < parts.size(); i++) parts[i]->transform().setSiblingIndex(i);
}

// Keeps the images below it in drawing order by their depth: farther ones behind.
class ImageSorter : public engine::Component {
public:
    bool autoUpdate = false; // every frame from the start on
    bool isAlive = true;

    void sortChildren();
    static int CompareChildren(const engine::Image& lhs, const engine::Image& rhs);

protected:
    void started() override;

private:
    engine::Routine keepSorted();
};
