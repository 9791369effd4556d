/*
 * Lays out the tutorial's pictures from sprites at fixed coordinates and works out the score table
 * from a round's own numbers. Small helpers place bubbles, a cannon or a dotted way, and the page
 * drawings combine them. `bubbleHelp` draws nothing itself: it wraps each page drawing with the
 * field's tray and hands it over as a callable beside its text. `bubbleScoreGuide` makes a fresh
 * session only to read points from it.
 */
#include "games/bubble/BubbleHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/bubble/board/BubbleColorTheme.hpp"
#include "games/bubble/board/BubbleTemplates.hpp"
#include "games/bubble/round/BubbleDorvoGameSession.hpp"

using namespace engine;

namespace {

// The pages show a round of ice, whose colours are also those of the home screen.
const BubbleTheme& theme = bubbleThemes[2];
// The order counts twice: the values index `bubbleColors`, and `drawClearing` walks them from
// Coral to Violet and takes row and column from the number.
enum Kind { Coral, Pink, Sun, Leaf, Sky, Violet };

void addBubble(SceneObject& picture, Kind color, Vec2 at, float size, float alpha = 1)
{
    addPicture(picture, bubbleColors[color].sprite, {at.x, at.y, size, size}, Colors::white(alpha));
}

// `first` is a copy that moves along with each bubble, so the caller's row start stays as it was.
// The pitch is smaller than the size, so neighbouring pictures overlap by 4.5.
void addRow(SceneObject& picture, Vec2 first, const std::vector<Kind>& row)
{
    constexpr float pitch = 32.5f, size = 37;
    for (const Kind color : row) {
        addBubble(picture, color, first, size);
        first.x += pitch;
    }
}

// The lower row starts half a pitch, 16.25, to the right and 28.6 down, so that its bubbles sit in
// the gaps of the upper one.
constexpr Vec2 upperRow{-130, 100}, lowerRow{-113.75f, 71.4f};

// `aim` is in degrees from straight up, positive to the right, so sine gives x and cosine y.
// Lengths scale with `unit`: at size 92 the pointer stands about 33 from the muzzle.
void addCannon(SceneObject& picture, Vec2 at, float size, Kind loaded, float aim)
{
    constexpr float drawn = 112, toBubble = 4; // the picture's own width; its muzzle lies a little above its middle
    const float unit = size / drawn;
    const Vec2 muzzle = at + Vec2(0, toBubble * unit),
               tip = muzzle + Vec2(std::sin(radians(aim)), std::cos(radians(aim))) * (40 * unit);
    addPicture(picture, "bubble/cannon", {at.x, at.y, size}, theme.frame.base);
    addPicture(picture, "bubble/cannon-shine", {at.x, at.y, size});
    // The transform's angles grow counterclockwise, hence the minus for an aim that grows
    // clockwise.
    addPicture(picture, "bubble/pointer", {tip.x, tip.y, 24 * size / 100}).transform().setLocalAngles({0, 0, -aim});
    addBubble(picture, loaded, muzzle, 40 * unit);
}

void addDots(SceneObject& picture, Vec2 from, Vec2 to)
{
    constexpr float spacing = 16.25f;
    const float way = length(to - from);
    // The end itself gets no dot, and with both ends equal the loop never runs, so nothing is
    // divided by zero. A way of 143 gets nine dots, the last at 130.
    for (float at = 0; at < way; at += spacing) {
        const Vec2 place = from + (to - from) * (at / way);
        addPicture(picture, "bubble/dot", {place.x, place.y, 9, 9}, Colors::coralRamp.base);
    }
}

void drawAiming(SceneObject& picture)
{
    constexpr Vec2 cannon{-44, -70}, wall{136, -12}, end{-2, 33};
    addRow(picture, upperRow, {Sky, Sky, Leaf, Leaf, Violet, Violet, Sun, Sun, Coral});
    addRow(picture, lowerRow, {Violet, Violet, Coral, Coral, Leaf, Leaf, Sky, Sky});
    // Both stretches climb almost equally steeply, 44 on 136 and 45 on 138, so that the way looks
    // like a bounce. The cannon's 72 degrees are the angle of the first.
    addDots(picture, {0, -56}, wall);
    addDots(picture, wall, end);
    addCannon(picture, cannon, 92, Coral, 72);
    addPicture(picture, "bubble/reticle", {92, -24, 40, 40}, Colors::coralRamp.base);
    addPicture(picture, "guide-hand", {56, -60, 44});
}

void addFalling(SceneObject& picture, Kind color, Vec2 at)
{
    addPicture(picture, "fx-spark", {at.x, at.y + 34, 29, 70}, bubbleColors[color].ramp.light.withAlpha(0.5f))
        .transform()
        .setLocalAngles({0, 0, 180});
    addBubble(picture, color, at, 37);
}

void drawMatch(SceneObject& picture)
{
    // Two of the group fill the gap that the second row leaves at -16.25 and 16.25; the third
    // hangs between them, one row further down.
    constexpr Vec2 group[] = {{-16, 71.4f}, {16, 71.4f}, {0, 42.8f}};
    // A float, so that the turn between sparks is 360 / 7, about 51.4 degrees, and not cut to a
    // whole number.
    constexpr float sparks = 7;
    addRow(picture, upperRow, {Leaf, Leaf, Violet, Sky, Sky, Sun, Sun, Leaf, Leaf});
    addRow(picture, {-81.25f, 71.4f}, {Violet, Violet});
    addRow(picture, {48.75f, 71.4f}, {Sun, Sun, Sky});
    addPicture(picture, "fx-disc", {0, 60, 110, 110}, Colors::coralRamp.light);
    for (const Vec2 at : group) addBubble(picture, Coral, at, 37);
    addPicture(picture, "fx-ring", {0, 60, 92, 92}, Colors::coralRamp.light);
    for (float i = 0; i < sparks; i++) {
        const float turn = 360 / sparks * i + 20;
        const Vec2 at = Vec2(std::sin(radians(turn)), std::cos(radians(turn))) * 54.f + Vec2(0, 60);
        addPicture(picture, "fx-spark", {at.x, at.y, 6}, Colors::coralRamp.base)
            .transform()
            .setLocalAngles({0, 0, -turn});
    }
    const std::pair<Kind, Vec2> falling[] = {{Sky, {-52, -34}}, {Sun, {2, -66}}, {Leaf, {56, -26}}};
    for (const auto& [color, at] : falling) addFalling(picture, color, at);
    for (const Vec2 at : {Vec2(-22, -29), Vec2(86, -21)})
        addText(picture, "+10", {at.x, at.y}, {.color = Look::light.gain, .rim = 2, .rimColor = Look::light.rim});
}

void drawLamps(SceneObject& picture)
{
    constexpr Color lamps[] = {0xEEF58A_rgb, 0xCBF067_rgb, 0x9BE86A_rgb};
    addPicture(picture, "box", {0, 54, 276, 78}, theme.well);
    // Four sockets at -96, -32, 32 and 96 but three lamps, so the last stays empty; the ring at 32
    // marks the third lamp.
    for (int i = 0; i < 4; i++) {
        const float x = -96 + 64 * float(i);
        addPicture(picture, "bubble/socket", {x, 54, 54, 54}, theme.empty);
        if (i < 3) addPicture(picture, "bubble/lamp", {x, 54, 56, 56}, lamps[i]);
    }
    addPicture(picture, "fx-ring", {32, 54, 72, 72}, Colors::leafRamp.light);
    addPicture(picture, "box", {-40, -54, 200, 56}, theme.well);
    float x = -96;
    for (const Kind color : {Violet, Sun, Pink, Sky}) addBubble(picture, color, {std::exchange(x, x + 39), -54}, 37);
    addCannon(picture, {96, -56}, 92, Coral, 0);
}

void drawClearing(SceneObject& picture)
{
    for (int color = Coral; color <= Violet; color++) {
        const float x = -84 + 84 * float(color % 3), y = color < 3 ? 66.f : -12.f;
        const bool isCleared = color == Pink || color == Sky;
        addPicture(picture, "bubble/socket", {x, y, 70, 70}, theme.empty);
        addBubble(picture, Kind(color), {x, y + 1}, 62, isCleared ? 0.5f : 1);
        if (isCleared) addPicture(picture, "bubble/cleared", {x, y, 50, 50});
    }
    addPicture(picture, "chip", {0, -86, 104, 42}, Paint::gold);
    addText(picture, "+20 %", {0, -84}, {.size = Type::primary, .color = Paint::onGold});
}

void drawSpecials(SceneObject& picture)
{
    struct Special {
        Kind color;
        std::string_view overlay;
        const char* text;
    };
    constexpr Special specials[] = {{Coral, "bubble/bomb", "Bombs pop\nall around."},
                                    {Coral, "bubble/rainbow", "Rainbows fit\nany color."},
                                    {Leaf, "bubble/ice", "Ice grows into\nempty spaces."},
                                    {Sun, "bubble/bonus", "These double\nyour points."}};
    constexpr float size = 58, overlaySize = 1.3f * size;
    for (int i = 0; i < 4; i++) {
        const auto& [color, overlay, text] = specials[i];
        const float x = i % 2 ? 72 : -72, y = i < 2 ? 74 : -42;
        // The rainbow is drawn at the bubble's size with no bubble beneath, so the colour in its
        // entry goes unread. The others lie over a bubble at 1.3 times its size.
        const bool isWhole = overlay == "bubble/rainbow";
        if (!isWhole) addBubble(picture, color, {x, y}, size);
        addPicture(picture, overlay, {x, y, isWhole ? size : overlaySize, isWhole ? size : overlaySize});
        addText(picture, text, {x, y - 54, 130, 40}, {.size = Type::note, .color = Look::light.text});
    }
}

// The tray in the colour of the field.
std::function<void(SceneObject&)> inField(void (*draw)(SceneObject&))
{
    // Captures the function pointer by value, so the callable stays good after `inField` has
    // returned.
    return [draw](SceneObject& picture) {
        addPicture(picture, "box", {0, 0, 308, 248}, theme.field, 1.5f);
        draw(picture);
    };
}

} // namespace

HelpPages bubbleHelp()
{
    return {.name = "Bubble",
            .lines = {{"icon-hand", "Drag to aim, let go to shoot."},
                      {"icon-star", "Match three of a color."},
                      {"icon-warning", "Fill MATCHES to stop new rows."}},
            .rules = {
                {"Aim and shoot", "Drag to aim, let go to shoot.\nBubbles bounce off the walls.", inField(drawAiming)},
                {"Match three", "Three of a color pop.\nWhat hung on them falls.", inField(drawMatch)},
                {"Light the lamps", "Each match lights a lamp.\nLight them all, or new rows push down.",
                 inField(drawLamps)},
                {"Clear a color", "Each cleared color raises your score\nand pays for the seconds left.",
                 inField(drawClearing)},
                {"Special bubbles", "Look out for these.\nThey pop with their color.", inField(drawSpecials)}}};
}

HelpPages bubbleScoreGuide()
{
    BubbleDorvoGameSession round;
    // Sets the streak before each reading, so one round can give the points for 2, 3 and 4 in a
    // row.
    const auto inRow = [&](int shots) { return round.streak = shots, round.scoreStreak(); };
    // The share counts as percent already, and its fraction is cut off: 20.9 becomes "+20 %".
    const auto percent = [&](float share) { return "+" + std::to_string(int(share)) + " %"; };
    // Must not be empty, as its first and last entries are read below.
    const auto& colors = round.points.scoreMultColor;
    return scoreTable(Look::of("bubble"),
                      {{"samples/bubble-1", "Bubble popped", points({round.points.scorePtsPop}) + " and up"},
                       {"samples/bubble-4", "Bubble dropped", points({round.points.scorePtsDrop})},
                       {"samples/bubble-2", "Matches in a row", points({inRow(2), inRow(3), inRow(4)})},
                       {"bubble/rainbow", "Colors cleared", percent(colors.front()) + " to " + percent(colors.back())},
                       {"icon-clock", "Each second left", "up to " + points({round.points.scorePtsTimeRemain})}});
}
