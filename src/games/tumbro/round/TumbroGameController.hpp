// A round of Tumbro: it deals trays, lays down what the player drags, pays lines and streaks, and notices when nothing
// fits any more.
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/IDragGameDelegate.hpp"
#include "games/tumbro/round/TumbroGameSession.hpp"
#include "games/tumbro/round/TumbroSolver.hpp"
#include "presentation/kit/CellFit.hpp"

namespace engine {
class GridLayout;
}
class ColorController;
class ShapeSpawnerView;
class TumbroAudioModel;
class TumbroTimerView;

// Input reaches it as calls of IDragGameDelegate and the round's stages as overrides of
// RoundController; points and streak are kept in TumbroGameSession, and TumbroSolver judges
// whether play can go on.
class TumbroGameController : public RoundController, public IDragGameDelegate {
public:
    engine::Ref<TumbroTimerView> dorvoTimerView; // the same as timerView
    engine::Ref<TumbroAudioModel> audioModel;
    engine::Ref<GameGrid> gameGrid;
    engine::Ref<engine::GridLayout> gridLayout;
    engine::Ref<ColorController> colors;
    engine::Ref<ShapeSpawnerView> spawner;
    engine::Ref<engine::Transform> inPlayPanel; // where a held piece is dragged; the board's own rectangle

    int gridRows = 10, gridCols = 10;
    // The 10 replaces CellFit's own 5 and has to agree with gridCols, because cell() divides the
    // usable width by it: a width of 400 at 95 percent gives 380 / 10 = 38 a cell.
    CellFit cellFit{.fitDorvoStackCount = 10};

    bool pickupShape(DraggableShape& shape, bool forced) override;
    void dragShape(DraggableShape& shape) override;
    void dropShape(DraggableShape& shape, bool onlyToParent) override;
    // Taps change nothing here; a piece is played by dragging it.
    bool tapShape(DraggableShape&) override { return false; }

    void requestPauseGame() override;
    void requestEndGame() override;
    void viewHelp(bool forced = false) override;
    void appPaused() override;
    void timeout() override;
    // Static, so it needs no round; it can reach the static keys below but not `game`.
    static void clearHighScores();

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void disabled() override;
    void update() override;

    // The same object as `game`, seen as its base type, so the base class and this one share one
    // score. Null until `game` is set.
    std::shared_ptr<GameSession> session() const override { return game; }
    // beginGame is a routine: it can go on over later frames, after this call has returned.
    void beginFirstRound() override { start(beginGame(0)); }
    void newRound() override;
    bool clockWaits() const override { return true; }
    // Running out of time counts as completing the round; each other reason passes unchanged.
    Reason reportedAs(Reason reason) const override { return reason == Reason::Timeout ? Reason::Complete : reason; }
    void playEnds(Reason reason) override;
    void showPlaying(bool isPlaying) override;
    RoundAudioModel* sounds() const override;
    void musicStopped(bool) override;
    const char* highScoreKey() const override { return highScore; }
    const char* todayKey() const override { return topToday; }
    const char* helpSeenKey() const override { return "FTUE_seen_tumbro"; }

private:
    static constexpr const char *highScore = "HIGHSCORE_tumbro", *topToday = "TUMBRO_TopScoreToday";

    void computeBlockSize();
    engine::Routine beginGame(float delay);
    void shapePlaced(DraggableShape& shape, GameGrid::Cell pos);
    void payClears(int lines, engine::Vec3 from);
    void updateSolver();
    void sendHome(); // the held piece
    void consumeTimeout();

    std::shared_ptr<TumbroGameSession> game;
    // Needs its setupGrid() before the first check, since it looks the board up through its own
    // reference.
    TumbroSolver solver;
    engine::Ref<DraggableShape> heldShape;
    // With these starting values ten cells and the nine gaps between them span 10 * 45 + 9 * 2.5 =
    // 472.5.
    engine::Vec2 dorvoSize{45}, dorvoSpacing{2.5f}; // of the cells, and between them
    // Below 0 means no limit, as for the session's timeoutMax.
    int timeoutRemain = -1;
    int resolutionListener = 0;
};
