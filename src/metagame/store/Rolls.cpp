#include "metagame/store/Rolls.h"

#include "data/player/GashaponSelectInfo.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Shared {

using Tessel::MonadPtr;
using Tessel::None;

namespace {

int TimesOf(RollType type) {
    switch (type) {
        case RollType::OneRoll: return 1;
        case RollType::TenRoll: return 10;
        default: return 0;
    }
}

}  // namespace

int RollPrice(const ConstantData& constants, RollType type) { return constants.GemForGashapon() * TimesOf(type); }

bool CheckGashaponAvailability(const IPlayer& player, const ConstantData& constants, RollType type) {
    return type != RollType::None && player.Gem() >= RollPrice(constants, type);
}

MonadPtr<None> RollGashaon(const PageServices& services, SummonModel& model, GashaponSelectInfo& packs) {
    model.HeroesBeforeSummon = services.user.Player().MyHeroes();
    const std::string packId = model.RollPack.Id;
    const RollType type = model.RollType;
    const auto roll = services.Send(
        [&services, packId, type] { return services.user.RollGashapon(packId, type == RollType::TenRoll); });
    return roll->Map([&model, &packs, packId, type](const auto& answer) {
        model.RollResult = answer.Data;
        packs.CountRolls(packId, TimesOf(type));
        return None();
    });
}

MonadPtr<None> RollTutorialGashaon(const PageServices& services, SummonModel& model) {
    return services.Send([&services] { return services.user.TutorialSummon(); })->Map([&model](const auto& answer) {
        model.RollResult = answer.Data;
        return None();
    });
}

bool IsPackLocked(const Engine::ErrorPtr& error) { return error && error->Code() == "GASHAPON_PACK_LOCKED"; }

}  // namespace Tavrin::Omber::GUI::Shared
