// The front of the platform's social leaderboards.
#pragma once

class Leaderboards {
public:
    static Leaderboards& Instance();
    void recordScore(int score); // the platform keeps its own boards: nothing is recorded here
};
