// What makes a build one title: assets/content/build-config.json. Code asks AppModel for the first three.
#pragma once
#include "core/titles/AppModel.hpp"
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include <array>
#include <map>
#include <string>

struct SplashScreenConfig {
    engine::Color color;
    std::string nameSplashPhone = "white";
    std::string nameSplashTablet = "white";
};

class VarnelBuildConfig {
public:
    using Version = std::array<int, 3>; // major, minor, build

    // Read on first use and kept; changes last for the process. None while there is no file: the next call looks again.
    // Throws engine::Error if the file is damaged.
    static VarnelBuildConfig* Instance();
    static inline engine::Static<std::string> file{"build-config.json"};

    bool TourneyEnabled = true;
    AppModel::Environment TourneyEnvironment = AppModel::Environment::Production;
    AppModel::GameConfig ActiveConfig = AppModel::GameConfig::Title20;

    Version getVersion(AppModel::GameConfig which) const; // 0, 0, 0 for titles without one
    void setVersion(AppModel::GameConfig which, Version version);
    const SplashScreenConfig* getSplashScreenConfig(AppModel::GameConfig which) const; // none for some titles

    VarnelBuildConfig(); // with the versions of the store releases

private:
    std::map<AppModel::GameConfig, Version> versions;
    std::map<AppModel::GameConfig, SplashScreenConfig> splashScreens;
};
