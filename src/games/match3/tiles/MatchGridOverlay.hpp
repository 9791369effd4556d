// What lies over a cell and bursts when the tile in it is cleared: a soap bubble.
#pragma once
#include "engine/base/Static.hpp"
#include "games/match3/tiles/MatchShapeModel.hpp"

namespace engine {
class Image;
}

class MatchGridOverlay : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    engine::Ref<engine::Image> image;
    std::vector<MatchShapeModel::Sprite> breakArt; // by hits taken
    Vec2 baseSize{88};                             // of the art at scale 1
    MatchShapeModel::Template breakFX;
    int hitsToBreak = 1;
    bool powerupDamageOnly = false;

    MatchCell gridPos{noCell};
    static inline engine::Static<int> NameIndex{0}; // tells the objects apart

    void scaleToSize(Vec2 newTargetSize);
    void addToGrid(engine::Transform& parent, engine::Vec3 pos, MatchCell newGridPos);
    bool applyDamage(bool isPowerupDamage); // one hit; true if it bursts
    void collect();

protected:
    void created() override;

private:
    engine::Routine collecting();
    Vec2 targetSize{0}, targetScale{1};
    int hitsTaken = 0;
};
