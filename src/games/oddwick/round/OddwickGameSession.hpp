// Score and mode of a round.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/oddwick/board/OddwickTileModel.hpp"

class OddwickGameSession : public GameSession {
public:
    OddwickGameSession() : GameSession("OddwickGameSession") { setDefaultParams(); }

    int stage = 0; // turns so far; a tapped piece counts two
    int stageMax = 999;
    float scorePtsExtraMoves = 0; // for each move left, where a round counts them
    float scorePtsExtraTime = 20; // for each second left, once it has begun
    float scorePtsVictory1 = 10000, scorePtsVictory2 = 15000;
    float scoreFromTime = 0, scoreFromBonusMove = 0;
    int movesRemain = 0;
    int gameRank = 2; // 1 fast, 2 normal, 3 hard, 4 zen
    int gameRankDefault = 2;
    float timeMaxGameTypeEasy = 180, timeMaxGameTypeMed = 180, timeMaxGameTypeHard = 240, timeMaxGameTypeMega = 600;
    OddwickTileModel::Type victoryType = OddwickTileModel::Type::Type1;

    void setDefaultParams() { addParams(gameRankDefault); }
    void addParams(int paramGameRank); // 0 and below are no rank
    void setupTimeByRank(int rank);
    void resetScore() override;
    int nextStage() { return ++stage; }

    // Each adds the points and returns them.
    float scoreTilePlaced(const OddwickTileModel& model) { return add(float(model.scoreCreate)); }
    float scoreTileCreate(const OddwickTileModel& model) { return add(float(model.scorePlace)); }
    float scoreTileCollect(const OddwickTileModel& model) { return add(float(model.scoreCollect)); }
    float scoreTileDamage(const OddwickTileModel& model) { return add(float(model.scoreDamage)); }
    float scoreVictory(OddwickTileModel::Type type);
    float scoreTimeRemain(float time);
    float scoreMoveBonus(int moves);
    float scoreTileBonus(const OddwickTileModel& model, int size) { return add(float(size * model.scoreCollect)); }

    void describe(engine::Description& values) const override;
};
