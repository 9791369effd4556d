// The home screen: the town at dusk, its folk on the hills, and homes that drift over it.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/oddwick/HelpPages.hpp"
#include "games/oddwick/PieceFace.hpp"
#include "games/oddwick/Scenes.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;
using Kind = OddwickTileModel::Type;

namespace {

struct Drifter {
    Kind type;
    int rank;
    Vec2 place; // on a screen of the usual height
    float size, angle;
};
constexpr Drifter drifters[] = {
    {Kind::Type1, 6, {-148, 190}, 56, -8},  {Kind::Type2, 2, {144, 204}, 56, 8},
    {Kind::MergeAny, 1, {158, 92}, 50, -6}, {Kind::Type1, 5, {-156, 64}, 52, 9},
    {Kind::Type1, 3, {166, -36}, 56, 10},   {Kind::Type1, 11, {-172, -58}, 56, -10},
};

void addDrifter(SceneObject& backdrop, const OddwickTileSet& models, const Drifter& drifter, float period)
{
    constexpr float usualHeight = 667;
    const float stretch = backdrop.rect().height() / usualHeight;
    const PieceFace piece = addPiece(backdrop, *models.find(drifter.type, drifter.rank),
                                     {drifter.place.x, drifter.place.y * stretch, drifter.size});
    piece.object->transform().setLocalAngles({0, 0, drifter.angle});
    auto& motion = piece.object->add<Varnel::AnimAutoMove>();
    const Vec3 place = piece.object->transform().localPosition();
    motion.animMin = place - Vec3(0, 5, 0);
    motion.animMax = place + Vec3(0, 5, 0);
    motion.animMode = Anims::Modes::ExpSCurve;
    motion.animPeriod = period;
}

void addTown(SceneObject& backdrop)
{
    const auto models = OddwickTileSet::load();
    float period = 2.6f;
    for (const Drifter& drifter : drifters) addDrifter(backdrop, *models, drifter, period += 0.23f); // no two in step
    addPicture(backdrop, "merge-town/hills", {0, 100, 375, 200, From::Bottom});
    const auto stand = [&](Kind type, int rank, Vec2 place, float size) {
        addPiece(backdrop, *models->find(type, rank), {place.x, place.y, size, 0, From::Bottom});
    };
    stand(Kind::Type1, 7, {-68, 44}, 58);
    stand(Kind::Wanderer, 1, {-8, 34}, 54);
    stand(Kind::Jumper, 1, {42, 40}, 50);
    stand(Kind::Type1, 4, {92, 44}, 56);
}

} // namespace

void buildOddwickHome(Scene& scene)
{
    const Look& look = Look::of("merge-town");
    const HelpPages help = oddwickHelp(), scoreGuide = oddwickScoreGuide();
    buildHomeScreen(scene, look, {.help = help, .scoreGuide = scoreGuide, .decorate = addTown})
        .colorMergeDorvoTransition = look.groundTop;
}

static const bool isKnown = registerScene("OddwickHome", buildOddwickHome);
