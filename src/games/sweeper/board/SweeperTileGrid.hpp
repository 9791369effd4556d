// The tiles that show a board, on cells that fit the screen. Hidden tiles lie together as one calm surface; those
// beside open cells stand out as tiles of their own.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "games/sweeper/board/SweeperBoard.hpp"
#include "games/sweeper/board/SweeperTile.hpp"

// Which hidden tiles stand out: all, those beside open cells, or those that could be solved (which marks none yet).
enum class FillStyleEnum { None, EdgeCells, SolutionCells };

class SweeperTileGrid : public SignalListenerComponent, public SweeperBoard {
public:
    template <class T> using Ref = engine::Ref<T>;

    FillStyleEnum fillStyle = FillStyleEnum::None;
    TiledFillSpriteLibrary TileFillSprites;
    std::vector<Ref<engine::Image>> backgroundCells; // row by row from below; all below one parent
    const engine::Sprite* cellImage = nullptr;
    engine::Color darkColor, lightColor;
    Ref<engine::RectTransform> gridFitParent;               // the room that the board has
    Ref<engine::RectTransform> background, backgroundFrame; // grow and shrink with it
    engine::Vec2 cellSize{0};                               // as it fits
    float tileHeight = 0; // by which the tiles' art stands up from their cells: fingers aim at its top

    void SpawnTiles();
    void ResetTiles();                          // they go back to the pool
    void AnimateGridGeneration(float duration); // the tiles appear one after another
    void DataBindGridTiles();                   // tells them the numbers of the board
    std::vector<SweeperTile*> RevealGameOver(); // returns the mines that were found

    void MarkEdgeCells(GridPosition cell); // what is hidden around it
    void MarkSolutionCells() const;
    void UpdateTileTreatments();
    SweeperTile& TileAt(GridPosition cell) const { return *tiles[std::size_t(cell.row * cols + cell.col)]; }

protected:
    void created() override { baseCols = cols; }
    bool hasTiles() const { return !tiles.empty(); }
    // From the top row down, each from the left.
    template <class Visit> void forEachTile(const Visit& visit) const
    {
        for (int row = rows; hasTiles() && row-- > 0;)
            for (int col = 0; col < cols; col++) visit(TileAt({col, row}));
    }
    engine::Image& cellBehind(GridPosition cell) const
    {
        return *backgroundCells.at(std::size_t(cell.row * cols + cell.col));
    }
    void UpdateBackgroundTextures();
    float cellScale() const { return float(baseCols) / float(cols); } // against the cells as they were drawn

private:
    void ConvertBackgroundCells(int colsNew, int rowsNew);
    void ComputeGridSize();
    SweeperTile& SpawnTile(int col, int row);
    void UpdateTreatment(SweeperTile& tile) const;
    int GetSolidNeighborFlags(const SweeperTile& tile) const;
    int GetSolidCornerFlags(const SweeperTile& tile) const;
    bool IsNeighborSolid(const SweeperTile& tile, int colOffset, int rowOffset) const;
    bool isBombFound(GridPosition bomb, bool flagsCount) const;
    engine::Routine deal(float duration);

    int baseCols = 8;                    // that the cells are drawn for
    std::vector<Ref<SweeperTile>> tiles; // row by row from below
};
