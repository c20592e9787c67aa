#pragma once

#include <vector>

#include "async/executors/Executor.h"
#include "metagame/store/ItemStorePresenter.h"
#include "ui/shell/UIPanel.h"

class BuyConfirmContent;
class CheckBuyContent;
class CommonContent;
class InsufficientContent;
class RefreshStoreContent;

namespace Engine {
class LocalizedParams;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class CommodityButton;
class TreasurePopupPanelGenerator;

class ItemStorePanel final : public UIPanel, public PagePart, public IItemStoreView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("Refresh", &ItemStorePanel::Refresh);
        m("Cheat", &ItemStorePanel::Cheat);
    }
    void Initialize(const PageServices& services) override;
    void OnUpdate() override { _notice.Resume(Clock().Delta()); }

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;

    void UpdateItemStore(const std::vector<StoreItemViewData>& items) override;
    void UpdateStoreSchedule(std::string schedule) override;
    void DisableRefreshButton() override { _refreshButton->SetActive(false); }

    Tessel::Routine DisplayRefreshCountExceededContent() override;
    Tessel::Routine DisplayBuyConfirmContent(std::string nameKey) override;
    Tessel::Routine DisplayTreasureContent(ItemPack items) override;
    Tessel::Routine DisplayRefreshContent(int refreshCost, std::string currencyIconName, int timeLast,
                                          bool isEnoughMoney, bool isValidTimeLast,
                                          Tessel::IReturn<bool>& yes) override;
    Tessel::Routine DisplayCheckBuyContent(int shelfNo, int price, StoreCurrency currency, std::string nameKey,
                                           std::string descKey, bool isEnoughMoney,
                                           Tessel::IReturn<bool>& yes) override;
    Tessel::Routine DisplayInsufficientContent(StoreCurrency currency, Tessel::IReturn<bool>& yes) override;

    // For its buttons.
    void Refresh() {
        _notice.Clear();
        OnRefreshButton.Raise();
    }
    void Cheat(int currency) { OnCheat.Raise(static_cast<StoreCurrency>(currency)); }

private:
    std::vector<Engine::Ref<CommodityButton>> _commodityButtons;  // in the order of the shelf
    std::vector<std::string> _shown;                              // what stands there
    Engine::Ref<Engine::LocalizedText> _refreshTimeLocalize;
    Engine::Ref<Engine::LocalizedParams> _refreshTimeLocalizationParamsManager;
    Engine::Ref<Engine::SceneObject> _refreshButton;
    Engine::Ref<Engine::SceneObject> _empty;  // says that there is nothing
    Engine::Ref<CheckBuyContent> _checkBuyContent;
    Engine::Ref<BuyConfirmContent> _buyConfirmContent;
    Engine::Ref<InsufficientContent> _insufficientContent;
    Engine::Ref<RefreshStoreContent> _refreshStoreContent;
    Engine::Ref<CommonContent> _refreshStoreCountExceededContent;
    Engine::Ref<TreasurePopupPanelGenerator> _treasurePopupPanelGenerator;
    Tessel::Executor _notice{*this};  // of a purchase; the next touch ends it
};

}  // namespace Tavrin::Omber::GUI
