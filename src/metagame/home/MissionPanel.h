#pragma once

#include <string>
#include <vector>

#include "metagame/home/ClaimReward.h"
#include "metagame/home/ShowMissionElement.h"
#include "ui/shell/ScreenPanel.h"

class TabControl;
namespace Engine {
class LocalizedText;
}

namespace Tavrin::Omber::GUI {

class LongList;
class MissionRewardInformContent;
class TreasurePopupPanelGenerator;

class IMissionView : public IRewardView {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // Until the player has taken it.
    virtual Tessel::Routine DisplayGetRewardContent(MissionViewData mission) = 0;
    // Of all categories, in their order.
    virtual void UpdateMissionList(std::vector<MissionViewData> missions) = 0;

    Engine::Signal<std::string, std::string> OnGetMissionReward;  // category and mission
    Engine::Signal<> OnBack;
};

// What there is to be done, a tab for each kind. A mission that is done is pressed for its reward.
class MissionPanel final : public ScreenPanel, public IMissionView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &MissionPanel::OnBackButton); }
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    Tessel::Routine DisplayGetRewardContent(MissionViewData mission) override;
    Tessel::Routine DisplayTreasureContent(ItemPack items) override;
    Tessel::Routine ShowLevelUp(int levelOriginal, int levelAfter) override;
    void UpdateMissionList(std::vector<MissionViewData> missions) override;

    void OnBackButton() { OnBack.Raise(); }

private:
    void SwitchCategory(int category, bool playAudio);
    void ShowMissions();

    Engine::Ref<TabControl> _categoryButtons;                      // in the order of the categories
    std::vector<Engine::Ref<Engine::SceneObject>> _completeMarks;  // a reward waits there
    Engine::Ref<LongList> _list;
    Engine::Ref<Engine::LocalizedText> _empty;  // says why there are none
    Engine::Ref<MissionRewardInformContent> _rewardContent;
    Engine::Ref<ItemInfo> _itemInfo;
    Engine::Ref<TreasurePopupPanelGenerator> _treasurePopupPanelGenerator;
    Engine::Ref<ShowLevelUpPanel> _levelUp;

    std::vector<MissionViewData> _missions, _shown;  // all, and those of the present category
    int _category = 0;
};

}  // namespace Tavrin::Omber::GUI
