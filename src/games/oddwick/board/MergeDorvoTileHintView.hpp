// The bubble that tells what to do with a piece the player hasn't met yet. "MergeDorvo" is Oddwick in older names.
#pragma once
#include "engine/scene/Component.hpp"

class OddwickTile;

class MergeDorvoTileHintView : public engine::Component {
public:
    engine::Ref<engine::Transform> bubble, tail; // above the piece; aside or below it where there is no room

    void show(OddwickTile& newTile); // from where it stands
    void hide(bool animated);

protected:
    void update() override;

private:
    void keepInSight();

    engine::Ref<OddwickTile> tile;
    float timeToShow = 0;
};
