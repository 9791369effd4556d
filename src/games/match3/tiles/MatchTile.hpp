// A tile of the board. The board decides what happens to it; the tile carries it out: it falls, lands, changes places,
// takes hits, joins others and leaves. Its object is pooled: switched off it is free for another use.
//
// Positions are in the units of the board, whose origin is its middle, so that a shaken screen can't shift the game.
#pragma once
#include "engine/base/Static.hpp"
#include "games/match3/tiles/MatchShapeModel.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Animator;
class Image;
} // namespace engine
class MatchGameGrid;

// Further states of a tile's animator.
namespace MatchTileMoves {
inline constexpr std::string_view selected = "Selected", shake = "Shake", intro = "Bomb-Intro", sign = "Sign",
                                  hint = "Hint";
}

// For tiles that lose a picture with each hit, such as a tray of cupcakes. It breaks with the last one.
class MatchTileDamageModel : public engine::Component {
public:
    std::vector<MatchShapeModel::Template> hitItems;  // at least as many as the model's hitsToBreak
    std::vector<MatchShapeModel::Template> hitItemFX; // for the first of them; may be empty

    void setModel(const MatchShapeModel& newModel);
    bool applyDamage(const MatchShapeModel& model, MatchGameGrid& grid, class MatchTile& tile, int dmg);

private:
    int hitsToBreak = 0;
};

class MatchTile : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Template = MatchShapeModel::Template;
    using PowerupType = MatchShapeModel::PowerupType;
    using Type = MatchShapeModel::Type;
    enum class State : int {
        Ready, // at rest: only then it counts as settled
        Swapping,
        Falling,
        Collecting,
        Shaking,
        Transitioning,
        Spinning, // held by an atom: doesn't fall
        Removing,
        Creeping
    };

    // Set on the template.
    engine::Ref<engine::Image> image, highlight;
    engine::Ref<engine::Transform> animTransform; // what the animator moves; the image hangs below it
    Vec2 baseSize{88};                            // of the art at scale 1; for big tiles of all of it
    engine::Ref<engine::Animator> animator;       // optional
    // Its states; a template has those that it wants to show.
    std::string_view animStateIdle = "Idle", animTriggerCollect = "Collect";
    std::string_view animTriggerReset; // before each new use; empty: the idle state
    std::string_view animTriggerPowerupMerged = "PowerupMerged", animTriggerSpinning = "Spinning",
                     animTriggerSpinningGoal = "SpinningGoal", animTriggerPowerupSpinSpawn = "PowerupSpinSpawn";
    std::string_view animTriggerStage2 = "Stage2", animTriggerStage3 = "Stage3", animTriggerSpawnerDone = "SpawnerDone";
    std::string_view animTriggerCreepUp = "CreepUp", animTriggerCreepDown = "CreepDown",
                     animTriggerCreepRight = "CreepRight", animTriggerCreepLeft = "CreepLeft";
    bool isFxTriggeredWithTile = true; // the model's effect shows when it is collected
    bool animBlockScaleDown = false;   // collecting waits for the animator instead of shrinking the tile
    float animCollectBlockTime = 0.3f, animSpeedMerge = 0.25f, animSpeedRemove = 0.25f;
    Anims::Modes animModeMerge = Anims::Modes::EaseIn;
    float collapseTimeScalar = 1;
    float creeperSpawnAnimTime = 1;
    Anims::Modes creeperSpawnAnimMode = Anims::Modes::None;
    engine::Curve creeperSpawnAnimCurve;

    const MatchShapeModel* model = nullptr;
    MatchCell gridPos{noCell};         // of a big tile the lower left cell
    int useCount = 0;                  // tells one use of the pooled object from the next
    bool powerupDefused = false;       // its special doesn't go off when its cell is cleared
    bool isScoringPowerup = true;      // not if an atom has made it
    float initialTileDropVelocity = 1; // that a fall begins with; up to 1 the tile keeps the one that it has
    Vec2 targetSize{0}, targetScale{1};
    static inline engine::Static<int> NameIndex{0}; // tells the objects apart

    // ---- set-up and placement

    void setModel(const MatchShapeModel& newModel);
    void scaleToSize(Vec2 cellSize);
    // Falls from `pos` to `floorPos`, or stands there at once.
    void addToGrid(MatchGameGrid& newGrid, Vec3 pos, Vec3 floorPos, MatchCell newGridPos);
    void overrideDecal(PowerupType pup); // shows what its group would make; None: itself
    void restart();
    void setName(); // of its object, by its kind

    bool isReady() const { return state == State::Ready; }
    State getState() const { return state; }
    bool canFall() const { return model->canMove && state != State::Spinning; }
    bool shouldRemoveOnLocked() const;
    bool canCreeperEat() const;
    Vec3 getPosition() const; // in the world
    void setPosition(Vec3 pos) { transform().setPosition(pos); }
    void moveTo(Vec3 pos, MatchCell newGridPos); // at once
    void debugPosition();                        // makes it stand out
    Vec3 boardPosition() const { return transform().localPosition(); }
    void setSelected(bool newSel);
    void setFallDelay(float newDelay) { fallDelay = newDelay; }
    void fallTo(Vec3 floorPos, MatchCell newGridPos);
    void step(float time); // a frame of falling and landing; the board calls it for the tiles that it holds

    bool takesHit(bool isPowerupDamage, Type dmgType) const; // no: it does nothing to this kind of tile
    bool applyDamage(int dmg);                               // one that it takes; true if the tile is broken

    // ---- what takes its time

    engine::Routine animateTo(Vec3 pos, MatchCell newGridPos, float time, Anims::Modes mode, engine::Curve curve,
                              float scaleTo); // a swap
    engine::Routine mergeTo(Vec3 pos);
    void collect();
    void collapse(Vec3 toPos, bool deactivateOnEnd);
    void remove(bool animated);
    void shake();
    void creepTo(MatchCell dir);
    void creeperSpawn();
    void beginSpinAnimation();
    void endSpinAnimation();
    void appear(); // as a special that has just been made
    void beginPowerupSpinAnimation() { play(animTriggerPowerupSpinSpawn); }
    void setMergedOnto() { play(animTriggerPowerupMerged); }
    void setSpawnComplete() { play(animTriggerSpawnerDone); }
    void beginTransition(bool transIn);
    void scaleUp(float newScale, float time);
    void play(std::string_view move);

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    void setState(State newState); // what leaves the board is no longer chosen
    void fall(float time);
    void land(Vec3 floorPos);
    void beginLanding(float speed);
    void updateLanding(float time);
    void spawnFx(const Template& fx, float angle = 0) const;
    void setScale(Vec2 scale) { transform().setLocalScale({scale, 1}); }
    void leave(); // back to the pool; ends all that runs on the tile

    engine::Routine collecting();
    engine::Routine collapsing(Vec3 toPos, bool deactivateOnEnd);
    engine::Routine removing();
    engine::Routine shaking();
    engine::Routine growing();
    engine::Routine transition(bool transIn);

    engine::Ref<MatchGameGrid> grid;
    engine::Ref<MatchTileDamageModel> damageModel;
    State state = State::Ready;
    bool isSelected = false;
    int hitsToBreak = 0;
    Vec3 targetPos{0}, vel{0};
    float fallDelay = 0;

    bool landAnimActive = false;
    float landAnimPower = 0, landAnimTime = 0, landAnimTimeMax = 1;
    Vec2 landAnimScale{1};
};
