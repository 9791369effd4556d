/*
 * Slides the home screen aside, slightly shrunk, to uncover the menu behind it, and brings it
 * back. togglePanel() starts a routine that moves the front panel frame by frame; allowInput is
 * false while it runs, so a second toggle can't start a rival movement. panelIsFront changes only
 * on arrival.
 */
#include "frame/home/HomePanelViewAnimator.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/sound/SoundSets.hpp"

using namespace engine;

void HomePanelViewAnimator::created()
{
    frontTF = frontPanel->asRect();
    parentTF = frontPanel->parent() ? frontPanel->parent()->asRect() : nullptr;
    backPanel->setActive(false);
    frontReturnButton->setActive(false);
    showIcons(true);
}

void HomePanelViewAnimator::showIcons(bool isFront) const
{
    hamburgerIcon->object().setActive(isFront);
    backIcon->object().setActive(!isFront);
}

void HomePanelViewAnimator::togglePanel()
{
    if (!allowInput) return;
    if (audioModel) audioModel->Play(audioModel->revealButton);
    start(animatePanel(!panelIsFront));
}

void HomePanelViewAnimator::place(float scale, float x) const
{
    frontTF->setLocalScale(Vec3(scale));
    frontTF->setLocalPosition({x, 0, 0});
}

Routine HomePanelViewAnimator::animatePanel(bool toFront)
{
    allowInput = false;
    showIcons(toFront);
    // The menu is switched on before the panel uncovers it, and off again only after the panel has
    // come to rest in front.
    if (!toFront) {
        backPanel->setActive(true);
        frontReturnButton->setActive(true);
    }
    const float room = parentTF ? parentTF->width() : 0;
    // With panel and parent both 375 wide, a scale of 0.8 and 80 to remain, this is 150 + 187.5 -
    // 80 = 257.5. The shrunk panel's left edge then lies at 107.5, 80 short of the parent's right
    // edge at 187.5.
    const float aside = frontTF->width() * scaleMin * 0.5f + room * 0.5f - screenRemain;
    const Vec2 from = toFront ? Vec2(scaleMin, frontTF->localPosition().x) : Vec2(1, 0); // scale and place
    const Vec2 to = toFront ? Vec2(1, 0) : Vec2(scaleMin, aside);
    const float length = toFront ? animTimeToFront : animTimeToBack;
    for (float time = 0; time < length;) {
        time = std::min(time + Time::delta(), length);
        const float p = toFront ? Anims::getPct(time, length, scaleModeToFront, scaleCurvetoFront)
                                : Anims::getPct(time, length, scaleModeToBack, scaleCurvetoBack);
        const Vec2 now = from + (to - from) * p; // springs go beyond the end
        place(now.x, now.y);
        co_await frame();
    }
    // Sets the exact end, whatever value the curve ended on, and also serves a length of 0, where
    // the loop doesn't run.
    place(to.x, to.y);
    if (toFront) {
        backPanel->setActive(false);
        frontReturnButton->setActive(false);
    }
    allowInput = true;
    panelIsFront = toFront;
}
