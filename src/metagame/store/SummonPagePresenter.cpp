#include "metagame/store/SummonPagePresenter.h"

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "data/design/GameData.h"
#include "data/player/GashaponSelectInfo.h"
#include "data/player/LocalStorage.h"
#include "metagame/store/Rolls.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/IFunctionalView.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

SummonPagePresenter::SummonPagePresenter(ISummonPageView& view, IFunctionalView& functionalView,
                                         const PageServices& services, SummonModel& model, GashaponSelectInfo& packs)
    : _view(view), _functionalView(functionalView), _services(services), _model(model), _packs(packs) {
    _view.OnSelectPack.Connect(_connections, [this](int index) {
        _packs.SelectByIndex(index);
        _queue.Enqueue([this] { return ShowCurrentPack(); });
    });
    _view.OnClickRoll.Connect(_connections, [this](RollType type) { OnClickRoll(type); });
}

void SummonPagePresenter::SetSelectedPackId(const std::string& packId) { _packs.SelectById(packId); }

Routine SummonPagePresenter::Enter(std::string tag) {
    *_isRolling = false;
    RefreshSummonTip();
    _model.RollType = RollType::None;
    std::vector<std::string> banners;
    for (const GashaponPackInfo& pack : _packs.Packs()) banners.push_back(pack.Banner);
    co_yield _view.CreateBannerList(std::move(banners), _packs.CurrentIndex());

    const ConstantData& constants = _services.data.Constants;
    const int onePrice = _isDoingTutorialRoll ? 0 : Shared::RollPrice(constants, RollType::OneRoll);
    Tessel::Executor both;
    both.Add(_view.Enter(tag, onePrice, Shared::RollPrice(constants, RollType::TenRoll)));
    both.Add(ShowCurrentPack());
    co_yield both.Join();
    OnEnterEnded.Raise();
}

Routine SummonPagePresenter::Leave(std::string tag) {
    OnLeaveStarted.Raise();
    return _view.Leave(std::move(tag));
}

// What is new here was seen.
void SummonPagePresenter::RefreshSummonTip() {
    _services.storage.SetHasReadSummonPage(true);
    _services.storage.SetStoreLastSeenSummonDate(_services.user.ServerUtcNow());
    _functionalView.DisableSummonTip();
}

Routine SummonPagePresenter::ShowCurrentPack() {
    const GashaponPackInfo* const pack = _packs.CurrentPack();
    if (!pack) co_return;
    pack->MaxLimit < 1 ? _view.ActiveNormalMode() : _view.ActiveLimitedMode(pack->RollCount >= pack->MaxLimit);
    co_yield _view.ShowLargeImage(pack->Background, pack->EndTime, pack->IsLock);
}

void SummonPagePresenter::OnClickRoll(RollType type) {
    if (*_isRolling || !_queue.IsOpen()) return;
    *_isRolling = true;
    _queue.Enqueue([this, type] { return Roll(type); });
}

Routine SummonPagePresenter::Roll(RollType type) {
    const Tessel::Defer end([isRolling = _isRolling] { *isRolling = false; });
    const GashaponPackInfo* const pack = _packs.CurrentPack();
    if (!pack) co_return;
    _model.RollType = type;
    _model.RollPack = *pack;

    Tessel::MonadPtr<Tessel::None> roll;
    const bool isInLesson = std::exchange(_isDoingTutorialRoll, false);  // nothing else can be touched then
    if (isInLesson) {
        roll = Shared::RollTutorialGashaon(_services, _model);
    } else {
        const ConstantData& constants = _services.data.Constants;
        const bool isWanted = co_yield _view.ConfirmRolling(type, Shared::RollPrice(constants, RollType::OneRoll),
                                                            Shared::RollPrice(constants, RollType::TenRoll));
        if (!isWanted) co_return;
        if (!Shared::CheckGashaponAvailability(_services.user.Player(), constants, type)) {
            co_yield _view.DisplayInsufficientContent();
            co_return;
        }
        roll = Shared::RollGashaon(_services, _model, _packs);
    }
    co_yield roll->Do();
    if (!roll->Error()) {
        OnSelectRollType.Raise(type);
    } else if (isInLesson || !Shared::IsPackLocked(roll->Error())) {
        Interrupt({});
    }
}

}  // namespace Tavrin::Omber::GUI
