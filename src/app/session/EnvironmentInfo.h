#pragma once

#include <cstdint>
#include <string>

namespace Tavrin::Omber {

// Which program this is, and which revisions it runs on. The title shows it to whoever reports a fault.
struct EnvironmentInfo {
    std::string BuildNumber;
    std::string ConfigName;
    std::uint64_t ConfigRevision = 0;
    std::uint64_t AssetRevision = 0;
    std::uint64_t GameDataRevision = 0;
};

}  // namespace Tavrin::Omber
