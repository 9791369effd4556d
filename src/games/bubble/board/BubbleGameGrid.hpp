// The field: rows of cells, every other one shifted by half a cell. It decides where a shot lands, which bubbles match,
// which ones have nothing left to hang on, and which colours are still in play. Row 0 is the highest.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Description.hpp"
#include "games/bubble/board/BubbleShape.hpp"

class BubbleAudioModel;

class BubbleGameGrid : public engine::Component, public engine::NamesPoints {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    enum class SupportDir : int { None = 0, Top = 1, Left = 2, Right = 4 };
    struct Cell {
        int col, row;
        bool operator==(const Cell&) const = default;
    };

    int rows = 12, cols = 12;
    int startRows = 8; // for the scene; a round fills as many as its controller says
    Vec2 cellSize{50, 50}, cellSpacing{0, 4};
    Vec2 gridPadding{50, -50};    // of the cells, from the grid's own place
    std::vector<int> validColors; // in play: in the field and the hopper, in ascending order
    int maxValidColors = 0;
    int gridOdd = 1; // rows of this parity are shifted; goes on from round to round
    bool allowOffGridHits = true;

    std::vector<engine::Ref<engine::Image>> seedColors; // a swatch for each colour; its first child is the check mark
    engine::Ref<engine::Transform> dropBubbleKillPlane; // what falls below it has left the field
    engine::Ref<BubbleAudioModel> audioModel;
    engine::Ref<engine::SceneObject> bubbleGlowTemplate;

    void setupGrid(IBubbleGameDelegate* delegate, int newCols, int newRows); // empties it
    void setColors(int numColors);
    void setGridSize(Vec2 size, Vec2 spacing);
    Vec2 getGridSize() const;
    Vec3 getGridPosition(int col, int row) const;
    Cell getGridOffset(Vec3 pos, bool constrainToBounds) const;

    bool checkSpotFree(int col, int row) const;
    bool checkAltSpot(int col, int row) const; // taken; what lies below the last row counts as free
    BubbleShape* getShapeForSpot(int col, int row) const;

    void addShapeToGrid(BubbleShape* shape, int col, int row); // none empties the cell
    void removeShape(BubbleShape& shape, int col, int row);
    // Lands a flying bubble that has hit another one, or (none) the top. True: a match followed.
    bool addShapeWithVel(BubbleShape& shape, BubbleShape* hitShape, Vec3 vel);

    // The group around a cell, if it is large enough. A bubble that isn't in the field can be counted in: `peekShape`.
    bool checkCombinations(Cell startCell, std::size_t minCombo, BubbleMatches& matches, BubbleShape* peekShape);
    bool checkCombinations(int col, int row); // and scores it
    void processCombinations(const BubbleMatches& matches);

    void computeSupports();
    void dropDanglers(float multiplier = 1);
    static float multiplierOf(const BubbleMatches& matches); // two for each bubble that doubles, one if there is none

    bool checkRow(int row) const { return countRow(row) > 0; }
    int countRow(int row) const;
    int countActiveRows() const;
    bool checkRows() const; // all but the first are empty
    float shiftRowsDown(int shiftRows, bool& shiftFail);
    engine::Routine addRowsToGrid(float delay, int startRow, int addRows);
    void spreadIce();

    void nudgeGrid(int startCol, int startRow, int limit, Vec3 pos, bool isBomb, float delay);
    void updateGridColors();
    void ToggleCheck(); // shows the next swatch's animation, for whoever works on it

    std::optional<engine::Vec3> point(std::string_view name) const override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;

private:
    bool isInside(int col, int row) const { return col >= 0 && row >= 0 && col < cols && row < rows; }
    bool isShifted(int row) const { return row % 2 == gridOdd; }
    int sideOf(int row) const { return isShifted(row) ? 1 : -1; } // where its diagonal neighbours stand
    std::size_t indexOf(int col, int row) const { return std::size_t(row * cols + col); }
    engine::Ref<BubbleShape>& shapeAt(int col, int row) { return gridShapes[indexOf(col, row)]; }
    std::array<Cell, 6> neighbours(Cell cell) const;
    void clearCell(int col, int row);
    bool learnColor(const BubbleShape& shape);

    Cell chooseCell(const BubbleShape& shape, const BubbleShape* hitShape, Vec3 vel, bool& isAlternate) const;
    Cell alternateCell(Cell from, Vec3 pos, Vec3 vel) const;
    bool matchOffGrid(BubbleShape& shape, const BubbleShape& hitShape, Cell cell, Vec3 vel);
    template <class IsLetIn> BubbleMatches flood(Cell from, const IsLetIn& isLetIn) const;
    static bool takeColor(BubbleShape& shape, const BubbleShape& from);
    void blast(BubbleMatches& matches) const;
    void checkAndAddShape(BubbleMatches& matches, const BubbleMatch& bomb, int colOffset, int rowOffset) const;
    engine::Routine processScoreShapes(BubbleMatches matches);
    bool hangsFromAbove(int col, int row) const;
    bool spawnIceIfFree(Cell cell, int colOffset, int rowOffset, float delay);
    engine::Routine scaleInCheck(engine::Ref<engine::Graphic> checkImage, engine::Ref<engine::Graphic> bubbleImage);

    engine::Ref<IBubbleGameDelegate> gameDelegate;
    std::vector<engine::Ref<BubbleShape>> gridShapes;
    std::vector<SupportDir> gridSupports; // right after computeSupports()
    TemplatePool templatePool;
    int toggleIndex = 0;
};
