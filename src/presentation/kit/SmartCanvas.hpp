// Fits a scene to the device's screen, once: on its root UI rectangle.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"

class SmartCanvas : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    static inline engine::Static<engine::Ref<SmartCanvas>> Instance;

    // What to stay clear of, as offsets of the lower left and the upper right corner.
    Vec2 overrideLandscapeSafeMin{30, 10}, overrideLandscapeSafeMax{5, 5};
    Vec2 overridePortraitSafeMin{0, 35}, overridePortraitSafeMax{0, -50};
    Vec2 overridePortraitSafeMinAndroid{0, 10}, overridePortraitSafeMaxAndroid{0, 0};
    // Tablets use the middle of the screen.
    Vec2 tabletAnchorsMin{0.1f, 0}, tabletAnchorsMax{0.9f, 1};
    Vec2 tabletOffsetMin{0, 0}, tabletOffsetMax{0, 0};

    // The offsets of the latest such canvas.
    static inline engine::Static<Vec2> sLandscapeSafeOffsetMin{Vec2(30, 10)}, sLandscapeSafeOffsetMax{Vec2(5, 5)};
    static inline engine::Static<Vec2> sPortraitSafeOffsetMin{Vec2(0, 35)}, sPortraitSafeOffsetMax{Vec2(0, -50)};

    static bool isTablet();
    static bool useSafeArea();
    static float width();
    static float height();
    static Vec2 resolution();
    static float aspect();
    static bool isLandscape();

    bool isAdjusted() const { return adjusted; }
    static void limitScreenResolution(); // full screen with at most 1080 lines

protected:
    void created() override;
    void destroyed() override;

private:
    engine::Fresh<bool> adjusted{false};

    engine::Routine fit();
};
