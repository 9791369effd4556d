// A dialog that lights up the row, column or cell that a booster will take. No round opens it yet.
#pragma once
#include "engine/scene/World.hpp"

namespace engine {
class Button;
}
class AlertDialog;

class MatchBoosterView : public engine::Component {
public:
    enum class Type : int { Row, Col, Cell };

    engine::Ref<AlertDialog> dialog;
    engine::Ref<engine::SceneObject> parentRow, parentCol, parentCell;
    engine::Ref<engine::Button> buttonRow, buttonCol, buttonCell;
    engine::Ref<engine::SceneObject> highlightRow, highlightCol, highlightCell;

    void show(Type which);
    void hide(bool animated);
};
