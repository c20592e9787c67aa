#include "battle/view/stage/BattlerAssets.h"

#include <algorithm>
#include <optional>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/BuffManager.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "data/design/AssetNameRule.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/scene/Templates.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/players/KyrraExtensionMethod.h"

using namespace Engine;
using BattleModel::BattleCharacter;
using BattleModel::Buff;
namespace Rule = Tavrin::Omber::AssetNameRule;

namespace {

using Keys = std::vector<std::string>;

std::string PathOf(const std::string& file) { return "battlers/" + file + ".json"; }

std::optional<Json> ReadFile(const Assets& assets, const std::string& path) {
    const auto text = assets.Read(path);
    if (!text) return std::nullopt;
    return Json::Parse(*text, {.file = path, .uniqueNames = true});
}

std::string BuffPath(const std::string& id) { return "buffs/" + id + ".json"; }

// With those that they bring in their turn.
void FindBuffs(const Assets& assets, const Json& rules, Keys& buffs) {
    static constexpr std::string_view kNames[] = {"BuffId", "buffId", "BuffID", "_buffID"};
    for (const Json& item : rules.Items()) FindBuffs(assets, item, buffs);
    for (const auto& [name, value] : rules.Members()) {
        const std::string* const id = value.If<std::string>();
        if (!id || std::ranges::find(kNames, name) == std::end(kNames)) {
            FindBuffs(assets, value, buffs);
        } else if (!id->empty() && std::ranges::find(buffs, *id) == buffs.end()) {
            buffs.push_back(*id);
            if (const auto buff = ReadFile(assets, BuffPath(*id))) FindBuffs(assets, *buff, buffs);
        }
    }
}

void ListReferences(BattleCharacterAsset& battler) {
    if (battler.prefab) {
        using namespace Kyrra::KyrraExtensionMethod;
        RefKeys keys;
        for (const auto* skill : battler.prefab->Root().GetAllInChildren<Kyrra::KSequence>(true)) {
            if (!skill->IsEmpty()) keys = GetSequenceRefKey(*skill, std::move(keys));
        }
        battler.ReferenceEffectKeysForBattle = std::move(keys[EFFECT_KEY]);
        battler.ReferenceSFXKeysForBattle = std::move(keys[SFX_KEY]);
    }
    battler.ReferenceEffectKeysForAssist = battler.ReferenceEffectKeysForBattle;
    battler.ReferenceBuffKeysForAssist = battler.ReferenceBuffKeysForBattle;
    battler.ReferenceSFXKeysForAssist = battler.ReferenceSFXKeysForBattle;
}

// The same for all ranks, but some have colours of their own.
AssetRef<Template> BodyOf(Assets& assets, const std::string& file, const std::string& look) {
    const std::string body = "bodies/" + file;
    if (look == file || !assets.Find("art/rigs/" + look + ".json")) return assets.Load<Template>(body);
    const Json set = Json::Object{{"Rig/skeleton:SkeletonRenderer.rig", look}};
    return AssetRef<Template>(MakeTemplate(Json::Object{{"template", body}, {"set", set}}, look));
}

std::unique_ptr<Asset> ReadBattler(Assets& assets, std::string_view id) {
    // One file serves all ranks and looks: "h0001" has "h0001s3_skin". Only a coat that changes fights has its own.
    const std::string look = Rule::FullAssetIdToAssetId(id);
    std::string file = look;
    auto rules = ReadFile(assets, PathOf(file));
    if (!rules && Rule::IsMatchCharacterAssetIdRegex(file)) {
        file = Rule::AssetIdToModelId(file);
        rules = ReadFile(assets, PathOf(file));
    }
    const std::string path = PathOf(file);
    if (!rules) throw Exception("there is no file " + path);
    std::shared_ptr<BattleCharacter> character;
    FromJson(*rules, character, {.file = path, .strict = true});
    if (!character) throw Exception(path + " is empty");
    character->SetAssetId(std::string(id));
    auto battler = std::make_unique<BattleCharacterAsset>();
    battler->name = id;
    if (!character->IsViewlessPlaceholder()) battler->prefab = BodyOf(assets, file, look);
    battler->character = std::move(character);
    FindBuffs(assets, *rules, battler->ReferenceBuffKeysForBattle);
    ListReferences(*battler);
    return battler;
}

}  // namespace

BattlerAssets::BattlerAssets(App& app) : _app(app) {
    app.Part<Assets>().AddLoader<BattleCharacterAsset>(ReadBattler);
    BattleModel::BuffManager::GetInstance().SetSource([this](const std::string& id) { return ReadBuff(id); });
}

BattlerAssets::~BattlerAssets() { BattleModel::BuffManager::GetInstance().SetSource({}); }

std::shared_ptr<Buff> BattlerAssets::ReadBuff(const std::string& id) const {
    const std::string path = BuffPath(id);
    const auto rules = ReadFile(_app.Part<Assets>(), path);
    if (!rules) return nullptr;
    auto buff = std::make_shared<Buff>();
    FromJson((*rules)["Model"], *buff, {.file = path, .strict = true});
    return buff;
}
