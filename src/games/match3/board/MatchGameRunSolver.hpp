// Swap style: lines of three and more equal tiles clear. Lines of four leave a bolt, of five an atom, lines that cross
// a bomb; two specials swapped make a stronger one.
#pragma once
#include "games/match3/board/MatchGameSolver.hpp"

class MatchGameRunSolver : public MatchGameSolver {
public:
    struct SolvedRun {
        int x = 0, y = 0; // of the first cell: its lower or left end
        int len = 0;
        Type type = Type::Unknown;
        engine::Vec3 pos{0}; // where its points show
        bool isRow = true;

        MatchCell cell(int i) const { return isRow ? MatchCell(x + i, y) : MatchCell(x, y + i); }
        bool holds(MatchCell cell) const;
    };
    struct PowerupSpawnRecord {
        MatchCell pos;
        Type type;
        PowerupType powerupType;
    };

    MatchGameRunSolver() { pupSpawnRecords.reserve(8); }
    bool checkBoardLocked() override;
    void getHintCells(MatchCell& tileA, MatchCell& tileB) override;
    int markClearsFromTile(MatchCell tileA) override;
    int markClearsFromTile(MatchCell tileA, MatchCell tileB) override;
    int markClearsAuto() override;
    int getClearCount() const override { return clearsThisFrame; }
    engine::Routine triggerMarkedClears() override;

    PowerupType combinePowerups(MatchCell cellA, MatchCell cellB) const;
    static int CompareByHeight(const PowerupSpawnRecord& a, const PowerupSpawnRecord& b);

    const std::vector<SolvedRun>& rows() const { return solvedRows; }
    const std::vector<SolvedRun>& columns() const { return solvedCols; }
    const std::vector<SolvedRun>& crosses() const { return solvedCrosses; } // in pairs: a column, then its row

private:
    void findRuns(std::vector<SolvedRun>& runs, bool isRow);
    void findCrosses();
    bool isPowerup(MatchCell cell) const;
    bool isEqual(MatchCell a, MatchCell b) const;
    bool makesRun(MatchCell from, MatchCell step) const; // by going one step
    bool findSwap(MatchCell begin, bool isForward);
    engine::Routine firePair(MatchCell from, MatchCell to);
    void fireOne(MatchCell cell);
    void clearRun(const SolvedRun& run);
    void scoreAndClear(const SolvedRun& run);

    int clearsThisFrame = 0;
    std::vector<SolvedRun> solvedRows, solvedCols, solvedCrosses;
    std::vector<MatchCell> powerupPair; // specials that the move fires
    MatchCell swapCellA{noCell}, swapCellB{noCell};
    MatchCell hintTileA{noCell}, hintTileB{noCell};
    std::vector<PowerupSpawnRecord> pupSpawnRecords;
};
