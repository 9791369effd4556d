// The HUD of the race: points for hits, blocks and a clean race stand on a pop-up first.
#pragma once
#include "frame/hud/BonusTimerView.hpp"
#include "games/backgammon/board/CheckerStack.hpp"

namespace Backgammon {
enum class EffectType : int { Streak, Block, Bonus }; // hits in a row, blocked dice in a row, few hits by the computer
}

class BackgammonTimerView : public BonusTimerView {
public:
    template <class T> using Ref = engine::Ref<T>;
    using EffectType = Backgammon::EffectType;

    Template noMoveTemplate, blockBreakTemplate, capBreakTemplate;
    // Of pop-ups, by how many hits or blocks it is in a row, and by the computer's hits; more than there are take the
    // last.
    std::vector<std::string> bonusTextStrings, blockTextStrings, noCapTextStrings;
    std::vector<Color> bonusTextColors, blockTextColors, noCapTextColors;
    Color bonusChip, blockChip, noCapChip; // under the points
    Ref<engine::Transform> round; // what appears shrinks with it on low screens, and so keeps clear of the roll button

    void warmup() override;
    // Returns the seconds until the pop-up shows. Blocks by the same stack add up.
    float setScoreWithStreakBonus(float newScore, Vec3 startPos, Ref<CheckerStack> checkerStack, int streak,
                                  EffectType effectType, bool moveDown, int turnId);
    void fillColors();  // bonusTextColors: from the first one once round the circle
    void takeBackHit(); // its pop-up goes, with the points that have not reached the score yet

    // Small marks, in a direction from where it happened.
    void spawnCantMove(Vec3 pos, Vec3 dir) { animateBreakEffect(noMoveTemplate, pos, dir); }
    void spawnBlockBreak(Vec3 pos, Vec3 dir) { animateBreakEffect(blockBreakTemplate, pos, dir); }
    void spawnCapBreak(Vec3 pos, Vec3 dir) { animateBreakEffect(capBreakTemplate, pos, dir); }

private:
    void animateBreakEffect(const Template& original, Vec3 startPos, Vec3 dir);

    bool isLatestHit = false;
};
