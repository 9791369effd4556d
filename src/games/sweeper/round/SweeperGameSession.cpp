/*
 * Keeps the score of a round as it is played, one call for each event, with the counts and bonuses
 * that the summary shows. resetScore() comes first, as the other scoring calls add to what is
 * there. ScoreManualEndGame() and ScoreTimeBonus() both set timeBonus, so the later call decides
 * what it holds.
 */
#include "games/sweeper/round/SweeperGameSession.hpp"

void SweeperGameSession::resetScore()
{
    GameSession::resetScore();
    boardRank = tilesRevealed = tilesRevealedByBombs = difficultyBonus = bombsHit = 0;
    timeBonus = timeUsed = 0;
    revealActions = 1;
}

void SweeperGameSession::ScoreTileRevealed(EnumRevealedBy revealedBy)
{
    tilesRevealed++;
    // A tile opened by a bomb is counted, but brings neither points nor an action.
    if (revealedBy == EnumRevealedBy::Bomb) {
        tilesRevealedByBombs++;
        return;
    }
    if (revealedBy != EnumRevealedBy::Game) revealActions++;
    score += tilePoints;
}

void SweeperGameSession::ScoreBombRevealed()
{
    constexpr float cost = 899;
    bombsHit++;
    // From 1200 a hit leaves 301: 899 is one short of 900, which raises the last digit. Below 899
    // only that digit survives, so 301 becomes 2.
    const int hitsBefore = int(score) % 10;
    score = score < cost ? float(hitsBefore + 1) : score - cost;
}

void SweeperGameSession::ScoreBombFound()
{
    tilesRevealed++;
    revealActions++;
    score += tilePoints;
}

void SweeperGameSession::ScoreManualEndGame()
{
    // 4702 is cut to 4002, and timeBonus becomes -700.
    const float kept = float(int(score) / 1000 * 1000 + int(score) % 10);
    timeBonus = kept - score;
    score = kept;
}

void SweeperGameSession::ScoreTimeBonus(float timeRemaining)
{
    timeBonus = scorePtsPerSecondRemaining * float(int(timeRemaining));
    score += timeBonus;
}

void SweeperGameSession::ScoreDifficultyBonus(SweeperBoardDifficulty difficulty)
{
    // The difficulty is the index, so its value must lie between 0 and 5.
    constexpr int bonuses[] = {0, 200, 400, 800, 0, 0};
    difficultyBonus = bonuses[int(difficulty)];
    score += float(difficultyBonus);
}

void SweeperGameSession::RecordMatchEnd(float newTimeUsed, int newBoardRank)
{
    timeUsed = newTimeUsed;
    boardRank = newBoardRank;
}

void SweeperGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("tilesRevealed", tilesRevealed);
    values("bombsHit", bombsHit);
    values("timeBonus", timeBonus);
    values("difficultyBonus", difficultyBonus);
}
