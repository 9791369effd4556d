/*
 * Moves blocks of marbles along a track, feeds new ones in at its start and tells the game's
 * delegate when blocks merge or equal colours face each other. marbleBlocks runs from the track's
 * start towards its end, with distances in play-area units. Reset fills the colour queue and opens
 * the first block; after that update moves and merges, tells, feeds and releases, in this order,
 * so that the delegate hears of blocks where they now lie. Shots ask the same list for the gaps
 * they cross.
 */
#include "games/marble/board/MovePath.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "games/marble/board/IMarbleGameDelegate.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MarbleSpawner.hpp"
#include "games/marble/board/SegmentUtils.hpp"

using namespace engine;

void MovePath::created()
{
    marbleBlocks.reserve(20);
    disposedBlocks.reserve(20);
}
void MovePath::started()
{
    // At the default marble size of 50 the ribbon is 35 units wide.
    if (canvasMesh) drawRibbon(canvasMesh->mesh, 0.7f * float(MarbleSpawner::instance()->marbleSize));
}

float MovePath::length() const { return spline->getSampledLength(); }

void MovePath::drawRibbon(MeshData& mesh, float width, bool joinsStraights) const
{
    constexpr float straight = 0.001f; // the direction changes by less
    const std::vector<Vec3>& points = spline->getUniformPoints();
    mesh = {};
    float way = 0;
    int segments = 0;
    Vec3 start = points.front(), from = spline->GetDirection(0);
    for (std::size_t i = 1; i < points.size(); i++) {
        way = std::min(way + engine::length(points[i] - points[i - 1]), length());
        const Vec3 to = spline->GetDirection(way / length());
        // Measured from the direction at the piece's start, not at the last point, so a slow curve
        // still adds up to a new piece. The last point is not skipped, or the ribbon would end
        // short.
        if (joinsStraights && i + 1 < points.size() && engine::length(to - from) < straight) continue;
        AddPathSegmentToCanvasMesh(segments++, mesh, start, from, points[i], to, width);
        start = points[i], from = to;
    }
}

void MovePath::AddPathSegmentToCanvasMesh(int segmentIndex, MeshData& mesh, Vec3 startPoint, Vec3 startDirection,
                                          Vec3 endPoint, Vec3 endDirection, float size)
{
    const auto side = [&](Vec3 along) { return normalized(Vec3(along.y, -along.x, 0)) * (size / 2); };
    const Vec3 from = side(startDirection), to = side(endDirection);
    // Each piece has four corners of its own, so segmentIndex must equal the number of pieces
    // already in the mesh: piece 2 takes vertices 8 to 11 and the triangles 8, 9, 10 and 10, 11,
    // 8.
    const int first = 4 * segmentIndex;
    mesh.vertices.insert(mesh.vertices.end(), {startPoint - from, startPoint + from, endPoint + to, endPoint - to});
    mesh.uvs.insert(mesh.uvs.end(), {{0, 0}, {1, 0}, {1, 1}, {0, 1}});
    mesh.triangles.insert(mesh.triangles.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

// ---- supply

void MovePath::Reset()
{
    constexpr int runs = 60;
    for (const auto& block : marbleBlocks) block->RecyclePathElements();
    marbleBlocks.clear();
    MarbleSpawner::instance()->populatePath(*this, runs);
    beginInsertBlock();
    insertBlock->PackElements(); // under the gate from the first frame on
}

void MovePath::beginInsertBlock()
{
    // Takes the next marble unchecked, so the queue must not be empty: feed asks first, and Reset
    // relies on populatePath. As the new block goes in at index 0, the one that takes marbles in
    // is the one nearest the track's start.
    marbleBlocks.insert(marbleBlocks.begin(), std::make_shared<MarbleBlock>(*this, *GetNextMarbleInPath()));
    insertBlock = marbleBlocks.front().get();
}

MarbleElement* MovePath::GetNextMarbleInPath()
{
    if (pathColorQueue.empty()) return nullptr;
    MarbleElement& marble = MarbleSpawner::instance()->SpawnMarble(this);
    marble.setNamedColor(pathColorQueue.back());
    pathColorQueue.pop_back();
    return &marble;
}

int MovePath::TryClearSetFromMarbleQueue(MarbleColor color)
{
    int count = 0;
    for (; !pathColorQueue.empty() && pathColorQueue.back().name == color; count++) pathColorQueue.pop_back();
    return count;
}

MarbleBlock* MovePath::GetMarbleBlockFor(const PathElement& element) const
{
    for (const auto& block : marbleBlocks)
        if (block->indexOf(element) >= 0) return block.get();
    return nullptr;
}

void MovePath::GetPathElements(std::vector<MarbleBlock::Element>& list) const
{
    list.clear();
    for (const auto& block : marbleBlocks)
        list.insert(list.end(), block->blockElements.begin(), block->blockElements.end());
}

MarbleBlock& MovePath::addBlockAfter(const MarbleBlock& block, PathElement& first)
{
    // The block must be in the list, for the new one goes one past its place. The returned
    // reference stays good when the list grows, as the list holds only pointers.
    const auto at = std::ranges::find(marbleBlocks, &block, &std::shared_ptr<MarbleBlock>::get);
    return **marbleBlocks.insert(at + 1, std::make_shared<MarbleBlock>(*this, first));
}
void MovePath::removeBlock(const MarbleBlock& block)
{
    // insertBlock is not reset here, so the block it points at must stay in the list; splitAfter
    // keeps the first one even when empty.
    std::erase_if(marbleBlocks, [&](const auto& each) { return each.get() == &block; });
}

// ---- motion

void MovePath::update()
{
    const bool isHeld = Time::delta() <= 0 && Time::unscaledDelta() > 0; // a frame of no time at all still settles it
    if (!isRunning || isHeld) return;
    moveBlocks(Time::delta());
    tellOfMerges();
    tellOfEqualEnds();
    feed();
    release();
}

// From the front to the rear: blocks that touch collapse into the rearmost within one frame.
void MovePath::moveBlocks(float deltaTime)
{
    // Each block is compared with the one ahead after both have moved. If blocks 0, 1 and 2 touch,
    // 2 goes into 1 and then 1 into 0.
    for (std::size_t i = marbleBlocks.size(); i-- > 0;) {
        MarbleBlock& block = *marbleBlocks[i];
        block.UpdateSpeed(deltaTime);
        block.startDistance += block.speed * deltaTime;
        block.SettleBlockElements();
        // Landings may have changed the list, but not what lies behind.
        if (i + 1 >= marbleBlocks.size() || block.endDistance <= marbleBlocks[i + 1]->startDistance) continue;
        MarbleBlock& ahead = *marbleBlocks[i + 1];
        block.MergeBlock(ahead);
        // If the feeding block is the one taken in, feed must go on with the block that now holds
        // its marbles.
        if (insertBlock == &ahead) insertBlock = &block;
        ahead.mergedInto = &block;
        disposedBlocks.push_back(std::move(marbleBlocks[i + 1]));
        marbleBlocks.erase(marbleBlocks.begin() + std::ptrdiff_t(i + 1));
    }
}

void MovePath::tellOfMerges()
{
    // The lists live until all have been told: one of these blocks may have taken in another.
    for (std::size_t i = 0; i < disposedBlocks.size(); i++)
        IMarbleGameDelegate::instance()->OnBlocksMerged(*disposedBlocks[i]->mergedInto, *disposedBlocks[i]);
    disposedBlocks.clear();
}

void MovePath::tellOfEqualEnds()
{
    // Runs in each frame while the colours match, so the delegate is told again and again and must
    // ignore repeats. An empty block has no end element and matches nothing.
    for (std::size_t i = 0; i + 1 < marbleBlocks.size(); i++) {
        MarbleBlock &rear = *marbleBlocks[i], &front = *marbleBlocks[i + 1];
        const PathElement *a = rear.GetLastElement(), *b = front.GetFirstElement();
        if (a && b && a->isMarble() && b->isMarble() && a->namedColor().name == b->namedColor().name)
            IMarbleGameDelegate::instance()->OnMagnetizeBlocks(rear, front);
    }
}

void MovePath::feed()
{
    if (!HasMarblesInQueue()) return;
    if (!insertBlock) beginInsertBlock();
    // More than one marble may fit after a long frame. With a radius of 25 and a start at 130, one
    // enters at 105, the start drops to 80, another enters at 55, and a start of 30 ends the loop.
    while (insertBlock->startDistance > float(MarbleSpawner::instance()->marbleSize) && HasMarblesInQueue()) {
        MarbleElement& marble = *GetNextMarbleInPath();
        marble.setDistanceAlongPath(insertBlock->startDistance - marble.radius);
        insertBlock->InsertElement(marble);
        insertBlock->startDistance = marble.distanceAlongPath() - marble.radius;
        marble.UpdateTransform();
    }
}

// Nothing pushes the rearmost block any more, so it goes on by itself.
void MovePath::release()
{
    if (HasMarblesInQueue()) return;
    const auto rearmost = std::ranges::find_if(marbleBlocks, [](const auto& block) { return !block->isEmpty(); });
    // A block that is still held or thrown back is left alone until backSpeedSeconds is 0; the
    // next frames try again.
    if (rearmost != marbleBlocks.end() && (*rearmost)->backSpeedSeconds == 0) (*rearmost)->isFixedSpeed = false;
}

// ---- gaps

int MovePath::TryFindGapsInPath(Vec3 start, Vec3 end, std::span<GapData> gaps) const
{
    const std::vector<Vec3>& points = spline->getUniformPoints();
    std::size_t count = 0;
    for (std::size_t i = 0; i + 1 < points.size(); i++) {
        const auto crossing =
            SegmentUtils::SegmentIntersects(Vec2(start), Vec2(end), Vec2(points[i]), Vec2(points[i + 1]));
        if (!crossing) continue;
        const Vec3 world = transform().toWorld({*crossing, 0});
        const float place = spline->GetClosestPointOnPath(world, float(i) / float(points.size()));
        const auto size = TryGetGapSize(place);
        if (!size) continue;
        Log::debug("GapSize:{}", *size);
        // Written before the count is compared, so the span needs room for at least one gap.
        // Crossings over solid marbles have no size and take no slot.
        gaps[count++] = {*crossing, place, *size};
        if (count < gaps.size()) continue;
        Log::error("Gap count exceeds the size of the gapDatas array, initialize a larger array to avoid this case");
        break;
    }
    return int(count);
}

std::optional<float> MovePath::TryGetGapSize(float pathPercent) const
{
    const PathElement* before = nullptr; // the front end of the last block
    const auto between = [=](const PathElement& a, const PathElement& b) {
        return a.pathPosition < pathPercent && pathPercent < b.pathPosition;
    };
    for (const auto& block : marbleBlocks) {
        if (block->isEmpty()) continue;
        const PathElement &rear = *block->GetFirstElement(), &front = *block->GetLastElement();
        // Centres at 400 and 600 with radii of 25 leave a gap of 150.
        if (before && between(*before, rear))
            return rear.distanceAlongPath() - before->distanceAlongPath() - before->radius - rear.radius;
        before = &front;
        if (!between(rear, front)) continue;
        // A run that is vanishing counts as a gap, wherever the block is crossed.
        const auto& elements = block->blockElements;
        const auto from = std::ranges::find_if(elements, [](const auto& each) { return !each->isCollider; });
        if (from == elements.end()) continue;
        const auto to =
            std::find_if(from, elements.end(), [](const auto& each) { return each->isCollider && each->isMarble(); });
        // The run ends past its first element, since that one is no collider, so stepping back by
        // one stays inside it. Vanishing marbles at 300, 350 and 400 with radii of 25 give 100 +
        // 50 = 150. Spacers inside the run count with it.
        const PathElement &a = **from, &b = **(to - 1);
        return b.distanceAlongPath() - a.distanceAlongPath() + a.radius + b.radius;
    }
    return {};
}

// "RRGG 100, Y 0": the blocks from the rear, with their speeds; "_" is room for a marble, small letters vanish.
void MovePath::describe(Description& values) const
{
    std::string chain;
    int marbles = 0;
    for (const auto& block : marbleBlocks) {
        if (!chain.empty()) chain += ", ";
        for (const auto& element : block->blockElements) {
            const char letter = marbleColorNames[std::size_t(element->namedColor().name)][0];
            chain += !element->isMarble() ? '_' : element->isCollider ? char(letter - 'a' + 'A') : letter;
            marbles++;
        }
        chain += fmt::format(" {:.0f}", block->speed);
    }
    values("chain", chain);
    values("marbles", marbles);
    values("queue", int(pathColorQueue.size()));
}
