#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>

#include "engine/core/Error.h"

namespace Engine::Log {
namespace {

struct State {
    std::recursive_mutex mutex;
    LogLevel consoleLevel = LogLevel::Information;
    std::vector<Listener*> listeners;
};

State& Shared() {
    static State state;
    return state;
}

constexpr const char* kNames[] = {"debug", "info", "warning", "error"};

}  // namespace

void Debug(std::string_view text) { Write(LogLevel::Debug, text); }
void Information(std::string_view text) { Write(LogLevel::Information, text); }
void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
void Error(std::string_view text) { Write(LogLevel::Error, text); }

void Write(LogLevel level, std::string_view text) {
    State& state = Shared();
    std::scoped_lock lock(state.mutex);
    if (level >= state.consoleLevel) {
        std::fprintf(stderr, "%s: %s\n", kNames[static_cast<int>(level)], Printable(text).c_str());
    }
    for (std::size_t i = state.listeners.size(); i-- > 0;) state.listeners[i]->_hear(level, text);
}

void CurrentException(std::string_view where) { Error(std::string(where) + ": " + CurrentError()->Text()); }

std::string Printable(std::string_view text) {
    const auto at = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
    std::string printable;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isLong = at(i) == 0xC2 && at(i + 1) >= 0x80 && at(i + 1) < 0xA0;  // those beyond ASCII
        const bool isControl = isLong || at(i) == 0x7F || (at(i) < ' ' && at(i) != '\n' && at(i) != '\t');
        printable += isControl ? '?' : text[i];
        i += isLong;
    }
    return printable;
}

void SetConsoleLevel(LogLevel level) {
    std::scoped_lock lock(Shared().mutex);
    Shared().consoleLevel = level;
}

Listener::Listener(std::function<void(LogLevel, std::string_view)> hear) : _hear(std::move(hear)) {
    std::scoped_lock lock(Shared().mutex);
    Shared().listeners.push_back(this);
}

Listener::~Listener() {
    std::scoped_lock lock(Shared().mutex);
    std::erase(Shared().listeners, this);
}

}  // namespace Engine::Log
