#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "ui/shell/PanelContents.h"

namespace Tavrin::Dunmore {
class IAssetSession;
}

namespace Tavrin::Omber::GUI {

class ItemFigure;
struct PageServices;

// What a mission, or a group of rewards, has brought, in a notice.
class MissionRewardInformContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Until the player has taken it.
    Tessel::Routine ShowReward(const PageServices& services, const std::string& nameTerm, const std::string& iconKey,
                               int count);
    void SetItemWithIconKey(Dunmore::IAssetSession& assetSession, const std::string& iconKey, int count);
    void SetContentName(const std::string& term);

private:
    Engine::Ref<ItemFigure> _itemFigure;
    Engine::Ref<Engine::LocalizedText> _rewardName;
};

}  // namespace Tavrin::Omber::GUI
