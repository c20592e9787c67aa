#pragma once

#include <array>
#include <map>
#include <memory>

#include "guild/chat/GuildMessageViews.h"
#include "guild/common/ObjectPooler.h"

namespace Tavrin::Omber::GUI::Guild {

// Lends the rows of a room, each kind from a pool of its own.
class GuildMessageViewFactory {
public:
    static constexpr std::size_t kKinds = std::variant_size_v<decltype(GuildChatMsgData::Data)>;
    // A row of each kind, in the order of GuildChatMsgData.
    using Templates = std::array<Engine::Ref<GuildMessageView>, kKinds>;

    // The rows stand below `parent`, and end with the factory.
    GuildMessageViewFactory(const Templates& templates, Engine::SceneObject& parent, Dunmore::IAssetSession& assets);
    GuildMessageViewFactory(const GuildMessageViewFactory&) = delete;
    GuildMessageViewFactory& operator=(const GuildMessageViewFactory&) = delete;
    ~GuildMessageViewFactory();

    GuildMessageView& GetView(const GuildChatMsgData& row);
    // Throws for one that isn't lent.
    void ReturnView(GuildMessageView& view);

private:
    static constexpr int POOL_INITIAL_AMOUNT = 15;

    std::array<std::unique_ptr<ObjectPooler>, kKinds> _poolers;
    std::map<const GuildMessageView*, ObjectPooler*> _viewPoolerMap;  // of those that are lent
    const std::shared_ptr<Dunmore::IAssetSession> _assetSession;      // for portraits
};

}  // namespace Tavrin::Omber::GUI::Guild
