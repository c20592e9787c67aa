#include "async/util/Logging.h"

#include <iostream>

namespace Tavrin::uLog {
namespace {

class EngineLogHandler final : public ILogHandler {
public:
    void Log(Engine::LogLevel type, std::string_view text) override { Engine::Log::Write(type, text); }
    void LogException(const Engine::ErrorPtr& error) override { Engine::Log::Error(error->Text()); }
};

}  // namespace

void ConsoleLogHandler::Log(Engine::LogLevel, std::string_view text) {
    std::cout << Engine::Log::Printable(text) << std::endl;
}
void ConsoleLogHandler::LogException(const Engine::ErrorPtr& error) { Log(Engine::LogLevel::Error, error->Text()); }

void PrefixDecorator::Log(Engine::LogLevel type, std::string_view text) {
    _handler->Log(type, _prefix + ": " + std::string(text));
}

const Logger& LogManager::DebugLogger() {
    static const Logger logger(std::make_shared<EngineLogHandler>());
    return logger;
}
const Logger& LogManager::NullLogger() {
    static const Logger logger(std::make_shared<NullLogHandler>());
    return logger;
}
const Logger& LogManager::ConsoleLogger() {
    static const Logger logger(std::make_shared<ConsoleLogHandler>());
    return logger;
}

}  // namespace Tavrin::uLog
