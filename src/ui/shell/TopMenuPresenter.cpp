#include "ui/shell/TopMenuPresenter.h"

#include <optional>

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "async/monads/Job.h"
#include "net/http/RequestError.h"
#include "ui/common/PresetMusicPlayingArgs.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/IPublisherFloat.h"
#include "ui/shell/PlayerInfoPresenter.h"
#include "ui/shell/Preemptable.h"
#include "ui/shell/TipPresenter.h"
#include "ui/shell/TopMenuPages.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Common::Audio::PresetMusicPlayingArgs;
using Gyre::Intent;
using Tessel::Coroutine;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

// Seconds for a page to leave after a log-out. One that waits for the player's answer just ends.
constexpr float kLastWords = 1;

}  // namespace

Routine TopMenuPanel::Enter(std::string tag) { return UIPanelExtensions::PlayEnter(this, std::move(tag)); }
Routine TopMenuPanel::Leave(std::string tag) { return UIPanelExtensions::PlayLeave(this, std::move(tag)); }

TopMenuPresenter::TopMenuPresenter(TopMenuParts parts)
    : _parts(std::move(parts)),
      _switcher(_parts.functionalView, {&_parts.mainPresenter, &_parts.heroPresenter, &_parts.guildPresenter,
                                        &_parts.summonPagePresenter, &_parts.storePresenter}) {
    ListenToPages();
}

void TopMenuPresenter::ListenToPages() {
    const auto showStore = [this](int storeNo) {
        _switcher.Select(Store);
        _parts.storePresenter.Select(storeNo);
    };
    _parts.playerInfoPresenter.OnAddGem.Connect(_connections, [showStore] { showStore(IStorePresenter::GemStore); });
    _parts.playerInfoPresenter.OnPortraitClicked.Connect(
        _connections, [this] { Preempt([this] { return Show(_parts.playerSetting); }); });

    _parts.mainPresenter.OnSelectRegion.Connect(_connections,
                                                [this] { LeaveTo(_parts.selectRegionIntent, "RegionQuestPagePanel"); });
    _parts.mainPresenter.OnSelectChallengeQuest.Connect(
        _connections, [this] { LeaveTo(_parts.selectChallengeQuestIntent, "ChallengeQuestPagePanel"); });
    _parts.mainPresenter.OnSwitchToStore.Connect(_connections, showStore);
    _parts.mainPresenter.OnSwitchToEventGashapon.Connect(_connections, [this](const std::string& gashaponId) {
        _switcher.Select(Summon);
        _parts.summonPagePresenter.SetSelectedPackId(gashaponId);
    });

    const auto showHero = [this] { LeaveTo(_parts.selectHeroIntent(), "HeroInformationPanel"); };
    _parts.heroPresenter.OnSelectHero.Connect(_connections, showHero);
    _parts.heroPresenter.ShowHeroInformation.Connect(_connections, showHero);
    _parts.summonPagePresenter.OnSelectRollType.Connect(
        _connections, [this](RollType) { LeaveTo(_parts.selectRollTypeIntent, "SummonAnimationPagePanel"); });
}

Routine TopMenuPresenter::Run(std::string tag, IReturn<Intent>& ret) {
    _leaveIntent = Gyre::IntentTool::End();
    // All that runs beside the pages ends with this body, however that ends.
    Tessel::Executor beside;
    const auto topBar = beside.Add(RunTopBar());
    ShowTips();
    std::optional<Tessel::Defer> hideFloat([this] { _parts.publisher.hideFloat(); });
    Engine::Connections logOut;
    std::shared_ptr<Coroutine> lastWords;
    _parts.publisher.userLogout.Connect(logOut, [&] {
        if (const auto onTop = _onTop.lock()) onTop->Dispose();
        End();
        lastWords = beside.Add(Coroutine::Sleep(kLastWords));
    });
    _parts.publisher.showFloat();
    const auto entrance = beside.Add(Enter(tag));

    const auto pages = _switcher.Run(tag);
    _preemptable = std::make_shared<Preemptable>(std::make_shared<Coroutine>(pages->Do()));
    const Tessel::Defer forget([this] { _preemptable = nullptr; });
    beside.Add(_preemptable);
    co_yield beside.JoinWhile(
        [&] { return !(lastWords && lastWords->Finished()) && (!_preemptable->Finished() || !entrance->Finished()); });
    if (!_preemptable->Finished()) {
        ret.Accept(Gyre::IntentTool::End());
        co_return;
    }
    if (pages->Error()) {
        ret.Fail(pages->Error());
        co_return;
    }

    const auto lastPage = Gyre::IntentTool::RunAll(pages->Result());
    const auto pageLeave = beside.Add(lastPage->Do());
    const auto leave = beside.Add(_parts.view.Leave(_leaveTag));
    hideFloat.reset();
    logOut.Disconnect();
    co_yield beside.JoinWhile([=] { return !pageLeave->Finished() || !leave->Finished(); });
    if (lastPage->Error()) {
        ret.Fail(lastPage->Error());
        co_return;
    }

    _parts.playerInfoPresenter.Interrupt();
    co_yield beside.JoinWhile([topBar] { return !topBar->Finished(); });
    ret.Accept(_leaveIntent);
}

void TopMenuPresenter::ShowTips() {
    const ITipPresenter& tips = _parts.tipPresenter;
    IFunctionalView& bar = _parts.functionalView;
    tips.CheckCharacterTipStatus() ? bar.EnableResonateTip() : bar.DisableResonateTip();
    tips.CheckStoreTipStatus() ? bar.EnableStoreTip() : bar.DisableStoreTip();
    tips.CheckGuildTipStatus() ? bar.EnableGuildTip() : bar.DisableGuildTip();
    tips.CheckSummonTipStatus() ? bar.EnableSummonTip() : bar.DisableSummonTip();
}

Routine TopMenuPresenter::RunTopBar() {
    co_yield Gyre::IntentTool::RunAll(
        Intent([this](IReturn<Intent>& ret) { return _parts.playerInfoPresenter.Run(ret); }));
}

Routine TopMenuPresenter::Enter(std::string tag) {
    _parts.audioPresenter.PlayMusic(PresetMusicPlayingArgs::MenuMusicPresetArgs());
    _parts.functionalView.EnableAdventureBallMain();
    co_yield _parts.view.Enter(tag);
}

// Whoever has to log in again does so at the title.
Routine TopMenuPresenter::AskForName() {
    const auto naming = Tessel::Step(_parts.playerName);
    co_yield naming->Do();
    if (!naming->Error()) co_return;
    if (!Net::IsSessionOver(*naming->Error())) co_yield Tessel::Monad::Failed<Tessel::None>(naming->Error());
    End();
}

Routine TopMenuPresenter::Show(Tessel::RoutineFunction<IReturn<bool>&> page) {
    const bool beginsAnew = co_yield Tessel::Monad::Do<bool>(std::move(page));
    if (beginsAnew) End();
}

void TopMenuPresenter::Preempt(const Gyre::Block& work) {
    const auto onTop = _onTop.lock();
    if (!_preemptable || _preemptable->Finished() || (onTop && !onTop->Finished())) return;
    const auto coroutine = std::make_shared<Coroutine>(work());
    _preemptable->Preempt(coroutine);
    _onTop = coroutine;
}

void TopMenuPresenter::LeaveTo(Intent intent, const std::string& tag) {
    _leaveIntent = std::move(intent);
    _leaveTag = tag;
    _switcher.Stop(tag);
}

void TopMenuPresenter::End() {
    _leaveIntent = Gyre::IntentTool::End();
    _switcher.Stop({});
}

}  // namespace Tavrin::Omber::GUI
