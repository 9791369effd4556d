// Keeps the cards below it in drawing order by their height over the table: one that is lifted lies above its
// neighbours.
#pragma once
#include "engine/scene/Component.hpp"

class PlayingCard;

class CardSorter : public engine::Component {
public:
    bool isAlive = true;

    void sortChildren();
    static int CompareChildren(const PlayingCard& lhs, const PlayingCard& rhs); // below 0: `lhs` is drawn first

protected:
    void started() override { start(keepSorted()); }

private:
    engine::Routine keepSorted();
};
