// What the outside services need to know: assets/content/services.json. Keys and addresses live there, not in code.
#pragma once
#include <map>
#include <string>

struct ServicesSettings {
    static constexpr const char* file = "services.json";
    static const ServicesSettings& instance(); // a missing or damaged file is logged once; all is empty then

    std::string defaultSocialAppId;
    bool collectCrashes = true;
    std::string landingPage;                          // where all titles are shown, for devices without a store
    std::map<std::string, std::string> analyticsKeys; // by title word
    std::map<std::string, std::string> forms;         // addresses by the feature that posts to them: "newsletter"

    // Empty where the title or feature has none.
    const std::string& analyticsKey(const std::string& appTitle) const { return find(analyticsKeys, appTitle); }
    const std::string& form(const std::string& feature) const { return find(forms, feature); }

private:
    static const std::string& find(const std::map<std::string, std::string>& in, const std::string& key);
};
