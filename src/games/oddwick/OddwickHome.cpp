// The home screen: the town at dusk, its folk on the hills, and homes that drift over it.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "frame/home/scenery/HomeDorvoMover.hpp"
#include "frame/home/scenery/TiltInputControl.hpp"
#include "games/oddwick/OddwickHelp.hpp"
#include "games/oddwick/Scenes.hpp"
#include "games/oddwick/board/PieceFace.hpp"
#include "games/oddwick/home/MergeDorvoHomeScreenController.hpp"
#include "games/oddwick/round/OddwickGameController.hpp"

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

void addDrifters(HomeFrame& frame, const OddwickTileSet& models)
{
    SceneObject& channel = *frame.scenery.channel;
    for (const Drifter& drifter : drifters) {
        // Each drifter is a template for floatTemplates, and one copy of it goes into the channel
        // at once, so that the first pieces have chosen places.
        SceneObject& piece = frame.scene.addRectTemplate("Piece");
        piece.transform().setLocalAngles({0, 0, drifter.angle});
        piece.add<CanvasGroup>();
        piece.add<HomeDorvoMover>();
        addPiece(piece, *models.find(drifter.type, drifter.rank), {0, 0, drifter.size});
        frame.scenery.floatTemplates.emplace_back(piece);
        const Vec2 place = fittedToHeight(drifter.place, channel.rect().height());
        copy(piece, &channel.transform()).rect().setAnchoredPosition(place);
    }
}

void addFolk(SceneObject& layer, const OddwickTileSet& models)
{
    const auto stand = [&](Kind type, int rank, Vec2 place, float size) {
        addPiece(layer, *models.find(type, rank), {place.x, place.y, size, 0, From::Bottom});
    };
    stand(Kind::Type1, 7, {-68, 44}, 58);
    stand(Kind::Wanderer, 1, {-8, 34}, 54);
    stand(Kind::Jumper, 1, {42, 40}, 50);
    stand(Kind::Type1, 4, {92, 44}, 56);
}

// The nearer a layer is, the further it moves.
TiltInputControl& addTown(HomeFrame& frame)
{
    constexpr float hillsReach = 8, folkReach = 16, piecesReach = 28;
    SceneObject &backdrop = *frame.backdrop, &land = *frame.scenery.land;
    const auto models = OddwickTileSet::load();
    addDrifters(frame, *models);
    SceneObject& hills = addLayer(land, "Hills");
    // 8 more on each side, so that the hills can move by hillsReach without baring an edge. On a
    // backdrop 375 wide the picture is 391 wide and 391 * 200 / 375 = 208.5 high.
    const float width = std::max(375.f, backdrop.rect().width()) + 2 * hillsReach;
    addPicture(hills, "oddwick/hills", {0, 100, width, width * 200 / 375, From::Bottom});
    SceneObject& folk = addLayer(land, "Folk");
    addFolk(folk, *models);

    SceneObject& touch = addLayer(backdrop, "Touch");
    // Unseen, but there to take the touches for the tilt.
    touch.add<Image>().color.a = 0;
    auto& tilt = touch.add<TiltInputControl>();
    tilt.transforms = {hills.transform(), folk.transform(), frame.scenery.channel->transform()};
    // These belong to the transforms above by index: hills from -8 to 8, folk from -16 to 16, the
    // channel from -28 to 28. Both lists have to change together.
    for (const float reach : {hillsReach, folkReach, piecesReach}) tilt.transformMoveRanges.push_back({-reach, reach});
    return tilt;
}

} // namespace

void buildOddwickHome(Scene& scene)
{
    // The help takes the rank of the easy mode, whatever is chosen for the game; the 0 leaves
    // every home in the score guide.
    HomeFrame frame(
        scene, Look::of("oddwick"),
        {.help = oddwickHelp(OddwickGameController::maxRank1GameTypeEasy), .scoreGuide = oddwickScoreGuide(0)});
    // The tilt is made with the town, before there is a controller to hold it, and is handed over
    // below.
    TiltInputControl& tilt = addTown(frame);
    frame.addIntro();
    auto& home = frame.wire<MergeDorvoHomeScreenController>();
    home.tiltControl = tilt;
    home.colorTransition = frame.look.groundTop;
    auto& animator = frame.home->add<MergeDorvoHomeScreenAnimator>();
    // The three lists go together by index: the title comes first and gets -1, the buttons come
    // second and get 1.
    animator.moveParents = {&frame.title->rect(), &frame.buttons->rect()};
    animator.moveDistances = {0, 0};
    animator.screenMoveDistances = {-1, 1};
    home.animator = animator;
}

template struct engine::RegisteredScene<"OddwickHome", buildOddwickHome>;
