// A table on which developers see all that the cards can do: a patience that can be played to its end.
#pragma once

namespace engine {
class Scene;
}

void buildPatience(engine::Scene& scene);
