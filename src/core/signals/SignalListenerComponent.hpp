// The base of views that listen to signals: what the class marks with ListenTo is bound while the component lives.
// Call the base's method when you override one.
#pragma once
#include "core/signals/GlobalContext.hpp"

class SignalListenerComponent : public engine::Component {
protected:
    void started() override { GlobalContext::BindSignals(*this); }
    void destroyed() override { GlobalContext::UnbindSignals(*this); }
};
