#include "sdk/Forms.hpp"
#include "sdk/StandIn.hpp"
#include <nlohmann/json.hpp>
#include <string_view>

namespace sdk {

constexpr std::string_view scheme = "standin:", emailField = "email_address";

static bool isEmail(std::string_view text)
{
    // Needs something before the first @, no space or second @ after it, and a dot inside the
    // host: "b.c" will do, ".c" and "b." won't.
    const std::size_t at = text.find('@');
    if (at == 0 || at == text.npos || text.find_first_of(" @", at + 1) != text.npos) return false;
    const std::string_view host = text.substr(at + 1);
    const std::size_t dot = host.rfind('.');
    return dot != host.npos && dot > 0 && dot + 1 < host.size();
}

std::shared_ptr<const engine::HttpAnswer> postForm(const std::string& address, engine::FormFields fields)
{
    constexpr float way = 0.8f; // the letter is off for that long
    constexpr long fine = 200, notAnAddress = 400;
    if (!address.starts_with(scheme)) return engine::postForm(address, std::move(fields));

    long status = fine;
    nlohmann::ordered_json details;
    for (const auto& [name, value] : fields)
        if (name != emailField)
            details[name] = value; // who signs up is nobody's business here
        else if (!isEmail(value))
            status = notAnAddress;
    // Set after the loop, so it wins over a form field of the same name.
    details["status"] = status;
    record("forms", address.substr(scheme.size()), details);
    auto answer = std::make_shared<engine::HttpAnswer>();
    // Sets the status before isDone, so whoever waits for isDone finds it filled in.
    later(way, [answer, status] { answer->status = status, answer->isDone = true; });
    return answer;
}

} // namespace sdk
