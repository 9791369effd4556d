// One stage: START and END land, pieces are dealt and laid, the water runs until it reaches END or an open end. What
// comes before, after and around it is the round's: see PipeGameController.
//
// After the clock the water runs on, fast, and between two stages everything stands still: `flowActive` says whether
// there is water on its way.
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/pipe/board/PipeStageRules.hpp"
#include "games/pipe/round/PipeGameSession.hpp"
#include "games/pipe/water/PipeFillImage.hpp"
#include "games/pipe/water/PipeSolver.hpp"

class PipeFX;
class PipeFastButton;
class PipeShapeSpawnerView;

class PipeStageController : public RoundController, public IPipeDragGameDelegate {
public:
    using Side = Anims::SlideDir;
    template <class T> using Ref = engine::Ref<T>;

    Ref<PipeGameGrid> gameGrid;
    Ref<PipeShapeSpawnerView> spawner;
    Ref<PipeFillImage> fillController;
    Ref<PipeFX> effects;
    Ref<PipeFastButton> fastButton;
    Ref<PipeAudioModel> audioModel;
    Ref<engine::Transform> inPlayPanel; // holds the piece in the hand

    bool allowReplace = false;    // a dropped piece may take the place of a dry one, which is lost
    bool allowBoardPickup = true; // dry pieces may be moved and swapped
    float startScaleTime = 1;     // START and END grow out of nothing
    Anims::Modes startScaleMode = Anims::Modes::Spring;
    float timeBufferFromPowerup = 3; // seconds for which a bridge stops the clock

    void requestFastForward();
    void addTimeBuffer(float time) { timeBuffer = std::max(timeBuffer, 0.f) + time; }

    bool pickupShape(PipeShape& shape) override;
    void dragShape(PipeShape& shape) override;
    void dropShape(PipeShape& shape) override;
    Exit exitShape(PipeShape& shape, GridPosition cell, Side exitDir) override;

    void timerStart() override;
    void describe(engine::Description& values) const override;

protected:
    virtual void stageCleared(Side enterDir) = 0;               // water has reached END by that side
    virtual void stageSpilled(PipeShape& shape, Side side) = 0; // and here it left the pipes

    void created() override;
    void update() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    bool clockWaits() const override { return true; }
    bool isInPlay() const override { return isStageOn && !isEnding; }
    bool isMoveUnderWay() const override { return pathClosed; } // the water reaches END by itself
    void playEnds(Reason) override { flowActive = false; }      // what has happened is seen before a banner tells it
    void showLoss(const std::string& words);
    bool mayMove() const override { return flowActive && timeNow > 0 && RoundController::mayMove(); }

    void prepareStage(const PipeStageRules& newRules, const PipeColorModel::ColorBlock& newColors); // an empty board
    engine::Routine beginStage(); // then it is the player's turn
    virtual void stageBegins() {} // it is

    void dropHeldShape(); // back to where it came from
    void setSpeedFast(bool isFast);
    void showScore(engine::Vec3 from) { timerView->setScore(game->score, true, from); }

    std::shared_ptr<PipeGameSession> game;
    PipeSolver solver;
    PipeStageRules rules;
    PipeColorModel::ColorBlock colors;
    std::optional<PipeStagePlan::End> end; // of this stage, then of the last one
    Ref<PipeShape> endShape;
    bool isStageOn = false; // from the card's end to the tally's end
    bool flowActive = false;

private:
    PipeShape& land(PipeShape& shape, GridPosition cell);
    void landStart(const PipeStagePlan::End& start);
    void landEnd(const PipeStagePlan::End& end);
    void deal();
    void updateSolver();
    void showPathClosed();
    void showPathOpen();
    void enterShape(PipeShape& shape);
    bool canBeMended(const PipeFlowHead& gap) const;
    Exit waitForPlayer(GridPosition gap);

    PipeFlowHead flowHead; // the last piece that water has entered
    Ref<PipeShape> heldShape;
    bool pathClosed = false;
    bool isWaiting = false; // the water, for the player
};
