#pragma once

#include "guild/prestige/IGuildAssistantView.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Button;
class Label;
class LocalizedParams;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::GUI {
class HeroSelectionScroll;
class SkillSetSelectorView;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber::GUI::Guild {

class GuildAssistantUiView;
class GuildDonatePopupPanel;
class ItemTips;
class PureTextPopupInvoker;

class GuildAssistantPagePanel final : public UIPanel, public PagePart, public IGuildAssistantView {
public:
    static constexpr int MAX_PRESTIGE_EARNED_ONEDAY = 50;

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;

    void SetAssistantViewData(const GuildAssistantViewData& data) override;
    void SetHeroDataList(std::vector<std::optional<HeroViewData>> heroes) override;
    void UpdateHeroData(int index, const HeroViewData& hero) override;
    void HighlightHero(int index) override;
    void ShowHeroScrollLockSign() override;
    void SetAssistantImg(const HeroViewData& hero) override;
    void ClearAssistantImg() override;
    ISkillSetSelectorView& SkillSets() override;
    IGuildDonatePopupView& Donation() override;
    // Of today, as it is shown.
    int GetPrestigeEarned() const { return _prestigeEarnedToday; }
    Tessel::MonadPtr<bool> DisplayLeaveGuildCheckPanel(bool isGuildMemberCountEnough) override;

private:
    Engine::Ref<Engine::Label> _prestigeLevelTxt, _prestigeTxt, _prestigeEarnedTxt;
    Engine::Ref<Engine::Label> _donatedCoinTxt, _donatedRingTxt;
    Engine::Ref<Engine::RectTransform> _prestigeBar, _prestigeEarnedBar;
    Engine::Ref<Engine::LocalizedParams> _missionLevel;
    Engine::Ref<Engine::Button> _plusCoinButton, _plusRingButton, _leaveGuildButton;
    std::vector<Engine::Ref<Engine::SceneObject>> _lockedSigns;  // over the buttons of whoever has given enough
    Engine::Ref<Engine::SceneObject> _notJoinedSign;
    Engine::Ref<ItemTips> _todayTips;
    Engine::Ref<HeroSelectionScroll> _selectScrollView;
    Engine::Ref<GuildAssistantUiView> _assistantImgSetter;
    Engine::Ref<SkillSetSelectorView> _skillSetSelectorView;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
    Engine::Ref<GuildDonatePopupPanel> _donation;

    int _prestigeEarnedToday = 0;
    int _highlightIndex = -1;
};

}  // namespace Tavrin::Omber::GUI::Guild
