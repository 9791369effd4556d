// The program's log. Formats are fmt's: Log::warning("no sound '{0}'", name).
#pragma once
#include "engine/base/Event.hpp"
#include <exception>
#include <fmt/format.h>
#include <string>
#include <string_view>

namespace engine {

enum class LogType { Error, Assert, Warning, Log, Exception, Debug };

// Takes everything that is logged. The default one writes to the error stream and raises Log::message.
class LogHandler {
public:
    virtual ~LogHandler() = default;
    virtual void logFormat(LogType type, const std::string& text) = 0;
    virtual void logException(const std::exception& error) = 0;
};

struct Log {
    template <class... A> static void debug(fmt::format_string<A...> f, A&&... a)
    {
        write(LogType::Debug, fmt::format(f, std::forward<A>(a)...));
    }
    template <class... A> static void info(fmt::format_string<A...> f, A&&... a)
    {
        write(LogType::Log, fmt::format(f, std::forward<A>(a)...));
    }
    template <class... A> static void warning(fmt::format_string<A...> f, A&&... a)
    {
        write(LogType::Warning, fmt::format(f, std::forward<A>(a)...));
    }
    template <class... A> static void error(fmt::format_string<A...> f, A&&... a)
    {
        write(LogType::Error, fmt::format(f, std::forward<A>(a)...));
    }
    static void write(LogType type, const std::string& text);
    static void exception(const std::exception& error); // to the current handler, once
    static void currentException();                     // the same for the one being caught
    static int exceptionCount();                        // since the program started, whoever handled them
    // Does the work. An exception that leaves it is reported, and the caller goes on.
    template <class Work> static void attempt(const Work& work)
    {
        try {
            work();
        } catch (...) {
            currentException();
        }
    }

    static LogHandler& handler();
    static void setHandler(LogHandler* handler); // none = the default one; the caller keeps it alive
    static LogHandler& defaultHandler();

    // Text, stack (may be empty) and kind of everything that the default handler writes.
    static Event<const std::string&, const std::string&, LogType>& message();
    // Exceptions that leave a thread other than the main one, if it does its work in `guard`.
    static Event<const std::exception&>& unhandled();
    static void guard(const std::function<void()>& work);
};

} // namespace engine
