/*
 * Turns the JSON file of offers into entries, rules and choices for one title, and numbers the
 * combinations of options. of() wraps read(), so what is thrown on the way ends in a log line and
 * a default offer. For the rules that can be chosen, variantOf() and rulesOf() undo each other, as
 * long as the order of choices and options stays the same.
 */
#include "sdk/MatchOffer.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"
#include <algorithm>

namespace sdk {

using Json = nlohmann::ordered_json;

static constexpr const char* offersFile = "content/matches.json";

static MatchOffer read(const std::string& title)
{
    const Json all = engine::parseJson(engine::readFile(engine::assetPath(offersFile)));
    const Json& titles = all.at("titles");
    const Json& from = titles.contains(title) ? titles[title] : all.at("others");

    MatchOffer offer;
    // A fresh offer already holds one free entry, which must not join those of the file.
    offer.entries.clear();
    for (const Json& entry : all.at("entries")) offer.entries.push_back(entryFrom(entry));
    offer.entry = offer.entries.at(all.at("chosenEntry"));
    offer.purse = purseFrom(all.at("purse"));
    offer.freePrize = purseFrom(all.at("freePrize"));
    if (from.contains("rules")) offer.rules = rulesFrom(from["rules"]);
    for (const std::string name : from.at("choices")) {
        const Json& row = all.at("choices").at(name);
        MatchOffer::Choice choice{row.at("rule"), row.at("label"), row.at("icon"), {}};
        for (const auto& [label, value] : row.at("options").items()) choice.options.emplace_back(label, textOf(value));
        // The preset option overwrites a fixed rule of the same name. Its label has to be among
        // the options, else at() throws; so a choice read here has at least one, and rulesOf()
        // doesn't divide by zero.
        offer.rules[choice.rule] = textOf(row["options"].at(row.at("chosen").get<std::string>()));
        offer.choices.push_back(std::move(choice));
    }
    if (offer.variants() > MatchOffer::mostVariants)
        throw engine::Error(fmt::format("more than {} ways to play", MatchOffer::mostVariants));
    return offer;
}

MatchOffer MatchOffer::of(const std::string& title)
{
    try {
        return read(title);
    } catch (const std::exception& error) {
        engine::Log::error("{}, title '{}': {}", offersFile, title, error.what());
        return {};
    }
}

int MatchOffer::variants() const
{
    int count = 1;
    for (const Choice& choice : choices) count *= int(choice.options.size());
    return count;
}

std::optional<int> MatchOffer::variantOf(const Tournament::Rules& chosen) const
{
    int variant = 0;
    for (const Choice& choice : choices) {
        const auto rule = chosen.find(choice.rule);
        const auto option = std::ranges::find_if(
            choice.options, [&](const auto& each) { return rule != chosen.end() && each.second == rule->second; });
        if (option == choice.options.end()) return {};
        // A choice is a digit whose base is its number of options. With 3 and 2 options, the third
        // and the second give 2, then 2 * 2 + 1 = 5.
        variant = variant * int(choice.options.size()) + int(option - choice.options.begin());
    }
    return variant;
}

Tournament::Rules MatchOffer::rulesOf(int variant) const
{
    Tournament::Rules chosen = rules;
    // Takes the digits off again, the last choice first: 5 % 2 = 1, then 5 / 2 = 2 and 2 % 3 = 2.
    for (auto choice = choices.rbegin(); choice != choices.rend(); ++choice) {
        const int count = int(choice->options.size());
        chosen[choice->rule] = choice->options[std::size_t(variant % count)].second;
        variant /= count;
    }
    return chosen;
}

} // namespace sdk
