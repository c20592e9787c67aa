#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "metagame/store/GemStorePanel.h"
#include "metagame/store/calyx/ZentoStore.h"

namespace Tavrin::Omber {

// All that is for sale; the two dearest were never bought.
Tessel::Routine RunGemsPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    std::vector<GUI::GemStoreItemViewData> items;
    for (const auto& [id, product] : stage.Services().data.Products) {
        items.push_back({id, Calyx::ZentoStore::PriceText(product.Price), product.IconKey, product.Price > 10000});
    }
    auto& panel = *page.Get<GUI::GemStorePanel>();
    panel.UpdateGemStore(items, 12 * 86400 * Engine::kTicksPerSecond);
    Engine::Connections connections;
    panel.OnCommodityButton.Connect(connections, [&](const std::string& id) {
        stage.Work.Add(Tessel::Monad::Do<bool>([&panel, id](Tessel::IReturn<bool>& yes) {
                           return panel.DisplayCheckBuyContent(id, "￥6", yes);
                       })->Do());
    });
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
