// Hides a game that rests.
#pragma once
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include <vector>

namespace engine {
class Camera;
class Image;
} // namespace engine

// Between the game and a dialog: blurs the game as long as a dialog is open. On a dim it also sees to it that dialogs
// over each other don't darken the game twice.
class BackdropBlur : public engine::Component {
public:
    engine::Ref<engine::Camera> camera; // unset: the scene's main one
    float fadeTime = 0.25f;

protected:
    void created() override;
    void enabled() override;
    void update() override;
    void disabled() override;

private:
    static inline engine::Static<std::vector<engine::Ref<BackdropBlur>>> open; // in the order of their opening
    engine::Ref<engine::Image> dim;
    float fullAlpha = 0;

    float shownAlpha() const;
    float visibility() const; // of the dialog
};
