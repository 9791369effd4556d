// Questions about the device.
#pragma once
#include <string>

namespace DeviceDetection {

std::string GetDeviceModel();
bool IsSamsumgDevice();
bool CanOpenAndroidApp(const std::string& bundleID); // false on everything but Android
bool CanOpenSamsungStore();
void Test();

} // namespace DeviceDetection
