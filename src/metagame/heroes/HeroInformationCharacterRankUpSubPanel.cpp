#include "metagame/heroes/HeroInformationCharacterRankUpSubPanel.h"

#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Label.h"
#include "metagame/heroes/HeroInformationViewData.h"
#include "metagame/heroes/HeroRankUpContents.h"
#include "metagame/heroes/RankUpItemView.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/UICustomFormatText.h"

namespace Tavrin::Omber::GUI {

using Tessel::NextFrame;
using Tessel::Routine;

void HeroInformationCharacterRankUpSubPanel::ChangeEffect::Fields(Engine::FieldVisitor& v) {
    v("gameObject", gameObject);
    v(Engine::Key("text").Optional(), text);
}

void HeroInformationCharacterRankUpSubPanel::ChangeEffect::Show(int difference) const {
    gameObject->SetActive(difference != 0);
    if (text) text->SetText(difference == 0 ? "" : UICustomFormatText::WithSign(difference));
}

void HeroInformationCharacterRankUpSubPanel::Fields(Engine::FieldVisitor& v) {
    v("_rankUpCoinText", _rankUpCoinText);
    v("_rankUpCoinIconGameObject", _rankUpCoinIconGameObject);
    v("_rankUpItemViews", _rankUpItemViews);
    v("_itemBackgroundSprite", _itemBackgroundSprite);
    v("_emptyBackgroundSprite", _emptyBackgroundSprite);
    v("_itemInfo", _itemInfo);
    v("_rankUpItemsAnimator", _rankUpItemsAnimator);
    v("_rankChangeEffect", _changeEffects[0]);
    v("_subRankChangeEffect", _changeEffects[1]);
    v("_atkChangeEffect", _changeEffects[2]);
    v("_hpChangeEffect", _changeEffects[3]);
    v("_reviveStoneCountChangeEffect", _changeEffects[4]);
    v("_heroStrengtheningContent", _heroStrengtheningContent);
    v("_skillStrengtheningContent", _skillStrengtheningContent);
    v("_maxRankNotice", _maxRankNotice);
    v("_figure", _figure);
}

void HeroInformationCharacterRankUpSubPanel::Methods(Engine::MethodList& m) {
    m("OnRankUpButton", &HeroInformationCharacterRankUpSubPanel::OnRankUpButton);
    m("OnRankUpItemShouldChange", &HeroInformationCharacterRankUpSubPanel::OnRankUpItemShouldChange);
    m("OnHeroFigureShouldChange", &HeroInformationCharacterRankUpSubPanel::OnHeroFigureShouldChange);
    m("OnRankUpAnimationEnded", &HeroInformationCharacterRankUpSubPanel::OnRankUpAnimationEnded);
}

void HeroInformationCharacterRankUpSubPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _itemInfo->Initialize();
    for (const auto& view : _rankUpItemViews) view->Initialize(*_itemInfo);
}

// ---- What it takes -------------------------------------------------------------------------------------------------

void HeroInformationCharacterRankUpSubPanel::UpdateRankUpItem(const HeroRankUpViewData& viewData) {
    static constexpr Engine::Color kShort(212 / 255.0f, 82 / 255.0f, 67 / 255.0f, 1),
        kEnough(176 / 255.0f, 166 / 255.0f, 137 / 255.0f, 1);
    for (std::size_t i = 0; i < _rankUpItemViews.size(); ++i) {
        const bool isThere = i < viewData.RankUpItemData.size();
        _rankUpItemViews[i]->SetBackground(isThere ? _itemBackgroundSprite : _emptyBackgroundSprite);
        if (isThere) {
            _rankUpItemViews[i]->SetItem(Services().assets, viewData.RankUpItemData[i]);
        } else {
            _rankUpItemViews[i]->ShowAsEmpty();
        }
    }
    const int price = viewData.RequiredCoin;
    _rankUpCoinIconGameObject->SetActive(price != 0);
    _rankUpCoinText->SetText(price == 0 ? "" : std::to_string(price));
    _rankUpCoinText->SetColor(viewData.PlayerCoin < price ? kShort : kEnough);
}

void HeroInformationCharacterRankUpSubPanel::ShowMaxRankErrorPopup() {
    _uiExecutor.Clear();
    _uiExecutor.Add(Services().dialogs->hintPanel->Show(_maxRankNotice));
}

// ---- How it is celebrated ------------------------------------------------------------------------------------------

// At rest it costs nothing. What still plays would switch it off at its end, and this with it.
void HeroInformationCharacterRankUpSubPanel::Play(const char* trigger) {
    _rankUpItemsAnimator->SetEnabled(true);
    _rankUpItemsAnimator->Play("Idle");
    _rankUpItemsAnimator->SetTrigger(trigger);
}
void HeroInformationCharacterRankUpSubPanel::OnRankUpAnimationEnded() { _rankUpItemsAnimator->SetEnabled(false); }

bool HeroInformationCharacterRankUpSubPanel::IsRankupAnimationEnd() const {
    return !_rankUpItemsAnimator->IsInTransition(0) && _rankUpItemsAnimator->CurrentState(0).IsName("Idle");
}

Routine HeroInformationCharacterRankUpSubPanel::DisplayRankUp(RankUpDifferenceData difference,
                                                              HeroRankUpViewData viewData) {
    const bool isMajor = difference.rankDiff >= 1;
    _itemsShouldChange = _heroShouldChange = false;
    Services().audio.PlayGameAudio(isMajor ? "char_star" : "char_class");
    Play(isMajor ? "RankUpMajor" : "RankUpMinor");
    do {
        co_yield NextFrame;
    } while (!_itemsShouldChange);
    UpdateRankUpItem(viewData);
    _uiExecutor.Clear();
    _uiExecutor.Add(HighlightChanges(difference));
    while (!_heroShouldChange || !IsRankupAnimationEnd()) co_yield NextFrame;
}

Routine HeroInformationCharacterRankUpSubPanel::HighlightChanges(RankUpDifferenceData difference) {
    constexpr float kSeconds = 1.5f;
    const std::array differences{difference.rankDiff, difference.subrankDiff, difference.atkDiff, difference.hpDiff,
                                 difference.reviveDiff};
    for (std::size_t i = 0; i < differences.size(); ++i) _changeEffects[i].Show(differences[i]);
    co_yield Tessel::Coroutine::Sleep(kSeconds);
    for (const ChangeEffect& effect : _changeEffects) effect.Show(0);
}

Routine HeroInformationCharacterRankUpSubPanel::Tell(Engine::Ref<PanelContent> content) {
    InformPanel& notice = *Services().dialogs->informPanelForHeroRankUp;
    const Tessel::Defer backToPage([figure = _figure, page = Engine::Ref(_figure->Parent())] {
        if (figure && page) figure->SetParent(page.Get());
    });
    _figure->SetParent(&notice.Object());
    _figure->SetAsFirstSibling();
    co_yield notice.Show(content);
}

Routine HeroInformationCharacterRankUpSubPanel::DisplayHeroStrengthening(RankUpDifferenceData difference,
                                                                         HeroInformationViewData heroData) {
    _heroStrengtheningContent->SetRankUpInfo(heroData, difference);
    return Tell(_heroStrengtheningContent);
}

Routine HeroInformationCharacterRankUpSubPanel::DisplaySkillStrengthening(int skillIndex, std::string oldSkill,
                                                                          std::string newSkill, int oldAtk,
                                                                          int newAtk) {
    const std::string prefix = "Metagame Skill Info/";
    Engine::Log::Debug(std::to_string(skillIndex) + " " + oldSkill + " " + newSkill);
    _skillStrengtheningContent->SetSkillIndex(skillIndex);
    _skillStrengtheningContent->SetOriginalSkill(prefix + oldSkill + "_name", prefix + oldSkill + "_skillinfo", oldAtk);
    _skillStrengtheningContent->SetNewSkill(prefix + newSkill + "_name", prefix + newSkill + "_skillinfo", newAtk);
    return Tell(_skillStrengtheningContent);
}

}  // namespace Tavrin::Omber::GUI
