// Pictures by chance, reproducible from the local generator's seed.
#pragma once
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {
class Image;
struct Sprite;
class SpriteRenderer;
} // namespace engine

class SpriteRandomizer : public engine::Component {
public:
    std::vector<const engine::Sprite*> sprites;
    engine::Ref<engine::SpriteRenderer> sprite;

protected:
    void started() override;
};

// One for each image, by weight. Where there is none, the image is switched off.
class SpriteGroupRandomizer : public engine::Component {
public:
    std::vector<int> weights; // one for each sprite
    std::vector<const engine::Sprite*> sprites;
    std::vector<engine::Ref<engine::Image>> images;

    void randomize();
    void updateWeights(); // after they were changed
    const engine::Sprite* getRandomSprite() const;

protected:
    void created() override { randomize(); }

private:
    int weightMax = 0; // their sum
};
