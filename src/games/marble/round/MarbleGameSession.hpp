// Score, combos and chains of a Marble round.
#pragma once
#include "frame/session/GameSession.hpp"

class MarbleGameSession : public GameSession {
public:
    MarbleGameSession() : GameSession("MarbleGameSession") {}

    int comboStreak = 0; // sets made by blocks that met since the last landing
    int chainCount = 0;  // landings in a row that made a set
    int chainStreak = 0; // of them those that were paid
    int scoreFromTime = 0;
    float maxTimeBonus = 1000;
    float pathBonus = 0, playerComboBonus = 0, playerChainBonus = 0, playerGapShotBonus = 0; // parts of the score

    void resetScore() override;
    void ScoreSetElement() { score += 10; }
    void ScoreCombo();
    void resetComboStreak() { comboStreak = 0; }
    bool TryScoreChainStreak(); // pays from the fifth landing on
    void resetChainStreak() { chainCount = chainStreak = 0; }
    bool TryScoreGapBonus(int numGaps, float shortestGapLength);
    void ScorePathBonus();
    int scoreBonusTime(float timeRemaining, float timeMax);

    void describe(engine::Description& values) const override;

private:
    void add(float points, float& part) { score += points, part += points; }
};
