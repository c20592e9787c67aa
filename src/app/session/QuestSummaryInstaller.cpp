#include "app/session/QuestSummaryInstaller.h"

#include "app/session/Session.h"
#include "engine/scene/SceneObject.h"
#include "quest/summary/QuestSummaryPanel.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber {

void QuestSummaryInstaller::Fields(Engine::FieldVisitor& v) {
    v("_questSummaryPanel", _questSummaryPanel);
    v("_itemInfo", _itemInfo);
}

Tessel::Routine QuestSummaryInstaller::Resolve(Session& session, const GameplayArgs& quest, const QuestEndInfo& end,
                                               Dunmore::IAssetSession& assets,
                                               Tessel::IReturn<QuestSummary::QuestSummaryResult>& result) {
    Common::Audio::IAudioManagerPresenter& audio = session.Device.Audio();
    // Some quests change the light.
    if (auto* garden = Object().FindChild("After " + quest.Quest->Id)) garden->SetActive(true);
    _itemInfo->Initialize();
    _questSummaryPanel->Initialize(*_itemInfo, assets, audio, session.GameData->Items);
    QuestSummary::QuestSummaryPresenter presenter(
        {.view = *_questSummaryPanel,
         .player = session.User().Player(),
         .heroTable = session.GameData->Heroes,
         .playerExpTable = session.GameData->ExpOfLevel,
         .avatarTable = session.GameData->Avatars,
         .audioPresenter = audio,
         .backButtonRegister = session.Device.Views.backButton,
         .sending = session.Device.Views.Sending()},
        [&] {
            return session.User().LeaveQuest(quest.Quest->Id, quest.RecordId, end.BattleResult, end.ChestPicked,
                                             end.Statistic);
        },
        quest.Quest->SubTitleEnum);
    co_yield presenter.Run(result);
}

}  // namespace Tavrin::Omber
