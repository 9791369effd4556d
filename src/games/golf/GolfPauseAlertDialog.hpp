// The question before the round ends, with a way out of a hole that won't be won.
#pragma once
#include "presentation/screens/PauseAlertDialog.hpp"

class GolfPauseAlertDialog : public PauseAlertDialog {
public:
    engine::Ref<engine::SceneObject> skipOption;
    void setSkips(int skips)
    {
        if (skipOption) skipOption->setActive(skips > 0);
    }
};
