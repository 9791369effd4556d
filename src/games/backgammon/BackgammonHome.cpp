// The home screen: two checkers slide in from both sides and meet in a burst of sparks.
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/backgammon/BackgammonHelp.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

namespace {

class HomeBackgammonAnimator : public Component {
public:
    Ref<Image> checkR, checkB; // each on a parent where it comes to rest
    Ref<SceneObject> parentFX;

protected:
    void started() override
    {
        for (const auto& checker : {checkR, checkB}) checker->object().setActive(false);
        parentFX->setActive(false);
        start(meet());
    }

private:
    static constexpr float introDelay = 3, moveTime = 3;

    Routine meet()
    {
        co_await seconds(introDelay);
        slide(*checkR, 2 * Screen::width());
        slide(*checkB, -Screen::width());
        co_await seconds(moveTime);
        parentFX->setActive(true);
    }
    void slide(Image& checker, float from)
    {
        checker.object().setActive(true);
        start(Anims::localMove(checker.transform(), {from, 0, 0}, Vec3(0), moveTime, 0, Anims::Modes::EaseIn));
    }
};

void addSlidingCheckers(const HomeScenery& scenery)
{
    std::vector<SceneObject*> checkers;
    for (const HomeScenery::Thing& thing : scenery.things)
        if (thing.moves == "slides") checkers.push_back(thing.object.get());
    SceneObject* sparks = scenery.moving("lands");
    if (checkers.size() != 2 || !sparks) return; // a home without its scenery
    popIn(*sparks, 0);
    auto& animator = scenery.land->add<HomeBackgammonAnimator>();
    animator.checkB = checkers[0]->getBelow<Image>(true); // from the left
    animator.checkR = checkers[1]->getBelow<Image>(true);
    animator.parentFX = *sparks;
}

void buildBackgammonHome(Scene& scene)
{
    HomeFrame frame(scene, Look::of("backgammon"), {.help = backgammonHelp(), .scoreGuide = backgammonScoreGuide()});
    addSlidingCheckers(frame.scenery);
    frame.addIntro();
    frame.wire<HomeScreenController>();
}

} // namespace

template struct engine::RegisteredScene<"BackgammonHome", buildBackgammonHome>;
