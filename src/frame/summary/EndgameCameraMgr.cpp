/*
 * Redirects the game's cameras into a picture and lets another camera show it. turnOn sets this
 * up, update watches the blur and switches the game's cameras off once a fully blurred picture has
 * been drawn, and release puts them back to work. The picture itself is the state: while it
 * exists, the component is on. init has to run before turnOn, which uses the layers saved there.
 */
#include "frame/summary/EndgameCameraMgr.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Window.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"

using engine::Camera;

template <class Change> void EndgameCameraMgr::changeGameCameras(Change change) const
{
    for (const auto& camera : {previousCamera, additionalCamera, additionalCamera2, additionalCamera3})
        if (camera) change(*camera);
}

void EndgameCameraMgr::init()
{
    // turnOn copies the game camera's settings over this camera, so its own layers are remembered
    // here.
    if (nextCamera) ourCullingMask = nextCamera->mask;
}

void EndgameCameraMgr::enabled()
{
    init();
    if (autoEnable) turnOn();
}

void EndgameCameraMgr::disabled()
{
    if (autoEnable) release();
}

void EndgameCameraMgr::turnOn()
{
    // A second turnOn starts afresh: the game's cameras are freed from the old picture and enabled
    // again before they get the new one.
    release();
    picture = engine::RenderTarget::make(previousCamera->pixelSize());
    blurredFrame = -1;
    changeGameCameras([this](Camera& camera) { camera.target = picture; });

    // The copy comes first, because the lines below replace parts of what it brings along. Both
    // cameras must be set by now.
    nextCamera->copySettings(*previousCamera);
    nextCamera->target = nullptr;
    nextCamera->underlay = picture;
    nextCamera->blur.finalBlend = 0;
    nextCamera->clears = true;
    nextCamera->background = {0, 0, 1, 1};
    nextCamera->mask = ourCullingMask;
    // One above the game's last camera, so that the picture is filled before it is shown.
    nextCamera->order = previousCamera->order + 1;
    nextCamera->setEnabled(true);

    // What the question before the end has blurred stays so.
    if (auto* blur = object().get<PPS_AnimateBlurWeight>(); blur && previousCamera->blur.finalBlend > 0)
        blur->setEnabled(true);
}

void EndgameCameraMgr::release()
{
    if (!isOn()) return;
    picture = nullptr;
    if (auto* blur = object().get<PPS_AnimateBlurWeight>()) blur->setEnabled(false); // or the next round is blurred
    // Enabling matters as much as the target: update may have switched these cameras off, and the
    // next round would stay a still.
    changeGameCameras([](Camera& camera) {
        camera.target = nullptr;
        camera.setEnabled(true);
    });
    if (!nextCamera) return;
    nextCamera->underlay = nullptr;
    nextCamera->setEnabled(false);
}

void EndgameCameraMgr::update()
{
    if (!isOn() || !previousCamera->isEnabled()) return;
    const auto* blur = object().get<PPS_AnimateBlurWeight>();
    const float done = blur ? blur->GetDoneAnimatingTime() : 0;
    // Without a blur component, or while it gives 0 as its finishing time, the game's cameras go
    // on drawing.
    if (done == 0 || engine::Time::scene() <= done) return;
    // Noted once, on the first frame past the end of the blur. If that is frame 120, a picture
    // drawn in frame 119 is too early and one from 120 will do. Without an open window there is no
    // waiting for a drawn frame.
    if (blurredFrame < 0) blurredFrame = engine::Time::frame();
    // Only a picture that was really drawn, fully blurred, is worth keeping.
    if (engine::Window::isOpen() && picture->drawnFrame < blurredFrame) return;
    changeGameCameras([](Camera& camera) { camera.setEnabled(false); });
}

void EndgameCameraMgr::describe(engine::Description& values) const
{
    values("isOn", isOn());
    values("isFrozen", isOn() && previousCamera && !previousCamera->isEnabled());
}
