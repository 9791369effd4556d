// The card of a subgoal before the round: comes from the middle to its place, and later flies into its counter.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Image;
class Label;
} // namespace engine

class MatchSubgoalCardView : public engine::Component {
public:
    engine::Ref<engine::Image> image;
    engine::Ref<engine::Label> labelTitle, labelBody, labelCount, labelType;

    void show(int slot) { start(enter(slot)); }
    void hide(engine::Vec3 counter, int slot);

private:
    engine::Routine enter(int slot);
    engine::Routine leave(engine::Vec3 counter, int slot);
};
