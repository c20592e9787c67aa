#include "metagame/heroes/HeroInformationPanel.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "data/design/AssetNameRule.h"
#include "engine/anim/Tween.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "metagame/heroes/HeroFigureViewController.h"
#include "metagame/heroes/HeroInformationCharacterRankUpSubPanel.h"
#include "metagame/heroes/HeroInformationIntroductionSubPanel.h"
#include "metagame/heroes/HeroInformationSkillSubPanel.h"
#include "metagame/heroes/HeroInformationViewData.h"
#include "metagame/heroes/RankImageView.h"
#include "metagame/heroes/RigDisplayer.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "ui/common/GestureArea.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/PointerButton.h"
#include "ui/common/UIParticleSystemCollection.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/UICustomFormatText.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void HeroInformationTabButtons::Fields(Engine::FieldVisitor& v) {
    v("_skill", _skill);
    v("_character", _character);
    v("_introduction", _introduction);
}

void HeroInformationTabButtons::Highlight(const Engine::Ref<Engine::SceneObject>& chosen) {
    for (const auto& tab : {_skill, _character, _introduction}) tab->SetActive(tab == chosen);
}

// ---- From the entrance to the end ----------------------------------------------------------------------------------

void HeroInformationPanel::ColourMark::Fields(Engine::FieldVisitor& v) {
    v("type", type);
    v("sprite", sprite);
    v("stone", stone);
}

void HeroInformationPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_tabButtons", _tabButtons);
    v("_characterRoot", _characterRoot);
    v("_introductionRoot", _introductionRoot);
    v("_skillRoot", _skillRoot);
    v("ExpPanel", ExpPanel);
    v("RankPanel", RankPanel);
    v("_introduction", _introduction);
    v("_skillSubPanel", _skillSubPanel);
    v("_rankUpSubPanel", _rankUpSubPanel);
    v("_skillSetSelector", _skillSetSelector);
    v("_name", _name);
    v("_title", _title);
    v("_level", _level);
    v("_hp", _hp);
    v("_atk", _atk);
    v("_revive", _revive);
    v("_subrank", _subrank);
    v("needExpText", needExpText);
    v("timePieceText", timePieceText);
    v("_rank", _rank);
    v("_stoneColour", _stoneColour);
    v("_colourMarks", _colourMarks);
    v("_skillStones", _skillStones);
    v("Tip_Resonate", Tip_Resonate);
    v("_figure", _figure);
    v("_figureArea", _figureArea);
    v("_rigDisplayer", _rigDisplayer);
    v("_detailRoots", _detailRoots);
    v("_previousHero", _previousHero);
    v("_nextHero", _nextHero);
    v("instillTpButton", instillTpButton);
    v("_expBarMask", _expBarMask);
    v("expMinScale", expMinScale);
    v("expMaxScale", expMaxScale);
    v("_pressedParticle", _pressedParticle);
    v("_pressingParticle", _pressingParticle);
    v("_releaseParticle", _releaseParticle);
    v("_levelUpParticle", _levelUpParticle);
    v("_instillLockedNotice", _instillLockedNotice);
    v("_instillLockedText", _instillLockedText);
}

void HeroInformationPanel::Methods(Engine::MethodList& m) {
    m("OnClickSubPanel", &HeroInformationPanel::OnClickSubPanel);
    m("OnPreviousHeroButton", &HeroInformationPanel::OnPreviousHeroButton);
    m("OnNextHeroButton", &HeroInformationPanel::OnNextHeroButton);
    m("OnBackButton", &HeroInformationPanel::OnBackButton);
}

void HeroInformationPanel::OnCreate() {
    for (const auto& root : _detailRoots) _bigFigureUIController.RegisterRoot(*root);
    _figureArea->SlideRightEvent().Connect(Owned(), [this] { OnPreviousHero.Raise(); });
    _figureArea->SlideLeftEvent().Connect(Owned(), [this] { OnNextHero.Raise(); });
    // Whatever is no swipe is a touch, also when the finger slips.
    _figureArea->Object().AddComponent<Engine::EventTrigger>()->Add(
        Engine::PointerKind::Up, [this](const Engine::PointerEvent& event) {
            const bool isSwipe = std::abs(_figureArea->WayOf(event)) > Common::GUIUtility::GestureArea::kSwipe;
            if (!isSwipe) OnChangeFigureMode.Raise();
        });
    instillTpButton->OnPressEvent().Connect(Owned(), [this] { BeginInstilling(); });
    instillTpButton->OnReleaseEvent().Connect(Owned(), [this] { EndInstilling(); });
    instillTpButton->OnExitEvent().Connect(Owned(), [this](bool isPressed) {
        if (isPressed) EndInstilling();
    });
}

void HeroInformationPanel::OnEnable() {
    isInstilling = false;
    _pressingTime = 0;
    RankPanel->SetActive(false);
    ExpPanel->SetActive(true);
}

void HeroInformationPanel::OnUpdate() {
    ScreenPanel::OnUpdate();
    if (isInstilling) Instill(Clock().Delta());
}

Routine HeroInformationPanel::Enter(HeroInformationSubPanel subPanel) {
    _bigFigureUIController.SetRegisteredRootsActive(true);
    SwitchSubPanel(subPanel, false);
    return EnterScreen([this] { OnBackButton(); });
}

Routine HeroInformationPanel::Leave() {
    co_yield LeaveScreen();
    _currentHeroAssetId.clear();
    _figure->ReleaseCurrentFigure();
    _rigDisplayer->Reset();
}

void HeroInformationPanel::OnBackButton() {
    Services().audio.PlayGameAudio("cancel");
    OnBack.Raise();
}

IHeroRankUpView& HeroInformationPanel::RankUp() const { return *_rankUpSubPanel; }
IHeroInformationSkillSubPanelView& HeroInformationPanel::Skills() const { return *_skillSubPanel; }
ISkillSetSelectorView& HeroInformationPanel::SkillSets() const { return *_skillSetSelector; }

// ---- What is shown -------------------------------------------------------------------------------------------------

void HeroInformationPanel::OnClickSubPanel(const std::string& name) {
    static constexpr std::array<const char*, 5> kNames{"character", "introduction", "skill", "exp", "rank"};
    const auto* const found = std::ranges::find(kNames, name);
    if (found != kNames.end()) OnSubPanelClicked.Raise(static_cast<HeroInformationSubPanel>(found - kNames.begin()));
}

void HeroInformationPanel::SwitchSubPanel(HeroInformationSubPanel subPanel, bool playAudio) {
    using enum HeroInformationSubPanel;
    if (playAudio) Services().audio.PlayGameAudio("char_page");
    if (subPanel == exp || subPanel == rank) {
        ExpPanel->SetActive(subPanel == exp);
        RankPanel->SetActive(subPanel == rank);
        if (subPanel == rank) SetResonateTip(false);
        return;
    }
    _characterRoot->SetActive(subPanel == character);
    _introductionRoot->SetActive(subPanel == introduction);
    _skillRoot->SetActive(subPanel == skill);
    switch (subPanel) {
        case character: return _tabButtons->HighlightCharacter();
        case introduction: return _tabButtons->HighlightIntroduction();
        default: return _tabButtons->HighlightSkill();
    }
}

void HeroInformationPanel::SetResonateTip(bool enable) { Tip_Resonate->SetEnabled(enable); }

void HeroInformationPanel::SetSwitchHeroButtons(bool previous, bool next) {
    if (_previousHero) _previousHero->SetInteractable(previous);
    if (_nextHero) _nextHero->SetInteractable(next);
}

void HeroInformationPanel::UpdateHeroInformation(const HeroInformationViewData& data) {
    _name->SetTerm("Hero Info/" + data.NameTermKey);
    _title->SetTerm("Hero Info/" + data.NameTermKey + "_title");
    _level->Set("level", std::to_string(data.Level));
    _hp->SetText(std::to_string(data.Hp));
    _atk->SetText(std::to_string(data.Atk));
    _revive->SetText(std::to_string(data.Revive));
    _rank->SetRank(data.Rank);
    _subrank->SetText("+" + std::to_string(data.Subrank));
    _subrank->Object().SetActive(data.Subrank > 0);
    const auto mark = std::ranges::find(_colourMarks, data.HeroType, &ColourMark::type);
    if (mark != _colourMarks.end()) {
        _stoneColour->SetSprite(mark->sprite);
        for (const auto& image : _skillStones) image->SetSprite(mark->stone);
    }
    if (!data.ReadOnlyMode) {
        return UpdateInstillInformation(data.GapToLevelUp(), data.PlayerSoul, data.TotalExpForLevelUp());
    }
    needExpText->SetText("-");
    timePieceText->SetText("-");
    SetExpBar(0);
}

void HeroInformationPanel::UpdateHeroAsset(const std::string& assetId, bool greyScale, int fadeInXDirection) {
    if (assetId == _currentHeroAssetId) return;
    _currentHeroAssetId = assetId;
    _introduction->UpdateAssetId(assetId);
    const std::string offset = AssetNameRule::AssetIdToUIOffsetName(assetId);
    if (fadeInXDirection != 0) Services().audio.PlayGameAudio("char_page");
    _figure->ChangeFigure(offset, AssetNameRule::AssetIdToFigureSpriteName(assetId), fadeInXDirection, greyScale);
    _rigDisplayer->UpdateRig(offset, assetId, CharacterUIOffset::Type::HeroInformationRig);
    _rigDisplayer->SetDarkFlag(greyScale);
}

// ---- Her figure alone ----------------------------------------------------------------------------------------------

namespace {
constexpr float kBigFigureSeconds = 0.7f;
}

Routine HeroInformationPanel::EnterBigFigureMode() {
    _figure->SetBigFigureMode(true, kBigFigureSeconds);
    _rigDisplayer->Object().SetActive(false);
    Services().audio.PlayGameAudio("cancel");
    co_yield _bigFigureUIController.TriggerCoroutine(SimpleUIBase::TriggerType::OnUiPanelClose);
    _bigFigureUIController.SetRegisteredRootsActive(false);
}

Routine HeroInformationPanel::LeaveBigFigureMode() {
    _figure->SetBigFigureMode(false, kBigFigureSeconds);
    _bigFigureUIController.SetRegisteredRootsActive(true);
    co_yield _bigFigureUIController.TriggerCoroutine(SimpleUIBase::TriggerType::OnUiPanelShow);
    _rigDisplayer->Object().SetActive(true);
}

// ---- Souls ---------------------------------------------------------------------------------------------------------

void HeroInformationPanel::BeginInstilling() {
    isInstilling = true;
    isInstillBlocked = false;
    delayTime = 0;
    _pressedParticle->Play();
    _pressingParticle->Play();
}

void HeroInformationPanel::Instill(float seconds) {
    constexpr float kBaseSpeed = 0.5f, kSoundSeconds = 0.3f;
    constexpr int kFastestAfter = 3;  // seconds; it doubles with each
    if (isInstillBlocked) return StopInstilling();
    if (delayTime > 0) {
        delayTime -= seconds;
        return;
    }
    _pressingTime += seconds;
    const int doubled = std::min(static_cast<int>(_pressingTime), kFastestAfter);
    OnInstillSoul.Raise(seconds * kBaseSpeed, static_cast<float>(1 << doubled));
    if (instillAudioPlayedTime < 0 || _pressingTime - instillAudioPlayedTime > kSoundSeconds) {
        Services().audio.PlayGameAudio("char_exp");
        instillAudioPlayedTime = _pressingTime;
    }
}

void HeroInformationPanel::StopInstilling() {
    isInstilling = false;
    _pressingTime = 0;
    instillAudioPlayedTime = -1;
    _releaseParticle->Play();
    _pressingParticle->Stop();
}

void HeroInformationPanel::EndInstilling() {
    if (!isInstilling) return;
    const bool hasFlowed = _pressingTime > 0;
    StopInstilling();
    if (hasFlowed) OnInstillOver.Raise();
}

void HeroInformationPanel::InterruptInstill(InterruptInstillType type) {
    constexpr float kLevelSeconds = 0.5f;
    switch (type) {
        case InterruptInstillType::MaxLevel: ShowNotice("Metagame/herotab_levelUp_limit"); break;
        case InterruptInstillType::NotEnoughSoul: ShowNotice("Metagame/soul_insufficient"); break;
        case InterruptInstillType::LevelUp:
            delayTime = kLevelSeconds;
            Services().audio.PlayGameAudio("char_level");
            _levelUpParticle->Play();
            return;
        case InterruptInstillType::Readonly: break;
    }
    isInstillBlocked = true;
}

void HeroInformationPanel::ShowNotice(const char* term) {
    _instillLockedText->SetTerm(term);
    _executor.Clear();
    _executor.Add(Services().dialogs->hintPanel->Show(_instillLockedNotice));
}

void HeroInformationPanel::UpdateInstillInformation(int needSoul, int ownedSoul, int totalSoulForLevelUp) {
    needExpText->SetText(UICustomFormatText::BigNumber(needSoul));
    timePieceText->SetText(UICustomFormatText::BigNumber(ownedSoul));
    SetExpBar(totalSoulForLevelUp < 1 ? 1 : 1 - static_cast<float>(needSoul) / static_cast<float>(totalSoulForLevelUp));
}

// Under the finger it follows at once.
void HeroInformationPanel::SetExpBar(float part) {
    constexpr float kSeconds = 0.15f;
    const float scale = Engine::Lerp(expMinScale, expMaxScale, std::clamp(part, 0.0f, 1.0f));
    auto& tweens = Part<Engine::Tweens>();
    if (_pressingTime > 0) {
        tweens.Stop(*_expBarMask, Engine::TweenProperty::UniformScale);
        _expBarMask->SetLocalScale({scale, scale, scale});
    } else {
        tweens.Start(*_expBarMask, Engine::TweenProperty::UniformScale, scale, kSeconds);
    }
}

}  // namespace Tavrin::Omber::GUI
