/*
 * Puts names, scores, rules and match codes into words, and gets codes back out of what people
 * type or paste. The sentences about a match are made from what the desk holds at the moment of
 * the call. An invitation and its reading belong together: both rely on the same opening words and
 * on the question mark behind the game's name.
 */
#include "shell/Wording.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Utf8.hpp"
#include <cmath>
#include <fmt/format.h>

using sdk::MatchDesk;

constexpr std::string_view challenge = "Can you beat me in ";

std::string initialOf(const std::string& name)
{
    std::size_t end = 0;
    if (!name.empty()) engine::nextLetter(name, end);
    std::string letter = name.substr(0, end);
    // Only a letter of one byte is raised: "mira" gives "M", but "élan" keeps its small "é", which
    // toupper can't change byte by byte.
    if (end == 1) letter[0] = char(std::toupper(letter[0]));
    return letter;
}

std::string nameOf(const MatchDesk::Score& score)
{
    return score.level ? fmt::format("{}, level {}", score.name, score.level) : score.name;
}

std::string toBeat(const MatchDesk::Score& score)
{
    return fmt::format("{} has {}. Beat that!", score.name, Formatter::commaSep(int(std::lround(score.score))));
}

std::string matchGoal()
{
    const MatchDesk& desk = MatchDesk::instance();
    // An earlier first try goes before the rival's score.
    if (const auto first = desk.firstTry())
        return fmt::format("Only your first try counts: {}.", Formatter::commaSep(int(std::lround(*first))));
    const auto rival = desk.rival();
    return rival && !rival->level ? toBeat(*rival) : "";
}

std::string textOf(const sdk::Purse& amount)
{
    // Cents win over points: 60 cents read "0.60 play money", and an empty purse "0 points".
    return amount.cents ? fmt::format("{:.2f} play money", float(amount.cents) / 100)
                        : fmt::format("{} points", Formatter::commaSep(int(amount.points)));
}

std::string matchOfCode()
{
    const MatchDesk& desk = MatchDesk::instance();
    std::string rules;
    // A rule is named only if its value is among the options of its choice; others go unsaid.
    for (const MatchDesk::Choice& choice : desk.choices())
        for (const auto& [label, value] : choice.options)
            if (const auto rule = desk.rules.find(choice.rule); rule != desk.rules.end() && rule->second == value)
                rules += fmt::format("{}{} to {}", rules.empty() ? "" : ", ", choice.label, label);
    const std::string known = matchGoal();
    if (rules.empty()) return known.empty() ? sameBoards : known;
    return fmt::format("It sets {}.{}{}", rules, known.empty() ? "" : "\n", known);
}

std::string invitation()
{
    return fmt::format("{}{}? Choose \"Play match\" and type this code: {}", challenge,
                       AppModel::ProductName(AppModel::ActiveConfig()), MatchDesk::instance().sentCode());
}

// Gathers the first six digits, whatever stands between them, and keeps the text behind them:
// "code: 482917 Mira 1284" becomes "482 917 Mira 1284".
std::string codeIn(const std::string& text)
{
    constexpr std::size_t digits = codeWidth - 1, half = digits / 2;
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    std::string code;
    std::size_t at = 0;
    for (; at < text.size() && code.size() < digits; at++)
        if (isDigit(text[at])) code += text[at];
    while (at < text.size() && isDigit(text[at])) at++; // too many
    // The gap comes with the fourth digit: "482" stays whole, "4829" becomes "482 9".
    if (code.size() > half) code.insert(half, 1, ' ');
    return code + text.substr(at);
}

std::string otherGameIn(const std::string& message)
{
    const std::size_t at = message.find(challenge);
    if (at == message.npos) return {};
    const std::size_t from = at + challenge.size();
    // Without a question mark the count is still larger than the text, and substr takes all that
    // is left.
    const std::string game = message.substr(from, message.find('?', from) - from);
    return game == AppModel::ProductName(AppModel::ActiveConfig()) ? "" : game;
}
