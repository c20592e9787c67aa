#pragma once

#include <string>

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

// How one realtime database is reached.
struct FirebaseSettingData {
    std::string FirebaseType, ProjectId, ApiKey, AndroidAppId, IOSAppId, DatabaseUrl, StorageBucket;

    void Fields(Engine::FieldVisitor& v) {
        v("FirebaseType", FirebaseType);
        v("ProjectId", ProjectId);
        v("ApiKey", ApiKey);
        v("AndroidAppId", AndroidAppId);
        v("IOSAppId", IOSAppId);
        v("DatabaseUrl", DatabaseUrl);
        v("StorageBucket", StorageBucket);
    }
};

}  // namespace Tavrin::Omber
