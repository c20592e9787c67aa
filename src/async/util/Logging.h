#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

// Logs of one's own, for code that is given its log.
namespace Tavrin::uLog {

// Where the lines of a logger go.
class ILogHandler {
public:
    virtual ~ILogHandler() = default;
    virtual void Log(Engine::LogLevel type, std::string_view text) = 0;
    virtual void LogException(const Engine::ErrorPtr& error) = 0;
};

// Formats messages for its handler: `logger.Log(Engine::LogLevel::Warning, "{0} of {1}", 3, 5);`
class Logger {
public:
    explicit Logger(std::shared_ptr<ILogHandler> handler) : _handler(std::move(handler)) {}

    template <class... Values>
    void Log(Engine::LogLevel type, std::string_view format, const Values&... values) const {
        _handler->Log(type, Engine::Format(format, values...));
    }
    void LogException(const Engine::ErrorPtr& error) const { _handler->LogException(error); }

private:
    std::shared_ptr<ILogHandler> _handler;
};

// The process's console, as plain lines.
class ConsoleLogHandler final : public ILogHandler {
public:
    void Log(Engine::LogLevel type, std::string_view text) override;
    void LogException(const Engine::ErrorPtr& error) override;
};

class NullLogHandler final : public ILogHandler {
public:
    void Log(Engine::LogLevel, std::string_view) override {}
    void LogException(const Engine::ErrorPtr&) override {}
};

// Puts "prefix: " before messages, not before errors.
class PrefixDecorator final : public ILogHandler {
public:
    PrefixDecorator(std::string prefix, std::shared_ptr<ILogHandler> handler)
        : _prefix(std::move(prefix)), _handler(std::move(handler)) {}
    void Log(Engine::LogLevel type, std::string_view text) override;
    void LogException(const Engine::ErrorPtr& error) override { _handler->LogException(error); }

private:
    std::string _prefix;
    std::shared_ptr<ILogHandler> _handler;
};

class RecordingLogHandler final : public ILogHandler {
public:
    const std::vector<std::string>& RecordedLines() const { return _recordedLines; }
    void Log(Engine::LogLevel, std::string_view text) override { _recordedLines.emplace_back(text); }
    void LogException(const Engine::ErrorPtr& error) override { _recordedLines.push_back(error->Text()); }

private:
    std::vector<std::string> _recordedLines;
};

namespace LogManager {

// The program's log.
const Logger& DebugLogger();
const Logger& NullLogger();
const Logger& ConsoleLogger();

}  // namespace LogManager
}  // namespace Tavrin::uLog
