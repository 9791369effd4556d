/*
 * Sends log lines and exceptions to one replaceable handler; the default one prints to stderr,
 * then raises the message event. Work run in guard takes another way: its exceptions are printed
 * directly and raise the unhandled event on the thread that threw them.
 */
#include "engine/base/Log.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Static.hpp"
#include <cstdio>

namespace engine {

namespace {
class ErrorStream : public LogHandler {
    void logFormat(LogType type, const std::string& text) override
    {
        // Indexed by the value of LogType, so the order must match the enum.
        static constexpr const char* marks[] = {"error: ", "assert: ", "warning: ", "", "exception: ", "debug: "};
        std::fprintf(stderr, "%s%s\n", marks[int(type)], text.c_str());
        Log::message()(text, "", type);
    }
    void logException(const std::exception& error) override
    {
        logFormat(LogType::Exception, errorKind(error) + ": " + error.what());
    }
};
LogHandler* current = nullptr;
} // namespace

LogHandler& Log::defaultHandler()
{
    static ErrorStream stream;
    return stream;
}
LogHandler& Log::handler() { return current ? *current : defaultHandler(); }
void Log::setHandler(LogHandler* handler)
{
    // Static, so the reset is set up once, at the first call, however often the handler changes.
    static const AtReset resets([] { current = nullptr; });
    current = handler;
}
void Log::write(LogType type, const std::string& text) { handler().logFormat(type, text); }
static int exceptions = 0;
int Log::exceptionCount() { return exceptions; }
void Log::exception(const std::exception& error)
{
    // Counted first, so it holds even if the handler throws.
    exceptions++;
    handler().logException(error);
}
void Log::currentException()
{
    try {
        // Rethrows the exception being handled to learn its type; outside a catch block this would
        // terminate the program.
        throw;
    } catch (const std::exception& error) {
        exception(error);
    } catch (...) {
        exception(Error("something that is no exception was thrown"));
    }
}
Event<const std::string&, const std::string&, LogType>& Log::message()
{
    static Event<const std::string&, const std::string&, LogType> event;
    return event;
}
Event<const std::exception&>& Log::unhandled()
{
    static Event<const std::exception&> event;
    return event;
}
void Log::guard(const std::function<void()>& work)
{
    try {
        work();
    } catch (const std::exception& error) { // the log and its listeners belong to the main thread
        std::fprintf(stderr, "exception in a thread: %s: %s\n", errorKind(error).c_str(), error.what());
        unhandled()(error);
    }
}

} // namespace engine
