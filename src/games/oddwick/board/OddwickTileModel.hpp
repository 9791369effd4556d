// The kinds of pieces: what each is, what it looks like and earns, and what takes its place.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/SceneObject.hpp"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct Sprite;
}

struct OddwickTileModel {
    using Template = engine::Ref<engine::SceneObject>;

    enum class Type : int {
        Unknown = -1,
        Type1,       // homes; the last join lights the Great Wick
        Type2,       // moons, with a goal of their own
        Type3,       //
        MergeAny,    // star: joins the groups around it
        DamageAny,   // bomb: clears a cell
        Immovable,   // rubble
        Wanderer,    // slug: steps each turn, and gives up when it is fenced in
        Jumper,      // sleepwalker: jumps each turn
        Collectible, // coin, for a tap
        Victory      // ends the round
    };
    static const char* nameOf(Type type);

    std::string name, picture;
    const engine::Sprite* tileSprite = nullptr;
    Type type = Type::Unknown;
    int rank = 1;
    engine::Color color;                    // of the picture
    std::string_view fontMaterial = "Bold"; // of the rank
    int scorePlace = 0;                     // for one that comes out of a join, or from under a cleared piece
    int scoreCreate = 0;                    // for putting it down where nothing joins
    int scoreCollect = 0;                   // for a tapped coin
    int scoreDamage = 0;                    // for clearing it
    bool canMove = false, canMerge = true, showRank = true;
    bool showColor = true; // what slides into it takes on its colour
    const OddwickTileModel* modelToPlace = nullptr;
    const OddwickTileModel* modelOnDamage = nullptr;

    // What the game scene shows them with; pages that only draw pieces leave these out.
    Template tileTemplate, hintTemplate, fxCollect, fxAddToBoard, fxAddToHopper, fxDamage;

    // As boards are written for tests and scripts: 1 to 19 for homes, m1 for a moon, a letter for the others.
    std::string sign() const;
};

// What a mode deals: how often each kind comes, and what lies there at the start.
struct OddwickMode {
    std::vector<int> typeWeights;
    std::vector<const OddwickTileModel*> startingTiles;
};

// All that is told by the content file "oddwick.json". Whoever keeps models keeps the set.
class OddwickTileSet {
public:
    using Model = OddwickTileModel;
    using Type = Model::Type;

    static std::shared_ptr<OddwickTileSet> load(); // throws if the file says what can't be

    const std::vector<std::unique_ptr<Model>>& all() const { return models; }
    std::vector<const Model*> allOf(Type type) const; // by rank
    const Model* find(Type type, int rank = 1) const;

    OddwickMode easy, med, hard, mega;
    const OddwickMode& mode(int gameRank) const; // any other than 1, 3 and 4 plays like 2
    std::vector<int> rankWeights;
    int spawnRange = 4, minStageToMoveRange = 0;

private:
    std::vector<std::unique_ptr<Model>> models;
};
