// Reports every exception that nobody caught, and every one that is logged, to the crash reporter. In the middle of a
// round the program then ends with exit code -1: a match must not go on in a broken state.
#pragma once
#include "engine/base/Log.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include <atomic>

class CrashHandler : public engine::Component, public engine::LogHandler {
public:
    // True from the start of a match's or title's game scene until the score is saved or the round left.
    static inline std::atomic<bool> GameInProgress{false}; // also read when an exception leaves another thread

    void logFormat(engine::LogType type, const std::string& text) override;
    void logException(const std::exception& error) override;
    // Throws two exceptions in its second frame, one of which nobody catches.
    engine::Routine selfTest();
    void ThrowExceptions() {} // for test builds; this one throws none

protected:
    void started() override;
    void destroyed() override;

private:
    void HookCrashHandler();
    static void OnUnhandledException(const std::exception& error);
    static void logMsgRecv(const std::string& text, const std::string& stack, engine::LogType type);
    static void LogAndQuit(const std::string& line, const std::exception& error);

    static inline engine::Static<engine::LogHandler*> defaultLogHandler{nullptr}; // set while the hook is installed
    int unhandled = 0, message = 0;                                               // numbers of its listeners
};
