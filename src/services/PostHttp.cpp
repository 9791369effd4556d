/*
 * Sends the form, suspends until the request is answered, then calls the callback for success or
 * failure if it isn't empty. The parameters are held by value, so they survive the wait.
 */
#include "services/PostHttp.hpp"
#include "engine/base/Log.hpp"
#include "sdk/Forms.hpp"

engine::Routine PostHttp::Post(std::string action, engine::FormFields formData, Done onDone, Done onError)
{
    const auto answer = sdk::postForm(action, std::move(formData));
    co_await engine::answered(answer);
    const bool hasFailed = !answer->error.empty();
    if (hasFailed) engine::Log::info("Got Error: {0}", answer->error);
    if (const Done& done = hasFailed ? onError : onDone) done(*answer);
}
