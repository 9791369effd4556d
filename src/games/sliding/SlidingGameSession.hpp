// Score and point values of the two sliding number titles.
#pragma once
#include "core/helpers/Tools.hpp"
#include "frame/session/GameSession.hpp"

class SlidingGameSession : public GameSession {
public:
    using GameSession::GameSession;

    // What a match pays if its rules don't say, and what this one pays.
    float scorePtsSpawnValueDefault = 0, scorePtsSpawnValue = scorePtsSpawnValueDefault; // times the tile's value
    float scorePtsMergeValueDefault = 2, scorePtsMergeValue = scorePtsMergeValueDefault; // times what it becomes
    float scorePtsHighValueDefault = 10, scorePtsHighValue = scorePtsHighValueDefault;   // for each new highest tile

    void setDefaultParams();
    void addParams(const Texts& rules); // of a match; what is missing or makes no sense takes its default

    float scoreSpawn(int faceValue) { return add(scorePtsSpawnValue * float(faceValue)); }
    float scoreMerge(int faceValue) { return add(scorePtsMergeValue * float(faceValue)); }
    float scoreHighVal(int /*faceValue*/) { return add(scorePtsHighValue); }
};

struct HalvekGameSession : SlidingGameSession {
    HalvekGameSession() : SlidingGameSession("HalvekGameSession") {}
};
struct MorrinGameSession : SlidingGameSession {
    MorrinGameSession() : SlidingGameSession("MorrinGameSession") {}
};
