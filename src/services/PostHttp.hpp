// Posts a form to the web without holding up the frame.
//
//   start(PostHttp::Post(address, {{"email", text}}, [this](const auto& answer) { show(answer.status); }, ...));
#pragma once
#include "engine/system/Net.hpp"
#include <functional>

namespace PostHttp {

using Done = std::function<void(const engine::HttpAnswer&)>;

// `onDone` gets every answer, also error statuses; `onError` is called if none came. Neither, once the component that
// runs the routine is gone.
engine::Routine Post(std::string action, engine::FormFields formData, Done onDone, Done onError);

} // namespace PostHttp
