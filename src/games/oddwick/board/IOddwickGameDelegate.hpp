// What board, cart, pieces and key ask of the round, and what they tell it.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include "games/oddwick/board/OddwickTileModel.hpp"

class OddwickTile;

// Of the homes: the lowest and the highest.
struct OddwickRankRange {
    int lowest = 99, highest = 1;

    void include(int rank)
    {
        lowest = rank < lowest ? rank : lowest;
        highest = rank > highest ? rank : highest;
    }
};

class IOddwickGameDelegate {
public:
    virtual ~IOddwickGameDelegate() = default;
    virtual bool isMatchInputActive() const = 0;
    virtual bool isTimeFlowing() const = 0;
    virtual void tapTile(GridPosition cell) = 0;
    virtual void selectCell(GridPosition) {} // a press on the board has come to it
    virtual void unselectCell(GridPosition) {}
    virtual OddwickRankRange getTileRange() const = 0;
    virtual bool pickupTile(OddwickTile& tile) = 0; // true: it is held now
    virtual void dragTile(OddwickTile& tile) = 0;
    virtual void dropTile(OddwickTile& tile) = 0;
};

class IOddwickScoringDelegate {
public:
    using Type = OddwickTileModel::Type;

    virtual ~IOddwickScoringDelegate() = default;
    virtual void tilePlaced(GridPosition cell, OddwickTile& tile) = 0;           // whatever comes to lie on the board
    virtual void scoreTileMergeCreate(GridPosition cell, OddwickTile& tile) = 0; // before it lies there
    virtual void scoreTileDamage(GridPosition cell, OddwickTile& tile) = 0;
    virtual void scoreVictoryTile(GridPosition cell, Type joined) = 0;
};
