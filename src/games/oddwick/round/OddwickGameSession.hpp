// Score and mode of a round.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/oddwick/board/OddwickTileModel.hpp"

// What a mode is like, beside the pieces that it deals.
struct OddwickRules {
    const char* name;
    float time;
    int goalRank;   // at which homes become the Great Wick
    int help, mobs; // stars and bombs, and who walks about: of three, for the panel
};

class OddwickGameSession : public GameSession {
public:
    static constexpr int fastRank = 1; // of practice rounds
    static const OddwickRules& rulesOf(int gameRank);

    OddwickGameSession() : GameSession("OddwickGameSession") { setDefaultParams(); }

    int stage = 0;                                 // turns so far; a tapped piece counts two
    static constexpr float scorePtsExtraTime = 20; // for each second left, once it has begun
    static constexpr float scorePtsVictory1 = 10000, scorePtsVictory2 = 15000;
    float scoreFromTime = 0;
    int gameRank = 2; // 1 fast, 2 normal, 3 hard, 4 zen; any other plays like 2
    OddwickTileModel::Type victoryType = OddwickTileModel::Type::Type1;

    void setDefaultParams() { addParams(0); }
    void addParams(int paramGameRank); // 0 and below are no rank
    void resetScore() override;

    void scoreTilePlaced(const OddwickTileModel& model) { score += float(model.scoreCreate); }
    void scoreTileCreate(const OddwickTileModel& model) { score += float(model.scorePlace); }
    void scoreTileCollect(const OddwickTileModel& model) { score += float(model.scoreCollect); }
    void scoreTileDamage(const OddwickTileModel& model) { score += float(model.scoreDamage); }
    void scoreVictory(OddwickTileModel::Type type);
    void scoreTimeRemain(float time);

    void describe(engine::Description& values) const override;
};
