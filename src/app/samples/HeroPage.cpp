#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/player/ResonateModel.h"
#include "metagame/heroes/HeroInformationPanel.h"
#include "metagame/heroes/HeroInformationPresenter.h"
#include "metagame/heroes/HeroInformationRankUpPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber {
namespace {

using namespace GUI;

// The heroes who rise have a red dot; nothing else is new.
struct Tips final : ITipPresenter {
    bool CheckCharacterTipStatus() const override { return true; }
    bool CheckSummonTipStatus() const override { return false; }
    bool CheckStoreTipStatus() const override { return false; }
    bool CheckGuildTipStatus() const override { return false; }
    bool CheckChapterTipStatus(ChapterCategory) const override { return false; }
    bool HasResonateTip(const std::string&) const override { return true; }
};

}  // namespace

Tessel::Routine RunHeroPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const PageServices& services = stage.Services();
    InitializeParts(page, services);
    HeroSelectInfo heroes(services.data.Heroes, services.data.HeroSkills);
    heroes.SetHeroListFromHeroIds({"17", "18", "10", "32", "24", "21", "27", "40"}, services.user.Player());
    const Tips tips;
    ResonateModel resonateModel(services.storage);
    auto& panel = *page.Get<HeroInformationPanel>();
    HeroInformationRankUpPresenter rankUp(panel.RankUp(), services, resonateModel);
    HeroInformationPresenter presenter({panel, panel.Skills(), panel.SkillSets(), rankUp, tips, heroes}, services,
                                       Gyre::IntentTool::End());
    stage.Work.Add(Gyre::IntentTool::RunAll(Gyre::Intent([&](Tessel::IReturn<Gyre::Intent>& next) {
                       return presenter.Run(next);
                   }))->Do());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
