/*
 * Builds the picture, seal and rank label that make up a piece's face, and fills them from a
 * model. addPiece() lays the face out with addPieceFace() and fills it at once with show(); a face
 * made by addPieceFace() alone can be filled later.
 */
#include "games/oddwick/board/PieceFace.hpp"
#include "core/helpers/Formatter.hpp"

using engine::Label;
using engine::SceneObject;

namespace {
constexpr float drawnWidth = 48;
constexpr engine::Vec2 rankPlace{14.5f, -15.2f};
constexpr float rankSize = 10.5f, longRankSize = 9.5f;
} // namespace

PieceFace addPieceFace(SceneObject& parent, const Place& place)
{
    SceneObject& object = addBox(parent, "Piece", {place.x, place.y, drawnWidth, drawnWidth, place.from});
    // Everything inside is measured for a width of 48, so a place 96 wide gives a scale of 2.
    object.transform().setLocalScale(place.width / drawnWidth);
    engine::Image& image = addPicture(object, "oddwick/home-01", {0, 0, drawnWidth, drawnWidth});
    image.object().name = "Picture";
    engine::Image& seal = addPicture(object, "oddwick/seal", {rankPlace.x, rankPlace.y - 0.3f, 16, 16});
    seal.object().setActive(false);
    Label& rank =
        addText(object, "", {rankPlace.x, rankPlace.y, 20}, {.size = rankSize, .figures = Label::Figures::Compact});
    rank.object().name = "Rank";
    return {object, image, seal, rank};
}

void PieceFace::show(const OddwickTileModel& model) const { show(model, model.showRank ? model.rank : 0); }

void PieceFace::show(const OddwickTileModel& model, int shownRank) const
{
    image->sprite = model.tileSprite;
    image->color = model.color;
    // The show() with one argument never turns the seal on: it passes a rank above 0 only when
    // model.showRank is set.
    seal->object().setActive(shownRank > 0 && !model.showRank);
    rank->text = shownRank > 0 ? Formatter::commaSep(shownRank) : "";
    // From 10 on there are at least two digits, so the figures shrink to 9.5.
    rank->size = shownRank > 9 ? longRankSize : rankSize;
    rank->color = {};
    rank->font = model.fontMaterial;
}

PieceFace addPiece(SceneObject& parent, const OddwickTileModel& model, const Place& place)
{
    PieceFace face = addPieceFace(parent, place);
    face.show(model);
    return face;
}
