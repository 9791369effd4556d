// Draws items as often as their weights say, with a generator of its own that the clock seeds: other players draw
// differently, and a play script, which sets the clock, draws the same each time.
#pragma once
#include "engine/scene/Time.hpp"
#include <random>
#include <vector>

template <class Item> class WeightedRandomBag {
public:
    void AddEntry(Item item, double weight)
    {
        entries.push_back({weight, std::move(item)});
        accumulatedWeight += weight;
    }

    // False, and `item` as it was, if nothing is left.
    bool GetRandom(bool removeFromBag, Item& item)
    {
        double r = std::generate_canonical<double, 53>(rand) * accumulatedWeight;
        for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
            r -= entry->weight;
            if (r > 0) continue;
            item = entry->item;
            if (!removeFromBag) return true;
            accumulatedWeight -= entry->weight;
            entries.erase(entry);
            return true;
        }
        return false;
    }

private:
    struct Entry {
        double weight;
        Item item;
    };
    std::vector<Entry> entries;
    double accumulatedWeight = 0;
    std::mt19937_64 rand{std::uint64_t(engine::Time::utcSeconds())};
};
