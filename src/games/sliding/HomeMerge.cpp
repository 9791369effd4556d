/*
 * Plays an endless little scene: one tile runs into a waiting one, which becomes 16 and then turns
 * back into 8. addHomeMerge picks the tiles and lines from the scenery and hands them to the
 * component on the runner, whose routine then moves everything in turn.
 */
#include "games/sliding/HomeMerge.hpp"
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "presentation/kit/JoinBursts.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {

class HomeMerge : public Component {
public:
    Ref<SceneObject> target; // the tile that waits
    Ref<SceneObject> wind;   // lines behind the one that runs
    Ref<JoinBursts> bursts;

private:
    void started() override
    {
        // Kept before the first join paints over it, so that the 8 gets its colour back.
        single = faceOf(*target)->color;
        wind->setActive(false);
        start(run());
    }

    static Image* faceOf(const SceneObject& tile) { return tile.getBelow<Image>(true); }

    void show(const char* number, Color face) const
    {
        target->getBelow<Label>(true)->text = number;
        faceOf(*target)->color = face;
    }

    Routine run()
    {
        constexpr float pause = 2.4f, way = 0.26f, rest = 2;
        constexpr Color joined = 0x99FFD1_rgb;
        // The runner takes local positions worked out from the target's, so both need the same
        // parent.
        const Vec3 end = target->transform().localPosition(), begin = end - Vec3(156, 0, 0);
        Transform& runner = transform();
        for (;;) {
            runner.setLocalPosition(begin);
            co_await Anims::scale(runner, 0, 1, 0.3f, 0, Modes::SpringTight);
            co_await seconds(pause);
            wind->setActive(true);
            co_await Anims::localMove(runner, begin, end, way, 0, Modes::EaseIn);
            wind->setActive(false);
            // The runner vanishes in the same step in which the target turns to 16, so the two
            // look like one.
            runner.setLocalScale(0);
            show("16", joined);
            bursts->show(target->transform().position(), joined, 79);
            co_await Anims::scale(target->transform(), 1.15f, 1, 0.25f, 0, Modes::EaseOut);
            co_await seconds(rest);
            co_await Anims::scale(target->transform(), 1, 0, 0.12f, 0, Modes::EaseIn);
            show("8", single);
            co_await Anims::scale(target->transform(), 0, 1, 0.3f, 0, Modes::SpringTight);
        }
    }

    Color single;
};

} // namespace

void addHomeMerge(HomeFrame& frame)
{
    const auto& things = frame.scenery.things;
    const auto runs = [](const HomeScenery::Thing& thing) { return thing.moves == "slides"; };
    const auto first = std::find_if(things.begin(), things.end(), runs);
    // The target is the thing just before the first slider, so a slider at the very front has
    // none.
    if (first == things.begin() || first == things.end()) return; // a home without its scenery
    SceneObject& runner = *things.back().object;
    auto& merge = runner.add<HomeMerge>();
    merge.target = (first - 1)->object;
    SceneObject& wind = runner.add("Wind");
    wind.transform().setFirstSibling();
    // The last thing is the runner and stays out: if the first slider is 3 and the last thing 5,
    // then 3 and 4 become lines that travel with it.
    for (auto line = first; line + 1 != things.end(); ++line) line->object->transform().setParent(&wind.transform());
    merge.wind = wind;
    merge.bursts = addJoinBursts(frame.scene, addBox(*frame.scenery.land, "Bursts", {}));
}
