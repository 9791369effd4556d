#include "games/chess/pawnik/ChessTimerView.hpp"
#include "core/signals/GlobalContext.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using engine::Ref;

namespace Pawnik {

void ChessTimerView::started()
{
    GameTimerView::started();
    colorMoves = movesValue->color;
    GlobalContext::BindSignals(*this);
}

void ChessTimerView::OnUpdateMovesCountSignal(int count)
{
    constexpr float swollen = 1.15f, time = 0.2f;
    const std::string text = std::to_string(count);
    if (movesValue->text == text) return;
    movesValue->text = text;
    movesValue->color = count < 0 ? colorMovesOver : colorMoves;
    swelling.stop();
    swelling = start(Anims::scale(movesValue->transform(), swollen, 1, time, 0, Anims::Modes::EaseOut));
}

float ChessTimerView::bookPopup()
{
    const float now = engine::Time::scene(), delay = std::max(0.f, nextBonusTime - now);
    nextBonusTime = now + delay + minBonusTime;
    return delay;
}

float ChessTimerView::SetScoreForKingMove(float newScore, Vec3 startPos, int moveCount)
{
    constexpr float fadeInTime = 0.25f, stayTime = 1.5f, scaleOutTime = 0.4f, fadeOutTime = 0.15f;
    const float delay = bookPopup(), points = newScore - std::exchange(currentScore, newScore);
    const auto clamped = [moveCount](const auto& list) { return std::clamp(moveCount, 0, int(list.size()) - 1); };
    BackgammonStreakView& popup = *pool().getInstance(popupTemplate);
    const Color color = bonusTextColors[std::size_t(clamped(bonusTextColors))], light = Colors::lighter(color, 2);
    popup.stopRoutines();
    popup.show(points, bonusTextStrings[std::size_t(clamped(bonusTextStrings))], "MOVE", points != 0 ? color : light,
               light);

    engine::Transform& place = popup.transform();
    place.setParent(effectParent(), false);
    const float reach = bonusReachMax * effectParent()->worldScale().x;
    startPos.x = std::clamp(startPos.x, -reach, reach);
    DeviceMonitor::highFPS(delay + stayTime);
    popup.appear(delay, fadeInTime, 0, bonusScaleMax, bonusScaleTime, bonusScaleMode);
    popup.start(Anims::move(place, startPos + Vec3(0, bonusMove.x, 0), startPos + Vec3(0, bonusMove.y, 0),
                            bonusMoveTime, delay, bonusMoveMode));
    popup.scheduleRemove(delay + stayTime, bonusScaleMax, scaleOutTime, fadeOutTime,
                         [self = Ref(this)](Vec3 labelPosition, float value) {
                             if (!self || value <= 0) return;
                             self->spawnScoreDeltaEffect(value, labelPosition, ScoreDeltaStyle::FlyToScore);
                             self->startCollecting(value);
                         });
    return delay;
}

void ChessTimerView::fillColors()
{
    for (std::size_t i = 1; i < bonusTextColors.size(); i++)
        bonusTextColors[i] = Colors::next(bonusTextColors[i - 1], 1 / float(bonusTextColors.size()));
}

} // namespace Pawnik
