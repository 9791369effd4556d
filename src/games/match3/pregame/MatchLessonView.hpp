// The panel of a lesson: its picture plays the move over and over, with what comes of it on the board.
#pragma once
#include "games/match3/pregame/MatchLessons.hpp"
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
    std::array<engine::Ref<engine::Image>, 12> sparks;       // what flies over the tiles
    engine::Ref<engine::SceneObject> cupcakes;               // on a tray; the last one goes first

    void show(const MatchLesson& lesson);

private:
    // What stands in a cell now; a big tile in its lower left one.
    struct Tile {
        engine::Ref<engine::Image> image;
        char letter = 0;
    };
    void reset();
    void showSpreads();
    engine::Routine play();
    engine::Routine makeMove();
    engine::Routine tap();
    engine::Routine fireMade();
    engine::Routine join();
    engine::Routine clear();
    engine::Routine fall();
    void turn(MatchCell cell, MatchShapeModel::Sprite sprite);
    void hit(MatchCell cell);
    void fireJoined();
    void fire(MatchCell cell, char special);
    engine::Image& spark(std::string_view sprite, MatchCell from, float width);
    void fly(MatchCell from, Anims::SlideDir dir);

    static std::size_t indexOf(MatchCell cell) { return std::size_t(cell.y * 4 + cell.x); }
    Cell& at(MatchCell cell) { return cells[indexOf(cell)]; }
    Tile& tileAt(MatchCell cell) { return board[indexOf(cell)]; }
    bool isFree(MatchCell cell, int width);
    engine::Vec3 place(MatchCell cell) const;

    const MatchLesson* shown = nullptr;
    const MatchLesson::Picture* picture = nullptr;
    std::array<Tile, 12> board;
    MatchCell subject{noCell}, partner{noCell}; // where the lesson's own tiles stand
    char madeOf = 0;                            // the letter of the tiles that have made a special
    std::size_t sparkCount = 0;
};
