/*
 * Reads the promotions from the remote configuration, asks for an update if one is due, and fills
 * a strip with tiles for other games. load() waits for the configuration, keeps the parsed
 * document for the whole run and hands over to ShowPromo(). There a forced update ends everything,
 * while an optional one lets the strip go on. Tiles are made by routines of their own, one for
 * each picture, and the strip fades in once enough of them stand. Other code can look up apps and
 * store links through the two static methods.
 */
#include "frame/home/promo/PromoLoader.hpp"
#include "core/chance/WeightedRandomBag.hpp"
#include "core/helpers/Tools.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/ServicesSettings.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Json.hpp"
#include "sdk/GameStore.hpp"
#include "services/Analytics.hpp"
#include "services/DeviceDetection.hpp"
#include "services/RemoteConfigManager.hpp"

using namespace engine;

namespace {

// No text and unreadable text both give an empty result. A missing "data" member throws and loses
// the whole document, while a missing member of one app is read as an empty string.
std::optional<PromoLoader::XPromoDict> parse(const std::string& text)
{
    if (text.empty()) return {};
    try {
        PromoLoader::XPromoDict dict;
        const auto json = parseJson<nlohmann::json>(text);
        for (const auto& app : json.at("data")) {
            const auto read = [&](const char* member) { return Tools::parseJson(member, app, std::string()); };
            // Filled by position: the order has to be that of the members of XPromoData. All of
            // them are strings, so the compiler wouldn't notice a swap.
            dict.data.push_back({read("appTitle"), read("imageCdnUrl"), read("maskcolor"), read("buttontext"),
                                 read("androidUrl"), read("samsungUrl"), read("appleUrl")});
        }
        return dict;
    } catch (const std::exception& error) {
        Log::warning("The promotions can't be read: {0}", error.what());
        return {};
    }
}

struct Version {
    int major = 0, minor = 0;
    // Compares major before minor, and as numbers: 1.10 is newer than 1.9, which a comparison of
    // the texts would deny.
    auto operator<=>(const Version&) const = default;
};

int wholeNumber(std::string_view text) { return engine::parseNumber<int>(text).value_or(0); }

// "1.12" becomes {1, 12}. A text without a dot gives 0.0, and a part that can't be read counts as
// 0.
Version versionOf(std::string_view text)
{
    const std::size_t dot = text.find('.');
    if (dot == text.npos) return {};
    return {wholeNumber(text.substr(0, dot)), wholeNumber(text.substr(dot + 1))};
}

template <class Value> Value remote(const std::string& key)
{
    // Starts as zero, false or empty, so that a value is defined even if the call doesn't write
    // one.
    Value value{};
    RemoteConfigManager::GetValue(key, value);
    return value;
}

// Our own pictures have no address on the web.
constexpr std::string_view ownPicture = "asset:";

} // namespace

// ---- tiles

void XPromoButton::Configure(std::string appTitle, std::string buttonText, std::string link, Color maskColor,
                             const Sprite* picture)
{
    _appTitle = std::move(appTitle);
    _url = std::move(link);
    _mask->color = maskColor;
    _image->sprite = picture;
    _text->text = std::move(buttonText);
}

void XPromoButton::openUrlOnClick()
{
    // Takes the slot from where the tile is anchored, not from its place in a list: an anchor at
    // 0.3 of the width gives 3 + 1 = 4, one at the left edge gives 1.
    const int slot = roundHalfEven(10 * rect().anchorMin().x) + 1;
    Analytics::track("view App", {{"App", _appTitle}, {"slot", slot}});
    sdk::GameStore::visit(_appTitle, _url);
}

// Needs nothing but _url, the one field that linkPrompts() sets on the buttons of the prompts.
void XPromoButton::openUrlOnClickNoTrack() { Device::openLink(_url); }

// ---- the document

const PromoLoader::XPromoData* PromoLoader::GetAppXPromoData(const std::string& appTitle)
{
    // The result points into the shared document, which load() replaces only while there is none.
    // If a title is listed twice, the first entry counts.
    const auto& dict = sXPromoDict.get();
    if (!dict) return nullptr;
    for (const XPromoData& app : dict->data)
        if (app.appTitle == appTitle) return &app;
    return nullptr;
}

std::string PromoLoader::GetPlatformUrl(const XPromoData& app)
{
    switch (Device::platform()) {
    case Device::iPhone:
        return app.appleUrl;
    case Device::android:
        return DeviceDetection::CanOpenSamsungStore() ? app.samsungUrl : app.androidUrl;
    default:
        // Elsewhere there is no store link to choose, so the app makes no difference.
        return ServicesSettings::instance().landingPage;
    }
}

// ---- the strip

void PromoLoader::started()
{
    Tools::Hide(Ref(object()));
    if (auto* group = object().get<CanvasGroup>()) group->blocksInput = false; // nobody taps what can't be seen
    start(load());
}

Routine PromoLoader::load()
{
    while (!RemoteConfigManager::initialized) co_await frame();
    // Only a document that could be read is kept. After a failure it stays unset, and the next
    // loader that starts tries again.
    if (!sXPromoDict.get()) sXPromoDict = parse(remote<std::string>("xpromo"));
    co_await ShowPromo();
}

Routine PromoLoader::ShowPromo()
{
    constexpr std::size_t places = 3;
    constexpr double fadeTime = 0.3;
    // The update check comes before the switch that hides the strip, so prompts appear even where
    // the strip is turned off. Without a document there is neither.
    if (!sXPromoDict.get() || mustUpdate()) co_return;
    if (remote<bool>("hideXpromo")) {
        Log::info("Skipping xpromo.");
        co_return;
    }
    drawTiles();
    while (tiles.size() < places) co_await frame();
    auto* group = object().get<CanvasGroup>();
    if (!group) co_return;
    // Undoes what started() did, now that there is something to tap.
    group->blocksInput = true;
    const double begin = Time::real();
    for (double time = 0; time <= fadeTime; time = Time::real() - begin) {
        group->alpha = float(time / fadeTime);
        co_await frame();
    }
    // The loop ends with the first frame past the fade time, so its last alpha is usually a little
    // below 1.
    group->alpha = 1;
}

bool PromoLoader::mustUpdate()
{
    const auto forceDay = remote<long long>("forceUpdateDay");
    const auto text = remote<std::string>("version");
    const Version published = versionOf(text), current = versionOf(Device::appVersion());
    Log::info("Current Version [{0}.{1}] and Published Version [{2}.{3}]", current.major, current.minor,
              published.major, published.minor);
    const std::string& title = AppModel::AppTitle(AppModel::ActiveConfig());
    // The store link of the running title comes from its own entry in the same document, so
    // without that entry there is no prompt.
    const XPromoData* own = GetAppXPromoData(title);
    if (!own) {
        Log::warning("Our app title is not found in RemoteConfig xpromo data: {0}", title);
        return false;
    }
    if (!versionUpdatePopup || !forcedVersionUpdatePopup) {
        Log::warning("Missing versionUpdatePopup or forcedVersionUpdatePopup!  Can't do version upgrade "
                     "notifications.");
        return false;
    }
    if (text.empty()) {
        Log::warning("Update message disabled because \"version\" is not in RemoteConfig.");
        return false;
    }
    if (current >= published) {
        Log::info("Current version is at least as new as published version in RemoteConfig.");
        return false;
    }
    // Before a prompt is shown, so that its button has an address from the start.
    linkPrompts(GetPlatformUrl(*own));
    constexpr long long secondsADay = 24 * 60 * 60;
    // Days are counted whole and in UTC. With forceDay 20000 the prompt is still optional on day
    // 20000 and forced from day 20001 on.
    const bool isForced = forceDay < Time::utcSeconds() / secondsADay;
    (isForced ? forcedVersionUpdatePopup : versionUpdatePopup)->setActive(true);
    // False after the optional prompt, too: ShowPromo() then goes on and shows the strip.
    return isForced;
}

void PromoLoader::linkPrompts(const std::string& store) const
{
    auto* optional = versionUpdatePopup->getBelow<XPromoButton>(true);
    auto* forced = forcedVersionUpdatePopup->getBelow<XPromoButton>(true);
    // Both buttons are needed even though one prompt is shown: if either is missing, no link is
    // set.
    if (!optional || !forced) return Log::error("Upgrade UI don't have XPromoButton in them.");
    optional->_url = forced->_url = store;
}

void PromoLoader::drawTiles()
{
    constexpr int draws = 3;
    WeightedRandomBag<const XPromoData*> bag;
    // Each app has its weight under a key made from its title: an app called "Foo" is weighted by
    // "xpromo_Foo". The bag's pointers lead into the shared document, not to copies.
    for (const XPromoData& app : sXPromoDict.get()->data) bag.AddEntry(&app, remote<double>("xpromo_" + app.appTitle));
    for (int i = 0; i < draws; i++) {
        const XPromoData* app = nullptr;
        if (!bag.GetRandom(true, app)) continue;
        // An app whose colour can't be read gets no tile. The routines run side by side, so a slow
        // picture doesn't hold up the others.
        if (const auto color = parseColor(app->maskcolor)) start(MakeButtonAfterImage(*app, *color));
    }
}

// Takes both by value, because the routine goes on after drawTiles() has returned and its local
// colour is gone.
Routine PromoLoader::MakeButtonAfterImage(XPromoData app, Color maskColor)
{
    constexpr int firstError = 400;
    const Sprite* picture = nullptr;
    if (app.imageCdnUrl.starts_with(ownPicture)) {
        // Cuts off the prefix: "asset:shell/mail" finds the sprite "shell/mail", with no download.
        picture = Sprite::find(app.imageCdnUrl.substr(ownPicture.size()));
    } else {
        const auto answer = download(app.imageCdnUrl);
        co_await answered(answer);
        if (!answer->error.empty() || answer->status >= firstError) {
            Log::error("{0}", answer->error.empty() ? "HTTP status " + std::to_string(answer->status) : answer->error);
            co_return;
        }
        picture = Sprite::decode(app.imageCdnUrl, answer->body);
    }
    if (!picture) co_return;
    SceneObject& tile = copy(*buttonTemplate, &transform());
    tile.name = app.appTitle;
    const std::string link = GetPlatformUrl(app);
    tile.need<XPromoButton>().Configure(app.appTitle, app.buttontext, link, maskColor, picture);
    // ShowPromo() waits on this count, so a tile joins only when it is complete; the early returns
    // above add nothing.
    tiles.emplace_back(tile);
}
