#include "battle/model/rules/RuleTools.h"

#include "battle/model/rules/Integers.h"
#include "engine/core/Log.h"

namespace BattleModel {

void LogRuleFault(std::string_view text) { Log::Error("Fault in a battle rule: " + std::string(text)); }

std::int32_t DrawBelow(std::int32_t end) {
    Random& random = IBattleManager::GlobalRandom();
    if (end > 0) return random.Range(0, end);
    if (end < 0) LogRuleFault("a random range ends below 0");
    random.Next();
    return 0;
}

std::int32_t Remainder(std::int32_t value, std::int32_t divisor) {
    if (divisor != 0) return Wrapped(std::int64_t{value} % divisor);
    LogRuleFault("a remainder by 0");
    return 0;
}

namespace BuffValueHelpers {

std::int32_t BuffFieldGetter(const IBuff* buff, BuffEnums::BuffIntergerField field) {
    if (!buff) return 0;
    switch (field) {
        using enum BuffEnums::BuffIntergerField;
        case Duration: return buff->Duration();
        case Level: return buff->Level();
        case CoolDown: return buff->CountDown();
        case UserDefined: return buff->UserDefineVariable();
    }
    return 0;
}

std::int32_t CharacterFieldGetter(const IBattleCharacter* character, BuffEnums::CharacterIntegerField field) {
    if (!character) return 0;
    switch (field) {
        using enum BuffEnums::CharacterIntegerField;
        case HP: return character->Hp();
        case MaxHP: return character->MaxHp();
        case HpPercent: return character->HpPercent();
        case InverseHpPercent: return 100 - character->HpPercent();
        case Armor: return character->Armor();
        case MaxArmor: return character->MaxArmor();
        case ArmorPercent: return character->ArmorPercent();
        case InverseArmorPercent: return 100 - character->ArmorPercent();
        case BasePower: return character->BasePower();
        case FullPower: return character->FullPower();
        case EnemyRank: return character->EnemyRank();
    }
    return 0;
}

Box<ISingleInteger> ConvertIntgerWithRatio(Box<ISingleInteger> orig, float ratio, float levelRatio) {
    const auto times = [](Box<ISingleInteger> left, float by) {
        MultiplyFloat product;
        product.left = std::move(left);
        product.ratio = by;
        return product;
    };
    if (ratio != 1) orig = times(std::move(orig), ratio);
    if (levelRatio == 0) return orig;
    MultiplyInt product;
    product.left = std::move(orig);
    product.right = times(ThisBuffLevel(), levelRatio);
    return product;
}

}  // namespace BuffValueHelpers
}  // namespace BattleModel
