#include "metagame/store/SummonSummaryPagePanel.h"

#include "async/executors/Executor.h"
#include "engine/anim/Animator.h"
#include "metagame/store/CheckRollContent.h"
#include "metagame/store/HeroBannerView.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Executor;
using Tessel::Routine;

void SummonResultPage::Fields(Engine::FieldVisitor& v) {
    v("animation", animation);
    v("summary", summary);
    v("_lake", _lake);
}

Routine SummonResultPage::Leave() {
    constexpr float kSeconds = 0.25f;
    _lake->Play("Leave");
    return UIPanelExtensions::SleepDeltaTimer(kSeconds);
}

void SummonSummaryPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("tenRollViews", tenRollViews);
    v("oneRollView", oneRollView);
    v("tenRollRoot", tenRollRoot);
    v("oneRollRoot", oneRollRoot);
    v("_exitButtonRectTransform", _exitButtonRectTransform);
    v("_summonSummaryContent", _summonSummaryContent);
    v("_checkRollContent", _checkRollContent);
}

void SummonSummaryPagePanel::Methods(Engine::MethodList& m) {
    m("RollAgain", &SummonSummaryPagePanel::RollAgain);
    m("Abort", &SummonSummaryPagePanel::Abort);
}

void SummonSummaryPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _assetSession = services.assets.CreateChild();
}

void SummonSummaryPagePanel::RollAgain() {
    Services().audio.PlayGameAudio("summon_again");
    OnRollAgainButtonClicked.Raise();
}

void SummonSummaryPagePanel::Abort() {
    Services().audio.PlayGameAudio("summon_leave");
    OnAbortButtonClicked.Raise();
}

std::vector<HeroBannerView*> SummonSummaryPagePanel::Places(std::size_t count) const {
    if (count == 1) return {oneRollView.Get()};
    std::vector<HeroBannerView*> places;
    for (std::size_t i = 0; i < std::min(count, tenRollViews.size()); ++i) places.push_back(tenRollViews[i].Get());
    return places;
}

Routine SummonSummaryPagePanel::Enter(std::vector<SummonBannerViewData> banners) {
    oneRollView->Hide();
    for (const auto& view : tenRollViews) view->Hide();
    _shown = Places(banners.size());
    {
        Executor loads;
        for (std::size_t i = 0; i < _shown.size(); ++i) loads.Add(_shown[i]->Load(*_assetSession, banners[i]));
        co_yield loads.Join();
    }
    Services().audio.PlayGameAudio("summon_summary");
    oneRollRoot->SetActive(banners.size() == 1);
    tenRollRoot->SetActive(banners.size() > 1);
    for (std::size_t i = 0; i < _shown.size(); ++i) _shown[i]->Display(banners[i]);
    co_yield UIPanelExtensions::PlayEnter(this);

    for (const SummonBannerViewData& risen : banners) {
        if (risen.ReturnedItemCount < 1) continue;
        _summonSummaryContent->SetParam(risen.BannerNamekey, risen.RankBefore, risen.RankAfter, risen.ItemNameKey,
                                        risen.ReturnedItemCount);
        co_yield Services().dialogs->informPanelSmall->Show(_summonSummaryContent);
    }
    _back = {Services().backButton, [this] { Abort(); }};
}

Routine SummonSummaryPagePanel::Leave(std::string tag) {
    _back.TakeBack();
    co_yield UIPanelExtensions::PlayLeave(this, std::move(tag));
    _assetSession->Release();
}

void SummonSummaryPagePanel::ShowDetailInformation() {
    for (HeroBannerView* const view : _shown) view->ShowDetailInformation();
}
void SummonSummaryPagePanel::HideDetailInformation() {
    for (HeroBannerView* const view : _shown) view->HideDetailInformation();
}

Tessel::MonadPtr<bool> SummonSummaryPagePanel::ShowConfirmDialog(RollType type, int oneRollPrice, int tenRollPrice) {
    return Tessel::Monad::Do<bool>([=, self = Engine::Hold(this)](Tessel::IReturn<bool>& yes) {
        return self->_checkRollContent->Ask(*self->Services().dialogs->checkPanel, type, oneRollPrice, tenRollPrice,
                                            yes);
    });
}

}  // namespace Tavrin::Omber::GUI
