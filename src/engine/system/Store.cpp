#include "engine/system/Store.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"
#include <climits>
#include <map>
#include <random>
#include <set>

namespace engine {

namespace fs = std::filesystem;
using Values = std::map<std::string, int, std::less<>>;

namespace {

struct Kept {
    fs::path file; // none: nothing is written
    Values values;
    std::set<std::string, std::less<>> changed; // keys that the file doesn't have like that yet
    bool hasFailed = false;
    std::string deviceId;
};

Kept& kept()
{
    static auto& kept = *new Static<Kept>;
    return *kept;
}

// Throws if the text is no store.
Values parse(const std::string& text)
{
    Values values;
    const auto json = parseJson(text);
    if (!json.is_object()) throw std::runtime_error("not a list of settings");
    for (const auto& [key, value] : json.items()) {
        const bool isHuge = value.is_number_unsigned() && value.get<unsigned long long>() > INT_MAX;
        if (!value.is_number_integer() || isHuge || value.get<long long>() != value.get<int>())
            throw std::runtime_error("'" + key + "' is no whole number");
        values[key] = value.get<int>();
    }
    return values;
}

// Beside the old place, under a name that is still free.
bool setAside(const fs::path& file)
{
    fs::path aside;
    std::error_code error;
    int number = 1;
    do aside = file.string() + ".damaged-" + std::to_string(number++);
    while (fs::exists(aside, error));
    fs::rename(file, aside, error);
    if (error)
        Log::error("{} is damaged and can't be set aside ({}): settings are not saved", file.string(), error.message());
    else
        Log::warning("{} was damaged: it is now {}, and the settings start afresh", file.string(), aside.string());
    return !error;
}

std::string randomId()
{
    std::random_device chance;
    std::string id;
    for (int i = 0; i < 4; i++) id += fmt::format("{:08x}", chance());
    return id;
}

} // namespace

// With a new scene a round may have ended: whatever happens to the program, its score should stay.
static void saveWithNewScene()
{
    static double before = 0;
    if (Time::scene() < before) Store::save();
    before = Time::scene();
}
static const AtPhase savesWithNewScenes(Phase::FrameEnd, saveWithNewScene);

// Throws if there is a file, but no sense in it.
static Values readStore(const fs::path& file)
{
    std::error_code unknown;
    if (!fs::exists(file, unknown) && !unknown) return {};
    return parse(readFile(file)); // can't be read: that must not end in an empty one replacing it
}

void Store::open(std::string_view title)
{
    save();
    Kept& store = kept();
    store.file = dataFolder() / fmt::format("{}.settings.json", title);
    store.values.clear(), store.changed.clear();
    store.hasFailed = false;
    try {
        store.values = readStore(store.file);
    } catch (const std::exception& error) {
        Log::warning("{}: {}", store.file.string(), error.what());
        if (!setAside(store.file)) store.file.clear();
    }
}

int Store::getInt(std::string_view key, int fallback)
{
    const auto found = kept().values.find(key);
    return found == kept().values.end() ? fallback : found->second;
}
bool Store::has(std::string_view key) { return kept().values.contains(key); }
void Store::setInt(std::string_view key, int value)
{
    Values& values = kept().values;
    const auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), value);
    kept().changed.emplace(key);
}
void Store::remove(std::string_view key)
{
    Values& values = kept().values;
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    kept().changed.emplace(key);
}

// The title may be open in another window, too: what that one has saved stays, except for what has changed here.
void Store::refresh()
{
    Kept& store = kept();
    if (store.file.empty()) return;
    Values others;
    try {
        others = readStore(store.file);
    } catch (const std::exception&) {
        return; // damaged meanwhile: what is known here is better
    }
    for (const std::string& key : store.changed)
        if (const auto mine = store.values.find(key); mine != store.values.end())
            others[key] = mine->second;
        else
            others.erase(key);
    store.values = std::move(others);
}

void Store::save()
{
    Kept& store = kept();
    if (store.changed.empty() || store.file.empty()) return;
    const FileLock turn(store.file.parent_path()); // of the programs that change its files
    refresh();
    std::string error;
    // A key may be any bytes; what is no text would else make the whole store unwritable.
    const std::string text = nlohmann::json(store.values).dump(2, ' ', false, nlohmann::json::error_handler_t::replace);
    const bool isSaved = writeAtomically(store.file, text + "\n", &error);
    if (isSaved)
        store.changed.clear();
    else if (!store.hasFailed)
        Log::error("The settings are not saved yet. {}", error);
    store.hasFailed = !isSaved;
}

const std::string& Store::deviceId()
{
    std::string& id = kept().deviceId;
    if (!id.empty()) return id;
    const fs::path file = dataFolder() / "device-id";
    try {
        const std::string text = readFile(file);
        id = text.substr(0, text.find_first_of("\r\n"));
    } catch (const Error&) { // the first start
    }
    if (!id.empty()) return id;
    id = randomId();
    std::string error;
    if (!writeAtomically(file, id + "\n", &error))
        Log::warning("The device id lasts only until the program ends. {}", error);
    return id;
}

} // namespace engine
