/*
 * Hands out pooled marbles and spacers and draws the colours for tracks and hopper. created() must
 * have set up the pool before started() fills it. Tracks and hopper have a random sequence each,
 * so the number of draws for one doesn't shift the values of the other.
 */
#include "games/marble/board/MarbleSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "games/marble/board/Cannon.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MovePath.hpp"
#include "games/marble/board/SpacerElement.hpp"

using engine::Ref;

void MarbleSpawner::created()
{
    if (instance()) return setEnabled(false), engine::destroy(object()); // one is enough
    latest = Ref(this);
    randomValuesPath = randomValuesHopper = SeededRandomSequence(randomPoolSize);
    templatePool = TemplatePool(poolTransform);
}
void MarbleSpawner::started()
{
    templatePool.prepare(Ref(marbleElementTemplate->object()), poolSizeMarbles);
    templatePool.prepare(Ref(spacerElementTemplate->object()), poolSizeSpacers);
}

void MarbleSpawner::ResetRandomSeeds()
{
    // The order of these two draws decides which sequence gets which seed, so swapping them
    // changes both.
    randomValuesPath.setSeed(MultiplayerModel::Random::ValueInt());
    randomValuesHopper.setSeed(MultiplayerModel::Random::ValueInt());
}

// What has been drawn goes to the end of its list, from where the next draw doesn't take it: no two runs in a row are
// of one colour or length.
template <class T> static T drawAnother(std::vector<T>& list, float value)
{
    // The list must not be empty. With yellow, red, green, blue and a value of 0.5, index 1 is
    // drawn: red changes places with blue, and the next draw chooses among yellow, blue and green.
    const std::size_t last = list.size() - 1, index = std::min(std::size_t(value * float(last)), last);
    std::swap(list[index], list[last]);
    return list[last];
}

void MarbleSpawner::populatePath(MovePath& path, int numSets)
{
    path.pathColorQueue.clear();
    for (int i = 0; i < numSets; i++) {
        // Length and colour come from the same sequence, so their order matters for a given seed.
        // Both lists stay rearranged for the next track.
        const int length = drawAnother(chainLengths, randomValuesPath.next());
        const NamedColor color = drawAnother(namedColors, randomValuesPath.next());
        path.pathColorQueue.insert(path.pathColorQueue.end(), std::size_t(length), color);
    }
}

void MarbleSpawner::populateHopper(Cannon& cannon)
{
    constexpr int count = 50;
    cannon.hopperColorQueue.clear();
    for (int i = 0; i < count; i++) {
        // The index refers to namedColors as populatePath last left it, so filling tracks before
        // or after changes the hopper's colours. Here a colour may follow itself.
        const std::size_t index = std::size_t(randomValuesHopper.next() * float(namedColors.size()));
        cannon.hopperColorQueue.push_back(namedColors[std::min(index, namedColors.size() - 1)]);
    }
}

MarbleElement& MarbleSpawner::SpawnMarble(const Ref<MovePath>& path)
{
    MarbleElement& marble = *templatePool.getInstance(marbleElementTemplate);
    // A pooled marble still has the values of its last use. Its colour isn't set here and is left
    // to the caller.
    marble.rect().setSize(engine::Vec2(float(marbleSize)));
    marble.transform().setLocalScale(1);
    marble.radius = float(marbleSize) / 2;
    marble.pathPosition = 0;
    marble.movePath = path;
    return marble;
}

SpacerElement& MarbleSpawner::SpawnSpacer(MovePath& path)
{
    SpacerElement& spacer = *templatePool.getInstance(spacerElementTemplate);
    spacer.movePath = path;
    return spacer;
}

NamedColor MarbleSpawner::GetNamedColor(MarbleColor color) const
{
    const auto found = std::ranges::find(namedColors, color, &NamedColor::name);
    // A colour that isn't in play yields the default, whose name is white.
    return found == namedColors.end() ? NamedColor{} : *found;
}
