// The flight of a marble from the cannon to whatever it strikes, or out of the play area.
#pragma once
#include "games/marble/board/MovePath.hpp"
#include <array>

class ShootBehavior : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<MarbleElement> marble;
    engine::Ref<engine::TrailRenderer> trail;

    void ShootAt(Vec3 target, float speed); // in the play area's units
    void stop();
    bool isFlying() const { return isShooting; }

    // The gaps that the shot has crossed on the track that it struck.
    int numGapsInShot = 0;
    float shortestGapLength = std::numeric_limits<float>::max();
    Vec3 firstGapPos{0};

    Vec3 startPos{0}, targetPos{0};
    Vec3 relativeVelocity{0}; // the move of this frame

    // Where a circle that makes this move first touches the element, if it does.
    std::optional<Vec3> TryToCollide(Vec3 move, const PathElement& other);

    // For MarbleDebugView: the last contact. What was struck, from where, how far beside its middle, and the place.
    int debugDrawFrames = 0;
    Vec3 debugOffsetPos{0}, debugOffsetPos2{0}, debugOffset{0}, debugCollisionPos{0};

protected:
    void update() override;

private:
    struct Hit {
        Vec3 place;
        MarbleBlock::Element element;
    };
    std::optional<Hit> findHit(const MovePath& path, Vec3 move);
    void land(MovePath& path, const Hit& hit);
    void recordGaps(const MovePath& path, Vec3 end);
    void miss();

    Vec3 velocity{0};
    std::vector<MarbleBlock::Element> pathElements; // of the track that is tried
    std::array<GapData, 10> gaps{};
    bool isShooting = false;
};
