/*
 * Builds the pages that explain the rules in pictures, and the table of what a move pays. Each
 * page carries a draw function that fills a picture object. Two of them lay out a small board from
 * rows of letters, add a component and hand it the images to animate; its update() then runs them
 * from the real clock, with no round behind them. The sums in the score table are asked of a
 * round, while those in the page texts and pictures are written out as plain text.
 */
#include "games/tumbro/TumbroHelp.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/tumbro/BlockFace.hpp"
#include "games/tumbro/round/TumbroGameSession.hpp"
#include <cmath>

using namespace engine;

namespace {

constexpr int cols = 8, rows = 6;
constexpr float cellPitch = 35, cellSize = 32;

// Centres the board on the picture. Rows count downward while y grows upward, hence the swapped
// sign: column 0 of row 0 lies at (-122.5, 87.5), column 7 of row 5 at (122.5, -87.5).
Vec2 placeOf(int col, int row)
{
    return {(float(col) - (cols - 1) / 2.f) * cellPitch, ((rows - 1) / 2.f - float(row)) * cellPitch};
}

Color colorOf(char letter)
{
    // The place in this list picks the hue, in steps of about two sevenths that wrap at 1: "b" is
    // 2 and gives 0.571, "m" is 5 and gives 1.429, so 0.429. A letter has to be in the list, or
    // find() returns npos.
    constexpr std::string_view letters = "rgbpymv"; // in the order of the pieces' hue walk
    return Colors::fromHsv(std::fmod(.2857f * float(letters.find(letter)), 1.f), .74f, .93f);
}

// Rows of letters; a dot is an open cell. Returns the filled cells of the rows from `first` on.
std::vector<Ref<Image>> addBoard(SceneObject& picture, std::initializer_list<std::string_view> board, int from, int to)
{
    std::vector<Ref<Image>> line;
    int row = 0;
    for (std::string_view letters : board) {
        for (int col = 0; col < cols; col++) {
            const Vec2 at = placeOf(col, row);
            // Filled cells get a slot too, so that something is left when the block on it shrinks
            // to nothing.
            addPicture(picture, "tumbro/slot", {at.x, at.y, cellSize, cellSize}, openCellColor);
            // Each row needs eight letters: string_view doesn't check the index.
            const char letter = letters[std::size_t(col)];
            if (letter == '.') continue;
            Image& cell = addBlockCell(picture, {at.x, at.y, cellSize, cellSize}, colorOf(letter));
            // Both ends count. With 4 and 4, drawFill gets the six filled cells of its fifth row,
            // from left to right.
            if (row >= from && row <= to) line.emplace_back(cell);
        }
        row++;
    }
    return line;
}

// A piece is held over the last gap of a row, drops, and the row bursts; over and over from when the page comes in.
class FillsARow : public Component {
public:
    // piece[i] falls onto aims[i], so these two go in pairs, and update() needs at least one aim.
    std::vector<Ref<Image>> line, piece, aims;
    Ref<Transform> hand;

protected:
    void update() override
    {
        // Seconds within one round of the loop, except `lift`, which is a height in the picture.
        constexpr float period = 3, drop = 1, burst = 1.4f, gone = 1.8f, back = 2.7f, lift = 44;
        // While the picture is more than half a screen from x = 0, the start moves along with the
        // clock, so the loop stays at 0 and the page comes in with the piece still held.
        if (std::abs(transform().position().x) > Screen::size().x / 2) begin = Time::real();
        const float time = float(std::fmod(Time::real() - begin, period));
        // 1 until the drop, 0 from 0.15 seconds after it. At 1.05 it is 2/3, and the piece is
        // about 29 units above its gap.
        const float held = 1 - clamp01((time - drop) / 0.15f);
        for (std::size_t i = 0; i < piece.size(); i++) {
            const Vec3 aim = aims[i]->transform().localPosition();
            piece[i]->transform().setLocalPosition(aim + Vec3(0, lift * held, 0));
            aims[i]->color = time < drop ? Colors::green() : openCellColor;
        }
        hand->setLocalPosition(aims.back()->transform().localPosition() + Vec3(-2, lift * held - 22, 0));
        Tools::setAlpha(hand->object().get<CanvasGroup>(), time < drop ? 1 : 1 - clamp01((time - drop) * 4));
        const auto show = [&](const std::vector<Ref<Image>>& cells) {
            for (std::size_t i = 0; i < cells.size(); i++) {
                // Each cell starts 0.025 seconds after the one before and takes 0.4 to vanish: the
                // sixth goes from 1.525 to 1.925, well before `back`. The piece counts from zero
                // again and bursts alongside the row.
                const float popped = clamp01((time - burst - 0.025f * float(i)) / (gone - burst));
                // From 2.7 on all cells grow back together and are whole at 3, so the loop starts
                // again without a jump.
                const float size = time > back ? clamp01((time - back) / (period - back)) : 1 - popped;
                cells[i]->transform().setLocalScale(time < burst ? 1 : size);
            }
        };
        show(line);
        show(piece);
    }

private:
    double begin = 0;
};

void drawFill(SceneObject& picture)
{
    // Row 4 has its gaps at columns 3 and 4, which the loop below fills; change them together.
    const auto line = addBoard(picture, {"........", "........", ".p......", "pp...y..", "rrr..yvv", "r.bb.y.v"}, 4, 4);
    auto& motion = picture.add<FillsARow>();
    motion.line = line;
    for (int col : {3, 4}) {
        const Vec2 at = placeOf(col, 4);
        motion.aims.emplace_back(addPicture(picture, "tumbro/slot", {at.x, at.y, cellSize, cellSize}));
        motion.piece.emplace_back(addBlockCell(picture, {at.x, at.y, cellSize, cellSize}, colorOf('g')));
    }
    Image& hand = addPicture(picture, "guide-hand", {0, 0, 48});
    hand.object().add<CanvasGroup>();
    motion.hand = hand.transform();
}

// Two rows flash in white, over and over.
class Flashes : public Component {
public:
    std::vector<Ref<Image>> cells;
    std::vector<Color> colors;

protected:
    void update() override
    {
        const float light = 0.5f + 0.5f * float(std::sin(Time::real() * 2 * pi / 1.2));
        // The blend starts from the saved colour in each frame; from the current one, the white
        // would add up.
        for (std::size_t i = 0; i < cells.size(); i++) cells[i]->color = blend(colors[i], Color{}, 0.55f * light);
    }
};

void drawCombo(SceneObject& picture)
{
    const auto lines =
        addBoard(picture, {"..b.....", "..b...y.", "ggggvvpp", "rrrrmmbb", ".pp..vyy", "........"}, 2, 3);
    auto& motion = picture.add<Flashes>();
    motion.cells = lines;
    // Saved before the first update() changes them, in the order of the cells.
    for (const auto& cell : lines) motion.colors.push_back(cell->color);
    // The strips lie at 17.5 and -17.5, so the bonus face at 0 sits between the two rows.
    for (int row : {2, 3}) addPicture(picture, "fx-strip", {0, placeOf(0, row).y, 300, 34}, Color{1, 1, 1, .4f});
    addBonusFace(picture, "tumbro/combo-2", "+300", {0, 0, 132}, Colors::violetRamp.ink);
}

void drawStreak(SceneObject& picture)
{
    struct Step {
        const char *picture, *points;
        Place place;
    };
    for (const Step& step :
         {Step{"tumbro/streak-2", "+250", {-100, -28, 84}}, Step{"tumbro/streak-3", "+400", {-8, 0, 98}},
          Step{"tumbro/streak-4", "+550", {92, 32, 112}}}) {
        addPicture(picture, "fx-disc", {step.place.x, step.place.y, 150, 150}, Colors::coralRamp.base.withAlpha(.2f));
        addBonusFace(picture, step.picture, step.points, step.place, Colors::coralRamp.ink);
    }
}

} // namespace

HelpPages tumbroHelp()
{
    return {.name = "Tumbro",
            .lines = {{"icon-hand", "Drag blocks onto the board."},
                      {"icon-star", "Full lines clear and pay."},
                      {"icon-clock", "Your move starts the clock."}},
            .rules = {
                {"Fill a line", "A full row or column clears\nand makes room for more.", drawFill},
                {"Clear two at once", "One line pays 100 points,\ntwo pay 300, three pay 600.", drawCombo},
                {"Keep your streak", "Clear something with every piece:\neach time in a row pays more.", drawStreak}}};
}

HelpPages tumbroScoreGuide()
{
    TumbroGameSession round;
    const auto lines = [&](int count) { return round.scoreRowsClear(count); };
    // The streak is set just before its pay is asked, so no call depends on what the one before
    // left there.
    const auto inRow = [&](int pieces) { return round.streak = pieces, round.scoreStreak(); };
    return scoreTable(Look::of("tumbro"),
                      {{"samples/block-cell", "Each cell", points({round.scorePtsPlace}), Colors::skyRamp.base},
                       {"samples/block-cell", "Row or column", points({lines(1)}), Colors::leafRamp.base},
                       {"tumbro/combo-2", "Two, three at once", points({lines(2), lines(3)})},
                       {"tumbro/streak-2", "Streak of 2, 3, 4", points({inRow(2), inRow(3), inRow(4)})}});
}
