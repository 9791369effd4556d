// A shot and what comes of it: it flies, lands, matches, drops what hung on it, is scored and makes room for the next.
// When the hopper is empty the stage ends, and a goal that was missed pushes the field down. The round around all this
// is the controller's, which derives from it.
#pragma once
#include "engine/physics/Physics.hpp"
#include "frame/round/RoundController.hpp"
#include "games/bubble/board/BubbleAudioModel.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "games/bubble/round/BubbleDorvoGameSession.hpp"

class BubbleCannon;
class BubbleComboMeter;
class BubbleSpawnerView;
class BubbleTimerView;

// Tells when a field is cleared.
class BubbleDorvoSolver {
public:
    void setupGrid(const engine::Ref<BubbleGameGrid>& newGrid) { gameGrid = newGrid; }
    bool checkGameComplete() const { return gameGrid && gameGrid->countActiveRows() <= 0; }

private:
    engine::Ref<BubbleGameGrid> gameGrid;
};

class BubbleShots : public RoundController, public IBubbleGameDelegate {
public:
    // What the scene wires.
    engine::Ref<BubbleGameGrid> gameGrid;
    engine::Ref<BubbleSpawnerView> spawner;
    engine::Ref<BubbleCannon> cannon;
    engine::Ref<BubbleComboMeter> comboMeter;
    engine::Ref<BubbleTimerView> bubbleTimerView; // the same as timerView
    engine::Ref<BubbleAudioModel> audioModel;
    engine::Ref<engine::Camera> fieldCamera; // sees the bubbles

    // The stages: bubbles in the hopper, and matches that light all lamps. The first ones come in this order.
    std::vector<int> bubblesPerStage, bubblesNeededPerStage;
    int easyStages = 2;
    float scorePopDelay = 0.05f; // between the pops of a group

    void inputDelay(float time) override;
    void inputStart() override;

    // What grid, cannon and bubbles tell.
    void processCombinations(const BubbleMatches& matches) override;
    bool fireBubble(BubbleShape& shape, engine::Vec3 dir) override;
    void bubbleCollided(BubbleShape& shape, BubbleShape* otherShape, engine::Vec3 moveDelta) override;
    void bubbleBounced(BubbleShape& shape, bool wall) override;
    void dropShape(BubbleShape& shape, int column, int row) override;
    void killShape(BubbleShape& shape) override;
    void gridFilled() override;
    bool isInputActive() const override { return RoundController::isInputActive(); }
    bool allowInputResume() const override { return RoundController::allowInputResume(); }
    bool getValidGridPos(const BubbleShape& shape, engine::Vec2& gridPos) const override;
    const ComboTuning& tuning() const override { return comboTuning; }

protected:
    std::shared_ptr<GameSession> session() const override { return game; }
    bool isSettled() const override { return gameComboCounting == 0 && !isAnythingMoving(); }
    bool isMoveUnderWay() const override { return isOverfull; }

    engine::Routine loadCannon();
    bool isAnythingMoving() const;
    engine::Vec3 onHud(engine::Vec3 world) const; // where the HUD has what stands there in the field

    std::shared_ptr<BubbleDorvoGameSession> game;
    ComboTuning comboTuning;
    BubbleDorvoSolver solver;
    int gameComboCounting = 0; // groups that are still to be scored
    bool outOfMoves = false;   // no room is left
    bool isOverfull = false;   // rows have been pushed too low; the round ends when the new ones are in

private:
    BubbleShape& takeColorOf(BubbleShape& rainbow, const BubbleShape& other, engine::Vec3 moveDelta);
    void countMatch();
    void countMiss();

    int detonateBombs(const BubbleMatches& matches); // returns how many there are
    void spawnRemoveParticles(const BubbleMatches& matches);
    int checkForBonuses(const BubbleMatches& matches);
    engine::Routine scoreCombos(BubbleMatches matches);
    void popMember(BubbleShape& shape);
    engine::Routine flyToSwatch(engine::Ref<BubbleShape> shape);
    engine::Routine punchScale(engine::Ref<engine::Image> swatch);

    bool advanceStageCounter();
    void pushRowsDown();
    engine::Routine checkRows(float delay);
    float beginStage(bool animated);
    void loadNextBubble();

    void playFor(const BubbleShape& shape, std::initializer_list<Sound> sounds); // by PowerupType
};
