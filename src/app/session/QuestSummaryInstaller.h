#pragma once

#include "app/session/SessionSteps.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber::GUI {
class ItemInfo;
}
namespace Tavrin::Omber::QuestSummary {
class QuestSummaryPanel;
}

namespace Tavrin::Omber {

// Stands in the scene of the summary, and knows its panels.
class QuestSummaryInstaller final : public Engine::Component, public IQuestSummaryInstaller {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine Resolve(Session& session, const GameplayArgs& quest, const QuestEndInfo& end,
                            Dunmore::IAssetSession& assets,
                            Tessel::IReturn<QuestSummary::QuestSummaryResult>& result) override;

private:
    Engine::Ref<QuestSummary::QuestSummaryPanel> _questSummaryPanel;
    Engine::Ref<GUI::ItemInfo> _itemInfo;
};

}  // namespace Tavrin::Omber
