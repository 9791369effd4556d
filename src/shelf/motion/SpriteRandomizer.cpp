/*
 * Picks sprites at random, evenly for one renderer or by weight for a group of images.
 */
#include "shelf/motion/SpriteRandomizer.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Graphics.hpp"
#include <numeric>

void SpriteRandomizer::started()
{
    if (sprites.empty() || !sprite) return;
    sprite->sprite = sprites[MultiplayerModel::Random::SeededRange(0, int(sprites.size()))];
}

void SpriteGroupRandomizer::updateWeights() { weightMax = std::accumulate(weights.begin(), weights.end(), 0); }

void SpriteGroupRandomizer::randomize()
{
    updateWeights();
    for (const auto& image : images) {
        if (!image) continue;
        const engine::Sprite* picked = getRandomSprite();
        image->setEnabled(picked);
        if (picked) image->sprite = picked;
    }
}

const engine::Sprite* SpriteGroupRandomizer::getRandomSprite() const
{
    // Weights 6, 2, 1, 1, 1, 1 give draws from 0 to 11. A 7 leaves 1 after the first weight and
    // falls below 0 at the second, so the second sprite is picked.
    int draw = MultiplayerModel::Random::SeededRange(0, weightMax);
    for (std::size_t i = 0; i < weights.size() && i < sprites.size(); i++)
        if ((draw -= weights[i]) < 0) return sprites[i];
    // Reached when weights without a sprite hold the draw, or when there are none.
    return nullptr;
}
