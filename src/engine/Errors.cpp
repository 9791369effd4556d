/*
 * Yields an exception's bare class name: the demangled dynamic type, or the raw one if demangling
 * fails.
 */
#include "engine/Errors.hpp"
#include <cxxabi.h>
#include <memory>

namespace engine {

std::string errorKind(const std::exception& error)
{
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status),
                                                std::free);
    std::string whole = name ? name.get() : typeid(error).name();
    // "engine::Error" becomes "Error".
    return whole.substr(whole.rfind(':') == whole.npos ? 0 : whole.rfind(':') + 1);
}

} // namespace engine
