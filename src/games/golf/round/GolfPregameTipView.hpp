// Shows how to shoot until the player does it: a hand pulls back and lets go, then one pulls back and changes its mind.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"
#include "presentation/motion/Anims.hpp"

class GolfPregameTipView : public engine::Component {
public:
    using Label = engine::Ref<engine::Label>;
    using Picture = engine::Ref<engine::Image>;
    using Mover = engine::Ref<engine::Transform>;
    static inline engine::Static<engine::Ref<GolfPregameTipView>> instance;

    Label dragText, shootText, dragCancelText, cancelText;
    Mover pointerMover;
    Picture pointer, pointerPressed; // the hand, and what shows that it presses
    Picture aimCursor, aimArrow;
    Picture aimLine; // from the cursor to the arrow; its picture repeats

    int tipRepeats = 5;
    float animStartDelay = 2, dragStartDelay = 0.667f;
    float handRotateTime = 0.5f, handRotateDelay = 2;
    engine::Vec3 handRotateStart{0, 0, 20};
    Anims::Modes handRotateMode = Anims::Modes::EaseOut;
    float handDragTime = 2, handCancelTime = 1;
    Anims::Modes handDragMode = Anims::Modes::EaseOut, handCancelMode = Anims::Modes::EaseOut;
    float handDragDist = 150; // along both axes
    float dragHoldDelay = 4, dragCancelDelay = 2, postReleaseFade = 1, postDragDelay = 1;

    void show();
    void hide();

protected:
    void created() override;

private:
    void initStage();
    engine::Routine beginAnim();
    engine::Routine animateShoot();
    engine::Routine animateCancel();
    engine::Routine press(Label caption);
    void drag(Label from, Label to);
    void release();
    void fadeFigure(Label caption);
    void pull(float share); // how far the hand has pulled
    void showAim(bool isOn);
    void updateAimLine();
    void turnHand(engine::Vec3 from, engine::Vec3 to);
};
