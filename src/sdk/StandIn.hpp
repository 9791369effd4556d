// What the stand-ins of the outside services share.
#pragma once
#include "engine/system/Files.hpp"
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace sdk {

// Appends {"time": ..., "call": call, ...details} as one line to the data folder's file `service`.jsonl. From any
// thread. A full disk is reported once; what it has no room for is kept until there is.
void record(std::string_view service, std::string_view call, const nlohmann::ordered_json& details,
            engine::Flush flush = engine::Flush::Later);
void recordRest(); // tries again what there was no room for: before the program ends

// Calls `work` on the main thread, at least a frame from now and after so many real seconds.
void later(float seconds, std::function<void()> work);

// "seed=7 cash=0.6" as pairs, for play scripts. Throws engine::ArgumentError if a word has another form.
std::vector<std::pair<std::string, std::string>> settingsIn(std::string_view words);
double numberIn(const std::string& text); // 0 or more, else it throws the same
int wholeNumberIn(const std::string& text);

double shortest(float value); // 0.6f as the number that reads 0.6

} // namespace sdk
