/*
 * Sends texts, pictures and banners across the board from left to right. The public spawn
 * functions first book a starting time with bookInfoEffect, then have their object placed under
 * effectParent and hand it to slideThrough, which brings it to the middle; on arrival
 * leaveToTheRight takes over and finally switches it off. Info banners, bonuses and sprites share
 * lastInfoEffectTime, so they are spaced against one another. A request counts there even if no
 * object can be spawned for it.
 */
#include "frame/hud/HudEffects.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using Modes = Anims::Modes;

namespace {

// An info banner is on its way for 1 + 0.667 + 0.5 = 2.167 s. One that starts minInfoEffectTime
// later, at 1.333, reaches the middle at 2.333, when the first has gone.
constexpr float infoAnimTimeIn = 1, infoAnimTimeOut = 0.5f, infoAnimDelay = 0.667f, infoAnimDist = 1.5f;
constexpr float bonusAnimTimeIn = 1, bonusAnimTimeOut = 0.5f, bonusAnimDelay = 0.5f, bonusAnimDist = 2;

} // namespace

TemplatePool& HudEffects::pool()
{
    if (!templatePool) templatePool.emplace(transform());
    return *templatePool;
}

SceneObject* HudEffects::spawnEffect(const Template& original)
{
    DeviceMonitor::highFPS();
    SceneObject* go = pool().getInstance(original);
    if (go) placeEffect(*go);
    return go;
}

// Null if there is no fxParent and the HUD has fewer than two ancestors. slideThrough takes the
// screen's size from this object, so it must exist and cover the screen.
Transform* HudEffects::effectParent() const
{
    if (fxParent) return fxParent.get();
    Transform* parent = transform().parent();
    return parent ? parent->parent() : nullptr;
}

// A reused object is still shrunk and beyond the right edge, where its last way ended, hence the
// reset. The parent is set first because scale and place are relative to it.
void HudEffects::placeEffect(SceneObject& go) const
{
    go.transform().setParent(effectParent(), false);
    go.transform().setLocalScale(1);
    go.transform().setLocalPosition({0, 0, 0});
}

Label* HudEffects::setText(SceneObject& go, const std::string& str)
{
    Label* label = go.getBelow<Label>(true);
    if (label) label->text = str;
    return label;
}

Anims::Action HudEffects::turnOff(SceneObject& go)
{
    return [go = Ref(go)] { Extensions::Deactivate(go); };
}

// ---- banners and bonuses

void HudEffects::spawnInfoEffect(const std::string& text, int color)
{
    const float wait = bookInfoEffect();
    SceneObject* go = spawnEffect(infoTemplate);
    if (!go) return;
    Label* label = setText(*go, text);
    label->color = color == 0    ? Colors::white()
                   : color == 1  ? Colors::fromHsv(0, 0.3f, 1) // can be read on the ribbon, which is dark everywhere
                   : color == -1 ? infoTemplate->getBelow<Label>(true)->color // a used banner has another one
                                 : Colors::green();
    slideThrough(*go, {wait, infoAnimDist, infoAnimOffsetY, infoAnimOffsetYPos, infoAnimScaleMin, infoAnimScaleMax,
                       infoAnimTimeIn, infoAnimTimeOut, infoAnimDelay, label});
}

SceneObject* HudEffects::spawnBonus(float delta, int bonusIndex, bool combo)
{
    SceneObject* go = spawnEffect(bonusAddTemplate);
    if (!go) return nullptr;
    setText(*go, "+" + Formatter::commaSep(engine::roundedInt(delta)))->color = ColorController::textPrimary();
    const auto& sprites = combo ? comboSprites : streakSprites;
    auto* picture = go->getBelow<engine::Image>(true);
    if (picture && !sprites.empty()) picture->sprite = Tools::atOrLast(sprites, bonusIndex);
    return go;
}

void HudEffects::spawnBonusEffect(float delta, int bonusIndex, bool combo, float extraScale, AtPosition onDone)
{
    const float wait = bookInfoEffect();
    SceneObject* go = spawnBonus(delta, bonusIndex, combo);
    if (!go) return;
    if (!onDone) onDone = [](Vec3) {}; // the label goes first all the same
    slideThrough(*go, {wait, bonusAnimDist, bonusAnimOffsetY, bonusAnimOffsetYPos, bonusAnimScaleMin,
                       bonusAnimScaleMax * extraScale, bonusAnimTimeIn, bonusAnimTimeOut, bonusAnimDelay,
                       go->getBelow<Label>(true), std::move(onDone)});
}

void HudEffects::spawnSpriteEffect(SceneObject& go, float extraScale, AtPosition)
{
    const float wait = bookInfoEffect();
    placeEffect(go);
    DeviceMonitor::highFPS(wait + bonusAnimTimeIn + bonusAnimDelay + bonusAnimTimeOut);
    slideThrough(go, {wait, bonusAnimDist, bonusAnimOffsetY, bonusAnimOffsetYPos, bonusAnimScaleMin,
                      bonusAnimScaleMax * extraScale, bonusAnimTimeIn, bonusAnimTimeOut, bonusAnimDelay});
}

// Notes the request, not the start: of three in one moment, the second and third wait equally long.
float HudEffects::bookInfoEffect()
{
    // std::exchange stores the present time and returns the one before. With requests at 10 and
    // 10.4 s, the second waits 1.333 - 0.4 = 0.933 s.
    const float since = engine::Time::scene() - std::exchange(lastInfoEffectTime, engine::Time::scene());
    return std::max(minInfoEffectTime - since, 0.f);
}

void HudEffects::slideThrough(SceneObject& go, SlideThrough how)
{
    const engine::RectTransform& screen = effectParent()->object().rect();
    const float width =
        (cameraUI ? Extensions::screenRect(go.transform(), *cameraUI).width : go.rect().worldRect().width) / unit();
    // An object 264 wide with dist 1.5 goes 396 units. That will do on a screen 400 wide, where
    // (400 + 264) / 2 = 332 is just outside; on one 800 wide, 532 is needed and wins.
    const float way = std::max(how.dist * width, (screen.width() + width) / 2); // a wide screen's edge is farther
    const float y = screen.height() * how.offsetY + how.offsetYPos;
    if (how.label) start(Anims::fadeIn(how.label, 0.25f, how.wait));
    start(Anims::scale(go.transform(), how.scaleMin, how.scaleMax, 0.25f, how.wait, Modes::EaseOut));
    start(Anims::localMove(go.transform(), {-way, y, 0}, {0, y, 0}, how.timeIn, how.wait, Modes::SpringTight,
                           [self = Ref(this), go = Ref(go), how, way, y] {
                               // Either may be gone by the time of arrival.
                               if (self && go) self->leaveToTheRight(*go, how, way, y);
                           }));
}

void HudEffects::leaveToTheRight(SceneObject& go, const SlideThrough& how, float way, float y)
{
    DeviceMonitor::highFPS();
    Transform& at = go.transform();
    const float half = how.timeOut / 2;
    // Without a hand-over, label and size hold through the first half of the way out: with timeOut
    // 0.5 they fade and shrink from 0.25 s on. With one, the label is gone after 0.1 s while the
    // picture shrinks all the way.
    if (how.label && !how.handOver) {
        start(Anims::fadeOut(how.label, half, how.delayOut + half, Modes::EaseIn));
        start(Anims::scale(at, how.scaleMax, how.scaleMin, half, how.delayOut + half, Modes::EaseIn));
    } else {
        if (how.label) start(Anims::fadeOut(how.label, 0.1f, how.delayOut));
        start(Anims::scale(at, how.scaleMax, how.scaleMin, how.timeOut, how.delayOut, Modes::EaseIn));
    }
    // Copies label and handOver, because `how` belongs to the closure that called this and may be
    // gone once the delay is over.
    if (how.handOver)
        start(Anims::delay(how.delayOut, [label = how.label, handOver = how.handOver] {
            if (label) handOver(label->transform().position());
        }));
    start(Anims::localMove(at, {0, y, 0}, {way, y, 0}, how.timeOut, how.delayOut, Modes::EaseIn, turnOff(go)));
}
