/*
 * Shows the missions by category and passes the player's presses on as signals. UpdateMissionList
 * stores the whole list, and ShowMissions filters it into _shown for the present tab; a change of
 * tab filters again without asking anyone for data. A press on a row raises OnGetMissionReward,
 * and whoever listens then calls back for the notice, the treasure or the level-up. Initialize has
 * to come first, since it connects the tabs and prepares the item info that the rows use.
 */
#include "metagame/home/MissionPanel.h"

#include <algorithm>

#include "engine/text/LocalizedText.h"
#include "metagame/home/MissionRewardInformContent.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/LongList.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

namespace {

// A name's position is both its tab number and the index of its mark, so the order must match the
// scene's. A mission whose category isn't spelled as here appears under no tab.
constexpr std::string_view kCategories[] = {"limit", "account", "hero", "collect", "guild"};

}  // namespace

void MissionPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_categoryButtons", _categoryButtons);
    v("_completeMarks", _completeMarks);
    v("_list", _list);
    v("_empty", _empty);
    v("_rewardContent", _rewardContent);
    v("_itemInfo", _itemInfo);
    v("_treasurePopupPanelGenerator", _treasurePopupPanelGenerator);
    v("_levelUp", _levelUp);
}

void MissionPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _itemInfo->Initialize();
    _categoryButtons->Initialize();
    _categoryButtons->OnSelected.Connect(Owned(), [this](int category) { SwitchCategory(category, true); });
}

Routine MissionPanel::Enter() {
    // Each visit begins on the first tab, without the tab's sound, as nobody has pressed it.
    SwitchCategory(0, false);
    Services().audio.PlayGameAudio("quest_pop");
    return EnterScreen([this] { OnBack.Raise(); });
}

Routine MissionPanel::Leave() {
    Services().audio.PlayGameAudio("cancel");
    return LeaveScreen();
}

// ---- The list ------------------------------------------------------------------------------------------------------

void MissionPanel::SwitchCategory(int category, bool playAudio) {
    if (playAudio) Services().audio.PlayGameAudio("quest_class");
    _category = category;
    _categoryButtons->Select(category);
    ShowMissions();
}

void MissionPanel::UpdateMissionList(std::vector<MissionViewData> missions) {
    _missions = std::move(missions);
    // Stops at the shorter of the two lists: with three marks in the scene, only the first three
    // categories are looked at.
    for (std::size_t i = 0; i < std::min(_completeMarks.size(), std::size(kCategories)); ++i) {
        // Looks through all missions and not only _shown, so that a reward under another tab is
        // marked, too.
        _completeMarks[i]->SetActive(std::ranges::any_of(_missions, [i](const MissionViewData& mission) {
            return mission.IsReached() && mission.Category == kCategories[i];
        }));
    }
    ShowMissions();
}

void MissionPanel::ShowMissions() {
    _shown.clear();
    std::ranges::copy_if(_missions, std::back_inserter(_shown), [this](const MissionViewData& mission) {
        return mission.Category == kCategories[static_cast<std::size_t>(_category)];
    });
    // A player without a guild may have no id or an empty one; both count as none here.
    const bool isWithoutGuild = kCategories[static_cast<std::size_t>(_category)] == "guild" &&
                                Services().user.Player().GuildId().value_or("").empty();
    _empty->SetTerm(isWithoutGuild ? "Missions/noGuild" : "Missions/empty");
    _empty->Object().SetActive(_shown.empty());
    // The rows know only their index in _shown, so _shown may change only together with a new call
    // of Show, as it does in this method.
    _list->Show(
        _shown.size(),
        [this](Engine::SceneObject& row, std::size_t index) {
            auto& element = *row.Get<ShowMissionElement>();
            element.Initialize(*_itemInfo);
            element.SetupMission(Services().assets, _shown[index]);
        },
        [this](std::size_t index) { OnGetMissionReward.Raise(_shown[index].Category, _shown[index].MissionId); });
    _list->JumpToTop();
}

// ---- Rewards -------------------------------------------------------------------------------------------------------

Routine MissionPanel::DisplayGetRewardContent(MissionViewData mission) {
    return _rewardContent->ShowReward(Services(), "Mission/mission_" + mission.MissionId, mission.RewardFigureName,
                                      mission.RewardCount);
}

Routine MissionPanel::DisplayTreasureContent(ItemPack items) {
    return _treasurePopupPanelGenerator->DisplayTreasureContent(std::move(items));
}

Routine MissionPanel::ShowLevelUp(int levelOriginal, int levelAfter) {
    return _levelUp->ShowLevelUp(levelOriginal, levelAfter);
}

}  // namespace Tavrin::Omber::GUI
