/*
 * Reads the settings of the services once, on first use, and answers look-ups in their maps
 * without failing on unknown keys.
 */
#include "core/titles/ServicesSettings.hpp"
#include "core/titles/Content.hpp"
#include "engine/base/Log.hpp"

const ServicesSettings& ServicesSettings::instance()
{
    static const ServicesSettings read = [] {
        ServicesSettings settings;
        try {
            const Content content = Content::load(file);
            settings.defaultSocialAppId = content["defaultSocialAppId"].text();
            settings.collectCrashes = content["collectCrashes"].flag();
            settings.landingPage = content["landingPage"].text();
            for (const std::string& word : content["analyticsKeys"].keys())
                settings.analyticsKeys[word] = content["analyticsKeys"][word].text();
            for (const std::string& feature : content["forms"].keys())
                settings.forms[feature] = content["forms"][feature].text();
        } catch (const std::exception& error) {
            // The error ends here, so callers get an object in any case. Members that weren't
            // reached keep their defaults, and collectCrashes is then true.
            engine::Log::error("Services run without settings: {0}", error.what());
        }
        return settings;
    }();
    return read;
}

const std::string& ServicesSettings::find(const std::map<std::string, std::string>& in, const std::string& key)
{
    // The result is a reference, so the empty text has to outlive the call.
    static const std::string none;
    const auto found = in.find(key);
    return found == in.end() ? none : found->second;
}
