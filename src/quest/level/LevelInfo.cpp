#include "quest/level/LevelInfo.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/text/Format.h"

namespace Tavrin::Omber::Quest {

using namespace Engine;

namespace {

// Some members are objects, others texts that hold one. Null where there is nothing.
Json Unwrap(const Json& member) {
    const std::string* const text = member.If<std::string>();
    if (!text) return member;
    return text->empty() ? Json() : Json::Parse(*text);
}

template <class T>
std::optional<T> ReadPart(const Json& level, const char* name) {
    const Json part = Unwrap(level[name]);
    if (part.IsNull()) return std::nullopt;
    if (!part.IsObject()) throw Exception(Format("\"{0}\" is no object", name));
    return FromJson<T>(part);
}

// Each says which class it is, by the name that authors know or by ours.
EnemySetModel ReadEnemySet(const std::string& name, const Json& member) {
    const Json set = Unwrap(member);
    if (!set.IsObject()) throw Exception(Format("the enemy set \"{0}\" is no object", name));
    if (const Json* type = set.Find("$type")) {
        const std::string stated = type->Text();
        if (stated != "EnemySetAsset" && stated != "EnemySetModel") {
            throw Exception(Format("the enemy set \"{0}\" can't be a {1}", name, stated));
        }
    }
    return FromJson<EnemySetModel>(set);
}

}  // namespace

std::shared_ptr<LevelInfo> ReadLevelInfo(std::string_view json) {
    const Json level = Json::Parse(json);
    if (!level.IsObject()) throw Exception("a level is no object");
    auto info = std::make_shared<LevelInfo>();
    if (!level["name"].IsNull()) info->Name = level["name"].Text();
    info->ActorData = ReadPart<LevelActorData>(level, "actor");
    info->EventData = ReadPart<LevelEventModel>(level, "event");
    using Waves = OrderedMap<std::string, BattleWave>;
    info->WaveSet = Quest::WaveSet(ReadPart<Waves>(level, "waves").value_or(Waves()));
    const Json sets = Unwrap(level["enemySet"]);
    if (!sets.IsNull() && !sets.IsObject()) throw Exception("\"enemySet\" is no object");
    for (const auto& [name, set] : sets.Members()) info->EnemySetData.Add(name, ReadEnemySet(name, set));
    return info;
}

}  // namespace Tavrin::Omber::Quest
