// A round of the bubble title. A shot flies, lands, matches, drops what hung on it, is scored and makes room for the
// next; when the hopper is empty the stage ends, and a goal that was missed pushes the field down.
#pragma once
#include "engine/physics/Physics.hpp"
#include "frame/RoundController.hpp"
#include "games/bubble/BubbleAudioModel.hpp"
#include "games/bubble/BubbleDorvoGameSession.hpp"
#include "games/bubble/BubbleGameGrid.hpp"

class BubbleCannon;
class BubbleComboMeter;
class BubbleFieldView;
class BubblePregameToaster;
class BubblePregameView;
class BubbleScoreSummaryView;
class BubbleSpawnerView;
class BubbleTimerView;

class BubbleDorvoGameController : public RoundController, public IBubbleGameDelegate {
public:
    enum class VariantEnum : int { DefaultCombo, DelayedCombo, SnappyCombo };
    struct StageEntry {
        int bubbles, needed; // in the hopper, and matches that light all lamps
    };

    // What the scene wires.
    engine::Ref<BubbleGameGrid> gameGrid;
    engine::Ref<BubbleSpawnerView> spawner;
    engine::Ref<BubbleCannon> cannon;
    engine::Ref<BubbleComboMeter> comboMeter;
    engine::Ref<BubbleFieldView> fieldView;
    engine::Ref<BubbleTimerView> bubbleTimerView;
    engine::Ref<BubbleScoreSummaryView> bubbleSummaryView;
    engine::Ref<BubblePregameToaster> pregameView;
    engine::Ref<BubblePregameView> pregameCard;
    engine::Ref<BubbleAudioModel> audioModel;
    engine::Ref<engine::Camera> fieldCamera; // sees the bubbles

    VariantEnum gameplayVariant = VariantEnum::DefaultCombo;
    int easyStages = 2; // the first stages come in the table's order
    int startRows = 10, gridRows = 16, gridCols = 10;
    engine::Vec2 dorvoSize{50}, dorvoSpacing{0};
    std::vector<StageEntry> stageEntries;
    int maxGameColors = 6;
    float scorePopDelay = 0.05f; // between the pops of a group

    void instructionsDone() override;
    void requestUnpauseGame() override;
    void cancelEndGame() override;
    void inputDelay(float time) override;
    void updateTimer() override;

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

    // Logs what the match stream gives on this device. It uses the stream up: never call it in a match.
    static void TestRandom();

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;

    std::shared_ptr<GameSession> session() const override { return game; }
    const char* highScoreKey() const override { return "HIGHSCORE_BubbleDorvo"; }
    const char* helpSeenKey() const override { return "FTUE_seen_BubbleDorvo"; }
    void newRound() override;
    bool clockWaits() const override { return true; }
    bool isSettled() const override { return combosCounting == 0 && !isAnythingMoving(); }
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    RoundAudioModel* sounds() const override { return audioModel.get(); }
    void musicPaused() override { audioModel->PauseMusic(true); }

private:
    // The round.
    void getGameParameters();
    void setupGameGrid();
    void updateCurrentGameplayVariant();
    void beginGame();
    void applyTheme(int index);
    void playMusic(int index);
    engine::Routine loadCannon();
    bool isAnythingMoving() const;

    // A shot.
    BubbleShape& takeColorOf(BubbleShape& rainbow, const BubbleShape& other, engine::Vec3 moveDelta);
    void countMatch();
    void countMiss();
    void detonateBombs(const BubbleMatches& matches);
    int checkForBonuses(const BubbleMatches& matches);
    engine::Routine scoreCombos(BubbleMatches matches);
    void popMember(BubbleShape& shape);
    engine::Routine flyToSwatch(engine::Ref<BubbleShape> shape);
    void punchScale(engine::Image& swatch);

    // A stage.
    bool advanceStageCounter();
    void pushRowsDown();
    engine::Routine checkRows(float delay);
    void beginStage(const StageEntry& entry, bool animated);
    void loadNextBubble();

    engine::Vec3 onHud(engine::Vec3 world) const; // where the HUD has what stands there in the field

    std::shared_ptr<BubbleDorvoGameSession> game;
    ComboTuning comboTuning;
    VariantEnum currentGameplayVariant = VariantEnum::DefaultCombo;
    int combosCounting = 0; // groups that are still to be scored
    int lastCountDownTime = 0;
};
