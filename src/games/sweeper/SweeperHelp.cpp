// The how-to-play pages, drawn with the pieces of the board.
#include "games/sweeper/SweeperHelp.hpp"
#include "engine/scene/Animator.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/sweeper/round/SweeperGameSession.hpp"

using namespace engine;

namespace {

// Three tiles a side make 222, which leaves 43 of the 308 by 248 floor free at left and right and
// 13 above and below.
constexpr float tileSize = 74;

// A piece of a board: column and row count from its middle.
struct Patch {
    // A reference, so a patch must not outlive the object it draws into. Here each one lasts only
    // as long as its drawing function.
    SceneObject& picture;

    explicit Patch(SceneObject& parent) : picture(parent)
    {
        addPicture(parent, "box", {0, 0, 308, 248}, boardFloor, 1.5f);
    }
    // Column 1, row 0 is {74, 0}. The size changes the piece and not the grid, so the ring of 96
    // in drawFlag shares its middle with a tile of 74.
    Place at(int col, int row, float size = tileSize) const
    {
        return {float(col) * tileSize, float(row) * tileSize, size, size};
    }
    Image& add(std::string_view piece, int col, int row, Color color = {}) const
    {
        return addPicture(picture, piece, at(col, row), color);
    }
    // Row by row from the top: "#" closed, "v" pressed, a figure open, "P" flagged, "*" closed on a mine.
    void addTiles(std::string_view tiles) const
    {
        for (int i = 0; i < int(tiles.size()); i++) {
            // Index 5 gives column 1, row 0. Rows count upwards while the text runs down, hence
            // the subtraction. Nine characters fill the patch; a tenth would land in row -2.
            const int col = i % 3 - 1, row = 1 - i / 3;
            const char tile = tiles[std::size_t(i)];
            const bool isOpen = tile >= '0' && tile <= '9';
            // Odd indexes are the four tiles beside the middle one, so darkening them gives a
            // chequered pattern. Any character without a case of its own becomes a closed tile.
            add(isOpen        ? "mine-open"
                : tile == 'v' ? "sweeper/tile-pressed"
                : tile == 'P' ? "sweeper/tile-flagged"
                              : "mine-closed",
                col, row, isOpen && i % 2 ? darkCell : Color{});
            // A 0 stays an open tile without a figure.
            if (tile > '0' && tile <= '9') add("sweeper/count-" + std::string(1, tile), col, row);
            if (tile == 'P') add("sweeper/flag", col, row);
            if (tile == '*') add("sweeper/mine", col, row);
        }
    }
    void addHand(int col, int row) const
    {
        const Place place = at(col, row);
        addPicture(picture, "guide-hand", {place.x + 26, place.y - 46, 46});
    }
};

void drawNumbers(SceneObject& picture)
{
    const Patch patch(picture);
    // The 2 touches both mines of the left column and each 1 touches one of them; the closed tile
    // between them is safe.
    patch.addTiles("*10"
                   "#20"
                   "*10");
    addPicture(picture, "fx-ring", {0, 0, 108}, Colors::skyRamp.base);
}

// The ring fills, the flag lands; over and over.
void drawFlag(SceneObject& picture)
{
    // The ring fills between 0.4 and 1; the rest, up to 2, leaves time to see the flag before the
    // loop starts again.
    constexpr float begin = 0.4f, full = 1, end = 2;
    const Patch patch(picture);
    patch.addTiles("01#"
                   "01#"
                   "01#");
    // Held as Ref because the tracks below still use them after this function has returned.
    Ref<Image> tile = patch.add("sweeper/tile-flagged", 1, 0), flag = patch.add("sweeper/flag", 1, 0);
    SceneObject& ring = addBox(picture, "Ring", patch.at(1, 0, 96));
    const Ref<CanvasGroup> group = ring.add<CanvasGroup>();
    addPicture(ring, "sweeper/ring", {0, 0, 96}, holdTrack);
    Ref<Image> bar = addPicture(ring, "sweeper/ring", {0, 0, 96}, holdFill);
    bar->fill = Image::Fill::Radial360;
    bar->fillOrigin = 2;
    ring.setActive(!hasMouse()); // a click is enough
    patch.addHand(1, 0);

    Animator& loop = picture.add<Animator>();
    loop.states = {{.name = "Loop", .length = end, .isLooping = true}};
    auto& tracks = loop.states.front().tracks;
    // The slope at both inner ends is 1 / 0.6, about 1.67, which is that of the straight line from
    // 0 to 1, so the ring fills evenly.
    tracks.push_back({{{begin, 0, 0, 1 / (full - begin)}, {full, 1, 1 / (full - begin), 0}},
                      [bar](float fill) { bar->fillAmount = fill; }});
    tracks.push_back({{{full, 1}, {full + 0.1f, 0}}, [group](float alpha) { group->alpha = alpha; }});
    // The flag overshoots to 1.2 and settles at 1. Its tile does not grow with it: the same track
    // just switches the tile's alpha.
    tracks.push_back({Curve::smooth({{full, 0}, {full + 0.12f, 1.2f}, {full + 0.25f, 1}}), [tile, flag](float size) {
                          tile->color.a = size > 0;
                          flag->transform().setLocalScale(size);
                      }});
}

void drawChord(SceneObject& picture)
{
    const Patch patch(picture);
    // The middle is a 0 here to get an open tile without a figure; the tinted tile and its 1 are
    // laid over it. The single flag already satisfies that 1.
    patch.addTiles("P1v"
                   "v0v"
                   "vvv");
    patch.add("mine-open", 0, 0, pressedCell);
    patch.add("sweeper/count-1", 0, 0);
    patch.addHand(0, 0);
}

void drawStrikes(SceneObject& picture)
{
    const Patch patch(picture);
    for (const float x : {-92.f, 0.f, 92.f}) {
        addPicture(picture, "mine-bomb", {x, 48, 80});
        addPicture(picture, "sweeper/strike", {x, -46, 74});
    }
}

} // namespace

HelpPages sweeperHelp()
{
    // The wording is chosen when the pages are built, and drawFlag asks hasMouse() as well, so
    // text and picture agree. The 899 is written out here and in the score guide: change both with
    // the scoring.
    return {.name = "Sweeper",
            .lines = {{"icon-hand", "Open every safe tile."},
                      {"icon-flag", "Flag the hidden mines."},
                      {"icon-warning", "Three strikes end the round."}},
            .rules = {{"Read the numbers", "A number counts the mines\naround its tile.", drawNumbers},
                      {"Flag the mines",
                       hasMouse() ? "Right click a tile. Or click the\nbar below, then the tiles."
                                  : "Hold a tile until the ring is full,\nor hold the bar below and tap.",
                       drawFlag},
                      {"Open the rest", "All mines flagged? Tap the number\nto open the tiles around it.", drawChord},
                      {"Mind the strikes", "A mine costs 899 points.\nThe third one ends the round.", drawStrikes}}};
}

HelpPages sweeperScoreGuide()
{
    using enum SweeperBoardDifficulty;
    // Runs the real scoring on a throwaway session, so the table follows when the bonuses change.
    const auto bonus = [](SweeperBoardDifficulty difficulty) {
        SweeperGameSession round;
        round.ScoreDifficultyBonus(difficulty);
        return "+" + points({float(round.difficultyBonus)});
    };
    SweeperGameSession endedEarly;
    endedEarly.score = 2301; // one mine hit
    // Has to be read before ScoreManualEndGame() works on the same session, since the last row
    // shows the score before and after.
    const std::string before = points({endedEarly.score});
    endedEarly.ScoreManualEndGame();
    return scoreTable(Look::of("sweeper"),
                      {{"samples/mine-open", "Safe tile", "+" + points({SweeperGameSession::tilePoints})},
                       {"sweeper/flag", "Mine found at the end", "+" + points({SweeperGameSession::tilePoints})},
                       {"samples/mine-bomb", "Mine hit", "-899"},
                       {"icon-clock", "Second left", "+10"},
                       {"icon-star", "Intermediate", bonus(Intermediate)},
                       {"icon-star", "Hard", bonus(Hard)},
                       {"icon-star", "Expert", bonus(Expert)},
                       {"icon-flag", "Ended early at " + before, points({endedEarly.score})}});
}
