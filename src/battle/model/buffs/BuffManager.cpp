/*
 * Keeps the table of buff definitions and makes the copies that get applied. A lookup tries the
 * table first and then the source, whose answer is stored for next time; AddBuffData builds its
 * buff through the same path.
 */
#include "battle/model/buffs/BuffManager.h"

#include "battle/model/buffs/Buff.h"
#include "engine/core/Log.h"

namespace BattleModel {

BuffManager& BuffManager::GetInstance() {
    static BuffManager instance;
    return instance;
}

void BuffManager::Add(std::string id, Buff definition) {
    auto buff = std::make_shared<Buff>(std::move(definition));
    buff->SetID(id);
    _buffTable.insert_or_assign(std::move(id), std::move(buff));
}

const Buff* BuffManager::Find(std::string_view id) {
    if (const auto found = _buffTable.find(id); found != _buffTable.end()) return found->second.get();
    if (!_source) return nullptr;
    std::string key(id);
    auto loaded = _source(key);
    // A miss isn't stored, so the source is asked again at the next lookup of this id.
    if (!loaded) return nullptr;
    loaded->SetID(key);
    return _buffTable.emplace(std::move(key), std::move(loaded)).first->second.get();
}

const Buff* BuffManager::GetBuffRef(std::string_view id) {
    const Buff* buff = Find(id);
    if (!buff) Log::Error("Buff [" + std::string(id) + "] didn't exist.");
    return buff;
}

std::shared_ptr<Buff> BuffManager::InstantiateBuff(std::string_view id) {
    const Buff* definition = GetBuffRef(id);
    return definition ? std::make_shared<Buff>(*definition) : nullptr;
}

std::shared_ptr<Buff> AddBuffData::GetBuff() const {
    auto buff = BuffManager::GetInstance().InstantiateBuff(BuffId);
    if (!buff) return nullptr;
    // The default of -1, like 0, keeps the definition's own duration; a 3 replaces it.
    if (OverwriteDuration > 0) buff->SetDuration(OverwriteDuration);
    buff->SetLevel(LevelStack);
    return buff;
}

}  // namespace BattleModel
