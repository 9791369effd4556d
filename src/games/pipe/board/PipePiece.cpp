/*
 * Builds the picture of a piece from layers and hands the parts that change later to the
 * PipeShape: shadow, ground, water, label and gauge. Layers go in from bottom to top, so the order
 * of the calls decides what covers what, and water has to come before its copper. Each channel of
 * water keeps parallel lists of bore, water and the share of the filling at which each part is
 * full. Pictures are drawn for one direction and turned for the others.
 */
#include "games/pipe/board/PipePiece.hpp"
#include "core/helpers/Colors.hpp"
#include "presentation/kit/ScreenKit.hpp"

using namespace engine;
using Kind = PipeShape::ShapeType;
using Side = PipeShape::Side;
using Powerup = PipeShape::ShapePowerup;

namespace {

constexpr float piecePart = 0.95f;                         // of the pitch; the rest is the gap
constexpr float boreWidth = 0.3125f, basinWidth = 0.5625f; // all sizes are parts of the pitch

// Of a picture that is drawn to the right.
float angleTo(Side side)
{
    // Positive angles turn to the left, so a picture pointing right points up at 90. That is also
    // what None would get.
    return side == Side::Right ? 0 : side == Side::Bottom ? -90 : side == Side::Left ? 180 : 90;
}

// Lives for one drawing only and holds references, so piece and face must outlast it.
class PieceDrawing {
public:
    PieceDrawing(PipeShape& shape, SceneObject& face, float pitch) : shape(shape), face(face), pitch(pitch) {}

    void draw()
    {
        addPlate();
        if (PipeKind::isStart(shape.shapeType))
            addStart();
        else if (PipeKind::isEnd(shape.shapeType))
            addEnd();
        else
            addPipes();
        addPowerup();
    }

private:
    PipeShape& shape;
    SceneObject& face;
    const float pitch;

    // Turns the layer rather than the pictures in it, so water and bore share one angle and can be
    // laid out as if the piece pointed right.
    SceneObject& addTurned(const char* name, float angle)
    {
        SceneObject& layer = addBox(face, name, {0, 0, pitch, pitch});
        layer.transform().setLocalAngles({0, 0, angle});
        return layer;
    }
    void addCopper(const char* picture, float angle)
    {
        addPicture(face, picture, {0, 0, pitch, pitch}).transform().setLocalAngles({0, 0, angle});
    }
    // Centred on x: part(0.25f, 0.5f, ...) reaches from the middle of the piece to its right edge.
    Place part(float x, float width, float height) const { return {x * pitch, 0, width * pitch, height * pitch}; }

    void addPlate()
    {
        Image& shadow = addPicture(face, "fx-shadow", {0, -0.42f * pitch, pitch}, Look::dark.cell.withAlpha(0.8f));
        // Hidden until the piece is picked up.
        shadow.object().setActive(false);
        shape.shadow = shadow.object();
        Image& plate = addPicture(face, "pipe/plate", {0, -0.03f * pitch, 0.985f * pitch});
        // The plate is the part of the drawing that is made to take the finger.
        plate.takesHits = true;
        shape.imageBG = plate;
    }

    // The same picture twice: the empty bore, and the water that fills it.
    void addWater(SceneObject& layer, PipeShape::Channel& run, const char* picture, const Place& place,
                  float fullAt = 1)
    {
        // Each call adds one entry to all three lists, which must stay equally long, since an
        // index means the same part in each.
        run.emptyImages.push_back(addPicture(layer, picture, place));
        Image& water = addPicture(layer, picture, place);
        water.fill = Image::Fill::Horizontal;
        water.fillAmount = 0;
        run.fillImages.push_back(water);
        run.fillImageThresholds.push_back(fullAt);
    }
    void addStraight(PipeShape::Channel& run, bool isUpright)
    {
        // The water fills from the left end of the picture. Turned by -90 that end is at the top,
        // which is why an upright pipe starts at Top.
        addWater(addTurned("Water", isUpright ? -90 : 0), run, "pipe/flow", part(0, 1, boreWidth));
        run.fillStartDirection = isUpright ? Side::Top : Side::Left;
    }
    // The picture joins top and right. `firstSide` is Top after the turn: at -90 it becomes Right,
    // at 180 Bottom, at 90 Left.
    void addElbow(float angle, Side firstSide)
    {
        PipeShape::Channel& run = shape.primary;
        addWater(addTurned("Water", angle), run, "pipe/flow-elbow", part(0, 1, 1));
        // Index 0 is the water just added, as the channel of a new piece is empty until then. An
        // elbow fills as a quarter turn instead of a straight line.
        run.fillImages[0]->fill = Image::Fill::Radial90;
        run.fillImages[0]->fillOrigin = 2;
        run.fillImages[0]->fillsClockwise = false;
        run.fillStartDirection = firstSide;
        addFlowFront();
        addCopper("pipe/run-elbow", angle);
    }
    // Called between water and copper, so that the disc shows over the one and under the other.
    void addFlowFront()
    {
        constexpr float size = 0.52f;
        Image& front = addPicture(face, "fx-disc", part(0, size, size), Color{}.withAlpha(0.85f));
        front.object().setActive(false);
        shape.flowFront = front;
    }

    void addPipes()
    {
        switch (shape.shapeType) {
        case Kind::Horizontal:
        case Kind::Vertical:
            addStraight(shape.primary, shape.shapeType == Kind::Vertical);
            addFlowFront();
            return addCopper("pipe/run-straight", shape.shapeType == Kind::Vertical ? 0 : 90);
        case Kind::Cross: // the level pipe passes over the upright one
            // The upright pipe goes in first to lie below, and it is the secondary channel; the
            // level one is the primary.
            addStraight(shape.secondary, true);
            addStraight(shape.primary, false);
            addFlowFront();
            return addCopper("pipe/pipe-cross", 0);
        case Kind::CornerTR:
            return addElbow(0, Side::Top);
        case Kind::CornerBR:
            return addElbow(-90, Side::Right);
        case Kind::CornerBL:
            return addElbow(180, Side::Bottom);
        case Kind::CornerTL:
            return addElbow(90, Side::Left);
        // A block has no water at all, so its channels stay empty.
        default:
            return addCopper("pipe/pipe-block", 0);
        }
    }

    void addStart()
    {
        const Side exit = PipeKind::namedSide(shape.shapeType);
        const float angle = angleTo(exit);
        PipeShape::Channel& run = shape.primary;
        SceneObject& water = addTurned("Water", angle);
        PipeShape::Channel stub; // under the basin, but filled after it
        // Drawn first to lie below, but collected in a channel of its own, so that the basin can
        // take index 0 of the real one.
        addWater(water, stub, "pipe/flow", part(0.25f, 0.5f, boreWidth));
        // The basin is full at 0.6 of the filling, and the stub uses the rest up to 1.
        addBasin(water, run, 0.6f);
        run.emptyImages.push_back(stub.emptyImages[0]);
        run.fillImages.push_back(stub.fillImages[0]);
        run.fillImageThresholds.push_back(1);
        // The picture runs to the right, so water starts at the side opposite the exit.
        run.fillStartDirection = Anims::flip(exit);
        // The index of the basin among the fill images; addEnd has it at 1.
        shape.scaleFillIndex = 0;
        addCopper("pipe/pipe-start", angle);
        Image& gauge = addPicture(face, "pipe/gauge", part(0, 1, 1));
        gauge.fill = Image::Fill::Radial360;
        gauge.fillOrigin = 2;
        gauge.fillAmount = 0;
        shape.delayImage = gauge;
        addLabel("START");
    }
    void addEnd()
    {
        const Side entry = PipeKind::namedSide(shape.shapeType);
        // Water runs rightwards in the picture, so it points away from the entry: an END that is
        // entered from the top is turned by -90.
        const float angle = angleTo(Anims::flip(entry));
        PipeShape::Channel& run = shape.primary;
        SceneObject& water = addTurned("Water", angle);
        // Here the stub comes first and is full at 0.4, then the basin fills up to 1.
        addWater(water, run, "pipe/flow", part(-0.25f, 0.5f, boreWidth), 0.4f);
        addBasin(water, run, 1);
        run.fillStartDirection = entry;
        shape.scaleFillIndex = 1;
        addCopper("pipe/pipe-end", angle);
        addLabel("END");
    }
    void addBasin(SceneObject& water, PipeShape::Channel& run, float fullAt)
    {
        addWater(water, run, "pipe/basin", part(0, basinWidth, basinWidth), fullAt);
    }

    // Sizes as on the board of a phone, where a cell takes 48 units.
    void addLabel(const char* text)
    {
        const float unit = pitch / 48;
        shape.textLabel = addText(face, text, {0, 0, pitch},
                                  {.size = Type::caption * unit, .rim = 1.5f * unit, .rimColor = Look::dark.rim});
    }

    void addPowerup()
    {
        struct Sign {
            const char* icon;
            Color color, ground;
        };
        // In the order of ShapePowerup, with an empty entry for None. Teleport lies past the end
        // and gets no badge.
        const Sign signs[] = {{},
                              {"pipe/icon-freeze", Colors::aquaRamp.ink, Colors::aquaRamp.light},
                              {"icon-clock", Colors::leafRamp.ink, Colors::leafRamp.light},
                              {"icon-star", Paint::onGold, Paint::gold}};
        const auto which = std::size_t(shape.powerup);
        if (which == 0 || which >= std::size(signs)) return;
        const Sign& sign = signs[which];
        SceneObject& badge = addPicture(face, "badge", part(0, 0.58f, 0), sign.ground).object();
        addPicture(badge, sign.icon, {0, 0.03f * pitch, 0.31f * pitch, 0.31f * pitch}, sign.color);
    }
};

} // namespace

PipeShape& addPipe(SceneObject& object, Kind type, float pitch, Powerup powerup)
{
    object.rect().setSize(Vec2(pitch * piecePart));
    // PipeShape::reset looks for this group on the same object.
    object.add<CanvasGroup>();
    PipeShape& shape = object.add<PipeShape>();
    // Type and powerup must be set before drawing, which reads both.
    shape.shapeType = type;
    shape.powerup = powerup;
    // The face is as large as the whole pitch and is a child, so it can be squashed on landing
    // without changing the scale of the piece.
    SceneObject& face = addBox(object, "Face", {0, 0, pitch, pitch});
    shape.face = face.transform();
    PieceDrawing(shape, face, pitch).draw();
    return shape;
}
