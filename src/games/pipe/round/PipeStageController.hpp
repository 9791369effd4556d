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

    bool allowReplace = false;     // a dropped piece may take the place of a dry one, which is lost
    bool allowBoardPickup = false; // dry pieces may be moved and swapped
    float startScaleTime = 1;      // START and END grow out of nothing
    Anims::Modes startScaleMode = Anims::Modes::Spring;
    float timeBufferFromPowerup = 3; // seconds for which a bridge stops the clock

    void requestFastForward();
    void setSpeedNormal();
    void setSpeedFast();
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

    virtual void setStageColors(int stage);
    void prepareStage(const PipeStageRules& newRules); // an empty board
    engine::Routine beginStage();                      // then it is the player's turn
    virtual void stageBegins() {}                      // it is

    void dropHeldShape(); // back to where it came from
    void setSpeedHighlight(bool enabled);
    void showScore(engine::Vec3 from) { timerView->setScore(game->score, true, from); }

    std::shared_ptr<PipeGameSession> game;
    PipeSolver solver;
    PipeStageRules rules;
    PipeColorModel::ColorBlock colors;
    engine::Color bombColor; // of what bursts
    GridPosition startGridPos, endGridPos;
    PipeKind::ShapeType endPipeType = PipeKind::ShapeType::Block; // where the next stage begins
    Ref<PipeShape> endShape;
    bool keepsNames = false; // of START and END, until water comes
    bool isStageOn = false;  // from the card's end to the tally's end
    bool flowActive = false;

private:
    PipeShape& land(PipeShape& shape, GridPosition cell);
    void landStart(const PipeStagePlan::End& start);
    void landEnd(const PipeStagePlan::End& end);
    void deal();
    void updateSolver();
    void showtPathClosed();
    void showtPathOpen();
    void enterShape(PipeShape& shape);
    bool canBeMended(const PipeSolver::Lead& gap) const;
    Exit waitForPlayer(GridPosition gap);

    // The last piece that water has entered, and by which side.
    GridPosition lastGridPos;
    Side lastEnterDir = Side::None;
    Ref<PipeShape> heldShape;
    bool pathClosed = false;
    bool isWaiting = false; // the water, for the player
    float slowableFrom = 0; // by a tap: before, it would be meant for Fast
};
