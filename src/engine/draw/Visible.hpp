// What can be seen now, in drawing order. Drawing, hit testing and play scripts all read this one list.
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include <vector>

namespace engine {

struct Visible {
    // A canvas group with all that stand above it. The first one stands for "no group".
    struct Group {
        const CanvasGroup* group = nullptr;
        int above = 0;
        float alpha = 1; // multiplied with those above
        bool blocksInput = true;
    };
    // Rectangles that cut off what is below them. The first one stands for "no clip".
    struct Cut {
        const Clip* clip = nullptr;
        int above = 0;
    };
    struct Item {
        Graphic* graphic;
        int group, cut;
    };
    // Neighbours on one canvas; `end` is the index after the last item.
    struct Layer {
        const Canvas* canvas; // the nearest one
        const Canvas* root;   // the outermost one
        Camera* camera;       // none: an overlay, drawn after all cameras
        int begin, end;
        int scenePlace; // among all layers
    };

    std::vector<Camera*> cameras;      // active ones, in the order in which they draw
    std::vector<Camera*> sceneCameras; // the same in scene order
    std::vector<WorldGraphic*> things; // in scene order; each camera sorts those that it sees
    std::vector<Layer> layers;         // in drawing order, camera by camera, overlays last
    std::vector<Item> items;           // of a layer: in drawing order
    std::vector<Group> groups;
    std::vector<Cut> cuts;
};

// Cheap to call: the scene is only walked again after active objects have come, gone or changed places. The pointers
// hold until the next change.
const Visible& visible();

} // namespace engine
