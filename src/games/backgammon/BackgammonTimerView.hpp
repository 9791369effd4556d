// The HUD of the race. Points for hits, blocks and a clean race stand on a popup first, one a second at most; when it
// leaves, they fly to the score.
#pragma once
#include "frame/BackgammonStreakView.hpp"
#include "frame/GameTimerView.hpp"
#include "games/backgammon/CheckerStack.hpp"
#include <map>

namespace Backgammon {
enum class EffectType : int { Streak, Block, Bonus }; // hits in a row, blocked dice in a row, few hits by the computer
}

class BackgammonTimerView : public GameTimerView {
public:
    template <class T> using Ref = engine::Ref<T>;
    using EffectType = Backgammon::EffectType;

    Template noMoveTemplate, blockBreakTemplate, capBreakTemplate;
    Template bonusTemplateText; // with a BackgammonStreakView
    float bonusScaleMax = 0.75f, bonusScaleTime = 0.9f;
    Anims::Modes bonusScaleMode = Anims::Modes::Spring;
    float bonusMoveTime = 0.9f;
    Anims::Modes bonusMoveMode = Anims::Modes::EaseOut;
    Vec3 bonusMove{30, 100, 0}; // where a popup's way begins and ends, from what it is about
    float minBonusTime = 1;     // between two popups
    struct Words {
        std::vector<std::string> texts;
        std::vector<Color> colors;
        Color chip; // under the points
    };
    Words bonus, block, noCap; // by how many it is in a row; more than there are take the last

    void warmup() override;
    // Returns the seconds until the popup shows. Blocks by the same stack add up on the popup that it has.
    float setScoreWithStreakBonus(float newScore, Vec3 startPos, Ref<CheckerStack> checkerStack, int streak,
                                  EffectType effectType, bool moveDown, int turnId);
    float getBonusDelayTime(); // books the next popup
    void forgetPopups();       // for a new round
    void takeBackHit();        // its popup goes, with the points that have not reached the score yet

    // Small marks, in a direction from where it happened.
    void spawnCantMove(Vec3 pos, Vec3 dir) { spawnBreak(noMoveTemplate, pos, dir); }
    void spawnBlockBreak(Vec3 pos, Vec3 dir) { spawnBreak(blockBreakTemplate, pos, dir); }
    void spawnCapBreak(Vec3 pos, Vec3 dir) { spawnBreak(capBreakTemplate, pos, dir); }

private:
    BackgammonStreakView* takePopup();
    static void write(BackgammonStreakView& popup, float delta, int streak, const Words& words, const char* subtext,
                      bool isUpdate);
    void animateEffect(BackgammonStreakView& popup, bool isUpdate, float delay, Vec3 startPos, bool moveDown);
    void handOver(std::uint64_t stack, Vec3 place, float points);
    void spawnBreak(const Template& original, Vec3 startPos, Vec3 dir);

    float nextBonusTime = 0;                                         // earliest start of the next popup
    std::map<std::uint64_t, Ref<BackgammonStreakView>> blockComboFx; // by the stack's id
    Ref<BackgammonStreakView> hitPopup;                              // the latest one for hits in a row
};
