/*
 * Builds what both chess scenes and their help pictures share, and fills in the fields of the
 * components that run the game. buildBoard comes first: it makes the frame, the squares and the
 * empty layers and hands them back as BoardParts. wireBoard then needs those parts to set up the
 * grid and to put a piece spawner on the layer of men. The spawner copies its men from the
 * template of addManTemplate, which takes its pictures from picturesOf, while addMan makes a lone
 * picture without game logic.
 */
#include "games/chess/ChessScenery.hpp"
#include "games/chess/board/ChessGameGrid.hpp"
#include "games/chess/board/ChessPieceSpawner.hpp"
#include "presentation/kit/JoinBursts.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using engine::CanvasGroup;
using engine::Color;
using engine::Image;
using engine::SceneObject;
using engine::Sprite;

namespace ChessScenery {

namespace {

constexpr float boardSize = 336;   // of all squares
constexpr float manHeight = 0.5f;  // above the middle of his square
constexpr float footHeight = 0.1f; // where a man stands, as a part of his height
constexpr float glowReach = 1.2f;  // a man's glow is that much wider than he is

const char* wordOf(ChessPieceEnum type)
{
    // The words stand in the order of the enum's values. Goal comes after them and has no word, so
    // pictureOf has to deal with it before it calls this.
    static constexpr const char* words[] = {"pawn", "knight", "bishop", "rook", "queen", "king"};
    return words[int(type)];
}

const Sprite* pictureOf(ChessPieceEnum type, const std::string& ending)
{
    // The star looks the same for both teams: the ending matters only when it asks for the glow.
    if (type == ChessPieceEnum::Goal) return Sprite::find(ending == "glow" ? "fx-disc" : "samples/gem-2");
    // A knight's light and dark pictures lie in another folder than his glow: "dark" gives
    // "samples/knight-dark", but "glow" gives "chess/knight-glow".
    const bool isShared = type == ChessPieceEnum::Knight && ending != "glow";
    return Sprite::find((isShared ? "samples/" : "chess/") + std::string(wordOf(type)) + "-" + ending);
}

} // namespace

// ---- the board

Image& addSquare(SceneObject& parent, const Paints& paints, bool isDark, const Place& place)
{
    return addPicture(parent, "chess/cell", place, isDark ? paints.dark : paints.light);
}

BoardParts buildBoard(SceneObject& round, const Look& look, const BoardStyle& style)
{
    BoardParts parts;
    SceneObject& frame = addBox(round, "Frame", {0, style.y, 369, 376});
    addPicture(frame, "board", {0, -2.5f, 369, 376}, look.accent.base);
    addPicture(frame, "box", {0, 0, 345, 345}, style.paints.tray, 1.5f);
    settle(frame);
    parts.frame = frame;

    SceneObject& board = addBox(round, "Squares", {0, style.y, style.side, style.side});
    board.add<Image>().color.a = 0; // takes the finger
    parts.board = board;
    // 336 is 8 squares of 42. The grid later scales this box as a whole, so all that lies in it
    // can go on measuring in unscaled units.
    SceneObject& background = addBox(board, "Background", {0, 0, boardSize, boardSize});
    parts.background = background;
    SceneObject& cells = addLayer(background, "Cells");
    // All squares start on the same spot in the light colour. ChessGameGrid::layOut spreads,
    // scales and paints them, and switches off those it has no row for.
    for (int i = 0; i < style.squares; i++) {
        parts.squares.emplace_back(addSquare(cells, style.paints, false, {0, 0, squareSize, squareSize}));
        parts.squares.back()->object().name = "Cell";
    }
    parts.ground = addLayer(background, "Ground");
    parts.men = addLayer(background, "Men");
    parts.marks = addLayer(background, "Marks");
    parts.effects = addLayer(background, "Effects");
    return parts;
}

void wireBoard(ChessGameGrid& grid, const BoardParts& parts, engine::Scene& scene, const BoardStyle& style)
{
    constexpr float room = 1.8f; // the fit leaves more than the board's own rectangle
    SceneObject& fit = addBox(*parts.frame, "Fit", {0, 0, style.side + room, style.side + room});
    grid.gridFitParent = static_cast<engine::RectTransform*>(&fit.transform());
    grid.background = parts.background->transform();
    grid.backgroundFrame = parts.frame->transform();
    // Has to be the unscaled size of the Background box, because ComputeGridSize divides by it to
    // find the scale.
    grid.backgroundSz = {boardSize, boardSize};
    grid.backgroundCells = parts.squares;
    grid.cellImage = Sprite::find("chess/cell");
    grid.lightColor = style.paints.light;
    grid.darkColor = style.paints.dark;
    grid.bursts = addJoinBursts(scene, *parts.effects);

    // The grid does not get a pointer to the spawner; it asks ChessPieceSpawner::instance() when
    // it needs a man.
    auto& spawner = parts.men->add<ChessPieceSpawner>();
    spawner.pieceTemplate = addManTemplate(scene, style);
    spawner.poolTransform = parts.men->transform();
}

SceneObject& addTab(SceneObject& round, const Look& look, const Paints& paints, const Place& frame, const Place& tray,
                    float frameCorners, float trayCorners)
{
    SceneObject& tab = addLayer(round, "Tab");
    settle(tab, 1, -45); // from behind the board
    addPicture(tab, "board", frame, look.accent.base, frameCorners);
    addPicture(tab, "box", tray, paints.tray, trayCorners);
    return tab;
}

// ---- men

ChessPiece::Pictures picturesOf(const char* ending)
{
    // The index is the enum's value, so a caller finds a man's picture with his type as the index.
    ChessPiece::Pictures pictures;
    for (std::size_t i = 0; i < pictures.size(); i++) pictures[i] = pictureOf(ChessPieceEnum(i), ending);
    return pictures;
}

Image& addMan(SceneObject& parent, ChessPieceEnum type, ChessTeamEnum team, engine::Vec2 place, float size)
{
    const Sprite* picture = pictureOf(type, team == ChessTeamEnum::Player ? "light" : "dark");
    Image& man = addPicture(parent, "white", {place.x, place.y, size, size});
    // pictureOf has already found the sprite, so the plain picture given above is just a start
    // that is replaced here.
    man.sprite = picture;
    man.object().name = nameOf(type);
    return man;
}

SceneObject& addManTemplate(engine::Scene& scene, const BoardStyle& style)
{
    SceneObject& man = scene.addRectTemplate("Man", {squareSize, squareSize});
    auto& piece = man.add<ChessPiece>();
    piece.canvasGroup = man.add<CanvasGroup>();
    piece.canvasGroup->blocksInput = false;

    // (0.1 - 0.5) * 42 = -16.8 is the height of the man's feet, measured from the middle of the
    // square. With the pivot set at that same height, the face grows and shrinks from the feet and
    // not from the middle.
    SceneObject& face = addBox(man, "Face", {0, (footHeight - 0.5f) * squareSize, squareSize, squareSize});
    face.rect().setPivot({0.5f, footHeight});
    piece.face = face.transform();
    const auto addLook = [&](const char* name, float size, Color color) {
        Image& image = addPicture(face, "white", {0, manHeight, size, size}, color);
        image.object().name = name;
        return engine::Ref(image);
    };
    // The looks are stacked in the order they are made: the shadow lowest, then the glows, then
    // the man himself. A glow made after the icon would cover him.
    piece.Shadow = addPicture(face, "fx-shadow", {0, -0.4f * squareSize, style.shadowSize}, 0x0B1230_rgb);
    piece.Shadow->color.a = 0;
    // A man of 50 gets a glow of 60, so that a rim of 5 shows on either side.
    const float glowSize = glowReach * style.manSize;
    piece.CheckIsPossibleFx = addLook("CheckIsPossible", glowSize, Look::dark.highlight);
    piece.CheckFx = addLook("Check", glowSize, checkColor);
    auto& pulse = piece.CheckFx->object().add<Varnel::AnimAutoScale>();
    pulse.animMin = engine::Vec3(1);
    pulse.animMax = {1.08f, 1.08f, 1};
    pulse.animPeriod = 0.35f;
    pulse.animMode = Anims::Modes::EaseInOut;
    piece.Glow = addLook("Glow", glowSize, style.glow);
    piece.Icon = addLook("Icon", style.manSize, {});
    piece.Stroke = addLook("Stroke", style.manSize, {});

    piece.glowColor = style.glow;
    piece.playerStrokeColor.a = piece.computerIconColor.a = 0; // each side has a picture of its own
    // Icon and Stroke lie exactly on each other. With the two alphas above at 0, the player's men
    // show the light picture of Icon and the computer's the dark one of Stroke.
    piece.Icons = picturesOf("light");
    piece.Strokes = picturesOf("dark");
    piece.Glows = picturesOf("glow");
    piece.Shadows.fill(Sprite::find("fx-shadow"));
    return man;
}

// ---- around the board

engine::Button& addUndoButton(GameFrame& frame)
{
    // Both buttons together stay centred: this one reaches from 35 - 84 = -49 to 119, the undo
    // button from -119 to -59, which leaves a gap of 10.
    put(frame.hud.endRound->rect(), {35, 39, 168, 60, From::Bottom});
    engine::Button& undo = addButton(*frame.hud.object, {.icon = "icon-undo", .picture = "button-secondary"},
                                     {-89, 39, 60, 60, From::Bottom});
    return popIn(dimWhenOff(undo), 4);
}

SceneObject& addBanner(engine::Scene& scene, const char* text, const char* icon, Color tint, float y)
{
    constexpr float usual = -30; // where the ribbon stands in the banners of all titles
    SceneObject& banner = addBannerTemplate(scene, text, icon, tint);
    // Parts are moved by the difference to the usual place: a y of -50 lowers them by 20.
    moveParts(banner, {0, y - usual});
    return banner;
}

ChessAudioModel& addSounds(SceneObject& system)
{
    SceneObject& object = system.add("ChessSounds");
    auto& sounds = object.add<ChessAudioModel>();
    sounds.buttonTapped = addSound(object, "tap");
    sounds.stackSelect = addSound(object, "pickup");
    sounds.noMove = addSound(object, "swap-back");
    // The leading :: is needed. Inside this namespace the plain name finds the function we are in,
    // which hides the global one that loads a group of sounds.
    sounds.playerCheckPlaced = ::addSounds(object, "chess-move");
    sounds.playerCaptured = {addSound(object, "chess-capture")};
    sounds.captureStreak = ::addSounds(object, "streak");
    sounds.check = addSound(object, "chess-check");
    sounds.promotion = addSound(object, "chess-promote");
    sounds.undo = addSound(object, "undo");
    sounds.advance = ::addSounds(object, "bonus");
    sounds.star = addSound(object, "star-03");
    sounds.appear = ::addSounds(object, "spawn");
    sounds.timesUp = addSound(object, "time-up");
    sounds.gameDoneTimeout = sounds.gameDoneManual = addSound(object, "round-end");
    sounds.gameDoneNoMoves = addSound(object, "lose");
    sounds.gameDoneComplete = addSound(object, "win");
    return sounds;
}

} // namespace ChessScenery
