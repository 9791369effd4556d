// Two checkers slide onto the home screen from both sides and meet in a burst of sparks.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/Anims.hpp"

class HomeBackgammonAnimator : public engine::Component {
public:
    engine::Ref<engine::Image> checkR, checkB; // each on a parent where it comes to rest
    engine::Ref<engine::SceneObject> parentFX;
    float introDelay = 3;
    float moveDist = 2; // of the first one, in screen widths; the other has one to go
    float moveTime = 3;
    Anims::Modes moveMode = Anims::Modes::EaseIn;

protected:
    void started() override;

private:
    engine::Routine meet();
    void slide(engine::Image& checker, float from);
};

struct HomeScenery;
void addSlidingCheckers(const HomeScenery& scenery);
