/*
 * Answers questions about the device model and about other Android apps. The app queries go
 * through the hosting activity and come down to a plain yes or no.
 */
#include "services/DeviceDetection.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Device.hpp"
#include "services/AndroidActivity.hpp"
#include <algorithm>

using engine::Log;

namespace DeviceDetection {

std::string GetDeviceModel()
{
    const std::string model = engine::Device::model();
    Log::info("Device model: {0}", model);
    return model;
}

bool IsSamsumgDevice()
{
    std::string model = GetDeviceModel();
    // Taken as unsigned char because tolower is undefined for negative values. "SM-1" becomes
    // "sm-1", and the search below finds "sm-" anywhere in the model, not just at its start.
    std::transform(model.begin(), model.end(), model.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return model.find("sm-") != std::string::npos;
}

bool CanOpenAndroidApp(const std::string& bundleID)
{
    AndroidActivity* activity = AndroidActivity::current();
    if (!activity) return false;
    Log::info(" ********LaunchOtherApp ");
    try {
        return activity->canLaunch(bundleID);
    } catch (const std::exception& error) {
        // A failed query counts as no, so the caller cannot tell it from an app that is absent;
        // the log can.
        Log::info("exception{0}", error.what());
        return false;
    }
}

bool CanOpenSamsungStore() { return CanOpenAndroidApp("com.sec.android.app.samsungapps"); }
void Test() { Log::info("{0}", CanOpenSamsungStore() ? "Yes" : "No"); }

} // namespace DeviceDetection
