// The home screens of the two sliding number titles.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/blockpuzzles/sliding/HelpPages.hpp"
#include "games/blockpuzzles/sliding/TileFace.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;

namespace {

// One floating tile, with its place measured from the middle of the screen and y pointing up.
struct Tile {
    int number;
    Vec2 place; // on a screen of the usual height
    float size, angle;
};

// On lower and taller screens the upper tiles stay clear of the buttons at the top; the others spread with the height.
Vec2 fitted(Vec2 place, float height)
{
    constexpr float usual = 667, upper = 150;
    // On a height of 767, which is 100 more than usual, a tile at y 214 moves up by half the
    // difference to 264 and so keeps its distance from the top edge. One at y -120 is scaled by
    // 767/667 instead and lands at about -138.
    return {place.x, place.y > upper ? place.y + (height - usual) / 2 : place.y * height / usual};
}

// Number tiles that float around the title.
void drift(SceneObject& backdrop, bool isTripleStyle, std::initializer_list<Tile> tiles)
{
    const float height = backdrop.rect().height();
    float period = 2.6f;
    for (const Tile& tile : tiles) {
        TileFace face = addBoardTile(backdrop, tile.number, isTripleStyle, fitted(tile.place, height), tile.size);
        face.object->transform().setLocalAngles({0, 0, tile.angle});
        auto& motion = face.object->add<Varnel::AnimAutoMove>();
        // Read back after the tile is placed, so the movement swings 5 units to either side of the
        // fitted place and not of the one in the list.
        Vec3 place = face.object->transform().localPosition();
        motion.animMin = place - Vec3(0, 5, 0);
        motion.animMax = place + Vec3(0, 5, 0);
        motion.animMode = Anims::Modes::ExpSCurve;
        // The period grows before it is used: the first tile gets 2.83, the second 3.06, and so on
        // in the order of the list.
        motion.animPeriod = period += 0.23f; // no two in step
    }
}

} // namespace

// The tiles are added when the home screen calls the decorate function with its backdrop, because
// drift() needs the backdrop's height to fit them. The list's places are for the usual height.
static void buildHalvekHome(Scene& scene)
{
    buildHomeScreen(scene,
                    {.help = halvekHelp(), .scoreGuide = halvekScoreGuide(), .decorate = [](SceneObject& backdrop) {
                         drift(backdrop, true,
                               {{3, {-150, 214}, 46, -10},
                                {1, {148, 236}, 43, 12},
                                {6, {160, 96}, 58, -8},
                                {2, {-136, 66}, 52, 8},
                                {1, {-168, -120}, 54, 14},
                                {2, {168, -128}, 50, -14},
                                {24, {-112, -230}, 56, -12},
                                {3, {134, -232}, 62, 10},
                                {2, {6, -272}, 44, 10}});
                     }});
}

// Built the same way as the Halvek home, but its tiles are drawn without the triple style.
static void buildMorrinHome(Scene& scene)
{
    buildHomeScreen(scene,
                    {.help = morrinHelp(), .scoreGuide = morrinScoreGuide(), .decorate = [](SceneObject& backdrop) {
                         drift(backdrop, false,
                               {{4, {-148, 222}, 50, 10},
                                {8, {150, 228}, 44, -12},
                                {2, {158, 84}, 56, 9},
                                {16, {-144, 78}, 54, -9},
                                {8, {-166, -128}, 50, -14},
                                {4, {168, -122}, 54, 13},
                                {2, {-110, -236}, 58, 12},
                                {32, {130, -228}, 60, -10},
                                {4, {4, -274}, 44, -8}});
                     }});
}

// The value itself is not read here: initialising it at program start is what makes the scene
// known under its name, so the variable has to stay for the call to happen.
static const bool knowsHalvekHome = registerScene("HalvekHome", buildHalvekHome);
static const bool knowsMorrinHome = registerScene("MorrinHome", buildMorrinHome);
