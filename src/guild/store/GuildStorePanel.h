#pragma once

#include "async/executors/Executor.h"
#include "guild/store/GuildStorePresenter.h"
#include "ui/shell/UIPanel.h"

class BuyConfirmContent;
class CheckBuyContent;

namespace Engine {
class Label;
class LocalizedParams;
}  // namespace Engine

namespace Tavrin::Omber::GUI {
class TreasurePopupPanelGenerator;
}

namespace Tavrin::Omber::GUI::Guild {

class GuildCommodityButton;
class PureTextPopupInvoker;

class GuildStorePanel final : public UIPanel, public PagePart, public IGuildStoreView {
public:
    static constexpr int MOST_MEDALS_SHOWN = 999'999;

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;
    void OnUpdate() override { _notice.Resume(Clock().Delta()); }

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;

    void UpdateItemStore(const std::vector<GuildStoreItemViewData>& items) override;
    void UpdateStoreSchedule(std::string schedule) override;
    void SetGuildMedal(int medal) override;

    Tessel::Routine DisplayCheckBuyContent(int place, int price, std::string nameKey, std::string descKey,
                                           Tessel::IReturn<bool>& yes) override;
    Tessel::Routine DisplayBuyConfirmContent(std::string nameKey) override;
    Tessel::Routine DisplayTreasureContent(ItemPack items) override;
    Tessel::Routine DisplayGuildStoreCommodityExpiredContent() override;
    Tessel::Routine DisplayGuildStoreInSufficientMedalContent() override;

private:
    std::vector<Engine::Ref<GuildCommodityButton>> _commodityButtons;  // by their places
    Engine::Ref<Engine::LocalizedParams> _schedule;
    Engine::Ref<Engine::Label> _medalCount;
    int _medals = 0;
    Engine::Ref<CheckBuyContent> _checkBuyContent;
    Engine::Ref<BuyConfirmContent> _buyConfirmContent;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
    Engine::Ref<TreasurePopupPanelGenerator> _treasurePopupPanelGenerator;
    Tessel::Executor _notice{*this};  // of a purchase; the next question ends it
};

}  // namespace Tavrin::Omber::GUI::Guild
