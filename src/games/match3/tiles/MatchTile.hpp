// A tile of the board. The board decides what happens to it; the tile carries it out: it falls, lands, changes places,
// takes hits, joins others and leaves. Its object is pooled: switched off it is free for another use.
//
// Positions are in the units of the board, whose origin is its middle, so that a shaken screen can't shift the game.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Animator;
class Image;
} // namespace engine
class MatchGameGrid;

// States of a tile's animator. A template has those that it wants to show.
namespace MatchTileMoves {
inline constexpr std::string_view idle = "Idle", selected = "Selected", collect = "Collect", shake = "Shake",
                                  merged = "PowerupMerged", spinning = "Spinning", spinningGoal = "SpinningGoal",
                                  spinSpawn = "PowerupSpinSpawn", intro = "Bomb-Intro", stage2 = "Stage2",
                                  stage3 = "Stage3", sign = "Sign", hint = "Hint";
}

class MatchTile : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Template = MatchShapeModel::Template;
    using PowerupType = MatchShapeModel::PowerupType;
    enum class State : int {
        Ready, // at rest: only then it counts as settled
        Swapping,
        Falling,
        Collecting,
        Shaking,
        Transitioning,
        Spinning, // held by an atom: doesn't fall
        Removing
    };

    // Set on the template.
    engine::Ref<engine::Image> image, highlight;
    engine::Ref<engine::Transform> animTransform; // what the animator moves; the image hangs below it
    engine::Ref<engine::Animator> animator;
    Vec2 baseSize{88};              // of the art at scale 1; for big tiles of all of it
    std::vector<Template> hitItems; // such as cupcakes on a tray: each hit takes the last, and the tile goes with all
    float collapseTimeScalar = 1;

    const MatchShapeModel* model = nullptr;
    MatchCell gridPos{noCell};    // of a big tile the lower left cell
    float burstDelay = 0;         // when it is collected, its picture goes so much later
    int useCount = 0;             // tells one use of the pooled object from the next
    bool powerupDefused = false;  // its special doesn't go off when its cell is cleared
    bool isScoringPowerup = true; // not if an atom has made it
    Vec2 targetScale{1};

    // ---- set-up and placement

    void setModel(const MatchShapeModel& newModel);
    void scaleToSize(Vec2 cellSize);
    // Falls from `pos` to `floorPos`, or stands there at once.
    void addToGrid(MatchGameGrid& newGrid, Vec3 pos, Vec3 floorPos, MatchCell newGridPos);
    void overrideDecal(PowerupType pup); // shows what its group would make; None: itself

    bool isReady() const { return state == State::Ready; }
    State getState() const { return state; }
    bool canFall() const { return model->canMove && state != State::Spinning; }
    bool isPlain() const { return model->isBasic() && !model->isPowerup(); } // may be shuffled or burnt
    Vec3 getPosition() const;                                                // in the world
    Vec3 boardPosition() const { return transform().localPosition(); }
    void setSelected(bool newSel);
    void setFallDelay(float newDelay) { fallDelay = newDelay; }
    void fallTo(Vec3 floorPos, MatchCell newGridPos);
    void step(float time); // a frame of falling and landing; the board calls it for the tiles that it holds

    bool applyDamage(bool isPowerupDamage); // one hit; true if the tile is broken

    // ---- what takes its time

    engine::Routine animateTo(Vec3 pos, MatchCell newGridPos, float time, float scaleTo); // a swap
    engine::Routine mergeTo(Vec3 pos);
    void gatherAt(Vec3 pos); // when it is collected, its picture slides there: into the special that its run makes
    void collect();
    void collapse(Vec3 toPos);
    void remove(bool animated);
    void shake();
    void creeperSpawn();
    void beginSpinAnimation();
    void endSpinAnimation();
    void appear(); // as a special that has just been made
    void beginTransition(bool transIn);
    void play(std::string_view move);

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    void fall(float time);
    void land();
    void updateLanding(float time);
    bool takeItem();
    void showStage();
    void spawnFx(const Template& fx) const;
    void setScale(Vec2 scale) { transform().setLocalScale({scale, 1}); }
    void leave(); // back to the pool; ends all that runs on the tile

    engine::Routine collecting();
    engine::Routine collapsing(Vec3 toPos);
    engine::Routine removing();
    engine::Routine shaking();
    engine::Routine growing();
    engine::Routine transition(bool transIn);

    engine::Ref<MatchGameGrid> grid;
    State state = State::Ready;
    int hitsToBreak = 0;
    Vec3 targetPos{0}, velocity{0};
    float fallDelay = 0;
    std::optional<Vec3> gatherPos;

    bool landAnimActive = false;
    float landAnimTime = 0, landAnimTimeMax = 1;
    Vec2 landAnimScale{1};
};
