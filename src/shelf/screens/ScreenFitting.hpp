// Single elements that fit themselves to the screen, or tell how large they have become.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

class SmartCanvas;

// Lets one element reach down to the screen's edge again.
class SmartCanvasElement : public engine::Component {
public:
    bool IgnoreBottomMargin = false;

protected:
    void started() override;

private:
    engine::Ref<SmartCanvas> SmartCanvasParent; // on itself, or the nearest one above it
    engine::Routine adjust();
};

// Adds offsets to one element, depending on the kind of screen.
class SmartResizer : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    Vec2 offsetMinIPhoneX{0}, offsetMaxIPhoneX{0}; // where the safe area counts: on all phones
    Vec2 offsetMinAndroid{0}, offsetMaxAndroid{0}; // elsewhere

protected:
    void created() override;
};

// Tells the size of its rectangle.
class RectSizeView : public engine::Component {
public:
    float Width = 0, Height = 0;

protected:
    void update() override;
};
