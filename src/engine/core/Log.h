#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class LogLevel { Debug, Information, Warning, Error };

// The program's log: lines go to the console and to whoever listens. Usable on every thread.
namespace Log {

void Debug(std::string_view text);
void Information(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Write(LogLevel level, std::string_view text);

// Logs the exception being handled, after the name of what it ended. Call it in a catch block.
void CurrentException(std::string_view where);

// As a terminal may get a text from outside: without the characters that would command it.
std::string Printable(std::string_view text);

// Lines below this level are not written to the console. Listeners get all.
void SetConsoleLevel(LogLevel level);

// Hears every line while it lives, on the thread that wrote it. The newest listener hears first.
class Listener {
public:
    explicit Listener(std::function<void(LogLevel, std::string_view)> hear);
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;
    ~Listener();

private:
    friend void Write(LogLevel level, std::string_view text);
    std::function<void(LogLevel, std::string_view)> _hear;
};

}  // namespace Log
}  // namespace Engine
