#pragma once

#include <vector>

#include "metagame/store/GemStorePresenter.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class CheckBuyContent;

namespace Tavrin::Omber::GUI {

class GemCommodityButton;

class GemStorePanel final : public UIPanel, public PagePart, public IGemStoreView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void UpdateGemStore(const std::vector<GemStoreItemViewData>& items, Engine::Ticks premiumExpiryLeft) override;
    Tessel::Routine DisplayCheckBuyContent(std::string productId, std::string price,
                                           Tessel::IReturn<bool>& yes) override;
    void EnableReadGemStoreTip() override { ShowTip(true); }
    void DisableReadGemStoreTip() override { ShowTip(false); }

private:
    void ShowTip(bool isShown) const;

    std::vector<Engine::Ref<GemCommodityButton>> _commodityButtons;
    Engine::Ref<CheckBuyContent> _checkBuyContent;
    Engine::Ref<Engine::SceneObject> _empty;            // says that nothing is for sale
    Engine::Ref<Engine::SceneObject> _readGemStoreTip;  // may be none
};

}  // namespace Tavrin::Omber::GUI
