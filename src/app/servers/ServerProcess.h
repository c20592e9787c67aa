#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

#include "engine/core/FunctionRef.h"

namespace Tavrin::Omber {

// Begins a program, which ends with this one at the latest. What `inside` does happens in it before anything else.
pid_t BeginProgram(std::vector<std::string> command, Engine::FunctionRef<void()> inside = [] {});
// Waits for its end, and answers its exit code; what was ended by a signal has none, and answers 1.
int EndOf(pid_t program);

// The stand-in servers as a program of their own, which ends with this object, and with this program.
class ServerProcess {
public:
    // The program with its arguments. Waits until it serves; throws when it doesn't.
    explicit ServerProcess(std::vector<std::string> command);
    ServerProcess(const ServerProcess&) = delete;
    ServerProcess& operator=(const ServerProcess&) = delete;
    ~ServerProcess();

    // "http://127.0.0.1:8750".
    const std::string& Address() const { return _address; }

private:
    pid_t _id = -1;
    std::string _address;
};

}  // namespace Tavrin::Omber
