#include "server/Faults.h"

#include "engine/core/Arguments.h"

namespace StandIn {

Faults::Faults(const std::vector<std::string>& written) {
    for (const std::string& text : written) {
        const auto equals = text.find('=');
        if (!text.starts_with('/') || equals == std::string::npos || equals + 1 == text.size()) {
            throw Engine::ArgumentError("\"" + text + "\" isn't written as PATH=KIND[:TIMES]");
        }
        const auto colon = text.find(':', equals);
        const int times = colon == std::string::npos
                              ? -1
                              : Engine::Arguments::ToNumber(std::string_view(text).substr(colon + 1), 1, 1000000);
        _faults.push_back({text.substr(0, equals), text.substr(equals + 1, colon - equals - 1), times});
    }
}

std::string Faults::Next(std::string_view path) {
    const std::lock_guard lock(_lock);
    for (Fault& fault : _faults) {
        const bool fits = fault.path.ends_with('/') ? path.starts_with(fault.path) : path == fault.path;
        if (!fits || fault.times == 0) continue;
        if (fault.times > 0) --fault.times;
        return fault.kind;
    }
    return {};
}

}  // namespace StandIn
