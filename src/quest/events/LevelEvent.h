#pragma once

#include <string>

#include "engine/data/Fields.h"

namespace AssetBundles {
class IBundleLoader;
}

// One event of a point on the road.
class LevelEvent {
public:
    std::string Name;  // a battle's is what its lessons know it by

    virtual ~LevelEvent() = default;
    virtual void Fields(Engine::FieldVisitor& v) { v("Name", Name); }

    // Acts now.
    virtual void OnTrigger() = 0;
    // False while its assets are on their way.
    virtual bool IsEventReady() const { return true; }
    virtual void PrepareRefAssets(AssetBundles::IBundleLoader&) {}
    virtual void ReleaseRefAssets() {}
    bool IsTrigger() const { return isTriggered; }

protected:
    bool isTriggered = false;
};
