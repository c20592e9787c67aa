/*
 * Keeps a name index of an object's direct children so that others can aim at them, and puts a
 * generated object's highlight layer back on reset.
 */
#include "sequencer/targets/TargetableParts.h"

#include "engine/core/Log.h"
#include "engine/core/Trimmed.h"
#include "engine/render/Layers.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"

namespace Kyrra {

void TargetablePartCollector::Refresh() {
    _partList.clear();
    for (const SceneObject* child : Object().Children()) {
        // The first child of a name wins: with "Head" and "Head " both trim to "Head", and the
        // second is ignored.
        _partList.try_emplace(std::string(Trimmed(child->Name())), &child->Transform());
    }
}

Engine::Transform* TargetablePartCollector::GetTargetedPart(std::string_view partName) {
    // A filled list isn't rebuilt here, so a child added later is found only after another
    // Refresh.
    if (_partList.empty()) Refresh();
    const auto found = _partList.find(partName);
    if (found != _partList.end() && found->second) return found->second.Get();
    Log::Error(Format("Targetable part {0} not found under object {1}", partName, Object().Path()));
    return nullptr;
}

std::vector<std::string> TargetablePartCollector::GetTargetablePartList() {
    Refresh();
    std::vector<std::string> names;
    for (const auto& [name, part] : _partList) names.push_back(name);
    return names;
}

void KyrraGeneratedObject::Reset() {
    if (Object().Layer() == Layers::NumberOf("Highlighted")) {
        Object().SetLayerInChildren(Layers::NumberOf("GamePlayCharacter"));
    }
}

}  // namespace Kyrra
