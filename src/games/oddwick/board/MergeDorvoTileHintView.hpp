// The bubble that tells what to do with a piece the player hasn't met yet. "MergeDorvo" is Oddwick in older names.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

class OddwickTile;

class MergeDorvoTileHintView : public engine::Component {
public:
    engine::Ref<engine::Transform> bubble, tail; // above the piece; aside or below it where there is no room
    float fadeInTime = 0.2f, fadeOutTime = 0.1f;
    engine::Vec2 scaleRange{1}; // from and to
    float scaleTime = 1;
    Anims::Modes scaleMode = Anims::Modes::EaseOut;
    float timeToShowMax = 0; // 0: until the piece hides it

    void show(OddwickTile& newTile); // from where it stands
    void hide(bool animated);

protected:
    void update() override;

private:
    void keepInSight();

    engine::Ref<OddwickTile> tile;
    float timeToShow = 0;
};
