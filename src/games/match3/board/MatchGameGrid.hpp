// The board: its cells with the tiles in them and the bubbles over them. It fills and refills itself, clears and
// damages cells, lets fires spread, turns touches into taps and swaps, and shows hints. The round that plays on it is
// its delegate; solvers decide what a move clears.
//
// What happens on it hangs only on the moves and on the frames since each: all positions that matter are in its own
// units, and the two players' boards stay alike.
#pragma once
#include "engine/base/Description.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/match3/board/MatchDelegates.hpp"
#include "games/match3/board/MatchGameBoardLayout.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "presentation/motion/Anims.hpp"
#include <map>

namespace engine {
class Image;
}
class MatchAudioModel;
class MatchGridActor;
class MatchGridOverlay;
class MatchHintView;
class MatchPowerup;

class MatchGameGrid : public engine::Component,
                      public engine::PressHandler,
                      public engine::DragHandler,
                      public engine::NamesPoints {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    using Type = MatchShapeModel::Type;
    using PowerupType = MatchShapeModel::PowerupType;
    using Tile = engine::Ref<MatchTile>;

    enum class GridState : int {
        OpenCanFill,
        OpenPassthru, // removed: tiles fall through it
        Solid,        // its tile never moves, or it was removed at the bottom of its column
        Filled,
        OutsideGrid,
        BlockStartingFill // empty until the first move
    };
    enum class RefillLength : int { Short, Medium, Long, VeryLong }; // until a new tile may drop into an emptied cell

    static inline engine::Static<engine::Ref<MatchGameGrid>> Instance;
    static constexpr float usualSpacing = 84;     // of 8 columns
    static constexpr float closestPlaces = 0.02f; // nearer ones are one: cells of another size round otherwise

    // ---- what the scene wires

    engine::Ref<engine::Camera> mCam;
    engine::Ref<engine::Transform> background;
    engine::Ref<engine::Transform> overlayPareny; // the bubbles hang below it
    Vec2 backgroundSz{768};
    std::vector<engine::Ref<engine::Image>> backgroundCells; // the cells row by row, then the ring around them
    engine::Ref<engine::RectTransform> gridFitParent, tileClip;
    std::vector<engine::Ref<engine::Transform>> columnParents; // of the tiles, with `strictBoardSorting`
    std::vector<const engine::Sprite*> backgroundImages, borderImages;
    Color backgroundColorOdd, backgroundColorEven;
    engine::Ref<MatchAudioModel> audioModel;

    // ---- what it tunes: distances in its own units, times in seconds

    int rows = 8, cols = 8;          // until a layout says otherwise
    float gapSz = 2.5f;              // between tiles
    float clipMargin = 12;           // of the tiles' clip, above the top row
    bool strictBoardSorting = false; // higher tiles of a column always lie over lower ones

    // Touches: a second one so soon is a tap; a drag leaves its cell after so much of the way to the next.
    float doubleTapTimeMax = 0.25f, dragToleranceRatio = 0.6f;
    // Hints, for who hasn't moved for so long.
    bool isHintsEnabled = true;
    float hintShowDelay = 1, hintShowDuration = 1;
    // Swaps: the dragged tile swells, the other one shrinks.
    float swapTime = 0.2f, swapScaleUp = 1.2f, swapScaleDown = 0.8f;
    Anims::Modes swapMode = Anims::Modes::EaseInOut;
    engine::Curve swapCurve;

    // What clears do.
    bool damgeEmptyOverlays = true;               // a bubble bursts over an empty cell, too
    bool onlyDamageOvleraysOnTileRemoval = false; // and only when the tile inside has gone
    bool onlyScoreDiggersAsTheyFall = false;      // the goal hears of each row that they fall
    int bombRadius = 1, bombDoubleRadius = 3;     // in cells around the middle one
    float refillDelayShort = 0.1f, refillDelayMedium = 0.25f, refillDelayLong = 0.5f, refillDelayVeryLong = 1.2f;

    // Falling: slow at first, longer so from higher up, then with full gravity. Cascades have their own pace.
    float tileStartOffset = 100; // how far above its cell a tile of the first fill begins
    float tileFallInitialVelocity = 0;
    float tileGravity = 100, tileGravityDelayed = 10;
    float tileFallDelayBase = 0, tileFallDelayPerRow = 0.05f, tileFallDelayPerRowMax = 10;
    bool useCascadeTiming = false;
    float tileCascadeGravity = 100, tileCascadeGravityDelayed = 10, tileCascadeFallScale = 0.8f;
    // Landing: a bounce, or a squash that is stronger and longer the faster it was.
    bool tileLandBounce = false, tileLandAnim = true;
    float tileBounceDampConst = 5, tileBounceDampFrac = 0.1f;
    Vec2 landAnimSpeedMinMax{10, 100}, landAnimTimeMinMax{10, 100};
    Vec2 landAnimScaleMin{0.95f, 1.1f}, landAnimScaleMax{0.9f, 1.3f}; // what the curves go between
    engine::Curve landAnimWidthCurve, landAnimHeightCurve;

    // Shuffles: the old tiles shrink row by row, and new ones grow.
    float lockedBoardClearDelay = 0.3f, lockedBoardRefillDelay = 0.3f, tileScaleDelayPerRow = 0.05f;
    float lockedTransAnimInTime = 0, lockedTransAnimOutTime = 0;
    Anims::Modes lockedTransInMode = Anims::Modes::None, lockedTransOutMode = Anims::Modes::None;
    engine::Curve lockedTransInCurve, lockedTransOutCurve;

    // ---- what the start board holds, for the goals

    std::vector<int> objectiveModelCounts;
    std::vector<const MatchShapeModel*> objectiveModels;
    std::map<const MatchShapeModel*, int> objectiveModelMap;
    const MatchShapeModel* spawnModel = nullptr;
    int overlayTiles = 0;
    int basicTileCount() const { return basicTiles; }
    int backgroundCellCount() const { return openCells; }
    const MatchGameBoardLayout* boardLayout = nullptr;

    // ---- set-up, cells and positions

    virtual void setupGrid(IMatchGameDelegate* newDel, IMatchScoringDelegate* newScoreDel,
                           const MatchGameBoardLayout* newBoardLayout, const MatchGoalModel& newGoal);
    const std::vector<MatchCell>& allCells() const { return cells; } // column by column, from the floor up
    GridState getState(MatchCell cell) const;
    MatchTile* getTile(MatchCell cell) const; // none off the board
    MatchGridOverlay* getOverlay(MatchCell cell) const;
    bool indexInRange(MatchCell cell) const;
    Vec3 localPosition(MatchCell cell) const;
    Vec3 localPositionBig(MatchCell cell, MatchCell bigSize) const; // the middle of a big tile
    Vec3 worldPosition(MatchCell cell) const;
    Vec3 worldPositionBig(MatchCell cell, MatchCell bigSize) const;
    MatchCell cellAt(Vec3 localPos) const; // the nearest, also off the board
    MatchCell gridCellUnbounded(Vec3 worldPos) const;
    bool gridCellStrict(Vec3 localPos, MatchCell& cell) const; // the nearest; true if it is on the board
    // A little beside the board is still on it. Farther away: false, and cell 0, 0.
    bool gridCell(Vec3 worldPos, MatchCell& cell) const;
    bool gridCell(Vec2 screenPos, MatchCell& cell) const;
    Vec2 getCellSize() const { return cellSize; }
    bool isAboveColumn(int col, float localY) const; // where new tiles don't show yet
    double now() const { return clock; }
    std::optional<engine::Vec3> point(std::string_view name) const override; // "3,4"

    // ---- filling

    void fillRandom();
    void refill(); // one step; the round calls it each frame until the board is stable
    bool isGridStable() const;
    bool areTilesAtRest() const; // none is on its way, as after the start fill
    void setCascadeActive(bool isActive) { useCascadeTiming = isActive; }
    float getTileGravity(bool isDelayed) const;
    // Speeds, paths and effects are told for cells of the usual size. On smaller ones, as short screens have them, all
    // is as much smaller and slower: it takes the same time on every screen, and two players get the same board.
    float getCellScale() const { return cellSpacing.x / usualSpacing; }
    float getTileFallDelay(int rowOffset) const;
    void updateRefillTimer(MatchCell cell, RefillLength refill); // never shortens the wait
    void setRefillTimer(MatchCell cell, double refillTime);
    double getRefillTime(RefillLength refill) const;
    static RefillLength getRefillForPowerup(PowerupType powerupType, bool useFizzbangOverrides); // Merge Game's
    void tileLanded(MatchTile& tile);
    void sortColumn(int col); // higher tiles over lower ones
    void sortBoard();

    // ---- clearing and damage

    // How solvers, specials and charges clear a cell: with what its tile carried, and the bubble over it.
    bool triggerCell(MatchCell cell, RefillLength refill, bool applySplashDamage, bool isPowerupDamage);
    // Its tile alone, by the rules of its kind. False if it resisted.
    bool clearCell(MatchCell cell, RefillLength refill, bool applySplashDamage, bool isPowerupDamage,
                   bool isCreepClear);
    void damageCell(MatchCell cell, RefillLength refill, bool isPowerupDamage, Type damageType);
    void damageOverlay(MatchCell cell, bool isPowerupDamage);
    void collapseCells(MatchCell cell, MatchCell toCell, RefillLength refill, bool applySplashDamage);
    // Without any rules.
    bool removeCell(MatchCell cell, RefillLength refill, bool isMerge);
    bool removeCellViaMerge(MatchTile* tile, MatchCell cell, RefillLength refill);
    void defuseCell(MatchCell cell);
    void markCellForPowerup(MatchTile& tile, PowerupType type);
    void clearCellForPowerup(MatchCell cell);
    bool beginCellSpinning(MatchCell cell);
    bool isBottom(MatchCell cell) const; // nothing playable below
    void tileDamaged(MatchTile& tile);
    void deactivateTileSpawers(); // purses have given all the coins that are wanted

    MatchTile* spawnPowerupTile(MatchCell pos, Type type, PowerupType powerupType, bool isNonScoring);
    MatchTile* findPowerupTile(bool onlyStable) const;
    bool hasPowerupTiles() const;
    void registerPowerup(MatchPowerup& pup);
    void deregisterPowerup(MatchPowerup& pup);
    void registerActor(MatchGridActor& actor);

    // Fires spread once a turn, unless the player has put one out.
    void startTrackingCreeps();
    void requestLateCreep() { creepLateThisTurn = true; }
    bool shouldCreepLate() const { return creepLateThisTurn; }
    bool updateCreepers(); // true if one has spread
    int countAllCreepers() const { return int(creeperTiles.size()); }

    // ---- touches and hints

    void pointerDown(const engine::PointerEvent& event) override;
    void pointerUp(const engine::PointerEvent&) override { dragging = false; }
    void dragged(const engine::PointerEvent& event) override;
    bool canSwap(MatchCell a, MatchCell b) const;
    void cancelSelection();
    void shakeTile(MatchCell cell);
    void showHintTiles(MatchCell a, MatchCell b);
    void showHintOver(MatchTile& tile); // lit over its neighbours
    void clearHints();

    // ---- the whole board

    void flashFrame(Color light);   // once, for chains
    void clearBoard(bool clearAll); // all goes back to the pools; removed cells stay removed unless `clearAll`
    void resetBoard();              // before another layout
    engine::Routine clearLockedBoard();
    engine::Routine refillAfterLocked();

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void update() override;

private:
    void convertBackgroundCells(int colsNew, int rowsNew);
    void applyBoardLayout();
    void removeFromBoard(MatchCell cell);
    void checkSupports();
    void computeGridSize();
    template <class Work>
    void forEach(const std::vector<int>& wholeRows, const std::vector<int>& wholeCols,
                 const std::vector<MatchCell>& cells, Work work);
    int nextOpenRow(int col, int row) const; // above this one

    void fillLayoutTiles();
    void collectObjectives();
    void spawnTile(MatchCell cell, const MatchShapeModel& model, bool blockFall);
    void spawnBigTile(MatchCell cell, const MatchShapeModel& model);
    void spawnOverlay(MatchCell cell);
    void blockSpawns(MatchCell cell);
    MatchTile* spawnBasic(MatchCell cell, bool avoidsRuns);
    Type typeOfPair(MatchCell near, MatchCell far) const; // of two equal neighbours, else none
    void placeTile(MatchTile& tile, MatchCell cell, Vec3 from);
    void setColumnParent(MatchTile& tile, int col);
    void take(MatchCell cell, MatchTile& tile, GridState state);
    void dropNewTiles(int col);
    void checkBigTileSupports();
    int bigTileDrop(const MatchTile& tile) const;
    void startMoving(MatchTile& tile);
    void moveTiles();
    void updateActiveTiles();

    void emptyCell(MatchCell cell);
    template <class Work> void forEachCellOf(const MatchTile& tile, Work work) const;
    void splash(MatchCell cell, RefillLength refill, Type damageType);
    void swapOnDamage(MatchTile& tile);
    void trackTileRemoved(MatchTile& tile);
    void updateActors();
    bool tryToCreep(std::size_t which);
    bool canCreepInto(MatchCell cell) const;

    std::optional<Vec3> boardPoint(Vec2 screenPos) const;                     // in the world
    bool gridCell(Vec2 screenPos, MatchCell& cell, MatchCell lastCell) const; // of a drag that began there
    void selectCell(MatchCell cell);
    void unselectCell();
    bool canSelectCell(MatchCell cell) const;
    bool updateTapTime(bool onGrid, MatchCell cell);
    engine::Routine swapCells(MatchCell a, MatchCell b);
    void updateHints();
    void spawnHint(Vec3 worldPos, engine::Transform* layer);

    void updateBackgroundTextures();
    void assignBorderTexture(MatchCell cell, std::size_t bgIndex);
    const engine::Sprite* getTextureForCell(MatchCell cell) const;
    int getBorderTexture(MatchCell cell) const; // of the pieces; -1 for none
    static int getBorderCorner(bool fillUL, bool fillUR, bool fillDL, bool fillDR);
    bool borderFilled(MatchCell cell) const;

    engine::Ref<IMatchGameDelegate> gameDelegate;
    engine::Ref<IMatchScoringDelegate> scoreDelegate;
    engine::Ref<engine::Transform> hintTransform;
    int baseCols = 8; // that the background was made for
    Vec2 cellSize{0}, cellSpacing{0};
    Vec3 basePos{0}; // the middle of cell 0, 0

    std::vector<MatchCell> cells;
    MatchCellTable<GridState> states;
    MatchCellTable<Tile> tiles; // every cell of a big tile refers to it
    MatchCellTable<engine::Ref<MatchGridOverlay>> overlays;
    MatchCellTable<double> tileRefillTimer;
    std::vector<int> colRefills, colSpawns, columnTops;
    std::vector<Tile> bigTiles, activeTiles, creeperTiles;
    std::vector<engine::Ref<MatchGridActor>> gridActors, offGridActors;
    std::vector<engine::Ref<MatchPowerup>> gridPowerups;
    std::vector<engine::Ref<MatchHintView>> activeHints;
    int refillTiles = 0; // cells that wait for a tile
    int basicTiles = 0, openCells = 0;
    double clock = 0; // whole frames add up exactly, however long the scene has been open

    std::size_t creepDirIndex = 0, creepTileIndex = 0;
    int creepsHitThisTurn = 0;
    bool creepLateThisTurn = false, creepDoneThisTurn = false;

    bool dragging = false;
    MatchCell activeCell{noCell}, pressedCell{noCell}, dragCell{noCell}, lastTapCell{noCell};
    double lastTapTime = 0;
    float lastInputTime = 0, hintShownTime = 0;
};

template <class Work>
void MatchGameGrid::forEach(const std::vector<int>& wholeRows, const std::vector<int>& wholeCols,
                            const std::vector<MatchCell>& cells, Work work)
{
    for (const int row : wholeRows)
        for (int col = 0; col < cols; col++) work(MatchCell(col, row));
    for (const int col : wholeCols)
        for (int row = 0; row < rows; row++) work(MatchCell(col, row));
    for (const MatchCell cell : cells) work(cell);
}

template <class Work> void MatchGameGrid::forEachCellOf(const MatchTile& tile, Work work) const
{
    const MatchCell from = tile.gridPos, size = tile.model->bigSize;
    for (int x = 0; x < size.x; x++)
        for (int y = 0; y < size.y; y++) work(from + MatchCell(x, y));
}
