#include "engine/system/Store.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Files.hpp"
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <random>
#include <sstream>

namespace engine {

namespace fs = std::filesystem;
using Values = std::map<std::string, int, std::less<>>;

namespace {

struct Kept {
    fs::path file; // none: nothing is written
    Values values;
    bool hasChanged = false, hasFailed = false;
    std::string deviceId;
};

Kept& kept()
{
    static auto& kept = *new Static<Kept>;
    return *kept;
}

std::optional<std::string> readFile(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    if (!in) return {};
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

// Throws if the text is no store.
Values parse(const std::string& text)
{
    Values values;
    const auto json = nlohmann::json::parse(text);
    if (!json.is_object()) throw std::runtime_error("not a list of settings");
    for (const auto& [key, value] : json.items()) {
        if (!value.is_number_integer() || value.get<long long>() != value.get<int>())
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
static const bool isRegistered = (atPhase(Phase::FrameEnd, saveWithNewScene), true);

void Store::open(std::string_view title)
{
    save();
    Kept& store = kept();
    store.file = dataFolder() / fmt::format("{}.settings.json", title);
    store.values.clear();
    store.hasChanged = store.hasFailed = false;
    std::error_code unknown;
    if (!fs::exists(store.file, unknown) && !unknown) return;
    try {
        const auto text = readFile(store.file);
        if (!text) throw std::runtime_error("can't be read"); // which must not end in an empty one replacing it
        store.values = parse(*text);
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
    if (found == values.end())
        values.emplace(key, value);
    else
        found->second = value;
    kept().hasChanged = true;
}
void Store::remove(std::string_view key)
{
    Values& values = kept().values;
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    kept().hasChanged = true;
}

void Store::save()
{
    Kept& store = kept();
    if (!store.hasChanged || store.file.empty()) return;
    std::string error;
    // A key may be any bytes; what is no text would else make the whole store unwritable.
    const std::string text = nlohmann::json(store.values).dump(2, ' ', false, nlohmann::json::error_handler_t::replace);
    store.hasChanged = !writeAtomically(store.file, text + "\n", &error);
    if (store.hasChanged && !store.hasFailed) Log::error("The settings are not saved yet. {}", error);
    store.hasFailed = store.hasChanged;
}

const std::string& Store::deviceId()
{
    std::string& id = kept().deviceId;
    if (!id.empty()) return id;
    const fs::path file = dataFolder() / "device-id";
    if (const auto text = readFile(file)) id = text->substr(0, text->find_first_of("\r\n"));
    if (!id.empty()) return id;
    id = randomId();
    std::string error;
    if (!writeAtomically(file, id + "\n", &error))
        Log::warning("The device id lasts only until the program ends. {}", error);
    return id;
}

} // namespace engine
