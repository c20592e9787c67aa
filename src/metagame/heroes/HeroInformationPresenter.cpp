#include "metagame/heroes/HeroInformationPresenter.h"

#include <cmath>

#include "data/backend/PlayerCalls.h"
#include "data/player/IPlayer.h"
#include "metagame/heroes/HeroInformationRankUpPresenter.h"
#include "metagame/heroes/SendTwice.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber::GUI {

using Gyre::Intent;
using Tessel::Routine;

HeroInformationPresenter::HeroInformationPresenter(const Parts& parts, const PageServices& services, Intent back)
    : _parts(parts), _services(services), _backIntent(std::move(back)) {
    ListenToView();
}

void HeroInformationPresenter::ListenToView() {
    IHeroInformationView& view = _parts.view;
    view.OnInstillSoul.Connect(_connections, [this](float speed, float ratio) { Instill(speed, ratio); });
    view.OnInstillOver.Connect(_connections, [this] { EndInstilling(); });
    view.OnSubPanelClicked.Connect(_connections, [this](HeroInformationSubPanel panel) { SwitchSubPanel(panel); });
    view.OnNextHero.Connect(_connections, [this] { SwitchHero(1); });
    view.OnPreviousHero.Connect(_connections, [this] { SwitchHero(-1); });
    view.OnChangeFigureMode.Connect(_connections, [this] { ChangeFigureMode(); });
    view.OnBack.Connect(_connections, [this] {
        if (!_isEntering && !_queue.IsReady()) return;
        // What is given is sent, and no more is, however long the orb is held.
        _parts.view.InterruptInstill(InterruptInstillType::Readonly);
        EndInstilling();
        _queue.Enqueue(Gyre::BlockTool::Make([this] { LeaveTo(_backIntent); }));
    });
    _parts.skillSetSelectorView.OnClickLeftArrow.Connect(_connections, [this] { SwitchSkillSet(-1); });
    _parts.skillSetSelectorView.OnClickRightArrow.Connect(_connections, [this] { SwitchSkillSet(1); });
    _parts.skillSubPanel.OnSkillTypeChanged.Connect(_connections, [this](auto focus) {
        if (_queue.IsReady()) _parts.skillSubPanel.SetSkillType(focus, true);
    });
    _parts.rankUpPresenter.OnUserRequestRankUp.Connect(_connections,
                                                       [this] { _queue.TryRun([this] { return RankUp(); }); });
}

Routine HeroInformationPresenter::Run(Tessel::IReturn<Intent>& ret) {
    if (!Inspected()) {
        ret.Accept(_backIntent);
        co_return;
    }
    _queue.Open();
    _leaveIntent = _backIntent;
    _instilled = {};
    _soulOnItsWay = 0;
    _bigFigureMode = false;
    _isEntering = true;
    ShowHero(0);
    co_yield _parts.view.Enter(_parts.heroSelectInfo.InspectingSubPanel);
    _isEntering = false;
    OnEnterEnded.Raise();
    co_yield _queue.Serve();
    OnLeaveStarted.Raise();
    co_yield _parts.view.Leave();
    ret.Accept(_leaveIntent);
}

void HeroInformationPresenter::LeaveTo(Intent next) {
    _leaveIntent = std::move(next);
    _queue.Interrupt();
}

const HeroData& HeroInformationPresenter::Design() const { return _services.data.Heroes.At(_data.HeroId); }

// The hero on the list is also the one in the team.
void HeroInformationPresenter::TakePresentHero(const std::string& heroId) {
    const auto* const present = _services.user.Player().MyHeroes().Find(heroId);
    if (present && Inspected()->Hero->HeroId == heroId) Inspected()->Hero = *present;
}

// ---- Who is shown, and how -----------------------------------------------------------------------------------------

void HeroInformationPresenter::SwitchHero(int direction) {
    if (!_queue.IsReady() || _bigFigureMode || _isLockingHero) return;
    HeroSelectorLogic& heroes = _parts.heroSelectInfo.HeroSelector;
    if (!(direction > 0 ? heroes.HasNextHero() : heroes.HasPreviousHero())) return;
    direction > 0 ? heroes.Next() : heroes.Previous();
    ShowHero(direction);
}

void HeroInformationPresenter::ShowHero(int direction) {
    HeroSelectInfo& info = _parts.heroSelectInfo;
    info.SkillSetSelector.ResetInspectingHero(Inspected(), true);
    _parts.view.SetSwitchHeroButtons(info.HeroSelector.HasPreviousHero(), info.HeroSelector.HasNextHero());
    ShowSkillSet(direction);
}

void HeroInformationPresenter::SwitchSkillSet(int direction) {
    if (!_queue.IsReady() || _bigFigureMode) return;
    SkillSetSelectorLogic& skillSets = _parts.heroSelectInfo.SkillSetSelector;
    direction > 0 ? skillSets.Next() : skillSets.Previous();
    ShowSkillSet(direction);
}

void HeroInformationPresenter::ShowSkillSet(int direction) {
    const SkillSetInfo skillSet = SkillSetInfo::Of(_parts.heroSelectInfo.SkillSetSelector);
    ReadNumbers();
    // A hero without any has hidden the selector.
    const bool isHidden = !_hasSkillSets;
    _hasSkillSets = skillSet.Status != SkillSetStatus::EmptyList;
    const bool comesBack = isHidden && _hasSkillSets;
    if (comesBack) _parts.skillSetSelectorView.Show();
    if (direction == 0 || comesBack) {
        _parts.skillSetSelectorView.SetSkillInfo(skillSet);
    } else {
        const auto shift = direction < 0 ? AnimationState::ShiftLeft : AnimationState::ShiftRight;
        _queue.Enqueue(
            [this, shift, skillSet] { return _parts.skillSetSelectorView.PlaySwitchAnimation(shift, skillSet); });
    }
    _parts.view.UpdateHeroAsset(_data.AssetId, _data.FigureGreyScale, direction);
    ShowNumbers();
}

void HeroInformationPresenter::ReadNumbers() {
    _data = HeroInformationViewData::Create(_services.user.Player(), *Inspected(),
                                            _parts.heroSelectInfo.SkillSetSelector, _services.data.Heroes);
}

void HeroInformationPresenter::ShowNumbers() {
    _parts.view.UpdateHeroInformation(_data);
    _parts.rankUpPresenter.UpdateHeroInfo(_data);
    _parts.view.SetResonateTip(!_data.ReadOnlyMode && _parts.tipPresenter.HasResonateTip(_data.HeroId));
    const bool isNormal = _parts.heroSelectInfo.SkillSetSelector.Status() == SkillSetStatus::Normal;
    _parts.skillSubPanel.SetHeroSkillSetInfo(_data.AssetId, _data.Atk, !isNormal);
}

void HeroInformationPresenter::ChangeFigureMode() {
    if (!_queue.IsReady() || _data.FigureGreyScale || _isLockingHero) return;
    _bigFigureMode = !_bigFigureMode;
    _queue.Enqueue([this, isBig = _bigFigureMode] {
        return isBig ? _parts.view.EnterBigFigureMode() : _parts.view.LeaveBigFigureMode();
    });
}

void HeroInformationPresenter::SwitchSubPanel(HeroInformationSubPanel subPanel) {
    if (!_queue.IsReady()) return;
    if (subPanel == HeroInformationSubPanel::rank) {
        OnSwitchToRankUpSubPanel.Raise();
        _parts.rankUpPresenter.TouchResonateTip();
    }
    _parts.view.SwitchSubPanel(subPanel, true);
}

// ---- Souls ---------------------------------------------------------------------------------------------------------

void HeroInformationPresenter::Instill(float baseSpeed, float speedUpRatio) {
    const bool isMaxLevel = _data.Level >= HeroData::MAX_LEVEL || _data.Level >= _services.user.Player().Level();
    if (_data.ReadOnlyMode || isMaxLevel) {
        _parts.view.InterruptInstill(_data.ReadOnlyMode ? InterruptInstillType::Readonly
                                                        : InterruptInstillType::MaxLevel);
        return EndInstilling();
    }
    // A level of a new hero takes less than one soul a frame.
    const float wanted = baseSpeed * speedUpRatio * static_cast<float>(_data.TotalExpForLevelUp()) + _partOfSoul;
    _partOfSoul = wanted - std::trunc(wanted);
    _instilled.heroId = _data.HeroId;
    _instilled.soul += _data.PseudoAddExp(static_cast<int>(wanted));
    if (_data.PlayerSoul == 0) {
        _parts.view.InterruptInstill(InterruptInstillType::NotEnoughSoul);
        EndInstilling();
    }
    if (_data.GapToLevelUp() > 0) {
        return _parts.view.UpdateInstillInformation(_data.GapToLevelUp(), _data.PlayerSoul, _data.TotalExpForLevelUp());
    }
    _data.PseudoLevelUp(Design());
    _parts.view.UpdateHeroInformation(_data);
    OnHeroLevelUp.Raise(_data.Level);
    if (_data.Level < HeroData::MAX_LEVEL) return _parts.view.InterruptInstill(InterruptInstillType::LevelUp);
    _parts.view.InterruptInstill(InterruptInstillType::MaxLevel);
    EndInstilling();
}

void HeroInformationPresenter::EndInstilling() {
    _partOfSoul = 0;
    if (_instilled.soul == 0) return;
    _soulOnItsWay += _instilled.soul;
    _queue.Enqueue([this, instilled = std::exchange(_instilled, {})] { return SendSouls(instilled); });
}

Routine HeroInformationPresenter::SendSouls(Instilled instilled) {
    const auto sent = SendTwice(
        _services, [&user = _services.user, instilled] { return user.LevelUpHero(instilled.heroId, instilled.soul); });
    if (_services.user.Player().Soul() >= instilled.soul) co_yield sent->Do();
    _soulOnItsWay -= instilled.soul;
    TakePresentHero(instilled.heroId);
    // More may have been lent meanwhile, which the player's state doesn't have yet.
    if (sent->Error() || (_soulOnItsWay == 0 && _instilled.soul == 0)) {
        ReadNumbers();
        ShowNumbers();
    }
    if (sent->Error() && !Net::IsNetworkError(sent->Error())) LeaveTo(Gyre::IntentTool::End());
}

// ---- Ranks ---------------------------------------------------------------------------------------------------------

Routine HeroInformationPresenter::RankUp() {
    const HeroInformationViewData before = _data;
    const auto rising = _parts.rankUpPresenter.RankUpHero(before.HeroId);
    co_yield rising->Do();
    if (rising->Error()) {
        LeaveTo(Gyre::IntentTool::End());
        co_return;
    }
    if (!rising->Result()) co_return;

    SkillSetSelectorLogic& skillSets = _parts.heroSelectInfo.SkillSetSelector;
    TakePresentHero(before.HeroId);
    skillSets.ResetInspectingHero(Inspected(), true);
    const bool isNewRank = Inspected()->Hero->Rank > before.Rank;
    if (isNewRank) skillSets.SetToDefault(Inspected()->Hero->Rank);
    ReadNumbers();
    const HeroInformationViewData now = _data;
    co_yield _parts.rankUpPresenter.DisplayRankup(before, now);
    if (isNewRank) {
        _parts.view.UpdateHeroAsset(now.AssetId, false, 1);
        co_yield _parts.skillSetSelectorView.PlaySwitchAnimation(AnimationState::ShiftRight,
                                                                 SkillSetInfo::Of(skillSets));
    }
    ShowNumbers();
    co_yield _parts.rankUpPresenter.DisplayDifference(before, now);
}

}  // namespace Tavrin::Omber::GUI
