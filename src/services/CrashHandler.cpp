/*
 * Puts itself in the place of the log handler and listens for unhandled exceptions and logged
 * messages. Plain text goes on to the former handler; exceptions end in LogAndQuit, which reports
 * them and, during a round, quits. The hook waits for the cloud services, and only the handler
 * that is installed takes it down again.
 */
#include "services/CrashHandler.hpp"
#include "engine/base/Errors.hpp"
#include "engine/system/Device.hpp"
#include "sdk/Cloud.hpp"
#include "services/CloudServicesInit.hpp"

using engine::Log;
using engine::LogType;

void CrashHandler::started()
{
    static const engine::AtReset resets([] { GameInProgress = false; });
    if (*defaultLogHandler) return;
    CloudServicesInit::afterInit([self = engine::Ref<CrashHandler>(this)] {
        // Checked again when the queue runs: the component may be gone by then, or another one
        // that queued earlier may have installed its hook.
        if (self && !*defaultLogHandler) self->HookCrashHandler();
    });
}

void CrashHandler::HookCrashHandler()
{
    unhandled = Log::unhandled().add(OnUnhandledException);
    // Must be read before setHandler, or logFormat would forward to itself without end.
    defaultLogHandler = &Log::handler();
    Log::setHandler(this);
    message = Log::message().add(logMsgRecv);
    engine::keepAlive(object());
}

void CrashHandler::destroyed()
{
    // A second handler that never got hooked must leave the installed one alone.
    if (&Log::handler() != this) return;
    Log::setHandler(*defaultLogHandler);
    Log::unhandled().remove(unhandled);
    Log::message().remove(message);
    defaultLogHandler = nullptr;
}

void CrashHandler::logFormat(LogType type, const std::string& text) { (*defaultLogHandler)->logFormat(type, text); }

void CrashHandler::logException(const std::exception& error) { LogAndQuit("Varnel CrashHandler.LogException", error); }

void CrashHandler::OnUnhandledException(const std::exception& error)
{
    LogAndQuit("Varnel CrashHandler.OnUnhandledException", error);
}

void CrashHandler::logMsgRecv(const std::string& text, const std::string& stack, LogType type)
{
    // The message arrives as text, so it is wrapped in an Error for the reporter, with the stack
    // as the line logged beside it.
    if (type == LogType::Exception) LogAndQuit(stack, engine::Error(text));
}

void CrashHandler::LogAndQuit(const std::string& line, const std::exception& error)
{
    if (sdk::CrashReporter::isCollecting()) {
        sdk::CrashReporter::log(line);
        sdk::CrashReporter::record(error);
    }
    // Does not depend on whether reports are collected, and comes last so that the report is
    // handed over before the quit.
    if (GameInProgress) engine::Device::quit(-1);
}

engine::Routine CrashHandler::selfTest()
{
    co_await engine::frame();
    try {
        throw engine::Error("CrashHandler self-test: caught");
    } catch (const engine::Error&) {
    }
    // Leaves the routine uncaught and so tries the whole path of the hook; the one above must not
    // show up in a report.
    throw engine::Error("CrashHandler self-test: uncaught");
}
