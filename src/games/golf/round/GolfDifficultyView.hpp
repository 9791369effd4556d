// How hard the course is: a panel at the start of the round, and a number that stays.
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
        std::string tierRankNumber;
    };
    engine::Ref<engine::Image> tierIcon, tierImage;
    engine::Ref<engine::Label> rankValue, rankNumber; // "Difficulty: 4", and the number alone
    engine::Ref<engine::SceneObject> introPanel;
    std::vector<DifficultyTier> tiers; // the easiest first

    void show(float difficulty); // 0 to 1
    void mark(float difficulty); // icon and number alone
    void hidePanel();            // before its time: it would lie over the ball's way
    static constexpr float panelTime = 2.7f;

protected:
    void created() override { introPanel->setActive(false); }

private:
    const DifficultyTier& tierOf(float difficulty) const;
    void fadePanelOut(float delay);
};
