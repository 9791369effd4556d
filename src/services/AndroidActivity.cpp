/*
 * Gives out the hosting activity on Android alone; even there it may be null.
 */
#include "services/AndroidActivity.hpp"
#include "engine/system/Device.hpp"

AndroidActivity* AndroidActivity::current()
{
    return engine::Device::platform() == engine::Device::android ? hosting.get() : nullptr;
}
