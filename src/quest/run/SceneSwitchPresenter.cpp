#include "quest/run/SceneSwitchPresenter.h"

#include "assets/AssetFactory.h"
#include "async/monads/Job.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/run/PreloadLevel.h"
#include "ui/shell/ILoadingView.h"

namespace Tavrin::Omber::Quest {

using AssetBundles::TaskPriority;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

std::vector<std::string> IdsOf(const std::vector<BattleModel::BattleHeroData>& heroes) {
    std::vector<std::string> ids;
    for (const auto& hero : heroes) ids.push_back(hero.AssetId);
    return ids;
}

}  // namespace

std::shared_ptr<QuestBundleOperation> SceneSwitchPresenter::MakeOperation(
    const std::shared_ptr<IPreloadLevel>& preload) const {
    std::vector<std::string> images;
    for (const DropItemData& item : _quest.DropItemList) images.push_back(item.ImageKey);
    return std::make_shared<QuestDataBundleOperation>(
        _app.Part<AssetFactory>(), *preload, _quest.QuestInfo->Name, _quest.SceneId, std::move(images),
        IdsOf(_quest.BattleTeamData.Battlers), IdsOf(_quest.BattleTeamData.Assistants));
}

Routine SceneSwitchPresenter::Run(PreparedLevel& level) {
    if (!_quest.QuestInfo) throw Engine::Exception("there is no level to enter");
    AssetFactory& factory = _app.Part<AssetFactory>();
    AssetBundles::IBundleLoader& queue = factory.BundleLoader();
    level.Level = std::make_shared<LevelInfo>(*_quest.QuestInfo);
    const auto preload = std::make_shared<PreloadLevel>(_app, *level.Level);
    const auto operation = MakeOperation(preload);
    level.Assets = operation;
    queue.AddTask(operation, {}, TaskPriority::Seq);
    co_yield _loadingView.Enter();
    while (!operation->IsDone()) {
        _loadingView.ShowProgress(operation->CurrentProgress() * 100);
        co_yield NextFrame;
    }
    if (operation->Error()) co_yield Tessel::Monad::Failed<Tessel::None>(operation->Error());
    _loadingView.ShowProgress(100);

    LevelEventModel& events = *level.Level->EventData;
    events.PrepareAllEventRefAssets({queue, factory, *preload, *level.Level, _app.Random(), _requestLevel});
    const IQuestActingEvent* const next = events.GetNextActingEvent();
    while (next && !next->IsEventReady()) co_yield NextFrame;
}

Routine SceneSwitchInstaller::Resolve(Engine::App& app, const EnterQuestArgs& quest, RequestLevel requestLevel,
                                      PreparedLevel& level) {
    auto* const view = GetInChildren<GUI::ILoadingView>(true);
    if (!view) throw Engine::Exception("the loading scene has no loading page");
    SceneSwitchPresenter presenter(*view, app, quest, std::move(requestLevel));
    co_yield Tessel::Step([&] { return presenter.Run(level); });
}

}  // namespace Tavrin::Omber::Quest
