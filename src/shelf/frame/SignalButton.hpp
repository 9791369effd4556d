// Makes the button on the same object raise one of the common signals.
#pragma once
#include "engine/scene/Component.hpp"
#include <string>
#include <vector>

class SignalButton : public engine::Component {
public:
    std::string InvokeOnClick; // "RequestEndGameSignal"; any other text does nothing
    void InvokeSignal();
    static std::vector<std::string> signalTypes();

protected:
    void started() override;

private:
    int listener = 0;
};
