#pragma once

#include <string>

namespace Tavrin::Omber {

// How one realtime database is reached, which `FirebaseType` names.
struct FirebaseSettingData {
    std::string FirebaseType, ProjectId, ApiKey, AndroidAppId, IOSAppId, DatabaseUrl, StorageBucket;
};

}  // namespace Tavrin::Omber
