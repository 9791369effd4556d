/*
 * Draws the six pictures of the backgammon help and fills the table of scores. Four pictures are
 * built on Points, which lays out six points and then puts lights, checkers, dice and bursts on
 * them; the two about the goal lay their own ground. Whatever is drawn later lies on top, so the
 * order of calls in each drawing is part of the picture. The drawing functions are handed over
 * with the rules and run when a page asks for them. The table of scores takes its amounts mostly
 * from a new BackgammonGameSession.
 */
#include "games/backgammon/BackgammonHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/backgammon/board/BackgammonParts.hpp"
#include "games/backgammon/round/BackgammonGameSession.hpp"

using namespace BackgammonParts;
using engine::Color;
using engine::SceneObject;
using engine::Vec2;
using Team = Checker::Team;

namespace {

// A stack 42 wide is 48.5 wide at this scale, just under the pitch, so the points stand close
// without overlapping.
constexpr float pitch = 49, scale = 1.155f; // of six points across the picture

// Six points, from left to right, and what stands on them.
class Points {
public:
    // Keeps a reference to the picture, so it must not outlive it. The drawings below use it as a
    // local and let it go when they return.
    explicit Points(SceneObject& picture) : picture(picture)
    {
        addPicture(picture, "box", {0, 0, 308, 248}, felt, 1.5f);
        for (int i = 0; i < 6; i++) {
            stacks[i] = addBox(picture, "Stack", {x(i), -26, 42, 158});
            stacks[i]->transform().setLocalScale(scale);
            addPoint(*stacks[i], pointColor(i));
        }
    }
    static float x(int point) { return pitch * (float(point) - 2.5f); }
    // Height counts from 0 at the foot of the point: 0 lies at -91, 1 at -54. Checkers are 50 wide
    // and 37 apart, so each covers part of the one below.
    static Vec2 place(int point, int height) { return {x(point), -91 + 37 * float(height)}; }

    void light(int point, const char* move = nullptr) const
    {
        const Color highlight = Look::dark.highlight;
        addWell(*stacks[point], highlight.withAlpha(0.47f));
        addPoint(*stacks[point], highlight);
        // Without a move the point is lit but carries no chip.
        if (!move) return;
        SceneObject& chip = addMoveChip(picture, false, {x(point), 62});
        addText(chip, move, {0, 2, 36}, {.color = Paint::onPrimary, .figures = engine::Label::Figures::Compact});
    }
    void add(int point, int count, Team team = Team::Player) const
    {
        for (int i = 0; i < count; i++) addCheckerPicture(picture, team, place(point, i), 50);
    }
    // Draws the chosen checker itself, a little larger than the rest, so add must leave it out of
    // its count. In drawMove, add(4, 1) fills height 0 and choose(4, 1) fills height 1.
    void choose(int point, int height) const
    {
        const Vec2 at = place(point, height);
        addPicture(picture, "fx-disc", {at.x, at.y, 72, 72}, glow.withAlpha(0.95f));
        addCheckerPicture(picture, Team::Player, at, 53);
        addPicture(picture, "fx-ring", {at.x, at.y, 59, 59}, glow);
    }
    void burst(Vec2 at, float size, Color color = glow) const
    {
        addPicture(picture, "fx-disc", {at.x, at.y, size * 1.08f, size * 1.08f}, color.withAlpha(0.5f));
        addPicture(picture, "fx-ring", {at.x, at.y, size, size}, color);
        addSparks(picture, at, size * 0.66f, color);
    }
    engine::Image& die(Team team, int value, Vec2 at, float size = 50) const
    {
        engine::Image& die = addPicture(picture, "backgammon/die-light-1", {at.x, at.y, size});
        // The picture is created with one fixed face and then gets the one for the team and value.
        die.sprite = dieFace(team, value);
        return die;
    }

private:
    SceneObject& picture;
    engine::Ref<SceneObject> stacks[6];
};

void drawMove(SceneObject& picture)
{
    const Points points(picture);
    // The moves fit the dice: from point 4 a 3 leads to point 1, and a 1 to point 3. The player
    // moves to the left here.
    points.light(1, "3");
    points.light(3, "1");
    points.add(4, 1);
    points.choose(4, 1);
    points.add(0, 2);
    points.die(Team::Player, 3, {-25, 97}, 42);
    points.die(Team::Player, 1, {25, 97}, 42);
}

void drawHit(SceneObject& picture)
{
    const Points points(picture);
    points.add(5, 2);
    points.add(0, 1);
    points.light(2);
    const Vec2 at = Points::place(2, 0);
    points.burst(at + Vec2(0, 4), 82);
    // The checker that is hit goes first, so the player's lies over it, shifted up and to the
    // right.
    addCheckerPicture(picture, Team::Computer, at + Vec2(0, -4), 49);
    addCheckerPicture(picture, Team::Player, at + Vec2(6, 18), 53);
    addPicture(picture, "chip", {Points::x(2), 76, 78, 36}, Colors::coralRamp.base);
    addText(picture, "+500", {Points::x(2), 77.5f, 66});
}

void drawBlock(SceneObject& picture)
{
    const Points points(picture);
    // Red moves to the right: from point 0 its 2 would end on point 2, where two checkers stand,
    // so that die is dimmed and locked. Its 4 leads to point 4 with a single checker and stays
    // open.
    points.add(0, 1, Team::Computer);
    points.add(4, 1);
    points.add(5, 3);
    points.light(2);
    points.burst({Points::x(2), -68}, 84);
    // Added after the burst, so the two checkers lie on top of it.
    points.add(2, 2);
    engine::Image& blocked = points.die(Team::Computer, 2, {55, 89});
    blocked.color.a = 0.25f;
    addLock(blocked.object());
    points.die(Team::Computer, 4, {107, 89});
}

// The counterpart of drawHit: the teams change places, and the burst has the computer's colour.
void drawAlone(SceneObject& picture)
{
    const Points points(picture);
    points.add(0, 2);
    points.add(5, 3);
    const Vec2 at = Points::place(2, 0);
    points.burst(at + Vec2(0, 4), 82, glowOfComputer);
    addCheckerPicture(picture, Team::Player, at + Vec2(0, -4), 49);
    addCheckerPicture(picture, Team::Computer, at + Vec2(6, 18), 53);
}

// The whole upper row with the goal beside it, and the tips of the lower one, which is empty.
void drawGoal(SceneObject& picture)
{
    constexpr float goalX = 126;
    constexpr int piles[] = {0, 2, 3, 0, 1, 2};
    addPicture(picture, "box", {0, 0, 308, 248}, felt, 1.5f);
    for (int i = 0; i < 6; i++) {
        // Shifted left to make room for the goal. The last point is centred at 81.9 and ends at
        // 102.9, and the goal begins at 105.5.
        const float x = 42 * (float(i) - 3.05f);
        SceneObject& upper = addBox(picture, "Upper", {x, 30, 42, 158});
        upper.transform().setLocalAngles({0, 0, 180});
        addPoint(upper, pointColor(i + 6));
        SceneObject& lower = addBox(picture, "Lower", {x, -88, 42, 158});
        lower.transform().setLocalScale({1, 0.36f, 1});
        // The lower row is numbered from right to left, as on the board, so the colours are taken
        // in reverse.
        addPoint(lower, pointColor(5 - i));
        for (int k = 0; k < piles[i]; k++) addCheckerPicture(picture, Team::Player, {x, 87 - 33 * float(k)}, 42);
    }
    addPicture(picture, "fx-disc", {goalX, 30, 66, 184}, glow.withAlpha(0.5f));
    addPicture(picture, "box", {goalX, 30, 41, 156}, Colors::sunRamp.base, 0.8f);
    addPicture(picture, "box", {goalX, 30, 33, 148}, 0x5E4A1E_rgb, 0.6f);
}

void drawHome(SceneObject& picture)
{
    addPicture(picture, "box", {0, 0, 308, 248}, felt, 1.5f);
    addPicture(picture, "fx-disc", {0, 26, 96, 214}, glow.withAlpha(0.5f));
    addPicture(picture, "box", {0, 26, 60, 164}, Colors::sunRamp.base, 0.8f);
    addPicture(picture, "box", {0, 26, 52, 156}, 0x5E4A1E_rgb, 0.6f);
    // Twelve checkers seen from the side, 10 apart, from -42 up to 68.
    for (int i = 0; i < 12; i++) addPicture(picture, "backgammon/checker-edge", {0, -42 + 10 * float(i), 50, 18});
    addPicture(picture, "bar-track", {0, -86, 256, 20});
    // Runs from -125 to 97 on a track from -128 to 128, and so ends between the marks 7K at 65 and
    // 10K at 108.
    addPicture(picture, "bar-fill", {-14, -86, 222, 14}, Colors::leafRamp.base);
    constexpr const char* medals[] = {"1K", "2K", "5K", "7K", "10K"};
    for (int i = 0; i < 5; i++)
        addText(picture, medals[i], {43 * float(i) - 64, -66, 40},
                {.size = i == 4 ? 16.f : 14.f, .color = i == 4 ? Look::dark.highlight : Look::dark.text});
}

} // namespace

HelpPages backgammonHelp()
{
    // The amounts in these sentences are written out, as is the +500 in drawHit. If the scoring
    // changes, they have to be changed by hand.
    return {
        .name = "Backgammon",
        .lines = {{"backgammon/icon-dice", "Roll and move your checkers."},
                  {"icon-home", "Bring them all home."},
                  {"icon-clock", "Be quick: the clock is running."}},
        .rules = {{"Roll and move", "Each die is one move.\nTap a checker, then a lit point.", drawMove},
                  {"Hit the red checker", "Land on it for 500 points.\nEach hit in a row pays 500 more.", drawHit},
                  {"Block its way", "Two of yours on a point stop it.\nEach die it loses pays 250 points.", drawBlock},
                  {"Leave none alone", "Red hits send them to the start.\nFrom the 3rd on each costs 100 more.", drawAlone},
                  {"Open the goal", "It opens when all your checkers\nstand in the row beside it.", drawGoal},
                  {"Waste no move", "Be home within 30 moves\nfor 10,000 points more.", drawHome}}};
}

HelpPages backgammonScoreGuide()
{
    BackgammonGameSession race;
    // Each call scores one more hit on the same race, so three calls give the amounts of three
    // hits in a row. They stand in braces, which are evaluated from left to right; as plain
    // arguments their order would not be fixed.
    const auto hit = [&] { return race.scoreCaptureForPlayer(); };
    constexpr float penalty = BackgammonGameSession::penaltyCpuCap;
    return scoreTable(Look::of("backgammon"),
                      {{"samples/checker-light", "Checker home", points({race.scoreGoalForPlayer()})},
                       {"bonus-streak", "Hits in a row", points({hit(), hit(), hit()})},
                       {"samples/checker-dark", "Block", points({race.scoreBlockForPlayer(1)})},
                       {"icon-trophy", "All home in 30 moves", points({race.moveTierScores.front()})},
                       {"icon-star", "All home, never hit", points({race.capBonusTierScores.front()})},
                       {"icon-clock", "All home, seconds left", "10 each"},
                       {"icon-close", "Red's 3rd hit", points({penalty, 2 * penalty}) + " ..."}});
}
