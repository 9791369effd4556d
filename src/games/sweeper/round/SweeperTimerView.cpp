/*
 * Turns signals, clock values and calls from the round into labels, sounds and short effects. The
 * strike and mine counts arrive through listeners that are bound in started() and released in
 * destroyed(). warmup() fills the pools of the effect templates, and spawnFx() later takes tile
 * effects from them and puts them in place.
 */
#include "games/sweeper/round/SweeperTimerView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/signals/GlobalContext.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "frame/hud/GameTimerCountdownView.hpp"
#include "presentation/sound/SoundSets.hpp"

using Modes = Anims::Modes;

void SweeperTimerView::started()
{
    GameTimerView::started();
    GlobalContext::BindSignals(*this);
    // Called by hand, so that the strikes start out dark without waiting for a first signal.
    OnUpdateStrikeCountSignal(0);
}

void SweeperTimerView::destroyed() { GlobalContext::UnbindSignals(*this); }

void SweeperTimerView::warmup()
{
    GameTimerView::warmup();
    for (const Template& once : {bombFx, flagFx, wildGuessFx}) pool().prepare(once, 1);
    // Thirty are made ready, against one of the others, so that many tiles can open at the same
    // time.
    pool().prepare(revealFx, 30);
    for (const auto& view : {countdownView, bombCountdownView})
        if (view) view->setup();
    if (strikeView) strikeView->setup();
    if (bombsCountLabel) bombsCountLabel->text.clear();
}

void SweeperTimerView::OnUpdateStrikeCountSignal(int count)
{
    // Sets every image anew, so a lower count also switches strikes off, and a count above the
    // number of images just lights them all.
    for (int i = 0; i < int(strikeImages.size()); i++) strikeImages[std::size_t(i)]->setActive(i < count);
    if (strikeView) strikeView->show(count);
}

void SweeperTimerView::OnUpdateBombsRemaingSignal(int count)
{
    if (bombPanelAnimator) bombPanelAnimator->setInt("BombCount", count);
    if (bombsLeftLabel) bombsLeftLabel->text = count == 1 ? "Bomb\nLeft" : "Bombs\nLeft";
    if (!bombsCountLabel) return;
    bombsCountLabel->text = std::to_string(count);
    bombsCountLabel->color = count == 0 ? colorScoreAdd : Colors::white();
    start(Anims::scale(bombsCountLabel->transform(), 1.3f, 1, 0.2f, 0, Modes::EaseOut));
}

// Full minutes flash and sound; the last half minute also shows its seconds large over the board.
void SweeperTimerView::updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax)
{
    // Nothing is told while the last minute value is still the highest one. With minsMax 3 the
    // step from 3 to 2 is silent, the step from 2 to 1 plays timeWarnMinutes, and that from 1 to 0
    // timeWarnMinute1.
    if (minsLast >= minsMax) return;
    if (mins < minsLast) {
        if (clockPanelAnimator) clockPanelAnimator->trigger("FlashTrigger");
        if (audioModel) audioModel->Play(minsLast >= 2 ? audioModel->timeWarnMinutes : audioModel->timeWarnMinute1);
        return;
    }
    const bool isWarning = secs == 30 || secs == 10 || (secs >= 1 && secs <= 5);
    // The comparison with secsLast lets each second warn once, however many updates fall into it.
    if (mins > 0 || secs == secsLast || !isWarning) return;
    if (audioModel)
        audioModel->Play(secs == 30   ? audioModel->timeWarn30s
                         : secs == 10 ? audioModel->timeWarn10s
                                      : audioModel->timeWarnLowSecs);
    // minsLast is no greater than mins at this point, and mins is 0, so no minutes are shown.
    warnTime(minsLast, secs);
}

void SweeperTimerView::warnTime(int mins, int secs)
{
    if (countdownView) countdownView->show(mins, secs, "minute");
}

void SweeperTimerView::setScoreBomb(float newScore, Vec3 atPos)
{
    // Taken before currentScore moves on: from 1200 to 301 the text reads -899. A negative number
    // brings its own sign, a gain needs the plus added.
    const float delta = newScore - currentScore;
    if (delta == 0) return;
    startCollecting(delta);
    currentScore = newScore;
    engine::SceneObject* go = spawnScoreAdd();
    // Without a text object the new score still counts, and only the floating number is left out.
    if (!go) return;
    const int points = engine::roundedInt(delta);
    engine::Label* label = setText(*go, delta > 0 ? "+" + Formatter::commaSep(points) : std::to_string(points));
    label->color = scoreColor(delta > 0);
    animateDeltaEffectFloatUp(*go, label, 0, atPos);
}

engine::SceneObject* SweeperTimerView::spawnFx(const Template& effect, Vec3 worldPos)
{
    engine::SceneObject* fx = spawnEffect(effect);
    if (!fx) return nullptr;
    // The last sibling is drawn over the others, so a reused effect does not come up beneath newer
    // ones.
    fx->transform().setLastSibling();
    fx->transform().setPosition(worldPos);
    return fx;
}

void SweeperTimerView::spawnWildGuess(Vec3 pos)
{
    if (engine::SceneObject* marker = spawnFx(wildGuessFx, pos)) start(showWildGuess(marker));
}

engine::Routine SweeperTimerView::showWildGuess(engine::Ref<engine::SceneObject> marker)
{
    engine::Transform& at = marker->transform();
    const Vec2 range = wildGuessScaleRange;
    // The move is started but not awaited, and so runs beside the scaling. With the default times
    // the marker grows for 1 second, rests 0.3 and shrinks for 0.2, while the move takes the first
    // second.
    start(Anims::move(at, at.position(), at.position() + wildGuessMove, wildGuessMoveTime, 0, wildGuessMoveMode));
    co_await Anims::scale(at, range.x, range.y, wildGuessScaleInTime, 0, wildGuessScaleInMode);
    co_await engine::seconds(wildGuessScaleOutDelay);
    co_await Anims::scale(at, range.y, range.x, wildGuessScaleOutTime, 0, wildGuessScaleOutMode);
    marker->setActive(false);
}
