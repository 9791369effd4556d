// Makes marbles and the room for them, and draws the colours: of the track's supply and of the cannon's hopper. Both
// players of a match get the same, so the order of all draws is part of the rules.
#pragma once
#include "core/chance/SeededRandomSequence.hpp"
#include "core/helpers/TemplatePool.hpp"
#include "games/marble/board/MarbleColor.hpp"

class Cannon;
class MarbleElement;
class MovePath;
class SpacerElement;

class MarbleSpawner : public engine::Component {
public:
    engine::Ref<MarbleElement> marbleElementTemplate;
    engine::Ref<SpacerElement> spacerElementTemplate;
    engine::Ref<engine::Transform> poolTransform;
    // Their order changes with each draw, and stays so for the next round.
    std::vector<NamedColor> namedColors{{{1, 0.92f, 0.016f, 1}, MarbleColor::yellow}};
    std::vector<int> chainLengths{1, 2, 3, 4};

    static constexpr int marbleSizeDefault = 50;
    int marbleSize = marbleSizeDefault; // a marble's width, in units of the play area
    int randomPoolSize = 20;            // of each row of draws
    int poolSizeMarbles = 75, poolSizeSpacers = 25;

    static MarbleSpawner* instance() { return latest->get(); }

    void ResetRandomSeeds(); // at each round's start, before cannon and tracks
    void populatePath(MovePath& path, int numSets);
    void populateHopper(Cannon& cannon);
    MarbleElement& SpawnMarble(const engine::Ref<MovePath>& path);
    SpacerElement& SpawnSpacer(MovePath& path);
    NamedColor GetNamedColor(MarbleColor color) const;

    int rank() const override { return -10; } // tracks and cannon ask it as soon as they start

protected:
    void created() override;
    void started() override;

private:
    static inline engine::Static<engine::Ref<MarbleSpawner>> latest;
    TemplatePool templatePool;
    SeededRandomSequence randomValuesPath{randomPoolSize}, randomValuesHopper{randomPoolSize};
};
