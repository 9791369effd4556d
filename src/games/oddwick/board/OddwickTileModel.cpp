/*
 * Turns oddwick.json into a set of piece models and answers lookups in it. Each piece is first
 * read by itself; once the ranks are checked, the pieces are tied to their replacements and the
 * modes to their starting tiles, since both are plain pointers to models that must exist by then.
 * The set owns each model on the heap, so these pointers hold as long as the set lives.
 */
#include "games/oddwick/board/OddwickTileModel.hpp"
#include "core/titles/Content.hpp"
#include "core/titles/ContentCheck.hpp"
#include "engine/draw/Sprite.hpp"
#include <algorithm>
#include <array>
#include <fmt/format.h>

using Model = OddwickTileModel;
using Kind = Model::Type;

namespace {

// In the order of the enum from Type1 on: a place in this list is the value of the type.
constexpr std::array<const char*, 10> typeNames{"Type1",     "Type2",    "Type3",  "MergeAny",    "DamageAny",
                                                "Immovable", "Wanderer", "Jumper", "Collectible", "Victory"};

Kind typeOf(const Content& name)
{
    const auto found = std::ranges::find(typeNames, name.text());
    if (found == typeNames.end()) name.fail("there is no type '" + name.text() + "'");
    // "Wanderer" stands at place 6 and so becomes Type::Wanderer.
    return Kind(found - typeNames.begin());
}

Model readModel(const Content& piece)
{
    // Type and rank are read before the defaults that depend on them. modelToPlace and
    // modelOnDamage stay null here, as they may name a piece further down the file.
    Model model;
    model.name = piece["name"].text();
    model.picture = piece["picture"].text();
    model.tileSprite = engine::Sprite::find("oddwick/" + model.picture);
    model.type = typeOf(piece["type"]);
    model.rank = piece.get("rank", 1);
    model.scorePlace = piece.get("scorePlace", 0);
    model.scoreCreate = piece.get("scoreCreate", 0);
    model.scoreCollect = piece.get("scoreCollect", 0);
    model.scoreDamage = piece.get("scoreDamage", 0);
    model.color = piece.get("color", model.color);
    const bool isRanked = model.type == Kind::Type1 || model.type == Kind::Type2;
    model.canMove = piece.get("canMove", model.type == Kind::Wanderer || model.type == Kind::Jumper);
    model.showRank = piece.get("showRank", isRanked);
    model.showColor = piece.get("showColor", model.showColor);
    // The kind of what comes out of a join is told by the kind of what went in: joined stars would make a bomb.
    model.canMerge = piece.get("canMerge", isRanked || (model.type == Kind::Collectible && model.rank == 1));
    return model;
}

const Model* named(const std::vector<std::unique_ptr<Model>>& models, const Content& at, const std::string& picture)
{
    for (const auto& model : models)
        if (model->picture == picture) return model.get();
    at.fail("there is no piece '" + picture + "'");
}

// One of them at least must be able to come.
std::vector<int> readWeights(const Content& content)
{
    std::vector<int> weights;
    for (const Content& weight : content.items()) weights.push_back(weight.integer());
    if (std::ranges::any_of(weights, [](int weight) { return weight < 0; })) content.fail("a weight is below 0");
    // An empty list fails here as well, 0 being equal to 0. What passes has a sum above 0, which
    // the spawner's draw needs.
    if (std::ranges::count(weights, 0) == std::ssize(weights)) content.fail("nothing has a weight");
    return weights;
}

OddwickMode readMode(const std::vector<std::unique_ptr<Model>>& models, const Content& content)
{
    OddwickMode mode{.typeWeights = readWeights(content["typeWeights"]), .startingTiles = {}};
    const Content tiles = content["startingTiles"];
    // A key is a picture, its value a count: 3 adds the same pointer three times, a count below 0
    // adds none. The picture is looked up in either case, so an unknown one fails even with a
    // count of 0.
    for (const std::string& picture : tiles.keys())
        mode.startingTiles.insert(mode.startingTiles.end(), std::size_t(std::max(tiles[picture].integer(), 0)),
                                  named(models, tiles, picture));
    return mode;
}

// The game counts on one piece of each kind and rank.
void check(const OddwickTileSet& set, const Content& pieces)
{
    constexpr std::pair<Kind, int> ranks[] = {{Kind::Type1, 5},     {Kind::Type2, 3},       {Kind::MergeAny, 1},
                                              {Kind::DamageAny, 1}, {Kind::Immovable, 1},   {Kind::Wanderer, 1},
                                              {Kind::Jumper, 1},    {Kind::Collectible, 2}, {Kind::Victory, 2}};
    for (const auto& [type, least] : ranks) {
        // Asking for as many ranks as there are pieces finds gaps and doubles alike: seven homes
        // must fill ranks 1 to 7, and two of rank 3 would leave one of these empty. The spawner
        // uses some of these models without asking whether they exist.
        const int count = std::max(least, int(set.allOf(type).size()));
        for (int rank = 1; rank <= count; rank++)
            if (!set.find(type, rank)) pieces.fail(fmt::format("there is no {} of rank {}", Model::nameOf(type), rank));
    }
}

} // namespace

const char* Model::nameOf(Kind type)
{
    // Unknown is -1, which turns into a huge index and so ends at the fallback.
    const auto index = std::size_t(type);
    return index < typeNames.size() ? typeNames[index] : "Unknown";
}

std::string Model::sign() const
{
    if (type == Kind::Type1) return std::to_string(rank);
    if (type == Kind::Type2) return "m" + std::to_string(rank);
    // Place 8 holds the c of a coin of rank 1 and the C of one of rank 2. The type must be a real
    // one, as both strings have just ten places.
    constexpr std::string_view first = "   *brwjcW", second = "        CS"; // by type
    return std::string(1, (rank == 1 ? first : second)[std::size_t(type)]);
}

std::shared_ptr<OddwickTileSet> OddwickTileSet::load()
{
    const Content content = Content::load("oddwick.json");
    auto set = std::make_shared<OddwickTileSet>();
    const std::vector<Content> pieces = content["pieces"].items();
    for (const Content& piece : pieces) set->models.push_back(std::make_unique<Model>(readModel(piece)));
    check(*set, content["pieces"]);
    // A second pass, in which pieces[i] still belongs to models[i], as nothing has reordered
    // either list. A missing key leaves null.
    for (std::size_t i = 0; i < pieces.size(); i++) {
        const auto replacement = [&](std::string_view key) {
            return pieces[i].has(key) ? named(set->models, pieces[i], pieces[i][key].text()) : nullptr;
        };
        set->models[i]->modelToPlace = replacement("modelToPlace");
        set->models[i]->modelOnDamage = replacement("modelOnDamage");
    }
    set->rankWeights = readWeights(content["rankWeights"]);
    set->spawnRange = content["spawnRange"].integer();
    set->minStageToMoveRange = content["minStageToMoveRange"].integer();
    const Content modes = content["modes"];
    set->easy = readMode(set->models, modes["easy"]);
    set->med = readMode(set->models, modes["med"]);
    set->hard = readMode(set->models, modes["hard"]);
    set->mega = readMode(set->models, modes["mega"]);
    return set;
}

static const ContentCheck checksPieces("oddwick", [] { OddwickTileSet::load(); });

std::vector<const Model*> OddwickTileSet::allOf(Kind type) const
{
    std::vector<const Model*> found;
    for (const auto& model : models)
        if (model->type == type) found.push_back(model.get());
    // The spawner takes homes and moons by their place in this list, so it has to follow the
    // ranks.
    std::ranges::stable_sort(found, {}, &Model::rank);
    return found;
}

const Model* OddwickTileSet::find(Kind type, int rank) const
{
    for (const auto& model : models)
        if (model->type == type && model->rank == rank) return model.get();
    return nullptr;
}

const OddwickMode& OddwickTileSet::mode(int gameRank) const
{
    return gameRank == 1 ? easy : gameRank == 3 ? hard : gameRank == 4 ? mega : med;
}
