// Listens for deep links once the cloud services are up, and writes them to the log.
#pragma once
#include "engine/scene/Component.hpp"
#include "sdk/Cloud.hpp"

class DynamicLinkHandler : public engine::Component {
protected:
    void started() override;

private:
    static void InitDynamicLinkHandler();
    static void OnDynamicLink(const sdk::DeepLinks::Link& link);
};
