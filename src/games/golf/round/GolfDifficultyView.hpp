// A course that is harder or easier than usual: a panel says so at the start of the round, and its number stays.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/SceneObject.hpp"
#include <string>
#include <vector>

namespace engine {
class Image;
class Label;
struct Sprite;
} // namespace engine

class GolfDifficultyView : public engine::Component {
public:
    struct DifficultyTier {
        const engine::Sprite *icon = nullptr, *image = nullptr;
        engine::Color color;
        std::string tierName, tierRank; // in words, for lists of courses
        std::string tierRankNumber;     // which is shown
    };
    float fadeInTime = 0.3f, fadeOutDelay = 2, fadeOutTime = 0.4f; // of the panel
    engine::Ref<engine::SceneObject> tierBox;                      // with icon and number, which stay
    engine::Ref<engine::Image> tierIcon, tierImage;
    engine::Ref<engine::Label> rankValue, rankNumber; // "Difficulty: 4", and the number alone
    engine::Ref<engine::SceneObject> introPanel;
    std::string rankTextDefault = "Difficulty: ";
    std::vector<DifficultyTier> tiers; // the easiest first

    void show(float difficulty, bool animated); // 0 to 1
    void show(int which, bool animated);
    void hidePanel(); // before its time: it would lie over the ball's way
    float panelTime() const { return fadeInTime + fadeOutDelay + fadeOutTime; }
    void hide();

protected:
    void created() override;

private:
    void fadePanelOut(float delay);
};
