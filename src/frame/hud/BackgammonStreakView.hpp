// The popup for streaks, combos, chains and bonuses in every HUD that has them; its name is that of the first. While it
// is up, further awards add to it; then it removes itself and hands its total over. For each award: customize(),
// show(), appear() or reappear(), scheduleRemove().
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <functional>
#include <optional>
#include <string>

namespace engine {
class Label;
}

class BackgammonStreakView : public engine::Component {
public:
    using Done = std::function<void(engine::Vec3 labelPosition, float total)>;

    engine::Ref<engine::Label> subtextLabel, streakLabel;
    engine::Ref<engine::Label> valueLabel; // optional
    float scoreValue = 0;

    // For a HUD that shows it at this part of its size: the texts stay as large as they are elsewhere.
    void showAt(float scale);
    // `isViewUpdate`: the popup is up already, and the score is added to it.
    void show(float score, const std::string& streakText, const std::string& subtext, engine::Color c1,
              engine::Color c2, bool isViewUpdate = false);
    void customize(engine::Color newColor, float newScale);
    void appear(float delay, float fadeInLabelTime, float scaleStart, float scaleMax, float scaleTime,
                Anims::Modes scaleMode);
    void reappear(float delay, float scaleStart, float scaleMax, float scaleTime, Anims::Modes scaleMode);
    // When it goes, from now on; replaces what was scheduled before.
    void scheduleRemove(float delay, float scaleMax, float scaleOutTime, float fadeOutLabelTime, Done onDone);
    void removeNow();
    bool isWaiting() const { return isActiveAndEnabled() && removeDelay; } // its total is still to be handed over
    void fadeInLabel(float time, float delay);
    void fadeOutLabel(float time, float delay);
    engine::Vec3 getLabelPosition() const;

protected:
    void update() override;

private:
    std::optional<float> removeDelay; // none: nothing is scheduled
    Done onDoneCallback;
    float scaleMax = 1, scaleOutTime = 0, fadeOutLabelTime = 0;
    engine::RoutineHandle scaling;
};
