/*
 * Draws the help of Oddwick with the pieces themselves: names and faces come from the loaded
 * OddwickTileSet, points from it and from a new OddwickGameSession. oddwickHelp() makes pictures
 * in which pieces add up to a result, oddwickScoreGuide() makes pages of cards. Both hand out
 * functions that draw later, on the object they are given, so these functions have to carry a
 * share in the models along. Within a picture, what is added later lies on top.
 */
#include "games/oddwick/OddwickHelp.hpp"
#include "core/helpers/Formatter.hpp"
#include "games/oddwick/board/OddwickGameGrid.hpp"
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include "games/oddwick/round/OddwickGameSession.hpp"

using namespace engine;
using Kind = OddwickTileModel::Type;
using Models = std::shared_ptr<const OddwickTileSet>;

namespace {

constexpr Color sign = 0x9AD0B8_rgb, card = 0x17424A_rgb, goalCard = 0x4A3A1E_rgb;

void addTray(SceneObject& picture) { addPicture(picture, "box", {0, 0, 308, 248}, Lawn::tray, 1.5f); }

void addSign(SceneObject& picture, const char* text, float x, float y)
{
    addText(picture, text, {x, y, 40}, {.size = Type::score, .color = sign});
}

// "a + b + c =", and what comes of it in a glow. Returns the place for the latter.
Vec2 addSum(SceneObject& picture, std::initializer_list<const OddwickTileModel*> pieces, float y, bool isWin = false)
{
    // Three pieces start at -71 / 2 * 3 - 10 = -116.5 and go on at -45.5 and 25.5, each with its
    // sign 35.5 further right. The result lies at 96.5 + 11 = 107.5.
    constexpr float pitch = 71, pieceSize = 60;
    float x = -pitch / 2 * float(pieces.size()) - 10;
    std::size_t left = pieces.size();
    for (const OddwickTileModel* piece : pieces) {
        addPiece(picture, *piece, {x, y, pieceSize});
        // The count falls to 0 at the last piece, which gets the equals sign.
        addSign(picture, --left ? "+" : "=", x + pitch / 2, y);
        x += pitch;
    }
    const Vec2 result{x + 11, y};
    // Rays and glow come before the result, which the caller adds over them.
    if (isWin) addRays(picture, {result.x, y, 118, 118}, Colors::sunRamp.base.withAlpha(0.6f));
    addPicture(picture, "fx-disc", {result.x, y, 96, 96}, Colors::sunRamp.light.withAlpha(0.35f));
    return result;
}

void addResult(SceneObject& picture, const OddwickTileModel& piece, Vec2 place)
{
    addPiece(picture, piece, {place.x, place.y, 67});
}

// A slug with a home on each side, and the coin that it leaves.
void addFence(SceneObject& picture, const OddwickTileSet& models)
{
    constexpr float plot = 56, x = -66, y = 2;
    for (int row = -1; row <= 1; row++)
        for (int col = -1; col <= 1; col++) {
            const Place place{x + plot * float(col), y + plot * float(row), plot, plot};
            addPicture(picture, (row + col) % 2 ? "oddwick/cell" : "oddwick/cell-alt", place, Lawn::plot);
        }
    // 56 * 48 / 42 = 64, so a piece reaches 4 beyond its plot on each side.
    constexpr float size = plot * 48 / 42;
    // From above to below: each covers a little of what stands behind it.
    const auto add = [&](Kind type, int rank, float col, float row) {
        addPiece(picture, *models.find(type, rank), {x + plot * col, y + plot * row, size});
    };
    // The four homes differ in rank, so that no two of them look ready to join.
    add(Kind::Type1, 2, 0, 1);
    add(Kind::Type1, 4, -1, 0);
    add(Kind::Wanderer, 1, 0, 0);
    add(Kind::Type1, 1, 1, 0);
    add(Kind::Type1, 3, 0, -1);
    addSign(picture, "=", 41, y);
    addPicture(picture, "fx-disc", {102, y, 110, 110}, Colors::sunRamp.light.withAlpha(0.35f));
    addPiece(picture, *models.find(Kind::Collectible), {102, y, 82});
}

// The row above the lawn, and the cart with what it may bring.
void addRowAndCart(SceneObject& picture, const OddwickTileSet& models, int goalRank)
{
    constexpr float scale = 0.83f, rowY = 66, cartY = -46, slotY = -37;
    // 92 * 0.83 = 76.36: the parent goes this much above rowY, to 142.36, and the scaled row comes
    // to hang at 66.
    SceneObject& place = addBox(picture, "Row", {0, rowY + 92 * scale}); // the row hangs 92 below its parent
    place.transform().setLocalScale(scale);
    OddwickSpawnerKey& key = addOddwickKey(place, models);
    key.setMaxRank(goalRank);
    key.setRange(0, true, false);
    addPicture(picture, "icon-arrow-right", {0, 24, 20, 20}, sign).transform().setLocalAngles({0, 0, -90});
    // Cart and slots have half the measures of the game scene: 448 by 172 becomes 224 by 86, and
    // the pitch of 128 becomes 64.
    addPicture(picture, "oddwick/cart", {0, cartY, 224, 86});
    for (const int slot : {-1, 0, 1})
        addPiece(picture, *models.find(Kind::Type1, slot + 2), {64.f * float(slot), slotY, 48});
}

std::string gain(float points) { return "+" + Formatter::commaSep(int(points)); }

// The order of the cases counts, as the first that fits decides. What is left goes through the
// loop, which shows the first amount that is not 0: with collect 0, place 0, damage 50 and create
// 20 that is +50. If all four are 0, the line stays empty.
std::string pointsOf(const OddwickTileModel& piece)
{
    const OddwickGameSession scores;
    if (piece.type == Kind::Victory) return gain(piece.rank == 1 ? scores.scorePtsVictory1 : scores.scorePtsVictory2);
    if (piece.type == Kind::DamageAny) return "clears a plot";
    if (piece.type == Kind::MergeAny) return gain(float(piece.scoreCreate)) + " alone"; // else the join earns
    if (piece.modelOnDamage) return "leaves a " + std::string(piece.modelOnDamage->showRank ? "moon" : "coin");
    for (const int points : {piece.scoreCollect, piece.scorePlace, piece.scoreDamage, piece.scoreCreate})
        if (points) return gain(float(points));
    return "";
}

// Cards in rows of four, and a line about all of them below.
std::function<void(SceneObject&)> cards(const Models& models, std::vector<const OddwickTileModel*> pieces,
                                        std::string note, int goalRank = 0)
{
    // The pieces are raw pointers into models, and the page is drawn after this function has
    // returned. [=] copies just what the body names, so the mention of models at its end is what
    // gives the page its share.
    return [=](SceneObject& page) {
        constexpr int columns = 4;
        constexpr float middle = 30, rowHeight = 90, cardHeight = 84, noteHeight = 24;
        // There must be at least one piece, as size() - 1 would wrap around at 0. Whole division
        // counts the rows below the first: 8 pieces give 7 / 4 = 1, and 9 give 2.
        const float rowsBelow = float((pieces.size() - 1) / columns);
        // With two rows, top is 30 + (90 + 24) / 2 = 87. The rows then stand at 87 and -3 and the
        // note at -59, so cards and note together lie around the middle.
        const float top = middle + (rowHeight * rowsBelow + noteHeight) / 2;
        addRays(page, {0, middle, 620, 620}, Look::of("oddwick").accent.base.withAlpha(0.2f));
        for (std::size_t i = 0; i < pieces.size(); i++) {
            const OddwickTileModel& piece = *pieces[i];
            const bool isGoal = piece.type == Kind::Victory;
            SceneObject& box =
                addBox(page, piece.name,
                       {-130.5f + 87 * float(i % columns), top - rowHeight * float(i / columns), 81, cardHeight});
            addPicture(box, "box", {0, 0, 81, cardHeight}, isGoal ? goalCard : card);
            if (isGoal) addRays(box, {0, 12, 70, 70}, Colors::sunRamp.base.withAlpha(0.4f));
            const PieceFace face = addPiece(box, piece, {0, 12, 54});
            if (isGoal) face.show(piece, goalRank);
            addText(box, piece.name, {0, -20, 74}, {.size = Type::caption});
            addText(box, pointsOf(piece), {0, -32, 74}, {.size = Type::caption, .color = Look::dark.highlight});
        }
        addText(page, note, {0, top - rowHeight * rowsBelow - (cardHeight + noteHeight) / 2 - 2, 344},
                {.size = Type::note, .color = Look::dark.text});
        (void)models; // keeps the pieces
    };
}

} // namespace

HelpPages oddwickHelp(int goalRank)
{
    const Models models = OddwickTileSet::load();
    const auto home = [models](int rank) { return models->find(Kind::Type1, rank); };
    const auto threeAlike = [=](SceneObject& picture) {
        addTray(picture);
        // Three of rank 1 make a 2, and below them three of rank 3 make a 4.
        for (const auto& [rank, y] : {std::pair(1, 56.f), std::pair(3, -52.f)})
            addResult(picture, *home(rank + 1), addSum(picture, {home(rank), home(rank), home(rank)}, y));
    };
    const auto starsAndBombs = [=](SceneObject& picture) {
        addTray(picture);
        addResult(picture, *home(4), addSum(picture, {home(3), models->find(Kind::MergeAny), home(3)}, 56));
        // A bomb leaves no piece behind, so the result is an empty plot in the highlight colour.
        const Vec2 open = addSum(picture, {models->find(Kind::DamageAny), models->find(Kind::Immovable)}, -52);
        addPicture(picture, "oddwick/cell", {open.x, open.y, 58, 58}, Lawn::target);
    };
    const auto fence = [=](SceneObject& picture) {
        addTray(picture);
        addFence(picture, *models);
    };
    const auto rowAndCart = [=](SceneObject& picture) {
        addTray(picture);
        addRowAndCart(picture, *models, goalRank);
    };
    const auto waysToWin = [=](SceneObject& picture) {
        addTray(picture);
        // The top home is one rank below the goal: with a goalRank of 8, three homes of rank 7
        // win. The 0 that oddwickScoreGuide() accepts has no use here, as it would ask for rank
        // -1.
        const auto *top = home(goalRank - 1), *moon = models->find(Kind::Type2, 3);
        addResult(picture, *models->find(Kind::Victory, 1), addSum(picture, {top, top, top}, 56, true));
        addResult(picture, *models->find(Kind::Victory, 2), addSum(picture, {moon, moon, moon}, -52, true));
    };
    return {.name = "Oddwick",
            .lines = {{"icon-hand", "Put homes on the lawn."},
                      {"icon-home", "Three alike join into one."},
                      {"icon-clock", "Light the Great Wick in time."}},
            .rules = {{"Three alike join", "Put a home beside two like it.\nThey become the next one up.", threeAlike},
                      {"Stars and bombs", "A star joins the groups around it.\nA bomb clears one plot.", starsAndBombs},
                      {"Fence in the slugs", "A slug with nowhere to go\nleaves a coin. Tap it!", fence},
                      {"What the cart brings",
                       "The row at the top shows its homes.\nJoin what is soon gone: no more will come.", rowAndCart},
                      {"Two ways to win", "Join three top homes or three full moons.\nSeconds left earn extra points.",
                       waysToWin}}};
}

HelpPages oddwickScoreGuide(int goalRank)
{
    const Models models = OddwickTileSet::load();
    std::vector<const OddwickTileModel*> homes = models->allOf(Kind::Type1), others = models->allOf(Kind::Type2);
    // The goal rank itself is no home, so a goalRank of 8 keeps the first 7; this counts on
    // allOf() giving them by rank from 1 up. min() keeps resize() from filling a shorter list with
    // null pointers.
    if (goalRank > 0) homes.resize(std::min(homes.size(), std::size_t(goalRank - 1)));
    // With a victory piece in each, neither of the lists that go to cards() can be empty.
    homes.push_back(models->find(Kind::Victory, 1));
    others.push_back(models->find(Kind::Victory, 2));
    for (const Kind type :
         {Kind::MergeAny, Kind::DamageAny, Kind::Wanderer, Kind::Jumper, Kind::Collectible, Kind::Immovable})
        for (const OddwickTileModel* piece : models->allOf(type)) others.push_back(piece);
    const std::string putDown = gain(float(models->find(Kind::Type1)->scoreCreate)),
                      second = gain(OddwickGameSession().scorePtsExtraTime);
    return {.rules = {{.heading = "The homes of Oddwick",
                       .drawPage = cards(models, homes, "A join earns only what it ends in. Put down alone: " + putDown,
                                         goalRank)},
                      {.heading = "Moons, coins and folk",
                       .drawPage = cards(models, others, "Each second left when you win: " + second)}},
            .heading = "",
            .hasIntro = false};
}
