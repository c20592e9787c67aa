#include "quest/run/SceneSwitchManager.h"

#include <algorithm>
#include <climits>

#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "engine/math/Random.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/run/SceneSwitchPresenter.h"

namespace Tavrin::Omber::Quest {

using namespace Engine;
using BattleModel::StoneType;
using Tessel::Coroutine;
using Tessel::IReturn;
using Tessel::Job;
using Tessel::NextFrame;
using Tessel::Routine;
using Tessel::Step;

namespace {

// The number of loading scenes and one more.
int NumsOfLoadingScene(App& app) {
    const std::string text = app.Part<Localization>().TranslateOrTerm("IntroTip/Scene_num");
    const auto number = ParseNumber<int>(text);
    if (!number) throw Exception("\"" + text + "\" is no number of loading scenes");
    return *number;
}

QuestEndInfo EndOf(const BattleData& run, LeaveQuestResult result) {
    QuestEndInfo end(result, run.PickedDropItemIds);
    const BattleActionRecord& record = run.BattleRecord;
    QuestStatistic& statistic = end.Statistic;
    statistic.AddRecord("s1Count", record.S1Count());
    statistic.AddRecord("s2Count", record.S2Count());
    statistic.AddRecord("s4Count", record.S4Count());
    static constexpr std::pair<const char*, StoneType> kColours[] = {
        {"gold", StoneType::Gold}, {"black", StoneType::Black}, {"white", StoneType::White}};
    for (const auto& [name, colour] : kColours) {
        for (const int size : {1, 2, 4}) {
            statistic.AddRecord(name + ("S" + std::to_string(size)) + "Count", record.Count(colour, size));
        }
    }
    statistic.AddRecord("assistant1Count", record.Assistant1Count);
    statistic.AddRecord("assistant2Count", record.Assistant2Count);
    statistic.AddRecord("deathCount", run.DeathHeroCount);
    statistic.AddRecord("turnCount", record.TurnCount());
    return end;
}

}  // namespace

Routine SceneSwitchManager::FightQuest(EnterQuestArgs args, IReturn<std::optional<QuestEndInfo>>& ret) {
    _battleData = std::make_shared<BattleData>(args.BattleTeamData, args.PlayerLevel, args.QuestClearCount,
                                               _services.LevelTutorials, _services.BattleTutorials);
    if (_services.GetPlayerGem) _battleData->GetPlayerGem = _services.GetPlayerGem;
    _battleData->Analytics = _services.Analytics;
    _battleData->KeepWin = [this] {
        if (_services.Won) _services.Won(EndOf(*_battleData, LeaveQuestResult::QuestSuccess));
    };
    _quest = std::move(args);
    while (!_battleData->BattleEnd) {
        _battleData->StartSubQuest();
        PreparedLevel level;
        co_yield Step([&] { return PreLoadQuestData(level); });
        if (!_battleData->BattleEnd) co_yield Step([&] { return FightSubQuest(level); });
    }
    _services.BackButtonRegister.Unlock();  // the quest may have ended in the middle of a lesson
    ret.Accept(EndOf(*_battleData, _battleData->BattleResult));
}

Routine SceneSwitchManager::PreLoadQuestData(PreparedLevel& level) {
    const int scene = std::max(_services.App.Random().Range(1, std::max(NumsOfLoadingScene(_services.App), 2)), 1);
    co_yield _services.ShowScene("LoadingScene_" + std::to_string(scene));
    SceneSwitchInstaller* installer = nullptr;
    while (!(installer = _services.App.Part<Scenes>().Find<SceneSwitchInstaller>())) co_yield NextFrame;
    const Job loading = Step([&] {
        return installer->Resolve(
            _services.App, _quest, [this](const std::string& name) { return RequestLevel(name); }, level);
    });
    co_yield loading->Do();
    if (!loading->Error()) co_return;
    Log::Error("the level can't be entered: " + loading->Error()->Text());
    if (level.Level && level.Level->EventData) level.Level->EventData->ReleaseAllEventRefAssets();
    if (level.Assets) level.Assets->Release();
    _battleData->SetBattleResult(LeaveQuestResult::QuestError);
}

Routine SceneSwitchManager::FightSubQuest(PreparedLevel level) {
    co_yield _services.ShowScene("LevelScene");
    auto* const manager = _services.App.Part<Scenes>().Find<GamePlay::LevelManagerView>();
    if (!manager) throw Exception("the level's scene has nobody who plays it");
    manager->EnterLevel({
        .SceneName = _quest.SceneId,
        .Level = level.Level,
        .Data = _battleData,
        .DropItems = _quest.DropItemList,
        .Chance = &_services.App.Random(),
        .Assets = level.Assets,
        .SwitchSubQuest =
            [this](const std::string& sceneName, const std::shared_ptr<LevelInfo>& next) {
                _quest.QuestInfo = next;
                _quest.SceneId = sceneName;
                _battleData->EndSubQuest();
            },
        .BackButton = &_services.BackButtonRegister,
        .LoadingOverlay = _services.LoadingOverlay,
        .Seed = static_cast<std::uint32_t>(_services.App.Random().Range(0, INT_MAX)),
    });
    while (!_battleData->SubQuestEnd) {
        _requests.Resume(Coroutine::Delta());
        co_yield NextFrame;
    }
}

std::shared_ptr<const LevelRequest> SceneSwitchManager::RequestLevel(const std::string& levelName) {
    const auto answer = std::make_shared<LevelRequest>();
    _requests.Add([](auto request, std::shared_ptr<LevelRequest> answer) -> Routine {
        co_yield request->Do();
        answer->error = request->Error();
        if (!answer->error) answer->level = request->Result();
        if (!answer->error && !answer->level) answer->error = MakeError("LEVEL_BROKEN");
        answer->isDone = true;
    }(_services.GetLevelData(levelName), answer));
    return answer;
}

}  // namespace Tavrin::Omber::Quest
