// Reads JSON that comes from outside: files that people may have edited, answers of services.
#pragma once
#include "engine/base/Errors.hpp"
#include <nlohmann/json.hpp>
#include <string_view>

namespace engine {

// Throws, with the reason, if the text is no JSON. Also if it is nested so deeply that copying or printing it would use
// up the stack.
template <class Json = nlohmann::ordered_json> Json parseJson(std::string_view text)
{
    constexpr int deepest = 64;
    return Json::parse(text, [](int depth, auto, auto&) {
        if (depth > deepest) throw Error("it is nested too deeply");
        return true;
    });
}

} // namespace engine
