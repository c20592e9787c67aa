#include "../tests/battle/model/rules/Fight.h"

using namespace BattleModel;

// Whatever can be read as a buff may lie on a battler and act at every moment, and the battle goes on.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Log::SetConsoleLevel(static_cast<LogLevel>(9));
    Buff definition;
    try {
        ReadJson({reinterpret_cast<const char*>(data), size}, definition);
    } catch (const Exception&) {
        return 0;
    }
    Fight fight;
    const auto buff = std::make_shared<Buff>(definition);
    buff->SetID("fuzz");
    buff->SetLevel(1);
    buff->AppendTo(fight.Get("knight"), fight.Get("tansy").shared_from_this(), fight.manager);
    SkillPowerModifier power;
    SkillEffectModifier effect;
    fight.context.SkillPowerModifer = &power;
    fight.context.FinalEffectModifier = &effect;
    for (const auto& [timing, actions] : definition.Actions()) {
        buff->Trigger(fight.context, timing);
        for (const auto& transition : fight.context.CascadeTransitionsFromBuff) transition->Apply();
        fight.context.CascadeTransitionsFromBuff.clear();
    }
    fight.manager.NextStep();
    return 0;
}
