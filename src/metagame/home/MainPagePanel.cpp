#include "metagame/home/MainPagePanel.h"

#include "async/intents/Block.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/PartOf.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "metagame/home/ChapterCoverView.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/MainPageButton.h"
#include "ui/common/GestureArea.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/LocalizedTemplate.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void MainPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_eventTip", _eventTip);
    v("_chapterSelectorView", _chapterSelectorView);
    v("_challengeButton", _challengeButton);
    v("_activityButton", _activityButton);
    v("_mainButton", _mainButton);
    v("_areaButton", _areaButton);
    v("_challengePageButton", _challengePageButton);
    v("_activityPageButton", _activityPageButton);
    v("_mainPageButton", _mainPageButton);
    v("_areaPageButton", _areaPageButton);
    v("_enterButton", _enterButton);
    v("_mainImageAnchor", _mainImageAnchor);
    v("_lockObject", _lockObject);
    v("_nothingOpen", _nothingOpen);
    v(Engine::Key("_backgroundPanel").Optional(), _backgroundPanel);
}

void MainPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    const auto pass = [this](Engine::Signal<>& from, const Engine::Signal<>& to) {
        from.Connect(Owned(), [&to] { to.Raise(); });
    };
    pass(_challengeButton->Clicked, OnClickChallenge);
    pass(_activityButton->Clicked, OnClickActivity);
    pass(_mainButton->Clicked, OnClickMain);
    pass(_areaButton->Clicked, OnClickArea);
    pass(_enterButton->ClickEvent(), OnClickEnter);
}

void MainPagePanel::OnUpdate() {
    _executor.Resume(Clock().Delta());
    _mainImageExecutor.Resume(Clock().Delta());
}

// ---- Coming and going ----------------------------------------------------------------------------------------------

Routine MainPagePanel::Enter(std::string tag) {
    if (_backgroundPanel) _backgroundPanel->ShowAll();
    co_yield Gyre::BlockTool::Combine(
        [this, tag] { return UIPanelExtensions::PlayEnter(this, tag); },
        [this] { return _backgroundPanel ? _backgroundPanel->EnterOrSwitch() : Routine(); })();
    if (_backgroundPanel) _backgroundPanel->HideAll();
}

Routine MainPagePanel::Leave(std::string tag) {
    if (_backgroundPanel) _backgroundPanel->ShowAll();
    co_yield UIPanelExtensions::PlayLeave(this, tag);
    _mainImageExecutor.Clear();
    if (_currentMainImage) Engine::Destroy(_currentMainImage.Get());
}

// ---- Buttons -------------------------------------------------------------------------------------------------------

Engine::Signal<>& MainPagePanel::OnSelect(const std::string& button) {
    return PartOf<Engine::Button>(Object(), button).Clicked;
}
void MainPagePanel::DisplayStatus(const std::string& button, bool isNew) {
    if (Engine::SceneObject* const dot = Object().FindChild(button + "/New")) dot->SetActive(isNew);
}
void MainPagePanel::DisplaySwitch(const std::string& button, bool isOn) {
    if (Engine::SceneObject* const glow = Object().FindChild(button + "/Open")) glow->SetActive(isOn);
}
void MainPagePanel::DisplayEventStatus(bool isNew) { _eventTip->SetEnabled(isNew); }

void MainPagePanel::PlayEnterChapterAudio() { Services().audio.PlayGameAudio("index_go"); }

void MainPagePanel::InitializeButton() { _currentSelectedButton = nullptr; }

void MainPagePanel::TriggerCategoryButton(ChapterCategory category) {
    switch (category) {
        case ChapterCategory::Main: return SelectCategory(_mainPageButton);
        case ChapterCategory::Region: return SelectCategory(_areaPageButton);
        case ChapterCategory::Challenge: return SelectCategory(_challengePageButton);
        case ChapterCategory::Event: return SelectCategory(_activityPageButton);
        default: return;
    }
}

void MainPagePanel::SelectCategory(const Engine::Ref<MainPageButton>& label) {
    if (label == _currentSelectedButton) return;
    if (_currentSelectedButton) {
        Services().audio.PlayGameAudio("index_mode");
        _executor.Add(_currentSelectedButton->OnDeselect());
    }
    _currentSelectedButton = label;
    _executor.Add(label->OnSelect());
}

void MainPagePanel::DisplayNothingOpen() {
    if (Services().dialogs) _executor.Add(Services().dialogs->hintPanel->Show(_nothingOpen));
}

void MainPagePanel::LockChapterSwitch() { _chapterSelectorView->LockChapterSwitch(); }
void MainPagePanel::UnlockChapterSwitch() { _chapterSelectorView->UnlockChapterSwitch(); }

// ---- The chapter's picture -----------------------------------------------------------------------------------------

void MainPagePanel::DisplayMainImage(const std::string& imageKey, int direction, bool isLock) {
    _mainImageExecutor.Clear();
    _mainImageExecutor.Add(ChangeMainImage(imageKey, direction, isLock));
}

Routine MainPagePanel::ChangeMainImage(std::string imageKey, int direction, bool isLock) {
    const Engine::OwnedObject old(_currentMainImage);
    co_yield Tessel::NextFrame;
    const auto source = LoadLocalizedTemplate(Services().assets, BrenvaleAssetType::MainPageImage, imageKey,
                                              Part<Engine::Localization>().Language());
    co_yield source->Do();
    if (source->Error()) co_return;
    _currentMainImage = Engine::Instantiate(source->Result(), {.parent = _mainImageAnchor.Get()});
    _lockObject->SetActive(isLock);
    auto& cover = *_currentMainImage->Get<ChapterCoverView>();
    cover.ActiveMainImage(isLock);
    co_yield cover.PerformMainImageAnimator(direction);
}

// ---- For lessons ---------------------------------------------------------------------------------------------------

Engine::RectTransform& MainPagePanel::GetEnterButtonRectTransform() const { return *_enterButton->Object().Rect(); }
Engine::RectTransform& MainPagePanel::GetRightChapterButtonRectTransform() const {
    return _chapterSelectorView->NextButtonRect();
}
Engine::RectTransform& MainPagePanel::GetChallengeButtonRectTransform() const {
    return *_challengeButton->Object().Rect();
}

}  // namespace Tavrin::Omber::GUI
