/*
 * Turns the rows of one title in content/homes.tsv into the pictures behind a home screen.
 * readRows() parses them, and Builder joins neighbouring rows that move together into one piece,
 * fits it to the screen, hangs it into one of three layers and gives it its movement. The order of
 * the rows therefore matters twice: for the drawing and for what becomes one piece. With drifting
 * on, a floating piece becomes a template, of which one copy is shown at once.
 */
#include "frame/home/scenery/HomeScenery.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "frame/home/scenery/HomeDorvoMover.hpp"
#include "frame/home/scenery/SceneryMoves.hpp"
#include <algorithm>
#include <sstream>

using namespace engine;

namespace {

constexpr float drawnHeight = 667, lowHeight = 600;
constexpr Vec2 besideButtons{-155, -140}; // where the middle of an upright screen moves to on a wide one

// One picture of the table; places and sizes are in units of a screen drawn 375 by 667.
struct Row {
    std::string picture;
    From from = From::Middle;
    Vec2 at{0}, size{0};
    float tilt = 0;
    Color tint;
    float corners = 1;
    std::string text;
    std::string moves;
    bool isFlipped = false;

    bool isFloating() const { return moves == "float"; }
};

// ---- the table

float numberOf(const std::string& cell, float unset)
{
    if (cell == "-") return unset;
    // The error ends up in readRows(), which logs it with the number of the line.
    if (const auto value = engine::parseNumber<float>(cell)) return *value;
    throw Error("'" + cell + "' is no number");
}

Row readRow(std::istream& cells)
{
    std::string from, x, y, width, height, tilt, tint, alpha, corners;
    Row row;
    // An empty last cell counts as missing, because getline finds nothing more to read; a cell
    // without a value has to hold "-".
    for (std::string* cell :
         {&row.picture, &from, &x, &y, &width, &height, &tilt, &tint, &alpha, &corners, &row.text, &row.moves})
        if (!std::getline(cells, *cell, '\t')) throw Error("a cell is missing");
    row.from = from == "bottom" ? From::Bottom : from == "top" ? From::Top : From::Middle;
    row.at = {numberOf(x, 0), numberOf(y, 0)};
    row.size = {numberOf(width, 0), numberOf(height, 0)};
    row.tilt = numberOf(tilt, 0);
    if (tint != "-") row.tint = parseColor(tint).value_or(Color{});
    // Set after the tint, which would overwrite it.
    row.tint.a = numberOf(alpha, 1);
    row.corners = numberOf(corners, 1);
    if (row.text == "-") row.text.clear();
    constexpr std::string_view flipped = ", flipped";
    // Cut off before the test for "-", so "-, flipped" gives a mirrored picture that doesn't move.
    if ((row.isFlipped = row.moves.ends_with(flipped))) row.moves.resize(row.moves.size() - flipped.size());
    if (row.moves == "-") row.moves.clear();
    return row;
}

// A home without its scenery is still a home.
std::vector<Row> readRows(std::string_view title)
{
    std::vector<Row> rows;
    int number = 0;
    try {
        std::istringstream file(readFile(assetPath("content/homes.tsv")));
        for (std::string line; std::getline(file, line);) {
            if (++number == 1 && !line.starts_with("title\tpicture\t")) throw Error("the columns have no names");
            // The tab has to follow at once, or a title would also take the rows of a longer one
            // that begins with it.
            if (!line.starts_with(title) || line[title.size()] != '\t') continue;
            std::istringstream cells(line.substr(title.size() + 1));
            rows.push_back(readRow(cells));
        }
    } catch (const Error& error) {
        // The first bad line ends the reading: the rows before it are kept, those after it are
        // lost.
        Log::error("content/homes.tsv, line {0}: {1}", number, error.what());
    }
    return rows;
}

// ---- what belongs together

// Layers of one piece, and neighbouring cells of one colour.
bool isOnePiece(const Row& a, const Row& b)
{
    // Cells 26 apart in both directions still belong together, those 27 apart in one don't.
    constexpr float neighbours = 27;
    const Vec2 way = a.at - b.at;
    if (way == Vec2(0)) return true;
    return a.isFloating() && a.picture == b.picture && a.tint == b.tint && std::abs(way.x) < neighbours &&
           std::abs(way.y) < neighbours;
}

bool moveTogether(const Row& a, const Row& b)
{
    if (a.moves.empty() || a.moves != b.moves || a.from != b.from) return false;
    // These join whatever their distance; for other movements the two rows must also be one piece.
    for (const char* whole : {"wheel", "drops", "lands"})
        if (a.moves == whole) return true;
    return isOnePiece(a, b);
}

void addNumber(SceneObject& tile, const std::string& text, float size)
{
    static constexpr float sizes[] = {40, 36, 29, 23}; // for 1 to 4 digits on a tile of 80 units
    constexpr float drawnSize = 80;
    // The text must not be empty, as its length picks the size. "128" on a tile of 60 gets 29 *
    // 0.75 = 21.75, and more than four digits get the smallest size.
    const float scale = size / drawnSize;
    addText(tile, text, {0, 3 * scale, 0},
            {.size = sizes[std::min(text.size(), std::size(sizes)) - 1] * scale,
             .color = Colors::gray(),
             .figures = Label::Figures::Compact});
}

// A band around a centre far below the screen: its width, and the radius of its middle.
void addArc(SceneObject& piece, const Row& row, Vec2 at)
{
    constexpr int steps = 64;
    constexpr float reach = pi / 4; // to both sides of the top
    auto& arc = addBox(piece, "Arc", {at.x, at.y}).add<MeshGraphic>();
    arc.color = row.tint;
    arc.takesHits = false;
    MeshData& mesh = arc.mesh;
    for (int i = 0; i <= steps; i++) {
        const float angle = reach * (2 * float(i) / steps - 1);
        const Vec3 outward(std::sin(angle), std::cos(angle), 0);
        const int c = int(mesh.vertices.size());
        for (const float side : {-0.5f, 0.5f}) mesh.vertices.push_back(outward * (row.size.y + side * row.size.x));
        // Here c and c + 1 are the inner and outer point of this step, c - 2 and c - 1 those of
        // the step before. The first step has none before it and adds no triangles.
        if (i) mesh.triangles.insert(mesh.triangles.end(), {c - 2, c - 1, c, c, c - 1, c + 1});
    }
}

class Builder {
public:
    Builder(Scene& scene, SceneObject& backdrop, bool drifts) : scene(scene), drifts(drifts)
    {
        // Read first, since isWide() and isLow depend on it.
        screen = backdrop.rect().rect().size();
        isLow = screen.y < lowHeight;
        made.air = addLayer(backdrop, "Air");
        made.channel = addLayer(backdrop, "Channel");
        const float height = isWide() ? -75 : isLow ? -24 : 0; // low screens have less room for it
        made.land = addBox(backdrop, "Land", {0, height, 0, 0, From::Bottom});
        if (isWide()) made.land->transform().setLocalScale(screen.x / drawnWidth);
    }

    HomeScenery build(const std::vector<Row>& rows)
    {
        for (std::size_t first = 0, end; first < rows.size(); first = end) {
            // Each row is compared with the one just before it, so a chain of cells can reach much
            // further than two neighbours may. The first row then decides for the whole piece
            // whether it is left out.
            for (end = first + 1; end < rows.size() && moveTogether(rows[end - 1], rows[end]);) end++;
            if (!isLeftOut(rows[first])) add({rows.begin() + long(first), rows.begin() + long(end)});
        }
        return std::move(made);
    }

private:
    static constexpr float drawnWidth = 375;
    bool isWide() const { return screen.x > screen.y; }

    // On low screens pieces would meet.
    bool isLeftOut(const Row& row) const
    {
        // A low wide screen drops all floating pieces, a low upright one those below 150; both
        // drop the wheels.
        return isLow && (row.isFloating() ? isWide() || row.at.y < 150 : row.moves == "wheel");
    }

    void add(const std::vector<Row>& rows)
    {
        const Row& first = rows.front();
        if (first.moves == "rise") return; // they come and go: the title sends them
        const bool isTemplate = drifts && first.isFloating();
        SceneObject& piece = isTemplate ? scene.addRectTemplate("Piece") : parentOf(first).add("");
        // Without a slash find() gives npos, and npos + 1 is 0, so the whole name stays.
        piece.name = first.picture.substr(first.picture.find('/') + 1);
        // A wheel has its origin at its first row, which must therefore be the hub.
        const Vec2 middle = first.moves == "wheel" ? first.at : middleOf(rows);
        put(piece.rect(), placeOf(first, middle));
        for (const Row& row : rows) addTo(piece, row, row.at - middle);
        if (isTemplate) return addDrifting(piece);
        if (first.moves == "glow") makeLight(piece);
        addSceneryMove(piece, first.moves, int(made.things.size()));
        made.things.push_back({first.moves, piece});
    }

    // Its colour is left to those who let it flicker.
    static void makeLight(SceneObject& piece)
    {
        Image& light = *piece.getBelow<Image>(true);
        // The opacity moves to the group before the colour is reset, so it isn't lost.
        piece.add<CanvasGroup>().alpha = light.color.a;
        light.tint = light.color.withAlpha(1);
        light.color = {};
    }

    static Vec2 middleOf(const std::vector<Row>& rows)
    {
        // The middle of the outermost places, not their average: 0, 10 and 50 give 25.
        Vec2 low = rows[0].at, high = low;
        for (const Row& row : rows) low = glm::min(low, row.at), high = glm::max(high, row.at);
        return (low + high) / 2.f;
    }

    SceneObject& parentOf(const Row& row)
    {
        // The lower edge comes first: a floating piece that is anchored there belongs to the land.
        return row.from == From::Bottom ? *made.land : row.isFloating() ? *made.channel : *made.air;
    }

    Place placeOf(const Row& row, Vec2 at) const
    {
        if (row.from == From::Bottom) return {at.x, at.y};
        if (row.from == From::Top) return {at.x, at.y, 0, 0, From::Top};
        // Floating pieces follow the height even on wide screens; of the others, those that don't
        // cover the screen move beside the buttons.
        if (row.isFloating())
            at = fittedToHeight(at, screen.y);
        else if (isWide() && !coversScreen(row))
            at += besideButtons;
        return {at.x, at.y};
    }

    static bool coversScreen(const Row& row) { return row.size.x >= drawnWidth && row.size.y > drawnHeight; }

    void addTo(SceneObject& piece, const Row& row, Vec2 at)
    {
        if (row.picture == "arc") return addArc(piece, row, at);
        Vec2 size = row.size;
        // Grows evenly until both sides are covered: 375 by 750 on a screen of 750 by 375 becomes
        // 750 by 1500.
        if (coversScreen(row)) size *= std::max({1.f, screen.x / size.x, screen.y / size.y});
        if (row.from == From::Top) size.x = std::max(size.x, screen.x);
        Image& picture = addPiece(piece, row.picture, {at.x, at.y, size.x, size.y}, row.tint, row.corners);
        picture.transform().setLocalAngles({0, 0, row.tilt});
        if (row.isFlipped) picture.transform().setLocalScale({-1, 1, 1});
        if (!row.text.empty()) addNumber(picture.object(), row.text, row.size.x);
    }

    void addDrifting(SceneObject& piece)
    {
        piece.add<CanvasGroup>();
        piece.add<HomeDorvoMover>();
        made.floatTemplates.emplace_back(piece);
        SceneObject& first = copy(piece, &made.channel->transform());
        // The list gets the visible copy, never the template.
        made.things.push_back({"float", first});
    }

    Scene& scene;
    const bool drifts;
    Vec2 screen{0};
    bool isLow = false;
    HomeScenery made;
};

} // namespace

SceneObject* HomeScenery::moving(std::string_view how) const
{
    const auto found = std::find_if(things.begin(), things.end(), [&](const Thing& each) { return each.moves == how; });
    return found == things.end() ? nullptr : found->object.get();
}

SceneObject* HomeScenery::find(std::string_view picture) const
{
    // Things whose object is gone are passed over, as drifting pieces destroy themselves.
    const auto isIt = [&](const Thing& each) { return each.object && each.object->name == picture; };
    const auto found = std::find_if(things.begin(), things.end(), isIt);
    return found == things.end() ? nullptr : found->object.get();
}

HomeScenery addHomeScenery(Scene& scene, SceneObject& backdrop, std::string_view title, bool drifts)
{
    return Builder(scene, backdrop, drifts).build(readRows(title));
}

Vec2 fittedToHeight(Vec2 place, float height)
{
    constexpr float upper = 150;
    // Places count from the middle of the screen, so half the difference keeps the distance to the
    // upper edge. At a height of 867 a 200 becomes 300, while 100 is stretched to about 130.
    return {place.x, place.y > upper ? place.y + (height - drawnHeight) / 2 : place.y * height / drawnHeight};
}
