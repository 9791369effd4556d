// How hard the course is: a panel at the start of the round, and a number that stays.
#pragma once
#include "engine/scene/SceneObject.hpp"

namespace engine {
class Image;
class Label;
} // namespace engine

class GolfDifficultyView : public engine::Component {
public:
    engine::Ref<engine::Image> tierIcon, tierImage;
    engine::Ref<engine::Label> rankValue, rankNumber; // "Difficulty: 4", and the number alone
    engine::Ref<engine::SceneObject> introPanel;

    void show(float difficulty); // 0 to 1
    void mark(float difficulty); // icon and number alone
    void hidePanel();            // before its time: it would lie over the ball's way
    static constexpr float panelTime = 2.7f;

protected:
    void created() override { introPanel->setActive(false); }

private:
    void fadePanelOut(float delay);
};
