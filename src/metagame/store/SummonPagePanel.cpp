#include "metagame/store/SummonPagePanel.h"

#include <ranges>

#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "engine/text/Dates.h"
#include "engine/text/Localization.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "metagame/store/CheckRollContent.h"
#include "metagame/store/GashaponPackSelector.h"
#include "metagame/store/GashaponPackView.h"
#include "net/backend/IBackendUser.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/LocalizedTemplate.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void SummonPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("rollOnceButtonRectTransform", rollOnceButtonRectTransform);
    v("packSample", _bannerViews.sample);
    v("packBannerContainer", packBannerContainer);
    v("packSelector", packSelector);
    v("rollContent", rollContent);
    v("_insufficientContent", _insufficientContent);
    v("remainingTextLocalize", remainingTextLocalize);
    v("remainingTimeLocalizationParamsManager", remainingTimeLocalizationParamsManager);
    v("timeRoot", timeRoot);
    v("_lockIndicator", _lockIndicator);
    v("_oneRollPriceText", _oneRollPriceText);
    v("_tenRollPriceTexts", _tenRollPriceTexts);
    v("_normalMode", _normalMode);
    v("_limitedMode", _limitedMode);
    v("_limitedButton", _limitedButton);
    v("_limitedDescription", _limitedDescription);
    v("_coverAnchor", _coverAnchor);
    v("background", background);
    v(Engine::Key("_backgroundPanel").Optional(), _backgroundPanel);
}

void SummonPagePanel::Methods(Engine::MethodList& m) {
    m("ShowOneRollDialog", &SummonPagePanel::ShowOneRollDialog);
    m("ShowTenRollDialog", &SummonPagePanel::ShowTenRollDialog);
}

void SummonPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _assetSession = services.assets.CreateChild();
    packSelector->Object().SetActive(false);
}

// ---- Coming and going ----------------------------------------------------------------------------------------------

// The page hides the background that all share; it is seen only while one changes into the other.
Routine SummonPagePanel::Enter(std::string tag, int oneRollPrice, int tenRollPrice) {
    _oneRollPriceText->SetText(std::to_string(oneRollPrice));
    for (const auto& text : _tenRollPriceTexts) text->SetText(std::to_string(tenRollPrice));
    Tessel::Executor both;
    both.Add(UIPanelExtensions::PlayEnter(this, std::move(tag)));
    if (_backgroundPanel) {
        _backgroundPanel->ShowAll();
        both.Add(_backgroundPanel->EnterOrSwitch());
    }
    co_yield both.Join();
    if (_backgroundPanel) _backgroundPanel->HideAll();
}

Routine SummonPagePanel::Leave(std::string tag) {
    if (_backgroundPanel) _backgroundPanel->ShowAll();
    co_yield UIPanelExtensions::PlayLeave(this, std::move(tag));
    _executor.Clear();
    for (const auto& view : _bannerViews.rows) view->OnReturn();
    if (_currentCover) Engine::Destroy(_currentCover.Get());
    background->SetEnabled(true);
    _assetSession->Release();
}

// ---- Packs ---------------------------------------------------------------------------------------------------------

Routine SummonPagePanel::CreateBannerList(std::vector<std::string> bannerKeys, int initialIndex) {
    const int count = static_cast<int>(bannerKeys.size());
    packSelector->Object().SetActive(false);
    // Without a pack there is nobody to call, and no time that ends.
    for (const auto& ofPack : {timeRoot, _lockIndicator, _normalMode, _limitedMode}) ofPack->SetActive(false);
    SyncRows(*packBannerContainer, _bannerViews, std::views::iota(0, count + 2), [&](GashaponPackView& view, int i) {
        view.onSelect = nullptr;
        if (i > 0 && i <= count) view.onSelect = [this, index = i - 1] { OnSelectPack.Raise(index); };
        view.OnReturn();
    });
    Tessel::Executor banners;
    for (std::size_t i = 0; i < bannerKeys.size(); ++i) {
        banners.Add(ShowBanner(_bannerViews.rows.at(i + 1).Get(), std::move(bannerKeys[i])));
    }
    co_yield banners.Join();
    packSelector->Initialize({_bannerViews.rows.begin(), _bannerViews.rows.begin() + count + 2});
    packSelector->Object().SetActive(true);
    packSelector->SelectPack(initialIndex);
}

Routine SummonPagePanel::ShowBanner(Engine::Ref<GashaponPackView> view, std::string key) {
    const auto banner = LoadLocalizedTemplate(*_assetSession, BrenvaleAssetType::GashaponBannerImage, key,
                                              Part<Engine::Localization>().Language());
    co_yield banner->Do();
    if (!banner->Error() && view) view->SetBannerImage(banner->Result());
}

Routine SummonPagePanel::ShowLargeImage(std::string backgroundKey, Engine::Ticks endTime, bool isLocked) {
    ShowRemainingTime(endTime - Services().user.ServerUtcNow());
    _lockIndicator->SetActive(isLocked);
    if (backgroundKey != _currentCoverKey || !_currentCover) {
        const auto cover = LoadLocalizedTemplate(*_assetSession, BrenvaleAssetType::GashaponBackgroundImage,
                                                 backgroundKey, Part<Engine::Localization>().Language());
        co_yield cover->Do();
        if (cover->Error()) co_return;
        const auto old =
            std::exchange(_currentCover, Engine::Instantiate(cover->Result(), {.parent = _coverAnchor.Get()}));
        if (old) _executor.Add(FadeOut(old));
        _currentCoverKey = backgroundKey;
        background->SetEnabled(false);
    }
}

Routine SummonPagePanel::FadeOut(Engine::Ref<Engine::SceneObject> oldCover) {
    constexpr float kSeconds = 0.15f;
    const Engine::OwnedObject cover(std::move(oldCover));
    for (float time = 0; time < kSeconds; time += Tessel::Coroutine::Delta()) {
        if (auto* const group = cover ? cover->Get<Engine::CanvasGroup>() : nullptr)
            group->SetAlpha(1 - time / kSeconds);
        co_yield Tessel::NextFrame;
    }
}

void SummonPagePanel::ShowRemainingTime(Engine::Ticks left) {
    constexpr int kForever = 101;  // days
    const Engine::TimeSpan time{std::max<Engine::Ticks>(left, 0)};
    timeRoot->SetActive(time.Days() < kForever);
    if (time.Days() >= kForever) return;
    const char* const unit = time.Days() >= 1 ? "days" : time.Hours() >= 2 ? "hours" : "minutes";
    const auto set = [this](const char* name, int value) {
        remainingTimeLocalizationParamsManager->Set(name, std::to_string(value), false);
    };
    set("days", time.Days());
    set("hours", time.Hours());
    set("minutes", time.Minutes());
    set("seconds", time.Seconds());
    remainingTextLocalize->SetTerm(std::string("Metagame/summon_timeLeft_") + unit);
}

void SummonPagePanel::ActiveNormalMode() {
    _limitedMode->SetActive(false);
    _normalMode->SetActive(true);
}

void SummonPagePanel::ActiveLimitedMode(bool isLimited) {
    _normalMode->SetActive(false);
    _limitedMode->SetActive(true);
    _limitedDescription->SetActive(isLimited);
    _limitedButton->SetActive(!isLimited);
}

// ---- Calling -------------------------------------------------------------------------------------------------------

void SummonPagePanel::ShowOneRollDialog() {
    Services().audio.PlayGameAudio("summon_one");
    OnClickRoll.Raise(RollType::OneRoll);
}

void SummonPagePanel::ShowTenRollDialog() {
    Services().audio.PlayGameAudio("summon_ten");
    OnClickRoll.Raise(RollType::TenRoll);
}

Tessel::MonadPtr<bool> SummonPagePanel::ConfirmRolling(RollType type, int oneRollPrice, int tenRollPrice) {
    if (type == RollType::None) return Tessel::Monad::Of(false);
    return Tessel::Monad::Do<bool>([=, self = Engine::Hold(this)](Tessel::IReturn<bool>& yes) {
        CheckPanel& question = *self->Services().dialogs->checkPanel;
        question.AddYesEvent([&audio = self->Services().audio] { audio.PlayGameAudio("summon_buy"); });
        question.AddNoEvent([&audio = self->Services().audio] { audio.PlayGameAudio("summon_cancel"); });
        return self->rollContent->Ask(question, type, oneRollPrice, tenRollPrice, yes);
    });
}

Routine SummonPagePanel::DisplayInsufficientContent() {
    _insufficientContent->DisplayContent("Error/BUY_ITEM_NO_GEM");
    return Services().dialogs->checkPanelSmall->Notice(_insufficientContent);
}

}  // namespace Tavrin::Omber::GUI
