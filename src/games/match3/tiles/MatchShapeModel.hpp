// A kind of tile: colour, special, crate, fire ... The content file says how it behaves, a title's scene how it looks.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/draw/Sprite.hpp"
#include "engine/scene/SceneObject.hpp"
#include "games/match3/board/MatchCell.hpp"
#include <string>
#include <vector>

struct MatchShapeModel {
    using Template = engine::Ref<engine::SceneObject>;
    using Sprite = const engine::Sprite*;

    enum class Type : int {
        Unknown = -1,
        BasicBlock1,
        BasicBlock2,
        BasicBlock3,
        BasicBlock4,
        BasicBlock5,
        BasicBlock6,
        BlockNoBreak,
        ObjectiveBlock,
        SpawnerBlock
    };
    enum class PowerupType : int {
        None,
        RocketX,
        RocketY,
        RocketDouble,
        RocketTriple,
        Bomb,
        DoubleBomb,
        Spinner,
        SpinnerBomb,
        SpinnerRocket,
        DoubleSpinner
    };
    // By value, as the content file has them.
    static constexpr const char* typeNames[] = {"BasicBlock1",  "BasicBlock2",    "BasicBlock3",
                                                "BasicBlock4",  "BasicBlock5",    "BasicBlock6",
                                                "BlockNoBreak", "ObjectiveBlock", "SpawnerBlock"};
    static constexpr const char* powerupNames[] = {"None",         "RocketX",       "RocketY",      "RocketDouble",
                                                   "RocketTriple", "Bomb",          "DoubleBomb",   "Spinner",
                                                   "SpinnerBomb",  "SpinnerRocket", "DoubleSpinner"};
    static constexpr int TypeCountTap = 4, TypeCountSwap = 6; // colours in play, before what board and goal change

    // 0 for none. Strict: each combination is a class of its own; else 1 rockets, 2 bombs, 3 spinners.
    static int PowerupClass(PowerupType type, bool strict);
    static PowerupType plainOf(PowerupType type); // the rocket, bomb or spinner that stands for its class
    static bool isCombination(PowerupType type);  // of two

    std::string name;
    char letter = 0; // in the content's boards

    // How it behaves.
    Type type = Type::BasicBlock1;
    PowerupType powerup = PowerupType::None;
    bool canMove = true, canSelect = true, canMerge = true;
    bool canDamage = false;         // clears damage it instead
    int hitsToBreak = 0;            // hits that it survives; with a damage model, hits that it takes in all
    bool hasSpinState = true;       // shakes while an atom holds it
    bool popAtBottom = false;       // a digger: goes only when nothing playable lies below it
    bool willCreep = false;         // spreads each turn
    bool powerupDamageOnly = false; // matches beside it do nothing
    Type damageByColor = Type::Unknown;
    bool isBig = false;
    MatchCell bigSize{1, 1};
    int bigGoalCount = 1;           // what a big one counts toward its goal
    bool isGoalIncremental = false; // so does each hit
    const MatchShapeModel* spawnOnDamage = nullptr;
    const MatchShapeModel* swapOnDamage = nullptr;  // turns into this one when hit
    const MatchShapeModel* modelForGoals = nullptr; // counts as this one

    // How it looks.
    std::string title; // in tips
    Sprite tileSprite = nullptr, goalSprite = nullptr, goalCompleteSprite = nullptr;
    Sprite decalSpriteRocket = nullptr, decalSpriteRocketHorizontal = nullptr, decalSpriteBomb = nullptr,
           decalSpriteSpin = nullptr; // shown instead while its group would make that special
    std::vector<Sprite> breakArt;     // by hits taken
    engine::Color primaryColor;       // of its shards and its light
    bool hasDecals = false, randomFlipX = false, randomIdleAnim = true, blockGoalAnimation = false;
    Template tileTemplate;
    Template fxCollect, fxDamage, fxSpinning, fxCollectSpinner, fxCreeping, fxCreeperSpawn;
    Template fxCreated;  // where a special is made
    Template fxCollapse; // flies with the tiles that make it

    // What gets it off the board, as tips, cards and lessons tell it apart.
    enum class Kind : int {
        Default, // a match takes it
        Creeper,
        Digger,
        Spawner,
        PowerupDamage,      // only specials hurt it
        PowerupDamageFirst, // or open it
        Crate,              // hit from beside until it breaks
        Pop2,               // twice
        Pop1                // once, and it falls with the others
    };
    Kind kind() const;
    bool isPowerup() const { return powerup != PowerupType::None; }
    bool isBasic() const { return int(type) >= 0 && int(type) < TypeCountSwap; }
};
