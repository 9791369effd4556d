#include "core/titles/ServicesSettings.hpp"
#include "core/titles/Content.hpp"
#include "engine/base/Log.hpp"

const ServicesSettings& ServicesSettings::instance()
{
    static const ServicesSettings read = [] {
        ServicesSettings settings;
        try {
            const Content file = Content::load("services.json");
            settings.defaultSocialAppId = file["defaultSocialAppId"].text();
            settings.collectCrashes = file["collectCrashes"].flag();
            settings.landingPage = file["landingPage"].text();
            for (const std::string& word : file["analyticsKeys"].keys())
                settings.analyticsKeys[word] = file["analyticsKeys"][word].text();
            for (const std::string& feature : file["forms"].keys())
                settings.forms[feature] = file["forms"][feature].text();
        } catch (const std::exception& error) {
            engine::Log::error("Services run without settings: {0}", error.what());
        }
        return settings;
    }();
    return read;
}

const std::string& ServicesSettings::find(const std::map<std::string, std::string>& in, const std::string& key)
{
    static const std::string none;
    const auto found = in.find(key);
    return found == in.end() ? none : found->second;
}
