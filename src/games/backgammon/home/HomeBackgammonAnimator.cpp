/*
 * Lets two checkers slide in from opposite sides and shows sparks when they meet.
 * addSlidingCheckers() finds the pictures in the scenery and hands them to the animator, whose
 * started() hides them and starts the routine.
 */
#include "games/backgammon/home/HomeBackgammonAnimator.hpp"
#include "engine/scene/Screen.hpp"
#include "frame/home/scenery/HomeScenery.hpp"

using namespace engine;

void HomeBackgammonAnimator::started()
{
    for (const auto& checker : {checkR, checkB}) checker->object().setActive(false);
    parentFX->setActive(false);
    start(meet());
}

Routine HomeBackgammonAnimator::meet()
{
    co_await seconds(introDelay);
    // Both slides run side by side; the wait below lasts as long as they do, so the sparks come on
    // arrival.
    slide(*checkR, moveDist * Screen::width());
    slide(*checkB, -Screen::width());
    co_await seconds(moveTime);
    parentFX->setActive(true);
}

void HomeBackgammonAnimator::slide(Image& checker, float from)
{
    // Shown only now, so it isn't seen in place beforehand.
    checker.object().setActive(true);
    start(Anims::localMove(checker.transform(), {from, 0, 0}, Vec3(0), moveTime, 0, moveMode));
}

void addSlidingCheckers(const HomeScenery& scenery)
{
    std::vector<SceneObject*> checkers;
    for (const HomeScenery::Thing& thing : scenery.things)
        if (thing.moves == "slides") checkers.push_back(thing.object.get());
    SceneObject* sparks = scenery.moving("lands");
    if (checkers.size() != 2 || !sparks) return; // a home without its scenery
    popIn(*sparks, 0);
    auto& animator = scenery.land->add<HomeBackgammonAnimator>();
    // The scenery's order decides the sides. started() uses all three, so they must be set before
    // it runs.
    animator.checkB = checkers[0]->getBelow<Image>(true); // from the left
    animator.checkR = checkers[1]->getBelow<Image>(true);
    animator.parentFX = *sparks;
}
