/*
 * Draws the help pages of golf and fills its score table. Each rule carries a drawing function
 * wrapped by inGarden, which paints the common background first, then the page's own things, and
 * the rounded corners last, over both. Points in the pictures and the table are read from a game
 * with default parameters, so they follow the scoring when it changes.
 */
#include "games/golf/GolfHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/golf/round/GolfGameSession.hpp"
#include "presentation/kit/Look.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using engine::Color;
using engine::Label;
using engine::SceneObject;
using engine::Vec2;
using engine::operator""_rgb;

namespace {

constexpr float lawn = -40; // the height of the ground in all pictures

// Where the course is as hard as in practice.
struct UsualGame : GolfGameSession {
    // The defaults are set on construction, so the points and the multiplier can be read from a
    // fresh object without a round being started.
    UsualGame() { setDefaultParams(); }
    float worth(float points) const { return points * difficultyMultiplier; }
};

// Fills a picture's corners outside of its rounding with the frame around it, which is darker at its foot.
void roundCorners(SceneObject& picture, float radius)
{
    // Ten steps to a quarter circle make 9 degrees each.
    constexpr int steps = 10;
    constexpr float aboveFoot = 24, belowTop = 19; // where the picture lies in the frame
    const engine::Rect area = picture.rect().rect();
    auto& frame = addLayer(picture, "Corners").add<engine::MeshGraphic>();
    frame.texture = engine::Sprite::find("board");
    frame.color = Look::of("golf").accent.base;
    // The layer lies over the whole picture and must not catch touches meant for what is beneath.
    frame.takesHits = false;
    const auto addSpot = [&, height = frame.texture->size.y](Vec2 at) {
        // Finds how high a spot lies in the board sprite, so that the corner matches the shade of
        // the frame beside it. The lower half counts up from the foot, the upper half down from
        // the top: the picture's bottom edge gives 24, its top edge the sprite's height less 19.
        // The middle, where the frame may be stretched, is thus never measured across.
        const float up = at.y < area.center().y ? aboveFoot + at.y - area.y : height - belowTop - area.yMax() + at.y;
        frame.mesh.vertices.emplace_back(at, 0);
        frame.mesh.uvs.emplace_back(0.5f, up / height);
    };
    for (const Vec2 side : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)}) {
        const Vec2 corner = area.center() + side * area.size() / 2.f, middle = corner - side * radius;
        const int first = int(frame.mesh.vertices.size());
        // The hub of a fan of triangles, set one unit outside the corner on both axes so that no
        // seam shows at the edge.
        addSpot(corner + side);
        for (int i = 0; i <= steps; i++) {
            const float angle = engine::pi / 2 * float(i) / steps;
            addSpot(middle + side * Vec2(std::cos(angle), std::sin(angle)) * radius);
            // Arc point i has index first + 1 + i, so a triangle joins the hub to the previous and
            // the present point. Point 0 has no previous one and is left out; i = 1 gives first,
            // first + 1, first + 2.
            if (i) frame.mesh.triangles.insert(frame.mesh.triangles.end(), {first, first + i, first + i + 1});
        }
    }
}

void addSky(SceneObject& picture)
{
    constexpr Color top = 0x6DBEF5_rgb, bottom = 0xE9F8FF_rgb;
    const engine::Rect area = picture.rect().rect();
    auto& sky = addLayer(picture, "Sky").add<engine::MeshGraphic>();
    sky.takesHits = false;
    sky.mesh.vertices = {
        {area.x, area.y, 0}, {area.xMax(), area.y, 0}, {area.xMax(), area.yMax(), 0}, {area.x, area.yMax(), 0}};
    // In the order of the vertices: the two lower ones, then the two upper ones. The blend between
    // them makes the gradient.
    sky.mesh.colors = {bottom, bottom, top, top};
    sky.mesh.triangles = {0, 1, 2, 2, 3, 0};
}

engine::Image& addTiled(SceneObject& picture, std::string_view sprite, const Place& place, float scale = 1)
{
    // The size is divided by the scale that is then applied, so the place stays as asked and only
    // the tiles shrink: 72 by 4.5 at 0.375 becomes 192 by 12, drawn at 72 by 4.5 again.
    engine::Image& image = addPicture(picture, sprite, {place.x, place.y, place.width / scale, place.height / scale});
    image.transform().setLocalScale(scale);
    image.isTiled = true;
    return image;
}

// The garden of all pages, and what a page has in it.
std::function<void(SceneObject&)> inGarden(void (*draw)(SceneObject& picture))
{
    // Captures a plain function pointer by value, so the result can be kept and called after this
    // function has returned.
    return [draw](SceneObject& picture) {
        // Some strips are wider than the picture, such as the fence by 20, and are cut off here.
        picture.add<engine::Clip>();
        const float width = picture.rect().width(), foot = -picture.rect().height() / 2;
        addSky(picture);
        addPicture(picture, "golf/cloud-2", {-88, 76, 68});
        addPicture(picture, "golf/cloud-3", {82, 88, 80});
        addTiled(picture, "golf/peaks", {0, -14, 3 * 252, 120}).color.a = 0.55f;
        addTiled(picture, "golf/fence", {0, -22, width + 20, 40});
        // Spans from the lawn down to the picture's foot: at height 200 the foot is -100, so the
        // turf is 60 high around -70.
        addTiled(picture, "golf/turf", {0, (lawn + foot) / 2, width + 20, lawn - foot}, 0.62f);
        draw(picture);
        roundCorners(picture, 20);
    };
}

// ---- the things in it

void addFlag(SceneObject& picture, const char* number, float x)
{
    constexpr float cupHeight = 16;
    // Centred half its height below the lawn, which puts the rim level with the ground.
    addPicture(picture, "golf/cup", {x, lawn - cupHeight / 2, 22, cupHeight});
    // Reaches from 15 below the lawn to 81 above it, so the pole's foot stands inside the cup, 16
    // deep.
    addPicture(picture, "golf/pole", {x, lawn + 33, 8, 96});
    addPicture(picture, "golf/pennant", {x + 27, lawn + 62, 56, 38});
    addText(picture, number, {x + 21, lawn + 63},
            {.size = Type::label, .rim = 1.2f, .rimColor = Colors::coralRamp.deep});
}

void addBall(SceneObject& picture, Vec2 at, float size)
{
    addPicture(picture, "golf/ball", {at.x, at.y, size, size});
    addPicture(picture, "golf/ball-light", {at.x, at.y, size, size});
}

// The hand, its fingertip at a place.
SceneObject& addHand(SceneObject& picture, Vec2 tip)
{
    // A tiny box at the fingertip carries ring and hand, with the hand shifted down from it.
    // Moving the box moves both and keeps the tip on the spot.
    SceneObject& hand = addBox(picture, "Hand", {tip.x, tip.y, 1, 1});
    addPicture(hand, "fx-ring", {0, 0, 38, 38});
    addPicture(hand, "guide-hand", {1.5f, -18, 42, 45});
    return hand;
}

void sway(SceneObject& thing, Vec2 from, Vec2 to)
{
    auto& motion = thing.add<Varnel::AnimAutoMove>();
    motion.animMin = {from, 0};
    motion.animMax = {to, 0};
    motion.animMode = Anims::Modes::EaseInOut;
    motion.animPeriod = 1.6f;
}

void drawPull(SceneObject& picture)
{
    // The hand goes against the aim: from (10, -4) by 50 times the way to (-40, -42.5). A slope of
    // 0.77 is about 38 degrees, the angle of the dashed line, so a change to one needs the other
    // changed too.
    constexpr Vec2 press(10, -4), way(1, 0.77f);
    const Color tint = engine::blend(Colors::sunRamp.light, Colors::coralRamp.base, 0.6f);
    addPicture(picture, "golf/tee", {-104, lawn - 2, 40, 24});
    addBall(picture, {-104, -28}, 24);
    addFlag(picture, "1", 78);
    engine::Image& line = addTiled(picture, "golf/aim-dash", {press.x + 36, press.y + 28, 72, 4.5f}, 0.375f);
    line.color = tint;
    line.transform().setLocalAngles({0, 0, 38});
    addPicture(picture, "golf/aim-ring", {press.x, press.y, 36, 36}, tint);
    addPicture(picture, "golf/aim-arrow", {press.x + 72, press.y + 56, 32, 32}, tint)
        .transform()
        .setLocalAngles({0, 0, -50});
    sway(addHand(picture, press), press, press - way * 50.f);
}

void drawAce(SceneObject& picture)
{
    addFlag(picture, "1", 30);
    // Halfway down the cup, so the ball is seen to be in.
    addBall(picture, {30, lawn - 8}, 11);
    addRays(picture, {-56, 18, 190, 190}, Paint::gold.withAlpha(0.7f));
    addPicture(picture, "bonus-accuracy", {-56, 18, 110});
    const UsualGame game;
    addText(picture, "+" + points({game.worth(game.scorePtsStroke1)}), {-56, -14, 84},
            {.size = 18, .color = Look::light.text});
}

void drawStreak(SceneObject& picture)
{
    constexpr float places[] = {-104, -14, 76};
    for (int i = 0; i < 3; i++) addFlag(picture, std::to_string(i + 1).c_str(), places[i]);
    // Starts at the second flag, as one ace is no streak yet: flag 2 gets x2 and flag 3 gets x3.
    for (int i = 1; i < 3; i++) {
        const float x = places[i] + 16;
        addPicture(picture, "bonus-streak", {x, 66, 64});
        addText(picture, "x" + std::to_string(i + 1), {x, 47, 44}, {.size = 14, .color = Look::light.text});
    }
}

void drawSkip(SceneObject& picture)
{
    addFlag(picture, "4", -70);
    engine::Image& button = addPicture(picture, "button-round", {40, 30, 96, 104});
    addPicture(button.object(), "icon-end-round", {0, 6, 48, 48});
    addHand(picture, {56, 6});
}

} // namespace

// The line breaks in the texts are set by hand, so a reworded rule needs its own break.
HelpPages golfHelp()
{
    return {
        .name = "Golf",
        .rules = {{"Pull back, let go", "Drag anywhere. The longer\nthe pull, the harder the shot.",
                   inGarden(drawPull)},
                  {"Fewer strokes win", "A hole in one pays twice\nas much as two strokes.", inGarden(drawAce)},
                  {"Keep the streak", "Every further hole in one\nin a row pays more.", inGarden(drawStreak)},
                  {"Skip a hole", "End round, then Skip hole.\nA skipped hole scores nothing.", inGarden(drawSkip)}},
        .hasIntro = false};
}

HelpPages golfScoreGuide()
{
    const UsualGame game;
    // The ace stays unmultiplied because the last row multiplies it by the course's own factor,
    // while the streak already has the usual one. Passing streak through worth again would count
    // the multiplier twice.
    const float ace = game.scorePtsStroke1, streak = game.worth(game.scorePtsStreak);
    return scoreTable(Look::of("golf"),
                      {{"bonus-accuracy", "Hole in one", points({game.worth(ace)})},
                       {"samples/golf-ball", "In 2, 3, 4 shots",
                        points({game.worth(game.scorePtsStroke2), game.worth(game.scorePtsStroke3),
                                game.worth(game.scorePtsStroke4)})},
                       {"samples/golf-flag", "Hole done", points({game.worth(game.scorePtsStageClear)})},
                       {"bonus-streak", "Aces in a row", "+" + points({2 * streak}) + ", +" + points({3 * streak})},
                       {"icon-clock", "A minute left", "+" + points({60 * game.worth(game.scorePtsTime)})},
                       {"golf/tier-4", "Ace by course",
                        points({ace * game.difficultyMult1}) + " to " + points({ace * game.difficultyMult4})}});
}
