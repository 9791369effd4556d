#include "services/DynamicLinkHandler.hpp"
#include "engine/base/Log.hpp"
#include "sdk/Cloud.hpp"
#include "services/CloudServicesInit.hpp"

void DynamicLinkHandler::started()
{
    CloudServicesInit::afterInit([] {
        sdk::DeepLinks::received().add([](const sdk::DeepLinks::Link& link) {
            engine::Log::info("***** Dynamic link received: {0} Strength: {1}", link.address,
                              sdk::DeepLinks::name(link.strength));
        });
    });
}
