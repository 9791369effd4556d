/*
 * Gives a scenery piece its idle motion, picked by name in addSceneryMove(). The plain swings set
 * up an auto-motion component through addSwing(). The rest are components of two kinds: Hops,
 * Shakes and Drops run an endless routine of waits and tweens, while Glows and Rolls work out
 * their pose from the scene's clock in each update(). They take the place or alpha that the piece
 * has at the start as its rest, so a piece must be placed before it gets its move.
 */
#include "frame/home/scenery/SceneryMoves.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/Spinner.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {

// `period` is the time of one way, from `from` to `to`. The returned reference lets a caller
// overwrite the offset of 0.5, as "twinkle" does.
template <class Motion> Motion& addSwing(SceneObject& piece, Vec3 from, Vec3 to, float period)
{
    auto& motion = piece.add<Motion>();
    motion.animMin = from, motion.animMax = to;
    motion.animMode = Modes::EaseInOut;
    motion.animPeriod = period;
    motion.animPeriodOffset = 0.5f;
    return motion;
}

void addRocking(SceneObject& piece, float degrees)
{
    addSwing<Varnel::AnimAutoRotate>(piece, {0, 0, -degrees}, {0, 0, degrees}, 1.2f); // there and back in 2.4 s
}

// Swings 5 units up and down around the place at the time of the call. Number 0 takes 1.3 s a way
// and number 8 takes 2.22 s, so neighbours drift apart; number 9 is back at 1.3 s.
void addFloating(SceneObject& piece, int number)
{
    const Vec3 place = piece.transform().localPosition(), way{0, 5, 0};
    addSwing<Varnel::AnimAutoMove>(piece, place - way, place + way, 1.3f + 0.115f * float(number % 9));
}

class Hops : public Component {
    void started() override { start(run()); }
    Routine run()
    {
        constexpr float pause = 3.5f, half = 0.25f;
        const Vec3 ground = transform().localPosition(), top = ground + Vec3(0, 8, 0);
        for (;;) {
            co_await seconds(pause);
            // Slowing towards the top and speeding up on the way down looks like a jump under
            // gravity. Both ends are fixed places, so no error builds up over many hops; one round
            // lasts 4 s.
            co_await Anims::localMove(transform(), ground, top, half, 0, Modes::EaseOut);
            co_await Anims::localMove(transform(), top, ground, half, 0, Modes::EaseIn);
        }
    }
};

class Shakes : public Component {
    void started() override { start(run()); }
    Routine run()
    {
        constexpr float pause = 4, length = 0.4f, reach = 2;
        constexpr int times = 4;
        const Ref<Transform> piece = transform(), burst = burstBehind();
        const Vec3 rest = piece->localPosition();
        // As p runs from 0 to 1 the sine passes `times` full waves, here 4 in 0.4 s, with 2 units
        // to either side. `times` has to be whole: only then is the sine 0 at p = 1 and the piece
        // back at rest.
        const Anims::Step shake = [piece, rest](float p) {
            piece->setLocalPosition(rest + Vec3(reach * std::sin(p * times * 2 * pi), 0, 0));
        };
        for (;;) {
            co_await seconds(pause);
            co_await Anims::interp(length, 0, Modes::Linear, shake);
            // Without a burst a round is only the wait and the shake, 4.4 s; the pulse of the
            // burst adds 0.47 s.
            if (!burst) continue;
            co_await Anims::scale(burst, 1, 1.15f, 0.12f, 0, Modes::EaseOut);
            co_await Anims::scale(burst, 1.15f, 1, 0.35f, 0, Modes::EaseInOut);
        }
    }
    // Looks under the piece's parent, which must exist. run() asks once, before its loop, so a
    // burst that is added later is not noticed.
    Transform* burstBehind() const
    {
        SceneObject* found = object().parent()->find("burst");
        return found ? &found->transform() : nullptr;
    }
};

// Falls into its gap; the rows that it fills light up and free it again.
class Drops : public Component {
    void started() override
    {
        constexpr float rowHeight = 37.5f;
        const Vec3 place = transform().localPosition();
        // The light hangs on the parent, not on the piece, so it stays at the landing place while
        // the piece falls and fades. It starts with alpha 0 and must exist before run() starts,
        // which colours it.
        light = addPicture(*object().parent(), "white", {0, place.y - way, 375, 2 * rowHeight}, Colors::white(0));
        object().add<CanvasGroup>();
        start(run());
    }
    Routine run()
    {
        const Vec3 high = transform().localPosition(), low = high - Vec3(0, way, 0);
        const Ref<SceneObject> piece = object();
        for (;;) {
            co_await seconds(3);
            co_await Anims::localMove(transform(), high, low, 0.26f, 0, Modes::EaseIn);
            // On landing the piece is at once 6% wider and 6% flatter, then eases back to its
            // shape.
            co_await Anims::scale2(transform(), {1.06f, 0.94f}, {1, 1}, 0.18f, 0, Modes::EaseOut);
            co_await Anims::color(Ref<Graphic>(light), Colors::white(0.65f), 0.12f);
            co_await Anims::color(Ref<Graphic>(light), Colors::white(0), 0.35f);
            co_await seconds(1);
            co_await Anims::fadeOut(piece, 0.25f);
            // The jump back up has to lie between the two fades, while the piece can't be seen. A
            // whole round takes 5.41 s.
            transform().setLocalPosition(high);
            co_await Anims::fadeIn(piece, 0.25f);
        }
    }
    // Shared by started() and run(), so that the light lies where the fall ends.
    static constexpr float way = 54;
    Ref<Image> light;
};

// Breathes between a part of its alpha and all of it.
class Glows : public Component {
    void started() override { own = object().need<CanvasGroup>().alpha; }
    void update() override
    {
        constexpr float least = 0.6f, period = 2;
        // The wave is 1 at 0 s, 0 at 1 s and 1 again at 2 s. A piece whose own alpha is 0.5 thus
        // swings between 0.5 and 0.3. As the scene's clock drives it, all glowing pieces keep
        // step.
        const float wave = 0.5f + 0.5f * std::cos(Time::scene() * 2 * pi / period);
        object().need<CanvasGroup>().alpha = own * blend(least, 1.f, wave);
    }
    float own = 1;
};

// Along the groove, whose middle lies far below the screen, and back.
class Rolls : public Component {
    void started() override { rest = transform().localPosition(); }
    void update() override
    {
        constexpr float period = 5, way = 12, radius = 520, marble = 24;
        constexpr Vec3 middle{0, -430, 0};
        const float along = way * (0.5f - 0.5f * std::cos(Time::scene() * 2 * pi / period));
        // Length of arc over radius gives the angle: at most 12 / 520 = 0.023 rad, about 1.3
        // degrees. The minus turns it clockwise, so a piece above the middle goes to the right
        // first.
        const float turn = -along / radius;
        const Vec3 arm = rest - middle;
        transform().setLocalPosition(middle + Vec3(arm.x * std::cos(turn) - arm.y * std::sin(turn),
                                                   arm.x * std::sin(turn) + arm.y * std::cos(turn), 0));
        // Rolling without slipping: the path over the marble's radius is its turn, at most 12 / 24
        // = 0.5 rad or about 29 degrees, clockwise while it moves right.
        transform().setLocalAngles({0, 0, -degrees(along / marble)});
    }
    Vec3 rest{0};
};

} // namespace

// An unknown name adds nothing. Nothing here looks for an earlier move, so a second call for the
// same piece adds another one beside it.
void addSceneryMove(SceneObject& piece, std::string_view name, int number)
{
    if (name == "turn") piece.add<Spinner>().spin = {0, 0, -12};
    if (name == "float" || name == "bob") addFloating(piece, number);
    if (name == "nod") addRocking(piece, 3);
    if (name == "sway") addRocking(piece, 4);
    if (name == "waves") addRocking(piece, 6);
    if (name == "hop") piece.add<Hops>();
    if (name == "shake") piece.add<Shakes>();
    if (name == "drops") piece.add<Drops>();
    if (name == "roll") piece.add<Rolls>();
    if (name == "glow") piece.add<Glows>();
    if (name == "twinkle") {
        // Offsets run from 0 to 0.85 and repeat from number 6 on; the turning below keeps 0.5 for
        // each piece.
        addSwing<Varnel::AnimAutoScale>(piece, Vec3(0.6f), Vec3(1), 1.5f).animPeriodOffset = 0.17f * float(number % 6);
        addSwing<Varnel::AnimAutoRotate>(piece, {0, 0, 0}, {0, 0, 90}, 1.5f);
    }
}
