/*
 * Gathers what is active in the scene into flat lists for drawing and input. The tree is walked
 * only when the scene's revision has changed; opacity, camera order and layer order are worked out
 * at each call, because they depend on fields that can change without a new revision. Cameras must
 * be sorted before layers, which are ranked by their camera's place. Everything lives in one
 * shared result that the next call overwrites.
 */
#include "engine/draw/Visible.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>
#include <climits>
#include <tuple>

namespace engine {

namespace {

class Walk {
public:
    Visible seen;

    const Visible& now()
    {
        if (revision != sceneRevision()) {
            revision = sceneRevision();
            walkAll();
        }
        refreshGroups();
        sortCameras();
        sortLayers();
        return seen;
    }

private:
    struct At { // what holds for an object and all below it
        const Canvas* canvas = nullptr;
        const Canvas* root = nullptr;
        int group = 0, cut = 0;
    };

    void walkAll()
    {
        seen.sceneCameras.clear(), found.clear();
        seen.things.clear(), seen.items.clear();
        // Entry 0 of both lists stands for no group and no clip, so an index of 0 needs no special
        // case.
        seen.groups.assign(1, {}), seen.cuts.assign(1, {});
        for (const auto& root : rootObjects()) walk(*root, {});
    }

    // The state is passed by value: what an object adds holds for itself and its children, not for
    // its siblings.
    void walk(const SceneObject& object, At at)
    {
        if (!object.isActiveInScene()) return;
        // Two rounds, so that a canvas, group or clip also holds for graphics listed before it on
        // the same object. Own graphics come before those of the children; without a canvas they
        // are skipped.
        for (const auto& component : object.parts())
            if (component->role() != Component::Role::Plain && component->isActiveAndEnabled()) enter(*component, at);
        for (const auto& component : object.parts())
            if (component->role() == Component::Role::Graphic && component->isActiveAndEnabled() && at.canvas)
                put(static_cast<Graphic&>(*component), at);
        for (const auto& child : object.children()) walk(*child, at);
    }

    void enter(Component& component, At& at)
    {
        switch (component.role()) {
        case Component::Role::Canvas:
            at.canvas = static_cast<const Canvas*>(&component);
            if (!at.root) at.root = at.canvas;
            break;
        case Component::Role::Group:
            seen.groups.push_back({static_cast<const CanvasGroup*>(&component), at.group});
            at.group = int(seen.groups.size()) - 1;
            break;
        case Component::Role::Clip:
            seen.cuts.push_back({static_cast<const Clip*>(&component), at.cut});
            at.cut = int(seen.cuts.size()) - 1;
            break;
        case Component::Role::Camera:
            seen.sceneCameras.push_back(static_cast<Camera*>(&component));
            break;
        case Component::Role::WorldGraphic:
            seen.things.push_back(static_cast<WorldGraphic*>(&component));
            break;
        default:
            break;
        }
    }

    // Extends the current layer or begins another when the canvas changes. Two graphics of canvas
    // A, two of a nested B and one more of A give the ranges 0-2, 2-4 and 4-5, each end exclusive.
    void put(Graphic& graphic, const At& at)
    {
        const int place = int(seen.items.size());
        if (found.empty() || found.back().canvas != at.canvas)
            found.push_back({at.canvas, at.root, nullptr, place, place, int(found.size())});
        seen.items.push_back({&graphic, at.group, at.cut});
        found.back().end = place + 1;
    }

    // Plain fields may have been written since the last call.
    void refreshGroups()
    {
        // A group is always added after the one above it, so a single pass finds that one
        // finished: .5 inside .5 gives .25.
        for (std::size_t i = 1; i < seen.groups.size(); i++) {
            Visible::Group& group = seen.groups[i];
            const Visible::Group& above = seen.groups[std::size_t(group.above)];
            group.alpha = above.alpha * group.group->alpha;
            group.blocksInput = above.blocksInput && group.group->blocksInput;
        }
    }

    void sortCameras()
    {
        seen.cameras.assign(seen.sceneCameras.begin(), seen.sceneCameras.end());
        // Few and mostly sorted already; equal ones keep their places.
        for (std::size_t i = 1; i < seen.cameras.size(); i++)
            for (std::size_t k = i; k > 0 && seen.cameras[k]->order < seen.cameras[k - 1]->order; k--)
                std::swap(seen.cameras[k], seen.cameras[k - 1]);
    }

    void sortLayers()
    {
        seen.layers.clear();
        // Works on copies, because rootPlace needs found in scene order.
        for (Visible::Layer layer : found) {
            layer.camera = layer.root->camera.get();
            // A root without a camera is kept; one whose camera is off is dropped with all its
            // layers.
            if (!layer.camera || layer.camera->isActiveAndEnabled()) seen.layers.push_back(layer);
        }
        const auto rank = [&](const Visible::Layer& layer) {
            // Without a camera the search ends behind the last one, so overlays are ranked after
            // everything that cameras show.
            const auto camera = std::find(seen.cameras.begin(), seen.cameras.end(), layer.camera);
            const int nested = layer.canvas == layer.root ? 0 : layer.canvas->order;
            // Compared from left to right. The scene place differs for each layer, so there are no
            // ties and an unstable sort gives the same order every time.
            return std::tuple(camera - seen.cameras.begin(), layer.root->order, rootPlace(layer), nested,
                              layer.scenePlace);
        };
        const auto isBefore = [&](const Visible::Layer& a, const Visible::Layer& b) { return rank(a) < rank(b); };
        if (!std::is_sorted(seen.layers.begin(), seen.layers.end(), isBefore))
            std::sort(seen.layers.begin(), seen.layers.end(), isBefore);
    }

    // The place of the root's first layer, the same for all of them: layers 2, 3 and 4 of one root
    // all give 2. It keeps roots of equal order from mixing. The layers of a root are neighbours
    // in found, as its whole subtree is walked in one go.
    int rootPlace(const Visible::Layer& layer) const
    {
        int place = layer.scenePlace;
        while (place > 0 && found[std::size_t(place) - 1].root == layer.root) place--;
        return place;
    }

    std::vector<Visible::Layer> found; // in scene order
    // A start value that the scene's counter isn't expected to have, so that the first call walks.
    unsigned revision = UINT_MAX;
};

} // namespace

const Visible& visible()
{
    static Walk& walk = *new Walk;
    return walk.now();
}

} // namespace engine
