#include "app/metagame/HeroPage.h"
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/ResonateModel.h"
#include "metagame/heroes/HeroSelectInfo.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber {

Tessel::Routine RunHeroesPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    GUI::InitializeParts(page, services);
    LevelSelectInfo levels(services.data.Chapters, services.storage);
    const ResonateModel resonateModel(services.storage);
    const GUI::TipPresenter tips({services.user.Player(), services.data.Heroes, resonateModel, services.storage,
                                  services.storage, services.storage, levels});
    GUI::HeroSelectInfo heroes(services.data.Heroes, services.data.HeroSkills);
    HeroPage presenter(*page.Get<GUI::HeroPagePanel>(), services, heroes, tips);
    stage.Work.Add(Tessel::Monad::Do<Gyre::Block>([&](Tessel::IReturn<Gyre::Block>& ret) {
                       return presenter.Run("", ret);
                   })->Do());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
