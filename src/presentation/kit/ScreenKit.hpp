// What the screens of all titles are made of. A scene function places these pieces; none of them has logic of its own.
//
//   auto& screen = addLayer(parent, "Pause");
//   addPicture(screen, look.theme.panel, {0, -2, 323, 290});
//   addText(screen, "Game Paused", {0, 76}, {.size = Type::heading, .color = look.theme.text});
//   addButton(screen, {.label = "Resume", .icon = "icon-play", .size = Type::primary}, {0, -13, 279, 68});
#pragma once
#include "engine/ui/Widgets.hpp"
#include "presentation/kit/Look.hpp"

namespace engine {
class Camera;
}

// Sizes of texts.
namespace Type {
inline constexpr float name = 56, finalScore = 48, banner = 36, score = 28, heading = 24, primary = 20, clock = 20,
                       label = 16, note = 13, caption = 11;
}

// The centre of a thing, in canvas units from the middle of an edge of its parent (or of the parent itself), x to the
// right and y up, and its size. A picture without a height, or without any size, keeps its proportions.
enum class From { Middle, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
struct Place {
    float x = 0, y = 0, width = 0, height = 0;
    From from = From::Middle;
};
void put(engine::RectTransform& rect, const Place& place);
// Moves all parts of a thing, which itself stays in its place.
void moveParts(engine::SceneObject& thing, engine::Vec2 way);

// What a screen is seen through, from before it. It blurs a resting game so that nobody can think on over the board;
// a scene may choose another blur.
engine::Camera& addCamera(engine::SceneObject& object);
// An empty rectangle: over the whole parent, or at a place.
engine::SceneObject& addLayer(engine::SceneObject& parent, std::string name);
// The shared screens are drawn for a screen 375 units wide; on a larger canvas, `screen`, they grow as a whole. So does
// all that stands below this layer.
engine::SceneObject& addScreenLayer(engine::SceneObject& parent, std::string name, engine::Vec2 screen);
// The part of a layer as large as the screen that no cut-out takes. Grounds and dims lie outside, controls and texts in
// it.
engine::SceneObject& addSafeLayer(engine::SceneObject& parent, std::string name);
engine::SceneObject& addBox(engine::SceneObject& parent, std::string name, const Place& place);

// Pictures take no hits; buttons do. `corners`: the borders of a 9-slice are drawn this many times as large.
engine::Image& addPicture(engine::SceneObject& parent, std::string_view sprite, const Place& place,
                          engine::Color tint = {}, float corners = 1);

struct TextStyle {
    float size = Type::label;
    engine::Color color = {};
    engine::Label::Align align = engine::Label::Align::Center;
    std::string_view font = "Bold"; // "Medium" for sentences
    float rim = 0;                  // outline, in units beyond the letter
    engine::Color rimColor = {};
    engine::Label::Figures figures = engine::Label::Figures::Usual;
};
// The middle of the capitals stands at y; x is the text's middle, or its left or right end, as it is aligned. A width
// limits the text, which then shrinks; a height of several lines lets it break.
engine::Label& addText(engine::SceneObject& parent, std::string text, const Place& place, const TextStyle& style = {});

// Icon and label are centred together, in the colour that belongs to the picture, and sink with it.
struct ButtonStyle {
    std::string label = {};
    std::string_view icon = {};
    std::string_view picture = "button-primary";
    float size = Type::label;
    float iconSize = 24;
};
engine::Button& addButton(engine::SceneObject& parent, const ButtonStyle& style, const Place& place);
engine::Button& addRoundButton(engine::SceneObject& parent, std::string_view icon, const Place& place); // 48 x 52
// Another text or icon on a button, which is then centred again.
void setButtonLabel(engine::Button& button, std::string text);
void setButtonIcon(engine::Button& button, std::string_view icon);
// From now on it looks switched off whenever it doesn't answer. With a fade, short moments aren't worth a flicker.
engine::Button& dimWhenOff(engine::Button& button, float fadeTime = 0);

// A seal with an icon ("icon-pause") or an initial ("M"); its place needs only a width.
engine::SceneObject& addSeal(engine::SceneObject& parent, std::string_view content, const Place& place,
                             engine::Color tint, engine::Color contentColor);
// A ribbon with its title, the title a little above the picture's centre. The label is its child.
engine::Label& addRibbon(engine::SceneObject& parent, std::string title, const Place& place, engine::Color tint,
                         engine::Color textColor, float size = Type::heading);
// Slowly turning light behind a prize.
engine::Image& addRays(engine::SceneObject& parent, const Place& place, engine::Color tint);
// A title's name in its coloured edge.
engine::SceneObject& addLogo(engine::SceneObject& parent, const std::string& name, const Place& place,
                             const Look& look);

// Behind everything: the title's ground.
engine::MeshGraphic& addGround(engine::SceneObject& parent, const Look& look);
// Over the game and behind a dialog; takes all hits.
engine::Image& addDim(engine::SceneObject& parent, float alpha = 0.66f);

// "Appears": its object springs up whenever it is switched on, `order` x 30 ms after the first one. Goes by the
// unscaled clock, since dialogs also appear while the game's time stands still.
class PopIn : public engine::Component {
public:
    int order = 0;

protected:
    void created() override;
    void enabled() override;

private:
    engine::Vec3 restScale{1};
    engine::Routine pop();
};
template <class Part> Part& popIn(Part& part, int order)
{
    if constexpr (std::is_base_of_v<engine::Component, Part>)
        part.object().template add<PopIn>().order = order;
    else
        part.template add<PopIn>().order = order;
    return part;
}

// A group that stands in the middle of its parent and has to leave room above and below. Where the screen is too short
// for it, it first moves and then shrinks as a whole.
class MiddleGroup : public engine::Component {
public:
    float top = 0, bottom = 0;            // its ends, from the middle
    float width = 0;                      // the least that it needs, if the screen may be narrower
    float clearAbove = 8, clearBelow = 8; // what it leaves free

protected:
    void created() override;
};
engine::SceneObject& addMiddleGroup(engine::SceneObject& parent, std::string name, float top, float bottom,
                                    float clearAbove = 8, float clearBelow = 8);
// All of a screen that is drawn 667 x 375: smaller where there is less.
engine::SceneObject& addWideGroup(engine::SceneObject& parent, std::string name);

inline bool isWide(const engine::SceneObject& layer) { return layer.rect().width() > layer.rect().height(); }
