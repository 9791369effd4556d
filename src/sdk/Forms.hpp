// Forms that players fill in. An address that begins with "standin:" belongs to the stand-in, which writes the call
// down and answers as the newsletter's service does; any other one is posted to the web.
#pragma once
#include "engine/system/Net.hpp"

namespace sdk {

// Filled on the main thread in a later frame.
std::shared_ptr<const engine::HttpAnswer> postForm(const std::string& address, engine::FormFields fields);

} // namespace sdk
