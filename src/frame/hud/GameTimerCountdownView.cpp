/*
 * Shows one time warning as a large number: show() picks the group for minutes or seconds and
 * fills it, then updateAnim() fades the object in, grows the group, waits and fades out. With
 * minutes, keyParent is faded out for that time.
 */
#include "frame/hud/GameTimerCountdownView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"

using engine::Ref;

void GameTimerCountdownView::setup()
{
    Extensions::Deactivate(minParent);
    Extensions::Deactivate(secParent);
}

void GameTimerCountdownView::show(int mins, int secs, const std::string& noun)
{
    // A warning that is still running would otherwise go on scaling and fading the same objects.
    stopRoutines();
    if (mins <= 0) {
        Extensions::Deactivate(minParent);
        Extensions::Activate(secParent);
        labelSec->text = Formatter::commaSep(secs);
        start(updateAnim(secParent, secScaleRange, secScaleTime, secShowDelay, secScaleMode, secScaleCurve));
    } else {
        Extensions::Activate(minParent);
        Extensions::Deactivate(secParent);
        labelMin->text = Formatter::commaSep(mins);
        // One minute reads "minute", from two on an "s" is added; the caller passes the singular.
        labelMinSubtext->text = noun + (mins < 2 ? "\nleft" : "s\nleft");
        start(updateAnim(minParent, minScaleRange, minScaleTime, minShowDelay, minScaleMode, minScaleCurve, keyParent));
    }
}

engine::Routine GameTimerCountdownView::updateAnim(Ref<engine::Transform> parent, engine::Vec2 range, float scaleTime,
                                                   float showDelay, Anims::Modes mode, engine::Curve curve,
                                                   Ref<engine::SceneObject> hideParent)
{
    if (hideParent) start(Anims::fadeOut(hideParent, fadeHideParent));
    start(Anims::fadeIn(Ref(object()), fadeInTime));
    engine::Routine growing = Anims::scale(parent, range.x, range.y, scaleTime, 0, mode, {}, std::move(curve));
    co_await std::move(growing); // made before: it owns a curve
    // Starts when the growth is done. With the default times the minutes take 1 s to grow, stay
    // 0.5 s and fade in 0.3 s, and only then does keyParent come back.
    co_await Anims::fadeOut(Ref(object()), fadeOutTime, showDelay);
    if (hideParent) start(Anims::fadeIn(hideParent, fadeHideParent));
}
