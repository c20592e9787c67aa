#pragma once

#include "ui/common/ImageSlot.h"
#include "ui/shell/PanelContents.h"

namespace Tavrin::Omber::GUI {

struct HeroViewData;

// Asks whether a hero is to be called for his keepsakes.
class HeroSummonContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Display(Dunmore::IAssetSession& assets, const HeroViewData& hero);

private:
    ImageSlot _heroImage;
    Engine::Ref<Engine::LocalizedParams> _params;
};

// Says that a guild has all the deputies that it may have.
class DeputyLeaderNumExceedContent final : public PanelContent {};

}  // namespace Tavrin::Omber::GUI
