#include "quest/level/LevelActorData.h"

#include "engine/core/Log.h"
#include "engine/text/Format.h"

LevelActorData::Key LevelActorData::GetActorKey(std::string_view tag) const {
    if (const ActorAssetName* character = ActorCharacterTable.Find(tag)) return {character->Name, true};
    if (const ActorAssetName* object = ActorObjectTable.Find(tag)) return {object->Name, false};
    Engine::Log::Error(Engine::Format("[LevelActorData] Actor with tag {0} not found", tag));
    return {};
}

std::string LevelActorData::GetActorObjectKey(std::string_view tag) const {
    if (const ActorAssetName* object = ActorObjectTable.Find(tag)) return object->Name;
    Engine::Log::Information(Engine::Format("[LevelActorData] Actor object with tag {0} not found", tag));
    return {};
}

std::vector<std::string> LevelActorData::NamesOf(const Table& table) {
    std::vector<std::string> names;
    for (const auto& [tag, asset] : table) names.push_back(asset.Name);
    return names;
}
