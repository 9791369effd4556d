/*
 * Tumbles in two or four dice for one side, then greys out those that are used or blocked.
 * throwDice stores the roller, the faces and the count, and every later frame is computed from
 * these and the time alone, so frames may come in any order or be repeated. The values are stored
 * before a trigger is fired, and showThrow(0) puts the dice at their start at once. A blocked die
 * also passes its index through the animator, where showShake reads it back.
 */
#include "games/backgammon/board/BackgammonDiceView.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/BackgammonAudioModel.hpp"

using engine::Vec2;
using engine::Vec3;

namespace {
constexpr float flightTime = 0.7f, flipTime = 0.06f; // until a die lands; each face is seen that long
// The turn is in degrees, so a die makes one and a half rotations before it lies straight.
constexpr float turns = 540, reach = 260;            // on the way from outside the board
constexpr float settleTime = 0.24f;
} // namespace

void BackgammonDiceView::reset()
{
    rollButton->setActive(false);
    hideDice();
}

void BackgammonDiceView::hideDice() { diceViewAnimator->trigger("ResetTrigger"); }

engine::Routine BackgammonDiceView::showButton()
{
    rollButton->setActive(true);
    return Anims::fadeIn(rollButton, 0.3f, 0, Anims::Modes::EaseInOut);
}

void BackgammonDiceView::showDice(Team team, int die1, int die2, int die3, int die4)
{
    rollButton->setActive(false);
    for (std::size_t i = 0; i < diceImages.size(); i++) {
        diceImages[i]->color = colorReady;
        locks[i]->setActive(false);
    }
    if (die3 <= 0)
        showDice2(team, die1, die2);
    else
        showDice4(team, die1, die2, die3, die4);
}

void BackgammonDiceView::showDice2(Team team, int die1, int die2)
{
    throwDice(team, {die1, die2}, 2);
    diceViewAnimator->trigger("RollTrigger");
}

void BackgammonDiceView::showDice4(Team team, int die1, int die2, int die3, int die4)
{
    throwDice(team, {die1, die2, die3, die4}, 4);
    if (team == Team::Player) audioModel->Play(audioModel->dieRolledDouble);
    diceViewAnimator->trigger(team == Team::Computer ? "CPUDoublesTrigger" : "DoublesTrigger");
}

void BackgammonDiceView::throwDice(Team team, const std::array<int, 4>& values, int count)
{
    roller = team;
    faces = values;
    thrown = count;
    for (int i = 0; i < int(diceParents.size()); i++) diceParents[std::size_t(i)]->setActive(i < count);
    showThrow(0);
    // The sounds are spaced like steps: with scaleDelay at 0.5 the first comes after 0.25 s, the
    // next after 0.75 s.
    for (int i = 0; i < count; i++)
        audioModel->PlayDelayed(team == Team::Computer ? audioModel->dieRolledCPU : audioModel->dieRolled,
                                scaleDelay * (0.5f + float(i)));
}

void BackgammonDiceView::setDieReady(int which) { diceImages.at(std::size_t(which))->color = colorReady; }
void BackgammonDiceView::setDieUsed(int which) { diceImages.at(std::size_t(which))->color = colorUsed; }

void BackgammonDiceView::setDieBlocked(int which)
{
    // The checked at() throws on a bad index, which lets the next line index the locks unchecked.
    diceImages.at(std::size_t(which))->color = colorBlocked;
    locks[std::size_t(which)]->setActive(true);
    // Has to be set before showShake, which takes the die to move from this value.
    diceViewAnimator->setInt("DiceIndex", which);
    showShake(0); // its light starts there
    diceViewAnimator->trigger("BlockTrigger");
}

Vec3 BackgammonDiceView::getDiePos(int which) const
{
    return diceParents.at(std::size_t(which))->transform().position();
}

// ---- motion

Vec2 BackgammonDiceView::restOf(std::size_t which) const
{
    // Both rows are centred on 0: two dice rest at -26 and 26, four at -70.5, -23.5, 23.5 and
    // 70.5.
    return thrown == 4 ? Vec2(47 * float(which) - 70.5f, 0) : Vec2(52 * float(which) - 26, 0);
}

void BackgammonDiceView::showThrow(float time)
{
    const float stagger = thrown == 4 ? 0.12f : 0.06f;
    for (int i = 0; i < thrown; i++) { // the one with the longest way goes first
        // The computer's dice come from the left, so its rightmost die has the longest way and
        // gets no delay; for the player it is die 0.
        const int before = roller == Team::Computer ? thrown - 1 - i : i;
        throwDie(std::size_t(i), time - stagger * float(before));
    }
}

void BackgammonDiceView::throwDie(std::size_t which, float time)
{
    constexpr float smaller = 46 / 50.f; // four of them
    const float way = engine::clamp01(time / flightTime), left = 1 - Anims::getPct(way, 1, Anims::Modes::EaseOut);
    const float side = roller == Team::Computer ? -1 : 1;
    const float settled = engine::clamp01((time - flightTime) / settleTime);
    // The sine touches zero at 0, 0.4 and 0.8 of the way, which makes the hops. At the end it is
    // 1, but by then `left` is 0 and the die lies flat.
    const float bounce = std::abs(std::sin(way * 2.5f * engine::pi)) * left;
    // Starts at 0.12 on landing, 1.12 wide and 0.88 high, and swings out to nothing over
    // settleTime.
    const float squash = way < 1 ? 0 : 0.12f * std::cos(settled * 1.5f * engine::pi) * (1 - settled);

    engine::Transform& die = diceParents[which]->transform();
    die.setLocalPosition(Vec3(restOf(which) + Vec2(side * reach * left, 60 * bounce), 0));
    die.setLocalAngles({0, 0, side * turns * left});
    const float size = thrown == 4 ? smaller : 1;
    die.setLocalScale({size * (1 + squash), size * (1 - squash), 1});

    const auto& sprites = roller == Team::Computer ? spriteDieComputer : spriteDiePlayer;
    // A die still waiting has a negative time, held at 0 to keep the index valid. Adding 5 modulo
    // 6 steps back one face per flip: die 1 at 0.13 s gives 2 * 5 + 2 = 12, sprite 0. Once landed,
    // value 1 to 6 becomes index 0 to 5.
    const int shown = way < 1 ? int(std::max(time, 0.f) / flipTime) * 5 + int(which) * 2 : faces[which] - 1;
    diceImages[which]->sprite = sprites[std::size_t(shown % 6)];
}

void BackgammonDiceView::showShake(float offset)
{
    // Beyond the end of the slowest throw: 0.36 s of stagger, 0.7 of flight and 0.24 of settling
    // make 1.3 s.
    constexpr float landed = 2;
    showThrow(landed); // the last of four may still be in the air
    const std::size_t which = std::size_t(diceViewAnimator->getInt("DiceIndex"));
    diceParents[which]->transform().setLocalPosition(Vec3(restOf(which) + Vec2(offset, 0), 0));
}

void BackgammonDiceView::showAway(float part)
{
    for (const auto& die : diceParents) {
        // Switched off when fully shrunk; throwDice switches on again as many as the next throw
        // needs.
        if (part >= 1) die->setActive(false);
        die->transform().setLocalScale(1 - part);
    }
}
