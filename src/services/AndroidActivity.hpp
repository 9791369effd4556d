// The Android activity that hosts the program, as far as it is needed here.
#pragma once
#include "engine/base/Static.hpp"
#include <cstdint>
#include <functional>
#include <string>

class AndroidActivity {
public:
    virtual ~AndroidActivity() = default;
    virtual bool canLaunch(const std::string& package) = 0;
    virtual void runOnUiThread(std::function<void()> target) = 0;
    // Only on the UI thread.
    virtual void setWindowFlags(std::int32_t flags, std::int32_t mask) = 0;
    virtual void setSystemUiVisibility(std::int32_t value) = 0;
    virtual void setStatusBarColor(std::int32_t argb) = 0;
    virtual void setNavigationBarColor(std::int32_t argb) = 0;

    // Set by the platform at the start; it stays with the caller.
    static inline engine::Static<AndroidActivity*> hosting{nullptr};
    static AndroidActivity* current(); // none on every other platform
};
