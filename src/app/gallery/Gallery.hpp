// For developers: everything that the engine can do, at work on one scrolling page. Tests, pictures and the benchmark
// use it too.
#pragma once

namespace engine {
class Scene;
}

void buildGallery(engine::Scene& scene);
