/*
 * Shortens type names for logs to what follows the last colon; errorKind passes the exception's
 * dynamic type.
 */
#include "engine/base/Errors.hpp"
#include <cxxabi.h>
#include <memory>

namespace engine {

std::string typeName(const std::type_info& type)
{
    int status = 0;
    // __cxa_demangle allocates with malloc, hence std::free.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    std::string whole = name ? name.get() : type.name();
    return whole.substr(whole.rfind(':') == whole.npos ? 0 : whole.rfind(':') + 1);
}
std::string errorKind(const std::exception& error) { return typeName(typeid(error)); }

} // namespace engine
