#include "guild/chat/GuildMessageViewFactory.h"

namespace Tavrin::Omber::GUI::Guild {

GuildMessageViewFactory::GuildMessageViewFactory(const Templates& templates, Engine::SceneObject& parent,
                                                 Dunmore::IAssetSession& assets)
    : _assetSession(assets.CreateChild()) {
    for (std::size_t kind = 0; kind < kKinds; ++kind) {
        _poolers[kind] = std::make_unique<ObjectPooler>(templates[kind]->Object(), parent, POOL_INITIAL_AMOUNT);
    }
}

GuildMessageViewFactory::~GuildMessageViewFactory() { _assetSession->Release(); }

GuildMessageView& GuildMessageViewFactory::GetView(const GuildChatMsgData& row) {
    ObjectPooler& pooler = *_poolers[row.Data.index()];
    auto& view = *pooler.GetObject().Get<GuildMessageView>();
    _viewPoolerMap[&view] = &pooler;
    view.SetData(row, *_assetSession);
    view.Show();
    return view;
}

void GuildMessageViewFactory::ReturnView(GuildMessageView& view) {
    ObjectPooler& pooler = *_viewPoolerMap.at(&view);
    _viewPoolerMap.erase(&view);
    view.Hide();
    // Switching it off and on again would cost more than it does unseen.
    pooler.ReturnObject(view.Object(), false);
}

}  // namespace Tavrin::Omber::GUI::Guild
