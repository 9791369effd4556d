#include "services/AndroidActivity.hpp"
#include "engine/Device.hpp"

AndroidActivity* AndroidActivity::current()
{
    return engine::Device::platform() == engine::Device::android ? hosting.get() : nullptr;
}
