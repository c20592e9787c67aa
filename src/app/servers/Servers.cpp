#include "app/servers/Servers.h"

#include <iterator>
#include <sstream>

namespace Tavrin::Omber {

Servers::Servers(std::string program, std::string packed, std::string state)
    : _program(std::move(program)), _packed(std::move(packed)), _state(std::move(state)) {}

void Servers::Begin(const std::vector<std::string>& faults) {
    End();
    std::vector<std::string> command{_program, "--port", _port, "--packed", _packed, "--state", _state};
    for (const std::string& fault : faults) command.insert(command.end(), {"--fail", fault});
    _process.emplace(std::move(command));
    _address = _process->Address();
    _port = _address.substr(_address.rfind(':') + 1);
}

std::vector<std::string> FaultsOf(const std::string& text) {
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

}  // namespace Tavrin::Omber
