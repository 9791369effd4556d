// The pause dialog of titles that grant a limited number of timeouts.
#pragma once
#include "presentation/screens/AlertDialog.hpp"

namespace engine {
class Label;
}

class PauseAlertDialog : public AlertDialog {
public:
    engine::Ref<engine::Label> tm_title, title; // the first that is set
    engine::Ref<engine::Label> bodyPaused, bodyNoPause;

    // `canPause`: this pause has stopped the clock.
    void setTimeouts(int timeouts, bool canPause);
};
