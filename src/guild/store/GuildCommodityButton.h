#pragma once

#include "metagame/store/CommodityButton.h"

namespace Engine {
class LocalizedParams;
}

namespace Tavrin::Omber::GUI::Guild {

// A place in the guild's market. Some are for larger guilds, and one thing is free.
class GuildCommodityButton final : public CommodityButton {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void SetFree(bool isFree);
    // After SetInStock(): tells which level of the guild opens it.
    void ShowUnAvailableIcon(int level);
    void HideUnAvailableIcon();

private:
    Engine::Ref<Engine::SceneObject> _normalPrice, _freePrice, _unavailable;
    Engine::Ref<Engine::LocalizedParams> _unavailableLevel;
};

}  // namespace Tavrin::Omber::GUI::Guild
