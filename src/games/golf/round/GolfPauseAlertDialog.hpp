// The question before the round ends, with a way out of a hole that won't be won.
#pragma once
#include "engine/scene/Transform.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"

class GolfPauseAlertDialog : public PauseAlertDialog {
public:
    engine::Ref<engine::SceneObject> skipOption;
    engine::Ref<engine::RectTransform> endButton; // takes the room of both where there is nothing to skip

    void setSkips(int skips);
    void show(bool) override { PauseAlertDialog::show(false); } // at once
};
