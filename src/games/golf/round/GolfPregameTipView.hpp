// Shows how to shoot until the player does it: a hand pulls back and lets go, then one pulls back and changes its mind.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"

class GolfPregameTipView : public engine::Component {
public:
    using Label = engine::Ref<engine::Label>;
    using Picture = engine::Ref<engine::Image>;

    Label dragText, shootText, dragCancelText, cancelText;
    engine::Ref<engine::Transform> pointerMover;
    Picture pointer, pointerPressed; // the hand, and what shows that it presses
    Picture aimCursor, aimArrow;
    Picture aimLine; // from the cursor to the arrow; its picture repeats
    float animStartDelay = 2;

    void show();
    void hide();

protected:
    void created() override { object().setActive(false); }

private:
    void initStage();
    engine::Routine beginAnim();
    engine::Routine showLesson(Label dragCaption, Label releaseCaption, bool isCanceled);
    void press();
    void drag(Label from, Label to);
    void release();
    void fadeFigure(Label caption);
    void pull(float share); // how far the hand has pulled
    void showAim(bool isOn);
    void turnHand(engine::Vec3 from, engine::Vec3 to);
};
