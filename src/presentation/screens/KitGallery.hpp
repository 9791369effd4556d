// For developers: the effects, dialogs and idle motions of this folder on one screen, each a tap away.
#pragma once

namespace engine {
class Scene;
}

void buildKitGallery(engine::Scene& scene);
