/*
 * Registers in two steps: once the cloud services are ready, a handler joins the deep-link event,
 * and each link it receives is logged with its address and strength.
 */
#include "services/DynamicLinkHandler.hpp"
#include "engine/base/Log.hpp"
#include "services/CloudServicesInit.hpp"

void DynamicLinkHandler::started() { CloudServicesInit::afterInit(InitDynamicLinkHandler); }

void DynamicLinkHandler::InitDynamicLinkHandler() { sdk::DeepLinks::received().add(OnDynamicLink); }

void DynamicLinkHandler::OnDynamicLink(const sdk::DeepLinks::Link& link)
{
    engine::Log::info("***** Dynamic link received: {0} Strength: {1}", link.address,
                      sdk::DeepLinks::name(link.strength));
}
