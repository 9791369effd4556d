// The roll button, and the dice of the side whose turn it is: how they tumble in, are used up or find their way
// blocked.
#pragma once
#include "games/backgammon/board/Checker.hpp"
#include <array>
#include <vector>

class BackgammonAudioModel;
namespace engine {
class Image;
struct Sprite;
} // namespace engine

class BackgammonDiceView : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec3 = engine::Vec3;
    using Team = Checker::Team;

    std::array<const engine::Sprite*, 6> spriteDiePlayer{}, spriteDieComputer{};
    std::array<Ref<engine::Image>, 4> diceImages;
    std::array<Ref<engine::SceneObject>, 4> diceParents, locks; // a lock marks a blocked die
    Ref<engine::SceneObject> rollButton;
    engine::Color colorReady{1, 1, 1, 1}, colorUsed{1, 1, 1, 0.5f}, colorBlocked{1, 1, 1, 0.1f};
    float scaleDelay = 0.5f; // between two dice that land
    Ref<BackgammonAudioModel> audioModel;
    Ref<engine::Animator> diceViewAnimator;

    void reset();
    engine::Routine showButton();                                     // ends when it is there
    void showDice(Team team, int die1, int die2, int die3, int die4); // the last two are 0 unless it is a double
    void hideDice();
    void setDieReady(int which);
    void setDieUsed(int which);
    void setDieBlocked(int which);
    Vec3 getDiePos(int which) const;

    // For the animator: a throw `time` seconds after the hand has let go, and the shaking of a blocked die.
    void showThrow(float time);
    void showShake(float offset);
    void showAway(float part); // 1: gone

private:
    void showDice2(Team team, int die1, int die2);
    void showDice4(Team team, int die1, int die2, int die3, int die4);
    void throwDice(Team team, const std::array<int, 4>& values, int count);
    void throwDie(std::size_t which, float time);
    engine::Vec2 restOf(std::size_t which) const;

    std::array<int, 4> faces{};
    Team roller = Team::Player;
    int thrown = 0;
};
