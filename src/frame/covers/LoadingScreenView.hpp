// The scene's "please wait": a text and a spinning icon over everything.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include <string>

namespace engine {
class CanvasGroup;
class Image;
class Label;
} // namespace engine

class LoadingScreenView : public engine::Component {
public:
    enum class EntryStyle { Fade, Slide, None };

    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::Label> label;
    engine::Ref<engine::Image> icon;
    float spinSpeed = 180; // degrees a second
    float entrySpeed = 0.25f, exitSpeed = 0.25f;
    float minShowTime = 0.5f; // it doesn't flash up for less
    EntryStyle entryStyle = EntryStyle::None, exitStyle = EntryStyle::Slide;

    static LoadingScreenView* Instance() { return latest->get(); }

    static void Show(const std::string& text, bool animated); // nothing while it is shown already
    static float Hide(bool animated);                         // returns the seconds until it is gone

protected:
    void created() override;
    void update() override;

private:
    void appear(bool animated);
    void leave(float delay);

    static inline engine::Static<engine::Ref<LoadingScreenView>> latest;
    engine::Vec3 place{0}, labelPlace{0};
    float timeActivated = 0;
    bool activated = false;
};
