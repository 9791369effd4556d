// Score and point values of the two sliding number titles.
#pragma once
#include "frame/session/GameSession.hpp"

class SlidingGameSession : public GameSession {
public:
    using GameSession::GameSession;

    float scorePtsSpawnValue = 0, scorePtsMergeValue = 2; // times the tile's value
    float scorePtsHighValue = 10;                         // for each new highest tile

    void setDefaultParams();
    // From the match rules; a missing or senseless value keeps the title's own.
    void addParams(float roundTime, float ptsSpawn, float ptsMerge, float ptsHighVal);

    float scoreSpawn(int faceValue) { return add(scorePtsSpawnValue * float(faceValue)); }
    float scoreMerge(int faceValue) { return add(scorePtsMergeValue * float(faceValue)); }
    float scoreHighVal(int /*faceValue*/) { return add(scorePtsHighValue); }

private:
    float add(float points) { return score += points, points; }
};

struct HalvekGameSession : SlidingGameSession {
    HalvekGameSession() : SlidingGameSession("HalvekGameSession") {}
};
struct MorrinGameSession : SlidingGameSession {
    MorrinGameSession() : SlidingGameSession("MorrinGameSession") {}
};
