// The home screens of the two sliding number titles.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "frame/home/scenery/HomeDorvoMover.hpp"
#include "games/sliding/HomeDorvoNumbers.hpp"
#include "games/sliding/HomeMerge.hpp"
#include "games/sliding/SlidingHelp.hpp"
#include "games/sliding/TileFace.hpp"

using namespace engine;

namespace {

// A tile placed by hand on the home screen, with its place measured from the middle.
struct Tile {
    int number;
    Vec2 place; // on a screen of the usual height
    float size, angle;
};

// Places are fitted to the channel's real height, so the arrangement holds on low and high
// screens. The tiles always use the triple style, which suits Halvek, the one caller.
void addDriftingTiles(SceneObject& channel, std::initializer_list<Tile> tiles)
{
    const float height = channel.rect().height();
    for (const Tile& tile : tiles) {
        SceneObject& face =
            *addBoardTile(channel, tile.number, true, fittedToHeight(tile.place, height), tile.size).object;
        face.transform().setLocalAngles({0, 0, tile.angle});
        face.add<HomeDorvoMover>();
    }
}

// The tiles that follow them, with any number.
void sendTiles(HomeFrame& frame, bool isTripleStyle)
{
    struct Shape {
        float size, angle;
    };
    auto& templates = frame.scenery.floatTemplates;
    // Drops whatever templates the frame came with; otherwise they would drift along among the
    // numbers.
    templates.clear();
    // Four sizes, turned alternately to either side, keep the stream from looking uniform.
    for (const Shape& shape : {Shape{50, -10}, Shape{58, 12}, Shape{66, -8}, Shape{54, 9}}) {
        SceneObject& piece = frame.scene.addRectTemplate("Tile");
        piece.transform().setLocalAngles({0, 0, shape.angle});
        piece.add<CanvasGroup>();
        piece.add<HomeDorvoMover>();
        const TileFace face = addTileFace(piece, {0, 0}, shape.size);
        // The number component gets the label and background of its own face, and the flag tells
        // it which title's numbers to use. Without the flag set here, both homes would show the
        // same series.
        auto& numbers = piece.add<HomeDorvoNumbers>();
        numbers.useThreeStyle = isTripleStyle;
        numbers.faceLabel = face.label;
        numbers.background = face.background;
        templates.emplace_back(piece);
    }
}

void buildHalvekHome(Scene& scene)
{
    HomeFrame frame(scene, Look::ofRunningTitle(), {.help = halvekHelp(), .scoreGuide = halvekScoreGuide()});
    // These nine are on screen from the start, placed around the edges with the middle left free;
    // the templates from sendTiles supply those that come later.
    addDriftingTiles(*frame.scenery.channel, {{3, {-150, 214}, 46, -10},
                                              {1, {148, 236}, 43, 12},
                                              {6, {160, 96}, 58, -8},
                                              {2, {-136, 66}, 52, 8},
                                              {1, {-168, -120}, 54, 14},
                                              {2, {168, -128}, 50, -14},
                                              {24, {-112, -230}, 56, -12},
                                              {3, {134, -232}, 62, 10},
                                              {2, {6, -272}, 44, 10}});
    sendTiles(frame, true);
    frame.addIntro();
    frame.wire<HomeScreenController>();
}

void buildMorrinHome(Scene& scene)
{
    HomeFrame frame(scene, Look::ofRunningTitle(),
                    {.help = morrinHelp(), .scoreGuide = morrinScoreGuide(), .drifts = true});
    // No tiles are placed by hand here: this home asks the frame for drifting and adds the merge
    // scene instead.
    sendTiles(frame, false);
    addHomeMerge(frame);
    frame.addIntro();
    frame.wire<HomeScreenController>();
}

} // namespace

// As with the game scenes, the name given here is what connects a home screen to its builder.
template struct engine::RegisteredScene<"HalvekHome", buildHalvekHome>;
template struct engine::RegisteredScene<"MorrinHome", buildMorrinHome>;
