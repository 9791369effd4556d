/*
 * Builds the speed key and paints its state. addFastKey assembles the glow, the key and its two
 * faces and hands them to a PipeFastButton. From then on show picks the face and the colours, and
 * setColors repaints by calling show with the state it last stored. A tap goes straight to the
 * caller's function, so the face changes only when show is called.
 */
#include "games/pipe/round/PipeFastButton.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;

void PipeFastButton::setColors(Color rest, Color inviting)
{
    fastButtonColorDefault = rest;
    fastButtonColorHighlight = inviting;
    // The glow keeps its own alpha, 0.55 as addFastKey builds it, through every change of colour.
    fastButtonHighlight->color = inviting.withAlpha(fastButtonHighlight->color.a);
    show(isFast, isInviting);
}

void PipeFastButton::show(bool newFast, bool invites)
{
    constexpr Color onGlow = 0x0E2433_rgb;
    isFast = newFast;
    // While the water runs fast there is nothing to invite to: show(true, true) leaves the glow
    // off.
    isInviting = invites && !isFast;
    buttonSpeedFast->setActive(!isFast);
    buttonSpeedNormal->setActive(isFast);
    fastButtonHighlight->object().setActive(isInviting);
    fastButtonBG->color = isInviting ? fastButtonColorHighlight : fastButtonColorDefault;
    for (const auto& label : fastLabels) label->color = isInviting ? onGlow : Color{};
}

static SceneObject& addFace(SceneObject& key, const char* icon, const char* label)
{
    SceneObject& face = addLayer(key, label);
    addPicture(face, icon, {0, 16, 40, 40});
    addText(face, label, {0, -17, 84});
    return face;
}

PipeFastButton& addFastKey(SceneObject& parent, Vec2 at, std::function<void()> tapped)
{
    constexpr float size = 96;
    Image& glow = addPicture(parent, "fx-disc", {at.x, at.y + 2, 180, 180}, Color{}.withAlpha(0.55f));
    auto& breath = glow.object().add<Varnel::AnimAutoScale>();
    breath.animMin = Vec3(0.9f), breath.animMax = Vec3(1.08f);
    breath.animMode = Anims::Modes::EaseInOut;
    breath.animPeriod = 0.6f;

    Image& key = addPicture(parent, "pipe/key", {at.x, at.y, size, size}, {}, 1.2f);
    key.object().name = "Fast";
    key.takesHits = true;
    SceneObject& face = addBox(key.object(), "Face", {0, 0, size, size});
    auto& button = key.object().add<Button>();
    button.face = face.rect();
    button.clicked.add(std::move(tapped));

    auto& fast = key.object().add<PipeFastButton>();
    fast.fastButtonBG = key;
    fast.fastButtonHighlight = glow;
    fast.buttonSpeedFast = addFace(face, "pipe/icon-fast", "Fast");
    fast.buttonSpeedNormal = addFace(face, "icon-play", "Normal");
    // Picture and text of the Fast face change colour together. The Normal face needs no such
    // list, as the key does not glow while it is shown.
    for (Graphic* part : fast.buttonSpeedFast->allBelow<Graphic>(true)) fast.fastLabels.push_back(part);
    return fast;
}
