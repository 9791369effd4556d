/*
 * Springs up a bonus picture with its points, reports where the points stand, then shrinks and
 * deactivates itself. show fills in the content and animate plays it.
 */
#include "games/tumbro/round/DorvoBonusView.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"

using namespace engine;

void DorvoBonusView::show(float delta, const Sprite* newSprite)
{
    label->text = "+" + Formatter::commaSep(roundedInt(delta));
    image->sprite = newSprite;
}

void DorvoBonusView::animate(Vec3 pos, float delay, std::function<void(Vec3)> onShown)
{
    start(playAnimation(pos, delay, std::move(onShown)));
}

Routine DorvoBonusView::playAnimation(Vec3 pos, float delay, std::function<void(Vec3)> onShown)
{
    // The last run left the whole at scale 0, so it goes back to 1; the parts are set to 0 instead
    // and stay unseen during the delay.
    transform().setLocalScale(1);
    transform().setPosition(pos);
    image->transform().setLocalScale(0);
    label->transform().setLocalScale(0);
    if (rays) rays->transform().setLocalScale(0);
    co_await seconds(delay);
    start(Anims::scale(image->transform(), 0, 1, scaleTime, 0, scaleMode, {}, scaleCurve));
    start(Anims::scale(label->transform(), 0, 1, scaleTime, textDelay, scaleMode, {}, scaleCurve));
    if (rays) start(Anims::scale(rays->transform(), 0, 1, scaleTime, 0, Anims::Modes::EaseOut));
    // Counted from the start of the springs, not from their end.
    co_await seconds(showDelay);
    if (onShown) onShown(label->transform().position());
    co_await Anims::scale(transform(), 1, 0, scaleOutTime, 0, scaleOutMode);
    object().setActive(false);
}
