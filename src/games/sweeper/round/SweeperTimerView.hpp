// The HUD of the round: beside clock and score it shows the mines left and the strikes, and what flies up from tiles.
#pragma once
#include "frame/hud/GameTimerView.hpp"
#include "games/sweeper/board/SweeperSignals.hpp"
#include "games/sweeper/round/SweeperBombStrikeView.hpp"

class GameTimerCountdownView;
namespace engine {
class Animator;
}

class SweeperTimerView : public GameTimerView {
public:
    std::vector<engine::Ref<engine::SceneObject>> strikeImages; // one for each strike
    engine::Ref<SweeperBombStrikeView> strikeView;              // optional, as all below
    engine::Ref<engine::Label> bombsCountLabel, bombsLeftLabel;
    Template bombFx, flagFx, revealFx, wildGuessFx;
    // The last seconds; and another one that a scene may keep for the mines.
    engine::Ref<GameTimerCountdownView> countdownView, bombCountdownView;
    engine::Ref<engine::Animator> clockPanelAnimator; // hears "FlashTrigger" at each full minute
    engine::Ref<engine::Animator> bombPanelAnimator;  // its "BombCount" follows the mines left

    Vec3 wildGuessMove{0};
    float wildGuessMoveTime = 1, wildGuessScaleInTime = 1, wildGuessScaleOutTime = 0.2f, wildGuessScaleOutDelay = 0.3f;
    Vec2 wildGuessScaleRange{0, 1};
    Anims::Modes wildGuessMoveMode = Anims::Modes::EaseOut;
    Anims::Modes wildGuessScaleInMode = Anims::Modes::Spring, wildGuessScaleOutMode = Anims::Modes::EaseIn;

    void warmup() override;
    void updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax) override;
    void warnTime(int mins, int secs);             // large over the board
    void setScoreBomb(float newScore, Vec3 atPos); // all at once, each from its mine
    void spawnWildGuess(Vec3 pos);
    void spawnFlagPlacedFx(Vec3 worldPos) { spawnFx(flagFx, worldPos); }
    void spawnBombFx(Vec3 worldPos) { spawnFx(bombFx, worldPos); }
    void spawnRevealEffect(Vec3 worldPos) { spawnFx(revealFx, worldPos); }

protected:
    void started() override;
    void destroyed() override;

private:
    void OnUpdateStrikeCountSignal(int count);
    void OnUpdateBombsRemaingSignal(int count);
    ListenTo<UpdateStrikeCountSignal, &SweeperTimerView::OnUpdateStrikeCountSignal> updateStrikeCount{this};
    ListenTo<UpdateBombsRemaingSignal, &SweeperTimerView::OnUpdateBombsRemaingSignal> updateBombsRemaining{this};

    engine::SceneObject* spawnFx(const Template& effect, Vec3 worldPos);
    engine::Routine showWildGuess(engine::Ref<engine::SceneObject> marker);
};
