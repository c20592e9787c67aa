#include <cstdio>
#include <vector>

#include "battle/model/buffs/Buff.h"
#include "battle/model/rules/CompareOperator.h"
#include "battle/model/rules/RuleInterfaces.h"

namespace BattleModel {
namespace {

std::string Words(const KindTable& kinds, const std::type_info& type, const auto& fields);

std::string_view SetterOpToString(BuffEnums::SetterOp op) {
    switch (op) {
        using enum BuffEnums::SetterOp;
        case Overwrite: return "=";
        case Plus: return "+=";
        case Module: return "%=";
    }
    return "<unknown>";
}

std::string EnumWords(std::int32_t value, const EnumTable& names) {
    if (&names == &NamesOf(NumericCompareOperator{})) {
        return std::string(CompareOperatorHelper::OperatorToString(static_cast<NumericCompareOperator>(value)));
    }
    if (&names == &BuffEnums::NamesOf(BuffEnums::SetterOp{})) {
        return std::string(SetterOpToString(static_cast<BuffEnums::SetterOp>(value)));
    }
    if (names.form != EnumForm::Flags || value == 0) {
        const auto name = names.NameOf(value);
        return name.empty() ? std::to_string(value) : std::string(name);
    }
    std::string all;
    for (const EnumName& flag : names.names) {
        if (flag.value == 0 || (value & flag.value) != flag.value) continue;
        if (!all.empty()) all += ", ";
        all += flag.name;
    }
    return all;
}

// Puts each member of a rule into words.
class MemberWords : public FieldVisitor {
public:
    std::vector<std::string> members;
    bool lastFlag = false;

    void Visit(const Key&, void* member, const TypeRecord& type) override { members.push_back(WordsOf(member, type)); }

private:
    std::string WordsOf(void* member, const TypeRecord& type) {
        switch (type.kind) {
            case FieldKind::Bool: lastFlag = *static_cast<bool*>(member); return {};
            case FieldKind::Integer: return std::to_string(*static_cast<std::int32_t*>(member));
            case FieldKind::Float: {
                char text[64];
                std::snprintf(text, sizeof(text), "%.2f", static_cast<double>(*static_cast<float*>(member)));
                return text;
            }
            case FieldKind::Text: return *static_cast<std::string*>(member);
            case FieldKind::Enum: return EnumWords(*static_cast<std::int32_t*>(member), *type.names());
            case FieldKind::Record: {  // what it is about stands first
                MemberWords record;
                type.fields(member, record);
                return record.members.front();
            }
            case FieldKind::Owned: {
                void* node = type.owned->get(member);
                if (!node) return {};
                return Words(*type.owned->kinds(), type.owned->typeOf(node),
                             [&](FieldVisitor& visitor) { type.owned->fields(node, visitor); });
            }
            default: return {};
        }
    }
};

// {0}, {1}, ... stand for the members; {1+1} adds to a number. Of two texts with "|" between them, the first holds when
// the last flag among the members is set.
std::string Words(const KindTable& kinds, const std::type_info& type, const auto& fields) {
    const KindRow* row = kinds.ByType(type);
    if (!row) return {};
    MemberWords words;
    fields(words);

    std::string_view text = row->text;
    if (const auto bar = text.find('|'); bar != text.npos) {
        text = words.lastFlag ? text.substr(0, bar) : text.substr(bar + 1);
    }
    std::string result;
    for (auto open = text.find('{'); open != text.npos; open = text.find('{')) {
        result += text.substr(0, open);
        const auto index = static_cast<std::size_t>(text[open + 1] - '0');
        std::string member = words.members.at(index);
        if (const char sign = text[open + 2]; sign != '}') {
            member = std::to_string(std::stoll(member) + (sign == '+' ? 1 : -1));
        }
        result += member;
        text.remove_prefix(text.find('}', open) + 1);
    }
    return result.append(text);
}

std::string Joined(const auto& parts, std::string_view between, const auto& words) {
    std::string all;
    for (const auto& part : parts) {
        if (!all.empty()) all += between;
        all += words(part);
    }
    return all;
}

std::string When(const std::vector<Box<IConditionOfModel>>& conditions) {
    const auto words = [](const auto& each) { return each ? "(" + each->ToString() + ")" : "()"; };
    return conditions.empty() ? "" : "當" + Joined(conditions, "而且", words) + ": ";
}

}  // namespace

std::string IRule::Describe(const KindTable& kinds) const {
    return Words(kinds, typeid(*this), [this](FieldVisitor& visitor) { const_cast<IRule*>(this)->Fields(visitor); });
}

std::string BuffAction::ToDescription() const { return TargetField ? TargetField->ToString() : ""; }

std::string BuffSequence::ToDescription() const {
    return When(Conditions) + Joined(Actions, ", ", [](const BuffAction& each) { return each.ToDescription(); });
}

std::string BuffEffect::ToDescription() const {
    return When(Conditions) + Joined(Actions, "; ", [](const BuffSequence& each) { return each.ToDescription(); });
}

std::string BuffDescriptionHelper::GenerateTextDescription(const Buff::ActionTable& actions) {
    return Joined(actions, "\n", [](const auto& row) { return NameOf(row.first) + ": " + row.second.ToDescription(); });
}

}  // namespace BattleModel
