/*
 * Builds the parts of a screen as children of a given object and returns the part, or the
 * component that matters on it, so that calls can be nested. Sizes left at zero are worked out by
 * addPicture() and addText() before put() places the object. A button's icon and label sit on a
 * face, which centreFace() arranges when the button is made and again when either changes. Some
 * parts finish later: the ground and the middle groups measure their parent in created(), while
 * PopIn and the dimming of buttons run over several frames.
 */
#include "presentation/kit/ScreenKit.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Spinner.hpp"
#include <algorithm>

using engine::Button;
using engine::Color;
using engine::Image;
using engine::Label;
using engine::RectTransform;
using engine::SceneObject;
using engine::Sprite;
using engine::Vec2;

namespace {

constexpr float iconGap = 8;
constexpr float faceHeight = 4; // above the middle of the picture, whose lower part is its edge and shadow
constexpr float textMargin = 20;
constexpr float unlimited = 1000; // for texts whose parent has no size

Vec2 anchorOf(From from)
{
    switch (from) {
    case From::Middle:
        return {.5f, .5f};
    case From::Top:
        return {.5f, 1};
    case From::Bottom:
        return {.5f, 0};
    case From::TopLeft:
        return {0, 1};
    case From::TopRight:
        return {1, 1};
    case From::BottomLeft:
        return {0, 0};
    case From::BottomRight:
        return {1, 0};
    }
    // Reached only by a value outside the enum, which is then treated as the middle.
    return {.5f, .5f};
}

// Hits are off by default, so that decoration doesn't take them from what lies below; addButton()
// and addDim() switch them on again.
Image& addImage(SceneObject& object, const Sprite* sprite, Color tint)
{
    Image& image = object.add<Image>();
    image.sprite = sprite;
    image.color = tint;
    image.takesHits = false;
    return image;
}

// With the pivot at the aligned end, a position's x means that end of the text.
float pivotOf(Label::Align align)
{
    return align == Label::Align::Left ? 0.f : align == Label::Align::Right ? 1.f : .5f;
}

// Icon and label side by side, centred together. An arrow that leads on stands behind its label.
void centreFace(SceneObject& face)
{
    Label* label = face.getBelow<Label>(true);
    Image* icon = face.getBelow<Image>(true);
    const float room = face.rect().width() - textMargin;
    const float iconWidth = icon ? icon->rect().width() : 0;
    const float taken = icon && label ? iconWidth + iconGap : 0;
    // The text gets at most what icon and gap leave over. On a face 100 wide with an icon of 24,
    // that is 100 - 20 - 32 = 48.
    const float textWidth = label ? std::min(label->preferredSize().x, room - taken) : 0;
    const bool leadsOn = icon && icon->sprite && icon->sprite->name.ends_with("icon-arrow-right");
    const float side = leadsOn ? -1 : 1;
    if (label) {
        label->rect().setSize({textWidth, label->size * 1.4f});
        // Each part moves by half of what the other takes up. With an icon of 24 and a text of 60,
        // the label stands at 16 and the icon at -34: together they reach from -46 to 46. For the
        // arrow both signs turn round.
        label->rect().setAnchoredPosition({side * taken / 2, 0});
    }
    if (icon) icon->rect().setAnchoredPosition({label ? -side * (textWidth + iconGap) / 2 : 0, 0});
}

// As large as its parent, which is only known when the scene wakes.
class Ground : public engine::MeshGraphic {
protected:
    void created() override
    {
        const engine::Rect area = rect().rect();
        // Clockwise from the lower left corner. The colours and triangles in addGround() rely on
        // this order.
        mesh.vertices = {
            {area.x, area.y, 0}, {area.x, area.yMax(), 0}, {area.xMax(), area.yMax(), 0}, {area.xMax(), area.y, 0}};
    }
};

class DimsWhenOff : public engine::Component {
public:
    engine::Ref<Button> button;
    engine::Ref<engine::CanvasGroup> group;
    float fadeTime = 0;

protected:
    void update() override
    {
        constexpr float off = 0.45f;
        const bool isOn = button->isInteractable;
        offTime = isOn ? 0 : offTime + engine::Time::delta();
        // With a fade, dimming waits until the button has been off for more than 0.9 s; coming
        // back on never waits.
        const bool isDim = !isOn && (fadeTime <= 0 || offTime > shortMoment);
        // fadeTime is meant for the whole range of alpha, so the way from 1 to 0.45 takes only
        // 0.55 of it. Without a fade the step is 1 and the clamp below ends the change in a single
        // frame.
        const float step = fadeTime > 0 ? engine::Time::delta() / fadeTime : 1;
        float& alpha = group->alpha;
        alpha = std::clamp(isDim ? alpha - step : alpha + step, off, 1.f);
    }

private:
    static constexpr float shortMoment = 0.9f; // a piece is on its way no longer
    float offTime = shortMoment;               // whoever begins switched off looks so from the start
};

} // namespace

void put(RectTransform& rect, const Place& place)
{
    rect.setAnchor(anchorOf(place.from));
    rect.setAnchoredPosition({place.x, place.y});
    rect.setSize({place.width, place.height});
}

void moveParts(SceneObject& thing, Vec2 way)
{
    for (const auto& part : thing.children()) part->rect().setAnchoredPosition(part->rect().anchoredPosition() + way);
}

SceneObject& addLayer(SceneObject& parent, std::string name)
{
    SceneObject& layer = parent.add(std::move(name));
    layer.rect().stretch();
    return layer;
}

// The anchors shrink the layer by as much as the scale enlarges it, so it still covers its parent.
// For a screen of 750 x 1334 the scale is 2 and the anchors are 0.25 and 0.75: half the size,
// drawn twice as large. The shorter side counts, so turning the screen keeps the scale.
SceneObject& addScreenLayer(SceneObject& parent, std::string name, Vec2 screen)
{
    constexpr float drawnWidth = 375;
    const float scale = std::min(screen.x, screen.y) / drawnWidth;
    SceneObject& layer = addLayer(parent, std::move(name));
    layer.rect().setAnchors(Vec2(.5f - .5f / scale), Vec2(.5f + .5f / scale));
    layer.transform().setLocalScale(scale);
    return layer;
}

SceneObject& addSafeLayer(SceneObject& parent, std::string name)
{
    SceneObject& layer = addLayer(parent, std::move(name));
    const engine::Rect safe = engine::Screen::safeArea();
    // The safe area comes in screen units and the offsets are in the parent's, hence the division.
    // The parent must already have its final scale: at scale 2, a cut-out of 100 at the top
    // becomes an offset of -50.
    const float unit = parent.transform().worldScale().x;
    layer.rect().setOffsets(safe.min() / unit, (safe.max() - engine::Screen::size()) / unit);
    return layer;
}

SceneObject& addBox(SceneObject& parent, std::string name, const Place& place)
{
    SceneObject& box = parent.add(std::move(name));
    put(box.rect(), place);
    return box;
}

Image& addPicture(SceneObject& parent, std::string_view name, const Place& place, Color tint, float corners)
{
    const Sprite* sprite = Sprite::find(name);
    Place sized = place;
    if (sprite && !sized.width) sized.width = sprite->size.x;
    // Follows the width, which is settled one line earlier: a sprite of 200 x 100 placed 96 wide
    // becomes 48 high. A height given alone doesn't work the other way: the width is then the
    // sprite's own. Without a sprite the place stays as given.
    if (sprite && !sized.height) sized.height = sized.width * sprite->size.y / sprite->size.x;
    Image& image = addImage(addBox(parent, std::string(name), sized), sprite, tint);
    image.cornerScale = corners;
    return image;
}

Label& addText(SceneObject& parent, std::string text, const Place& place, const TextStyle& style)
{
    // The object is named with a copy of the text; the text itself is moved into the label only
    // afterwards.
    SceneObject& object = parent.add(text);
    Label& label = object.add<Label>();
    label.text = std::move(text);
    label.size = style.size;
    label.color = style.color;
    label.align = style.align;
    label.font = style.font;
    label.outline = style.rim;
    label.outlineColor = style.rimColor;
    label.figures = style.figures;
    label.takesHits = false;
    // Asks the caller's height, not the one filled in below, which would make every text wrap.
    label.wraps = place.height > 0;
    // Set before put(), so that the position it writes already refers to the aligned end.
    object.rect().setPivot({pivotOf(style.align), .5f});
    Place sized = place;
    // Reads the parent's width now, so the parent needs its size before the text is added. A
    // parent 200 wide gives 180; one of 20 or less counts as having no size.
    if (!sized.width) sized.width = parent.rect().width() > textMargin ? parent.rect().width() - textMargin : unlimited;
    if (!sized.height) sized.height = style.size * 1.4f;
    put(object.rect(), sized);
    return label;
}

Button& addButton(SceneObject& parent, const ButtonStyle& style, const Place& place)
{
    SceneObject& object = addBox(parent, style.label.empty() ? std::string(style.icon) : style.label, place);
    Image& picture = addImage(object, Sprite::find(style.picture), {});
    picture.takesHits = true;
    Button& button = object.add<Button>();
    button.pressedSprite = Sprite::find(std::string(style.picture) + "-pressed");

    // Icon and label hang on this box and not on the picture's object, so they can be moved as
    // one. setButtonLabel() and setButtonIcon() reach it through button.face.
    SceneObject& face = addBox(object, "Face", {0, faceHeight, place.width, place.height});
    button.face = static_cast<RectTransform*>(&face.rect());
    // Only the primary picture has a label colour of its own; on other pictures icon and label get
    // the default colour.
    const Color color = style.picture == "button-primary" ? Paint::onPrimary : Color{};
    if (!style.icon.empty())
        addImage(addBox(face, "Icon", {0, 0, style.iconSize, style.iconSize}), Sprite::find(style.icon), color);
    // addText() names the object after its text, so it is renamed here and keeps that name when
    // the text changes.
    if (!style.label.empty())
        addText(face, style.label, {}, {.size = style.size, .color = color}).object().name = "Label";
    // Comes last, as it measures both the icon and the label.
    centreFace(face);
    return button;
}

// Only position and anchor of the place count; its width and height are replaced.
Button& addRoundButton(SceneObject& parent, std::string_view icon, const Place& place)
{
    Place sized = place;
    sized.width = 48, sized.height = 52;
    return addButton(parent, {.icon = icon, .picture = "button-round"}, sized);
}

void setButtonLabel(Button& button, std::string text)
{
    Label* label = button.object().getBelow<Label>(true);
    // A button made without a label doesn't get one here. An unchanged text returns early and
    // saves the new centring.
    if (!label || label->text == text) return;
    label->text = std::move(text);
    centreFace(button.face->object());
}

void setButtonIcon(Button& button, std::string_view icon)
{
    // Searched from the face, because the button's own picture is an Image too and must not be
    // exchanged.
    Image* image = button.face->object().getBelow<Image>(true);
    const Sprite* sprite = Sprite::find(icon);
    if (!image || image->sprite == sprite) return;
    image->sprite = sprite;
    // Needed even though the icon's size stays: changing to or from the arrow swaps the sides of
    // icon and label.
    centreFace(button.face->object());
}

// Adds a group and a DimsWhenOff on each call, so it is meant to be called once for a button. The
// group's alpha covers picture and face together.
Button& dimWhenOff(Button& button, float fadeTime)
{
    auto& group = button.object().add<engine::CanvasGroup>();
    auto& dims = button.object().add<DimsWhenOff>();
    dims.button = button;
    dims.group = group;
    dims.fadeTime = fadeTime;
    return button;
}

SceneObject& addSeal(SceneObject& parent, std::string_view content, const Place& place, Color tint, Color contentColor)
{
    SceneObject& seal = addPicture(parent, "badge", place, tint).object();
    // Measured on the finished picture, since the place may have left the width to the sprite. A
    // seal 96 wide gets content of 40, raised by 6.
    const float width = seal.rect().width(), size = width * 20 / 48, height = width * 3 / 48;
    if (content.starts_with("icon-"))
        addPicture(seal, content, {0, height, size, size}, contentColor);
    else if (!content.empty())
        addText(seal, std::string(content), {0, height, width}, {.size = size, .color = contentColor});
    return seal;
}

Label& addRibbon(SceneObject& parent, std::string title, const Place& place, Color tint, Color textColor, float size)
{
    constexpr float titleHeight = 0.1f; // of the ribbon's height, above its middle
    constexpr float tails = 100;        // the picture's ends, which bear no text
    SceneObject& ribbon = addPicture(parent, "ribbon", place, tint).object();
    // Reckons with the place and not with the finished picture, so width and height must both be
    // given. A ribbon of 300 x 60 leaves 200 for the title and raises it by 6.
    return addText(ribbon, std::move(title), {0, place.height * titleHeight, place.width - tails},
                   {.size = size, .color = textColor});
}

Image& addRays(SceneObject& parent, const Place& place, Color tint)
{
    Image& rays = addPicture(parent, "fx-rays", place, tint);
    rays.object().add<Spinner>().spin = {0, 0, -12};
    return rays;
}

SceneObject& addLogo(SceneObject& parent, const std::string& name, const Place& place, const Look& look)
{
    SceneObject& logo = addBox(parent, "Logo", place);
    const Color edge = look.accentEdge(), white;
    // Three texts lie on one another, the later ones in front. This one stands 4.5 lower and forms
    // the thick lower edge; the second surrounds the letters evenly. The white one on top has a
    // rim of 1, so 4 of the coloured rim's 5 units stay visible.
    addText(logo, name, {0, -4.5f}, {.size = Type::name, .color = edge, .rim = 5, .rimColor = edge});
    addText(logo, name, {0, 0}, {.size = Type::name, .color = edge, .rim = 5, .rimColor = edge});
    addText(logo, name, {0, 0}, {.size = Type::name, .color = white, .rim = 1, .rimColor = white});
    return logo;
}

engine::MeshGraphic& addGround(SceneObject& parent, const Look& look)
{
    Ground& ground = addLayer(parent, "Ground").add<Ground>();
    ground.takesHits = false;
    // One colour for each vertex that Ground::created() makes: lower left, upper left, upper
    // right, lower right. That gives a gradient from bottom to top.
    ground.mesh.colors = {look.groundBottom, look.groundTop, look.groundTop, look.groundBottom};
    ground.mesh.triangles = {0, 1, 2, 2, 3, 0};
    return ground;
}

engine::Camera& addCamera(SceneObject& object)
{
    object.transform().setLocalPosition({0, 0, -100});
    auto& camera = object.add<engine::Camera>();
    camera.blur = {.Downsample = 2, .BlurIterations = 2, .BlurSize = 2};
    return camera;
}

Image& addDim(SceneObject& parent, float alpha)
{
    Image& dim = addImage(addLayer(parent, "Dim"), nullptr, Paint::dim.withAlpha(alpha));
    dim.takesHits = true;
    return dim;
}

// Kept from before the first pop. Read later, the scale might be zero or halfway, if the object
// was switched off while springing up.
void PopIn::created() { restScale = transform().localScale(); }

void PopIn::enabled() { start(pop()); }

engine::Routine PopIn::pop()
{
    constexpr float length = 0.26f, stagger = 0.03f, small = 0.6f, large = 1.08f, peak = 0.6f;
    transform().setLocalScale(engine::Vec3(0));
    // A negative start is the waiting time: order 2 begins at -0.06 s, and the object stays at
    // scale zero until time has passed 0.
    for (float time = -stagger * order; time < length;) {
        time += engine::Time::unscaledDelta();
        const float p = engine::clamp01(time / length);
        // Rises from 0.6 to 1.08 during the first 60 % of the time, then settles to 1. Both curves
        // are flat at the peak, so the turn shows no jerk. As p is clamped, even a long last frame
        // ends at the resting scale.
        const float size = p < peak
                               ? engine::blend(small, large, std::sin(p / peak * engine::pi / 2))
                               : engine::blend(large, 1.f, (1 - std::cos((p - peak) / (1 - peak) * engine::pi)) / 2);
        if (time > 0) transform().setLocalScale(restScale * size);
        co_await engine::anyFrame();
    }
}

void MiddleGroup::created()
{
    RectTransform& place = rect();
    const engine::Rect parent = RectTransform::parentRect(place);
    const float height = parent.height, room = height - clearAbove - clearBelow;
    // Never above 1, so a group doesn't grow on a large screen. Top 150 and bottom -200 in a room
    // of 280 give 280 / 350 = 0.8. top must lie above bottom.
    const float size = std::min({1.f, room / (top - bottom), width > 0 ? parent.width / width : 1.f});
    // The positions at which the upper and the lower end just keep their distance. With height
    // 400, top 100, bottom -250 and 8 free on both sides they are 92 and 58, so the group moves up
    // from 0 to 58.
    const float highest = height / 2 - clearAbove - top * size, lowest = clearBelow - height / 2 - bottom * size;
    // When the group just fills the room, both limits meet and rounding may swap them; std::clamp
    // needs them in order, hence min and max.
    place.setAnchoredPosition({0, std::clamp(0.f, std::min(lowest, highest), std::max(lowest, highest))});
    place.setLocalScale(size);
}

SceneObject& addMiddleGroup(SceneObject& parent, std::string name, float top, float bottom, float clearAbove,
                            float clearBelow)
{
    SceneObject& group = addLayer(parent, std::move(name));
    MiddleGroup& fit = group.add<MiddleGroup>();
    // MiddleGroup::created() reads these values once to fit the group; changing them after that
    // moves nothing.
    fit.top = top, fit.bottom = bottom;
    fit.clearAbove = clearAbove, fit.clearBelow = clearBelow;
    return group;
}

SceneObject& addWideGroup(SceneObject& parent, std::string name)
{
    // Half of 375 to either side of the middle, with nothing kept free. On a parent of 600 x 375
    // the width decides: 600 / 667 is about 0.9.
    SceneObject& group = addMiddleGroup(parent, std::move(name), 187.5f, -187.5f, 0, 0);
    group.need<MiddleGroup>().width = 667;
    return group;
}
