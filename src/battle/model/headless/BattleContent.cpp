#include "battle/model/headless/BattleContent.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <iterator>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/BuffManager.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/data/Numbers.h"

namespace BattleModel {
namespace {

constexpr std::array<std::string_view, 4> kNamesOfBuffs{"BuffId", "buffId", "BuffID", "_buffID"};
constexpr std::string_view kNameOfSkill = "SkillID", kNamesOfSkillSets = "OrderList";

bool IsHero(BattleCharacter& battler) { return dynamic_cast<FriendCharacter*>(&battler); }
bool IsAssistant(BattleCharacter& battler) {
    auto* hero = dynamic_cast<FriendCharacter*>(&battler);
    return hero && hero->AssistantSkill();
}
bool IsEnemyOrPlace(BattleCharacter& battler) {
    return dynamic_cast<EnemyCharacter*>(&battler) || dynamic_cast<SummonSlot*>(&battler);
}
template <StoneType color>
bool IsOf(BattleCharacter& battler) {
    return battler.StoneType() == color;
}

// The members that name a battler, and who may stand there.
constexpr struct {
    std::string_view member;
    bool (*isFit)(BattleCharacter& battler);
    const char* fault;
} kNamesOfBattlers[] = {
    {"Friends", IsHero, "is no hero"},
    {"Assistants", IsAssistant, "has no skill to assist with"},
    {"Id", IsEnemyOrPlace, "is no enemy"},
    {"Gold", IsOf<StoneType::Gold>, "has another colour"},
    {"Black", IsOf<StoneType::Black>, "has another colour"},
    {"White", IsOf<StoneType::White>, "has another colour"},
};

Json Parse(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream || std::filesystem::is_directory(file)) throw Exception(file.string() + ": can't be read");
    const std::string text(std::istreambuf_iterator<char>(stream), {});
    return text.empty() ? Json() : Json::Parse(text, {.file = file.string(), .uniqueNames = true});
}

// As the file has it, as far as that can be told.
std::string NameOfKey(const void* key, const TypeRecord& type) {
    if (type.kind == FieldKind::Text) return *static_cast<const std::string*>(key);
    const std::int64_t number = LoadInteger(key, type);
    const std::string_view name = type.names ? type.names()->NameOf(number) : std::string_view();
    return name.empty() ? std::to_string(number) : std::string(name);
}

}  // namespace

// Walks through what was read. A rule must have all its children, and what is named must exist. With a battle, only
// whether it has those whom the battler summons.
class NameCheck final : public FieldVisitor {
public:
    NameCheck(BattleContent& content, std::string file, const BattleCharacter* battler = nullptr,
              const BattleFile* battle = nullptr)
        : _content(content), _place(std::move(file) + ": "), _battler(battler), _battle(battle) {}

    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        const bool isFirst = _place.ends_with(": ");
        Within((isFirst ? "" : ".") + std::string(key.StoredName()), [&] { Check(key.name, member, type); });
    }

private:
    void Within(const std::string& step, auto&& work) {
        const std::size_t before = _place.size();
        _place += step;
        work();
        _place.resize(before);
    }
    void Fault(const std::string& text) { _content._faults.push_back(_place + ": " + text); }

    void Check(std::string_view name, void* member, const TypeRecord& type) {
        switch (type.kind) {
            case FieldKind::Text: CheckName(name, *static_cast<const std::string*>(member)); break;
            case FieldKind::Record: CheckMembers(false, [&] { type.fields(member, *this); }); break;
            case FieldKind::Owned:
                if (void* node = type.owned->get(member)) {
                    CheckMembers(type.owned->kinds() != nullptr, [&] { type.owned->fields(node, *this); });
                } else if (_inNode && !_battle) {
                    Fault("is missing");
                }
                break;
            case FieldKind::List:
                for (std::size_t i = 0; i < type.list->size(member); ++i) {
                    const Scope inNode(_inNode, true);  // a list has no gaps
                    Within("[" + std::to_string(i) + "]",
                           [&] { Check(name, type.list->at(member, i), type.element()); });
                }
                break;
            case FieldKind::Map: {
                struct Context {
                    NameCheck& check;
                    const TypeRecord& type;
                } context{*this, type};
                type.map->each(member, &context, [](void* c, const void* key, void* value) {
                    auto& [check, type] = *static_cast<Context*>(c);
                    const std::string step = NameOfKey(key, type.key());
                    check.Within("." + step, [&] { check.Check(step, value, type.element()); });
                });
                break;
            }
            default: break;
        }
    }

    struct Scope {
        Scope(bool& flag, bool value) : flag(flag), before(std::exchange(flag, value)) {}
        ~Scope() { flag = before; }
        bool& flag;
        bool before;
    };
    void CheckMembers(bool isNode, auto&& visit) {
        const Scope inNode(_inNode, isNode);
        visit();
    }

    void CheckName(std::string_view member, const std::string& name) {
        if (_battle) {
            if (member == "AssetName" && !_battle->FindSummon(name)) Fault("the battle summons no \"" + name + "\"");
            return;
        }
        if (std::ranges::find(kNamesOfBuffs, member) != kNamesOfBuffs.end()) {
            if (!_content.LoadBuff(name)) Fault("there is no buff \"" + name + "\"");
        } else if (member == kNameOfSkill && _battler) {
            if (!_battler->GetSkill(name)) Fault("there is no skill \"" + name + "\"");
        } else if (member == kNamesOfSkillSets && _battler) {
            if (!_battler->IsSkillsetIdExists(name)) Fault("there is no skill set \"" + name + "\"");
        }
        for (const auto& [place, isFit, fault] : kNamesOfBattlers) {
            if (member != place) continue;
            if (!_content.LoadBattler(name)) return Fault("there is no battler \"" + name + "\"");
            const auto& battler = _content._battlers.find(name)->second;
            if (battler && !isFit(*battler)) Fault("battler \"" + name + "\" " + fault);
        }
    }

    BattleContent& _content;
    std::string _place;
    const BattleCharacter* _battler;
    const BattleFile* _battle;
    bool _inNode = false;  // directly inside a rule, whose children must all be there
};

template <class T>
void BattleContent::Read(const std::filesystem::path& file, T& into, const char* member) {
    JsonOptions options{.file = file.string(), .strict = true};
    options.report = [this](const std::string& fault) { _faults.push_back(fault); };
    try {
        const Json json = Parse(file);
        const Json& part = member ? json[member] : json;
        const std::string place = member ? std::string(member) + ": " : "";
        if (part.IsNull()) throw Exception(file.string() + ": " + place + "is empty");
        FromJson(part, into, options);
    } catch (const Exception& fault) {
        _faults.push_back(fault.what());
    }
}

void BattleContent::ThrowFaults() {
    if (_faults.empty()) return;
    std::string text;
    for (const std::string& fault : std::exchange(_faults, {})) text += (text.empty() ? "" : "\n") + fault;
    throw Exception(text);
}

bool BattleContent::LoadBattler(const std::string& id) {
    const auto [entry, isNew] = _battlers.try_emplace(id);
    auto& battler = entry->second;
    if (battler) return true;
    const auto file = _root / "battlers" / (id + ".json");
    if (!std::filesystem::exists(file)) return false;
    if (!isNew) return true;  // its faults are noted
    Read(file, battler);
    if (!battler) return true;
    battler->SetAssetId(id);
    NameCheck check(*this, file.string(), battler.get());
    battler->Fields(check);
    return true;
}

bool BattleContent::LoadBuff(const std::string& id) {
    if (const auto found = _buffs.find(id); found != _buffs.end()) return found->second;
    const auto file = _root / "buffs" / (id + ".json");
    _buffs[id] = std::filesystem::exists(file);
    if (!_buffs[id]) return false;
    Buff buff;
    Read(file, buff, "Model");  // beside it stand the icon and the effect
    NameCheck check(*this, file.string());
    buff.Fields(check);
    BuffManager::GetInstance().Add(id, std::move(buff));
    return true;
}

const BattleCharacter& BattleContent::Authored(const std::string& id) {
    LoadBattler(id);
    ThrowFaults();
    const auto& authored = _battlers.find(id)->second;
    if (!authored) throw Exception("there is no battler \"" + id + "\"");
    return *authored;
}

std::shared_ptr<BattleCharacter> BattleContent::NewBattler(const std::string& id) {
    auto battler = Authored(id).Clone();
    if (!battler->IsViewlessPlaceholder()) battler->InitCharacter();
    return battler;
}

BattleFile BattleContent::ReadBattle(const std::filesystem::path& file) {
    BattleFile battle;
    Read(file, battle);
    NameCheck check(*this, file.string());
    battle.Fields(check);
    const auto checkSummons = [&](const std::vector<EnemyEntry>& enemies) {
        for (const EnemyEntry& entry : enemies) {
            const auto found = _battlers.find(entry.Id);
            if (found == _battlers.end() || !found->second) continue;
            NameCheck summons(*this, file.string() + ": " + entry.Id, found->second.get(), &battle);
            found->second->Fields(summons);
        }
    };
    std::ranges::for_each(battle.Waves, checkSummons);
    checkSummons(battle.Summons);
    ThrowFaults();
    return battle;
}

}  // namespace BattleModel
