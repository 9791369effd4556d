// How the stand-ins of the outside services keep what was sent to them.
#pragma once
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string_view>

namespace sdk {

// Appends {"time": ..., "call": call, ...details} as one line to the data folder's file `service`.jsonl. From any
// thread. A full disk is reported once and changes nothing else.
void record(std::string_view service, std::string_view call, const nlohmann::ordered_json& details);

// Calls `work` on the main thread, at least a frame from now and after so many real seconds.
void later(float seconds, std::function<void()> work);

double shortest(float value); // 0.6f as the number that reads 0.6

} // namespace sdk
