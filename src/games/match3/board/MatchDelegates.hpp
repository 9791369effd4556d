// What the board and its companions ask of the round, and tell it.
#pragma once
#include "games/match3/goals/MatchGoalModel.hpp"

class IMatchGameDelegate {
public:
    virtual ~IMatchGameDelegate() = default;
    virtual bool shouldBoardUpdate() const = 0;              // no: the charges of bolts stand still
    virtual bool isMatchInputActive() const = 0;             // the player may move
    virtual bool useTileSwapInput() const = 0;               // else a touch is a tap
    virtual void selectTile(MatchCell cell) = 0;             // swap style: a first touch
    virtual void tapTile(MatchCell cell) = 0;                // tap style: any; swap style: a double tap
    virtual void swapStarted() = 0;                          // two tiles begin to change places
    virtual bool swapFinished(MatchCell a, MatchCell b) = 0; // they have; false sends them back
    virtual void swapReverseFinished() = 0;                  // and there they are
    virtual void showHintTiles() = 0;                        // the player has been idle: answer with hints on the board
};

class IMatchScoringDelegate {
public:
    using Type = MatchShapeModel::Type;
    using PowerupType = MatchShapeModel::PowerupType;
    using Vec3 = engine::Vec3;

    virtual ~IMatchScoringDelegate() = default;
    virtual void scoreObjective(int which, int len, Vec3 pos, MatchGoalModel::ScoreType scoreType,
                                const MatchShapeModel* tileModel) = 0;
    virtual void scoreSubgoalComplete(int which, int len, Vec3 pos) = 0; // len: the number of active subgoals
    virtual void scorePowerup(PowerupType powerupType, Vec3 pos, bool isScoringPowerup) = 0;
    virtual void scoreFill(int len, Type type, Vec3 pos) = 0;
    virtual void scoreRun(int len, Type type, Vec3 pos) = 0;
    virtual void scoreCross(int len, Type type, Vec3 pos) = 0;
};
