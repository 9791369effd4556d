// What looks at the scene, and what is drawn through it.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <memory>
#include <string>

namespace engine {

// A picture that cameras draw into: asked for in canvas units, as fine as the window. Defined by the renderer.
class RenderTarget {
public:
    virtual ~RenderTarget() = default;
    virtual Vec2 size() const = 0;
    int drawnFrame = -1; // the last one in which a camera drew into it
    static std::shared_ptr<RenderTarget> make(Vec2 size);
};

// Softens a camera's finished picture.
struct PPS_Blur {
    int Downsample = 1;     // how often it is halved first
    int BlurIterations = 1; // each one reaches a pixel further
    float BlurSize = 3;     // canvas units between the taps
    float finalBlend = 0;   // 0 shows the sharp picture, 1 the soft one
};

// How a camera looks, and at what.
struct CameraSettings {
    bool isOrthographic = true;
    float halfHeight = 0;   // orthographic; 0 = half the screen's height, so that 1 world unit is 1 canvas unit
    float fieldOfView = 60; // perspective, vertical, in degrees
    float nearPlane = 0.3f, farPlane = 5000;
    int order = 0;            // lower ones draw first
    std::uint32_t mask = ~0u; // the layers that it draws
    bool clears = true;
    Color background{0, 0, 0, 1};
    std::shared_ptr<RenderTarget> target;   // none: the screen
    std::shared_ptr<RenderTarget> underlay; // copied to the screen before anything else is drawn
    PPS_Blur blur;
};

class Camera : public Component, public CameraSettings {
public:
    Camera() : Component(Role::Camera) {}
    static Camera* main(); // the first active one, by scene order
    float aspect() const;
    Vec2 pixelSize() const;                 // of what it draws on, in canvas units
    void copySettings(const Camera& other); // all, and where it stands
    // Screen points count from the bottom left of the screen; z of a screen point is the distance from the camera.
    Vec3 toScreen(Vec3 world) const;
    Vec3 toWorld(Vec2 screen, float distance) const;
    Ray ray(Vec2 screen) const;
    Mat4 viewProjection() const;

    // A point of the screen in the plane of a rectangle, in its local units; the camera may be none for overlays.
    static Vec2 toRectangle(const RectTransform& rectangle, Vec2 screen, const Camera* camera);
    static bool contains(const RectTransform& rectangle, Vec2 screen, const Camera* camera);
    static Vec2 worldToScreen(Vec3 world, const Camera* camera);
    static Rect boundsOnScreen(const RectTransform& rectangle, const Camera* camera);
};

// The light and the fog of the scene, for things of the world that take light. Each scene begins without.
struct Air {
    Color light; // multiplied in
    Color fog;
    float fogStart = 0, fogEnd = 0; // from the camera on, in world units; only in perspective

    static Air& now();
};

// The root of UI graphics. With a camera it is drawn by it; without one it is an overlay after all cameras, by order.
// A canvas below another has an order of its own within it.
class Canvas : public Component {
public:
    Canvas() : Component(Role::Canvas) {}
    Ref<Camera> camera;
    int order = 0;

    const Canvas& root() const; // the outermost one
    const Camera* eye() const { return root().camera.get(); }
};

} // namespace engine
