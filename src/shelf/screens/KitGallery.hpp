// For developers: the effects, dialogs and idle motions of the kit and of this shelf on one screen, each a tap away.
#pragma once

namespace engine {
class Scene;
}

void buildKitGallery(engine::Scene& scene);
