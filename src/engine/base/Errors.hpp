// Programming errors throw one of these; the engine reports an escaped one once and goes on with the next component.
#pragma once
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace engine {

struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};
struct ArgumentError : Error {
    using Error::Error;
};
struct InvalidOperationError : Error {
    using Error::Error;
};
struct InvalidCastError : Error {
    using Error::Error;
};
struct ApplicationError : Error {
    using Error::Error;
};
struct IndexError : Error {
    using Error::Error;
};
struct NullReferenceError : Error {
    using Error::Error;
};
struct KeyNotFoundError : Error {
    using Error::Error;
};

// A class as its author calls it, without namespaces: "Label".
std::string typeName(const std::type_info& type);
// The kind of an exception as it is written into logs and crash reports: "InvalidOperationError".
std::string errorKind(const std::exception& error);

} // namespace engine
