/*
 * Turns pointer events and typed text into state changes of a button, a slider and a text field.
 * In each a private show() brings the picture in line with the state; slider and text field run it
 * before they raise changed, so listeners find the picture up to date. Presses, clicks and drags
 * on button and slider first ask isAllowed, so a canvas group can silence them. At most one text
 * field has the focus, held in one reference that they all share.
 */
#include "engine/ui/Widgets.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>

namespace engine {

// Whether it answers, as far as the groups above have a say.
static bool isAllowed(const SceneObject& object)
{
    // Starts at the object itself, so a group on it counts too. One refusing group is enough and
    // an inner one can't overrule it; groups that are switched off or gone have no say.
    for (const SceneObject* at = &object; at; at = at->parent())
        for (const auto& part : at->parts())
            if (part->role() == Component::Role::Group && part->isEnabled() && !part->isGone() &&
                !static_cast<const CanvasGroup&>(*part).isInteractable)
                return false;
    return true;
}

// ---- Button

bool Button::canPress() const { return isInteractable && isActiveAndEnabled() && isAllowed(object()); }

void Button::press()
{
    if (canPress()) clicked();
}

void Button::started()
{
    const auto faces = object().allBelow<Graphic>(true);
    if (!faces.empty() && std::ranges::none_of(faces, &Graphic::takesHits))
        Log::warning("the button '{}' can't be pressed: no picture at or below it takes hits", name());
    if (!target) target = object().get<Graphic>();
    if (auto* image = dynamic_cast<Image*>(target.get())) restSprite = image->sprite;
    wasInteractable = isInteractable;
    // Set at once, without a fade, so the button doesn't begin in a wrong tint.
    if (isTinting && target) target->tint = tint();
}

// Scenes write `isInteractable` directly, so it has to be looked at.
void Button::update()
{
    if (wasInteractable == isInteractable) return;
    wasInteractable = isInteractable;
    // Letting go first brings back the resting picture and raises the face. The second call then
    // finds isDown unchanged and only refreshes the tint.
    if (!isInteractable) show(false);
    show(isDown);
}

void Button::disabled()
{
    isHovered = false;
    if (isDown) show(false);
}

Color Button::tint() const
{
    if (!isInteractable) return colors.disabled;
    return isDown ? colors.pressed : isHovered ? colors.highlighted : colors.normal;
}

void Button::show(bool down)
{
    // Picture and face change only when isDown does, so repeated calls can't sink the face twice:
    // with a sink of 4 it goes down by 4 and later up by 4.
    if (isDown != down) {
        isDown = down;
        auto* image = dynamic_cast<Image*>(target.get());
        if (pressedSprite && image) {
            // Taken anew at every press, so a picture swapped while the button was up comes back
            // on release.
            if (down) restSprite = image->sprite;
            image->sprite = down ? pressedSprite : restSprite;
        }
        if (face) face->setAnchoredPosition(face->anchoredPosition() + Vec2(0, down ? -sink : sink));
    }
    if (!isTinting || !target) return;
    // Two fades at a time would both write the tint, so the old one has to end first.
    fading->stop();
    if (isActiveAndEnabled())
        fading = start(fade(tint()));
    else
        target->tint = tint();
}

Routine Button::fade(Color to)
{
    // Starts from the tint of the moment, so a fade that cuts another short doesn't jump. With a
    // fadeTime of 0.1, a quarter of the way is done after 0.025 seconds; with 0 the loop is
    // skipped. The target is tested again after each wait, as it may be gone by then.
    const Color from = target->tint;
    for (float time = 0; target && time < colors.fadeTime; time += Time::unscaledDelta()) {
        target->tint = lerp(from, to, time / colors.fadeTime);
        co_await anyFrame();
    }
    if (target) target->tint = to;
}

void Button::pointerDown(const PointerEvent& event)
{
    if (canPress() && !event.isStray) show(true);
}
void Button::pointerUp(const PointerEvent&)
{
    // Doesn't ask canPress: a button that was blocked while held must still come up.
    if (isDown) show(false);
}
void Button::pointerClicked(const PointerEvent& event)
{
    if (!event.isStray) press();
}
void Button::pointerEntered(const PointerEvent& event)
{
    isHovered = event.pointer < 0; // a finger doesn't hover
    // While the button is up this only refreshes the tint.
    if (isTinting && !isDown) show(false);
}
void Button::pointerLeft(const PointerEvent&)
{
    isHovered = false;
    if (isTinting && !isDown) show(false);
}
void Button::describe(Description& description) const
{
    description("interactable", isInteractable);
    if (isDown) description("pressed", true);
}

// ---- Slider

void Slider::started() { show(); }

void Slider::setValue(float value)
{
    // std::clamp needs an upper bound that isn't below the lower one; with max below min the value
    // becomes min.
    value = std::clamp(value, min, std::max(min, max));
    if (value == at) return;
    at = value;
    show();
    changed(at);
}

// In the slider's own units, as built.
void Slider::measure()
{
    // Measured once only: show() changes the width of the fill, so a later measurement would take
    // the filled part for the whole way.
    if (length >= 0) return;
    Rect way = rect().rect();
    if (fill) {
        const Rect own = fill->rect();
        // The fill's rectangle is relative to its own pivot; adding its position gives the left
        // end in the space of its parent.
        way = {fill->localPosition().x + own.x, 0, own.width, 0};
    }
    left = way.x, length = way.width;
}

void Slider::show()
{
    measure();
    const float part = max > min ? (at - min) / (max - min) : 0;
    if (fill) {
        // The pivot moves with the width so that the left end stays put. With left -100, length
        // 200, pivot 0.5 and a quarter filled, the fill is 50 wide around -75, from -100 to -50,
        // and the knob sits at -50.
        fill->setWidth(length * part);
        const Vec3 place = fill->localPosition();
        fill->setLocalPosition({left + length * part * fill->pivot().x, place.y, place.z});
    }
    if (knob) knob->setLocalPosition({left + length * part, knob->localPosition().y, knob->localPosition().z});
}

void Slider::pointerDown(const PointerEvent& event) { dragged(event); }
void Slider::dragged(const PointerEvent& event)
{
    if (!isInteractable || !isAllowed(object())) return;
    measure();
    const float x = Camera::toRectangle(rect(), event.position, event.pressCamera.get()).x;
    // With left -100, length 200 and a range of 0 to 10, a pointer at -50 gives 2.5. Beyond the
    // ends the value stays at min or max.
    if (length > 0) setValue(min + clamp01((x - left) / length) * (max - min));
}
void Slider::describe(Description& description) const { description("value", at); }

// ---- TextField

static Ref<TextField>& focusedField()
{
    // Never deleted, so it can still be used while other statics are destroyed at exit.
    static auto& field = *new Static<Ref<TextField>>;
    return *field;
}
TextField* TextField::focused() { return focusedField().get(); }

void TextField::focus()
{
    if (isFocused() || !isActiveAndEnabled()) return;
    // The other field redraws itself without caret before this one takes over.
    if (TextField* other = focused()) other->blur();
    focusedField() = this;
    show();
}
void TextField::blur()
{
    if (!isFocused()) return;
    focusedField() = nullptr;
    show();
}

void TextField::setText(std::string text)
{
    std::string taken;
    for (std::size_t letters = 0, at = 0; at < text.size() && letters < maxLength;) {
        const std::size_t from = at;
        // In UTF-8 a letter from 0x80 on takes at least two bytes, so one read from a single byte
        // is damaged. It is dropped and doesn't count towards maxLength, which counts letters, not
        // bytes.
        const bool isDamaged = nextLetter(text, at) >= 0x80 && at - from == 1;
        if (!isDamaged) taken.append(text, from, at - from), letters++;
    }
    // Compared after the cut, so typing into a full field raises nothing.
    if (taken == content) return;
    content = std::move(taken);
    show();
    changed(content);
}
void TextField::type(std::string_view text) { setText(content + std::string(text)); }
void TextField::erase()
{
    // Walks back to the first byte of the last letter: in "aé", three bytes, it stops with end at
    // 2 and one byte is kept. An empty text stays empty and raises nothing.
    std::size_t end = content.size();
    while (end > 0 && !beginsLetter(content[end - 1])) end--;
    setText(content.substr(0, end ? end - 1 : 0));
}
void TextField::submit()
{
    // Gives up the focus first, so a listener may focus this or another field and have it last.
    blur();
    submitted(content);
}

void TextField::show()
{
    if (label) {
        label->hasTags = false; // what somebody types is no markup
        label->text = content.empty() && !isFocused() ? placeholder : content;
    }
    if (!caret) return;
    caret->object().setActive(isFocused());
    if (!label) return;
    const Rect room = label->rect().rect();
    // Capped at the room, so the caret doesn't leave the label when the text is too long. A
    // centred text 80 wide in a room from 0 to 200 starts at 60 and has its caret at 140.
    const float width = content.empty() ? 0 : std::min(label->preferredSize().x, room.width);
    const float start = label->align == Label::Align::Left     ? room.x
                        : label->align == Label::Align::Center ? room.center().x - width / 2
                                                               : room.xMax() - width;
    const Vec3 end = label->transform().toWorld({start + width, 0, 0});
    caret->setPosition({end.x, caret->position().y, caret->position().z});
}

void TextField::describe(Description& description) const
{
    description("text", content);
    if (isFocused()) description("focused", true);
}

} // namespace engine
