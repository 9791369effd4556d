// A track: marbles enter at its start and travel to the hole at its end in blocks, which push, pull, merge and split.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "games/marble/board/MarbleBlock.hpp"
#include <memory>
#include <span>

class BezierSpline;
class MarbleElement;

// Where a shot has crossed a gap in the track.
struct GapData {
    engine::Vec2 intersection{0};
    float pathPercnt = 0;
    float gapLength = 0;
};

class MovePath : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<BezierSpline> spline;            // beside it
    engine::Ref<engine::MeshGraphic> canvasMesh; // its ribbon
    float targetSpeed = 0.01f;                   // that blocks ease towards, in units a second
    float restitution = 0.01f;                   // how fast they do
    bool isRunning = false;

    std::vector<std::shared_ptr<MarbleBlock>> marbleBlocks; // from the track's start on
    std::vector<NamedColor> pathColorQueue;                 // still to enter; the last one is next

    void Reset(); // an empty track with a new supply
    bool HasMarblesInQueue() const { return !pathColorQueue.empty(); }
    // Drops the marbles of that colour that would enter next.
    int TryClearSetFromMarbleQueue(MarbleColor color);
    MarbleBlock* GetMarbleBlockFor(const PathElement& element) const;
    MarbleBlock& addBlockAfter(const MarbleBlock& block, PathElement& first);
    void removeBlock(const MarbleBlock& block);
    void GetPathElements(std::vector<MarbleBlock::Element>& list) const; // fills it anew, from the track's start on

    float length() const;
    float GetDistanceAsPercent(float distance) const { return distance / length(); }

    // The gaps that the line between two points crosses, up to the room in `gaps`. Returns how many there are.
    int TryFindGapsInPath(Vec3 start, Vec3 end, std::span<GapData> gaps) const;
    std::optional<float> TryGetGapSize(float pathPercent) const;

    // A ribbon along the track, and a piece of it. With its straights in one piece each it is drawn much faster.
    void drawRibbon(engine::MeshData& mesh, float width, bool joinsStraights = false) const;
    static void AddPathSegmentToCanvasMesh(int segmentIndex, engine::MeshData& mesh, Vec3 startPoint,
                                           Vec3 startDirection, Vec3 endPoint, Vec3 endDirection, float size);

    int rank() const override { return 50; } // its first marbles come from the spawner
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;

private:
    MarbleElement* GetNextMarbleInPath();
    void beginInsertBlock();
    void moveBlocks(float deltaTime);
    void tellOfMerges();
    void tellOfEqualEnds();
    void feed();
    void release();

    std::vector<std::shared_ptr<MarbleBlock>> disposedBlocks; // merged away in this frame
    MarbleBlock* insertBlock = nullptr;                       // takes in what enters
};
