/*
 * Builds Marble's help pages and its score table. The four pictures share small helpers that place
 * ground, groove, marbles, cannon and streak, with positions measured from the picture's middle.
 * marbleHelp() only hands the drawing functions on inside the page data and draws nothing itself.
 * marbleScoreGuide() sets off scoring events on a session of its own and takes the points from the
 * change in score.
 */
#include "games/marble/MarbleHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/marble/board/MarbleFace.hpp"
#include "games/marble/round/MarbleGameSession.hpp"

using namespace engine;

namespace {

// Marbles are 36 wide here, and scale = 36 / 50 = 0.72 narrows the groove ribbons to match. The
// fixed coordinates below do not follow a change of size.
constexpr float size = 36, scale = size / 50;
constexpr Color board = 0x5A2F69_rgb;
using enum MarbleColor;

void addBoardGround(SceneObject& picture)
{
    addPicture(picture, "box", {0, 0, 308, 248}, board, 1.5f);
    picture.add<Clip>();
}

// A straight piece of the track, over the whole picture or from one place to another.
void addGroove(SceneObject& picture, float y, float from = -154, float to = 154)
{
    for (const GrooveRibbon& ribbon : grooveRibbons)
        addPicture(picture, "white", {(from + to) / 2, y + ribbon.y, to - from, ribbon.width * scale}, ribbon.color);
}

void addRow(SceneObject& picture, float from, float y, std::initializer_list<MarbleColor> colors)
{
    // std::exchange hands over the old x and moves from on by one marble, so the first stands at
    // from itself. Eight marbles from -126 end at -126 + 7 * 36 = 126, centred in the picture.
    for (MarbleColor color : colors) addMarbleFace(picture, {std::exchange(from, from + size), y}, size, color);
}

void addCannon(SceneObject& picture, Vec2 place, float cannonSize, float angle, MarbleColor loaded, MarbleColor next)
{
    SceneObject& cannon = addPicture(picture, "marble/cannon", {place.x, place.y, 112 * .9f * cannonSize}).object();
    cannon.transform().setLocalAngles({0, 0, angle});
    // Faces never turn.
    addMarbleFace(picture, place, size, loaded);
    // The cannon points along (-sin, cos) of its angle, so the negative distance puts the next
    // marble at its tail. At size 0.9 and angle 0 that is about 27 below the place.
    const float down = -33.5f * .9f * cannonSize, turn = radians(angle);
    addMarbleFace(picture, place + Vec2(-std::sin(turn), std::cos(turn)) * down, size * .52f, next);
}

void addStreak(SceneObject& picture, Vec2 from, Vec2 to, Color color)
{
    // The strip is placed at the middle, as long as the way, then turned. From {10, -62} to {-34,
    // -6} the way is {-44, 56}: about 71 long, at 128 degrees.
    const Vec2 way = to - from, middle = (from + to) / 2.f;
    Image& streak = addPicture(picture, "fx-strip", {middle.x, middle.y, length(Vec3(way, 0)), 14}, color);
    streak.transform().setLocalAngles({0, 0, degrees(std::atan2(way.y, way.x))});
}

void drawShot(SceneObject& picture)
{
    addBoardGround(picture);
    addGroove(picture, 74);
    addRow(picture, -126, 74, {yellow, blue, blue, green, green, red, red, yellow});
    addStreak(picture, {10, -62}, {-34, -6}, Colors::skyRamp.light.withAlpha(.7f));
    addCannon(picture, {16, -70}, .95f, 37, red, yellow);
    addMarbleFace(picture, {-38, 0}, size, blue);
    addPicture(picture, "guide-hand", {-76, 34, 48});
}

void drawSets(SceneObject& picture)
{
    addBoardGround(picture);
    addGroove(picture, 60);
    addRow(picture, -126, 60, {green, red, red, blue, blue, blue, red, green});
    addPicture(picture, "fx-disc", {18, 60, 130, 130}, Colors::skyRamp.light.withAlpha(.4f));
    addPicture(picture, "fx-ring", {18, 60, 88, 88}, Colors::skyRamp.glow);
    addGroove(picture, -62);
    // The row above without its three blues. The ends stand at -36 and 36, one marble's width
    // apart, and two reds meeting one red make the next three.
    addRow(picture, -108, -62, {green, red, red});
    addRow(picture, 36, -62, {red, green});
    addPicture(picture, "fx-ring", {0, -62, 60, 60}, Colors::coralRamp.light);
    addPicture(picture, "fx-glint", {0, -62, 46, 46});
    addText(picture, "COMBO +100", {0, -22}, {.color = Colors::orangeRamp.light, .rim = 2, .rimColor = Look::dark.rim});
}

void drawGap(SceneObject& picture)
{
    addBoardGround(picture);
    addGroove(picture, 88);
    addRow(picture, -126, 88, {green, green, red, blue, blue, yellow, red, green});
    addGroove(picture, 20);
    addRow(picture, -120, 20, {yellow, blue, blue});
    // The inner marbles stand at -48 and 48, so 96 - 36 = 60 is free between them, the width of
    // the ring.
    addRow(picture, 48, 20, {green, yellow, red});
    addStreak(picture, {0, -44}, {0, 48}, Colors::aquaRamp.light.withAlpha(.8f));
    addPicture(picture, "fx-ring", {0, 20, 60, 60}, Colors::aquaRamp.light);
    addCannon(picture, {0, -76}, .9f, 0, green, yellow);
    addMarbleFace(picture, {0, 55}, size, blue);
    addText(picture, "+375", {84, -26},
            {.size = Type::primary, .color = Colors::aquaRamp.light, .rim = 2, .rimColor = Look::dark.rim});
}

// The groove comes from the left, turns, and leads back to the hole.
void addTurn(SceneObject& picture, Vec2 middle, float radius, float from, float back)
{
    for (const GrooveRibbon& ribbon : grooveRibbons) {
        auto& mesh = addBox(picture, "Turn", {0, ribbon.y, 1, 1}).add<MeshGraphic>();
        mesh.takesHits = false;
        mesh.color = ribbon.color;
        // The path runs along the top, round the right side and back along the bottom. In drawHole
        // it goes from {-154, 76} by {58, 76} and {58, -16} to the hole at {-22, -16}.
        std::vector<Vec2> way{{from, middle.y + radius}};
        constexpr int steps = 24;
        for (int i = 0; i <= steps; i++) {
            const float angle = pi / 2 - pi * float(i) / steps;
            way.push_back(middle + radius * Vec2(std::cos(angle), std::sin(angle)));
        }
        way.push_back({back, middle.y - radius});
        const float half = ribbon.width * scale / 2;
        for (std::size_t i = 0; i < way.size(); i++) {
            // The direction at a point comes from its two neighbours, which keeps the joints even.
            // An end point stands in for the neighbour it lacks; unsigned i - 1 would wrap round
            // at 0.
            const Vec2 along = way[std::min(i + 1, way.size() - 1)] - way[i ? i - 1 : 0];
            const Vec3 side = normalized(Vec3(along.y, -along.x, 0)) * half;
            const int first = int(mesh.mesh.vertices.size());
            mesh.mesh.vertices.push_back(Vec3(way[i], 0) - side);
            mesh.mesh.vertices.push_back(Vec3(way[i], 0) + side);
            // Two triangles tie each pair of vertices to the next pair, which the last point does
            // not have: 27 points give 54 vertices but 26 quads.
            if (i + 1 < way.size())
                for (int corner : {0, 1, 3, 3, 2, 0}) mesh.mesh.triangles.push_back(first + corner);
        }
    }
}

void drawHole(SceneObject& picture)
{
    constexpr float radius = 46;
    constexpr Vec2 middle{58, 30};
    addBoardGround(picture);
    addTurn(picture, middle, radius, -154, -22);
    addRow(picture, -130, middle.y + radius, {yellow, blue, blue, green, green, red});
    for (int i = 0; i < 2; i++) {
        // Arc length over radius gives the angle, so the two marbles stay 36 apart round the bend.
        // They sit 30 and 66 past the top of the turn, where the straight row ends 8 before it.
        const float angle = pi / 2 - (size * float(i) + 30) / radius;
        addMarbleFace(picture, middle + radius * Vec2(std::cos(angle), std::sin(angle)), size, i ? yellow : red);
    }
    addPicture(picture, "fx-disc", {-22, -16, 120, 120}, Colors::coralRamp.light.withAlpha(.4f));
    addPicture(picture, "marble/hole", {-22, -16, 66});
    for (int i = 0; i < 5; i++) addPicture(picture, "gem-2", {-120 + 60 * float(i), -86, 26 + 4 * float(i)});
    addText(picture, "+100", {120, -56},
            {.size = Type::note, .color = Look::dark.gain, .rim = 2, .rimColor = Look::dark.rim});
}

} // namespace

HelpPages marbleHelp()
{
    return {.name = "Marble",
            .lines = {{"icon-hand", "Tap where to shoot."},
                      {"icon-star", "Match three of a color."},
                      {"icon-clock", "Keep them out of the hole."}},
            .rules = {
                {"Tap to shoot", "Tap where the marble should fly.\nTap the cannon to swap its two.", drawShot},
                {"Match three", "Three or more of a color vanish.\nEqual ends pull together: a combo!", drawSets},
                {"Shoot through gaps", "A shot through a gap earns more,\nmost of all through a narrow one.", drawGap},
                {"Mind the hole", "One marble in it ends the round.\nClear them all: the path pays out.", drawHole}}};
}

HelpPages marbleScoreGuide()
{
    MarbleGameSession round;
    const auto earned = [&](auto score) { // by one event more
        const float before = round.score;
        score();
        return round.score - before;
    };
    const auto combo = [&] { return earned([&] { round.ScoreCombo(); }); };
    const auto gap = [&](float length) { return earned([&] { round.TryScoreGapBonus(1, length); }); };
    constexpr float narrow = 100, wide = 1000;
    const float marble = earned([&] { round.ScoreSetElement(); }), path = earned([&] { round.ScorePathBonus(); });
    // Braced lists are evaluated from left to right, so the combo() calls are three combos in a
    // row on the same round. The chain's text is fixed and does not follow the scoring.
    return scoreTable(Look::of("marble"),
                      {{"samples/marble", "Marble", points({marble})},
                       {"bonus-combo", "Combo", points({combo(), combo(), combo()})},
                       {"bonus-streak", "Chain of five matches", "100 and up"},
                       {"bonus-accuracy", "Shot through a gap", points({gap(wide)}) + " to " + points({gap(narrow)})},
                       {"bonus-clear", "Way left, each star", points({path})}});
}
