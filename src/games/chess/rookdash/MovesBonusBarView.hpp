// "4.0x for 9 more moves": how long the score still counts that much, and what each band of moves multiplies it by. The
// bar empties with every move.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "games/chess/rookdash/RookdashSignals.hpp"

namespace Rookdash {

// The multiplier of one band, over the place where the bar ends with it.
class BonusLabelView : public engine::Component {
public:
    engine::Ref<engine::Label> BonusLabel;
    std::string_view ActiveFontAsset = "Bold", DefaultFontAsset = "Bold";
    struct FontMaterial {
        float outline = 0;
        engine::Color outlineColor{0, 0, 0, 1};
    };
    FontMaterial ActiveFontMaterial, DefaultFontMaterial;
    engine::Color ActiveColor, DefaultColor, ExpiredColor;
    float ActiveLabelScale = 1.1f;
    engine::Ref<engine::Image> ArrowImage;

    void SetActive(bool isActive, bool isExpired);

protected:
    void created() override;

private:
    float defaultFontSize = 0, activeFontSize = 0;
};

class MovesBonusBarView : public SignalListenerComponent {
public:
    engine::Ref<engine::Image> ProgressBar, ProgressBarFill;                // the first one's width is the bar's
    engine::Ref<engine::Label> MultiplierLabel, MovesValueLabel, UnitLabel; // a sentence of three lines
    engine::Ref<engine::SceneObject> labelTemplate;

    void OnSessionInitializedSignal(const std::shared_ptr<RookdashGameSession>& newSession);
    void OnRookdashPieceMovedSignal(const ChessMove&) { start(WaitToUpdateBarVisuals()); }
    void OnUpdateTurnIndicatorSignal() { start(WaitToUpdateBarVisuals()); }

protected:
    void started() override;

private:
    engine::Routine WaitToUpdateBarVisuals(); // until the move is counted
    void UpdateBarVisuals();
    void SetProgress(float value);
    void ActivateBonusLabel(int index);
    void showMovesLeft(int band, int moves);

    ListenTo<SessionInitializedSignal, &MovesBonusBarView::OnSessionInitializedSignal> initialized{this};
    ListenTo<RookdashPieceMovedSignal, &MovesBonusBarView::OnRookdashPieceMovedSignal> moved{this};
    ListenTo<UpdateTurnIndicatorSignal, &MovesBonusBarView::OnUpdateTurnIndicatorSignal> updated{this};

    std::vector<engine::Ref<BonusLabelView>> BonusLabels;
    int totalMoves = 0; // that the whole bar stands for
    std::shared_ptr<RookdashGameSession> session;
    engine::RoutineHandle filling, counting;
};

} // namespace Rookdash
