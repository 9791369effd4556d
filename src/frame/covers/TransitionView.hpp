// The sheet of colour that covers the screen while scenes change and services answer. One a scene.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <functional>
#include <string>

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

class TransitionView : public engine::Component {
public:
    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::Image> image;
    float animTime = 0.4f;  // to cover the screen before another scene
    float blockTime = 0.1f; // to cover it for a while, and to clear it
    Anims::Modes animModeIn = Anims::Modes::EaseOut, animModeOut = Anims::Modes::EaseIn;

    static TransitionView* Instance() { return latest->get(); }

    // Covers the screen and loads the scene; loads it at once if not `animated` or where a scene has no sheet.
    static void LoadScene(bool animated, const std::string& sceneName, engine::Color color = Colors::black());
    // Covers the screen, then calls `onDone`, once. It stays covered until HideBlocker() or another scene.
    static void ShowBlocker(engine::Color color, std::function<void()> onDone = {});
    static void HideBlocker();
    static void PrepareForGame(); // clears the screen at once and puts the sheet on top of its siblings

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    engine::Routine cover(float from, float time, Anims::Modes mode, std::function<void()> onDone);
    engine::Routine uncover();
    void fill(engine::Color color);
    void clear();

    static inline engine::Static<engine::Ref<TransitionView>> latest;
    engine::RoutineHandle uncovering;
    int covers = 0; // on their way
};
