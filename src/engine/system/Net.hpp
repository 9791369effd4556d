// Requests to the web, off the main thread. http and https only, certificates checked, also on redirects.
#pragma once
#include "engine/base/Routine.hpp"
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct HttpAnswer {
    bool isDone = false;
    long status = 0; // 0 when no answer came
    std::string body;
    std::string error; // transport failure (name, refused, broken, timed out); empty for an HTTP error status
};

using FormFields = std::vector<std::pair<std::string, std::string>>;

// Sends fields, percent-encoded. `answer` is filled on the main thread at the start of a later frame; dropping it
// leaves the transfer harmless.
std::shared_ptr<const HttpAnswer> postForm(const std::string& url, FormFields fields, float timeout = 20);
std::shared_ptr<const HttpAnswer> download(const std::string& url, float timeout = 20);
// Waits for an answer: co_await engine::answered(answer);
Routine answered(std::shared_ptr<const HttpAnswer> answer);

} // namespace engine
