// What can be seen: UI graphics (on a canvas) and things of the world.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/base/Math.hpp"
#include "engine/draw/Sprite.hpp"
#include "engine/scene/Component.hpp"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Painter;
class PaintedText;

// The common base of everything on a canvas.
class Graphic : public Component {
public:
    Graphic() : Component(Role::Graphic) {}
    Color color;
    Color tint;            // multiplied into images by what they belong to: a button fades it
    bool takesHits = true; // alpha never stops hits

    virtual void paint(Painter& painter) = 0;
};

// Fades, blocks and disables everything below it. Alphas multiply down.
class CanvasGroup : public Component {
public:
    CanvasGroup() : Component(Role::Group) {}
    float alpha = 1;
    bool blocksInput = true;
    bool isInteractable = true;
    void describe(Description&) const override;
};

// Nothing below it is drawn or hit outside its rectangle.
class Clip : public Component {
public:
    Clip() : Component(Role::Clip) {}
};

class Image : public Graphic {
public:
    enum class Fill { None, Horizontal, Vertical, Radial90, Radial180, Radial360 };
    const Sprite* sprite = nullptr; // none: a filled rectangle
    float cornerScale = 1;          // the sprite's borders are drawn this many times as large
    bool keepsAspect = false;
    bool isTiled = false;
    Fill fill = Fill::None;
    float fillAmount = 1;
    // Horizontal: left, right. Vertical: bottom, top. Radial180 and 360: bottom, right, top, left. Radial90: the
    // corners bottom left, top left, top right, bottom right.
    int fillOrigin = 0;
    bool fillsClockwise = true;

    void setNativeSize();
    void paint(Painter& painter) override;
    void describe(Description&) const override;
};

// A text and all that its layout follows from.
struct TextForm {
    enum class Align { Left, Center, Right };
    // Figures: each digit's ink centred in a cell, without kerning. Steady: cells of .58 x size for texts that change.
    enum class Figures { Usual, Compact, Steady };

    std::string text;
    std::string_view font = "Bold"; // "Bold", "Medium"
    float size = 16;
    Align align = Align::Center; // up and down the capitals stand in the middle
    bool wraps = false;          // what is still too long for the rectangle is drawn smaller
    bool hasTags = true;
    Figures figures = Figures::Usual;
    float lineHeight = 1.4f, letterSpacing = 0; // times the size
    float outline = 0;                          // reaches this many units beyond the letter

    bool operator==(const TextForm&) const = default;
};

// Text with tags: <size=70%>, <size=-20>, <u>, <color=#rrggbb>, <font="name">. Digits can have equal width.
class Label : public Graphic, public TextForm {
public:
    Color outlineColor{0, 0, 0, 1};
    std::vector<Color> corners; // four: bottom left, top left, top right, bottom right; multiplied with the colour

    Vec2 preferredSize() const; // of the text as it is, unwrapped
    void paint(Painter& painter) override;
    void describe(Description&) const override;

private:
    Fresh<std::shared_ptr<PaintedText>> painted; // kept from frame to frame
};

struct LineMark {
    Vec3 position;
    float width;
    Color color;
};

// Arrays may be replaced at will, every frame too. Arrays that do not match draw nothing.
struct MeshData {
    std::vector<Vec3> vertices;
    std::vector<Color> colors;  // none, or one a vertex
    std::vector<Vec2> uvs;      // none, or one a vertex
    std::vector<int> triangles; // three indices each; seen from both sides
};

class MeshGraphic : public Graphic { // on a canvas
public:
    MeshData mesh;
    const Sprite* texture = nullptr;
    void paint(Painter& painter) override;
};

// Things of the world, drawn by cameras: back to front by sorting layer, order, then distance, then scene order.
class WorldGraphic : public Component {
public:
    WorldGraphic() : Component(Role::WorldGraphic) {}
    Color color;
    std::string_view sortingLayer = "default"; // "fx_under", "default", "fx_over", in any letter case
    int order = 0;
    bool takesLight = false; // coloured by the scene's light and veiled by its fog: see Air
    virtual void paint(Painter& painter) = 0;
};

class SpriteRenderer : public WorldGraphic {
public:
    const Sprite* sprite = nullptr;
    bool flipX = false, flipY = false;
    Vec2 tileSize{0};    // above 0: the picture repeats over this area
    Rect bounds() const; // around the object's origin, at scale 1
    void paint(Painter& painter) override;
    void describe(Description&) const override;
};

class MeshRenderer : public WorldGraphic {
public:
    MeshData mesh;
    const Sprite* texture = nullptr;
    Vec2 tiling{1};
    void paint(Painter& painter) override;
};

class LineRenderer : public WorldGraphic {
public:
    std::vector<Vec3> points;
    bool inWorld = true; // points in world units, else local
    float startWidth = 1, endWidth = 1;
    Color startColor, endColor;
    const Sprite* texture = nullptr;
    void paint(Painter& painter) override;

private:
    std::vector<LineMark> marks; // kept for its memory
};

// What a moving thing leaves behind it.
class TrailRenderer : public WorldGraphic {
public:
    float fadeTime = 0.5f;              // seconds
    float startWidth = 1, endWidth = 0; // at the thing, and where the trail ends
    float minStep = 1;                  // units between two of its corners
    Gradient gradient;                  // from the thing to the end
    bool isEmitting = true;
    Ref<Transform> ground; // what the trail lies on, if that moves
    void clear();
    void paint(Painter& painter) override;

protected:
    void enabled() override;
    void late() override;

private:
    struct Mark {
        Vec3 position;
        float time;
    };
    void addBend(std::size_t from, float pixelsPerUnit);

    std::vector<Mark> marks;
    std::vector<LineMark> corners, line; // kept for their memory
};

} // namespace engine
