// The panel of a lesson: its picture plays the move over and over.
#pragma once
#include "games/match3_engine/MatchLessons.hpp"
#include "presentation/motion/Anims.hpp"
#include <array>
#include <map>

namespace engine {
class Image;
class Label;
} // namespace engine

class MatchLessonView : public engine::Component {
public:
    struct Cell {
        engine::Ref<engine::Image> light, tile, bubble;
    };
    engine::Ref<engine::Label> title, text;
    engine::Ref<engine::Image> host;
    MatchShapeModel::Sprite hostIdle = nullptr, hostWorried = nullptr; // about what spreads
    std::array<Cell, 12> cells;                                        // row by row from the lower left
    engine::Ref<engine::Image> hand;
    engine::Ref<engine::Transform> handParent;       // its finger tip
    std::map<char, MatchShapeModel::Sprite> sprites; // by the letters of the content's boards
    float pitch = 58;
    std::array<engine::Ref<engine::SceneObject>, 4> spreads; // where a fire would go: up, right, down and left

    void show(const MatchLesson& lesson);

private:
    void reset();
    void showSpreads();
    engine::Routine play();
    Cell& at(MatchCell cell) { return cells[std::size_t(cell.y * 4 + cell.x)]; }
    engine::Vec3 place(MatchCell cell) const;

    const MatchLesson* shown = nullptr;
    const MatchLesson::Picture* picture = nullptr;
};
