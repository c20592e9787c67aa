#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "async/util/GameObjectPool.h"
#include "engine/scene/Component.h"
#include "sequencer/model/Enums.h"

namespace Kyrra {

using namespace Engine;

// The places of a body that others aim at, by name.
class ITargetablePartCollector {
public:
    // None, and an error in the log, when the body has no such place.
    virtual Transform* GetTargetedPart(std::string_view partName) = 0;
    virtual std::vector<std::string> GetTargetablePartList() = 0;

protected:
    ~ITargetablePartCollector() = default;
};

// Collects its direct children by their names.
class TargetablePartCollector : public Component, public ITargetablePartCollector {
public:
    void OnStart() override { Refresh(); }

    Engine::Transform* GetTargetedPart(TargetablePart part) { return GetTargetedPart(NameOf(part)); }
    Engine::Transform* GetTargetedPart(std::string_view partName) override;
    std::vector<std::string> GetTargetablePartList() override;

private:
    void Refresh();

    std::map<std::string, Ref<Engine::Transform>, std::less<>> _partList;
};

// Marks an effect that a timeline has made.
class KyrraGeneratedObject : public Component, public ISpawnable {
public:
    // Nothing that is parked stays highlighted.
    void Reset() override;
};

}  // namespace Kyrra
