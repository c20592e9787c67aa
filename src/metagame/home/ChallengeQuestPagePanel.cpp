#include "metagame/home/ChallengeQuestPagePanel.h"

#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "metagame/home/ChapterCoverView.h"
#include "metagame/home/ChapterSelectorView.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/LocalizedTemplate.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void ChallengeQuestPagePanel::Fields(Engine::FieldVisitor& v) {
    QuestPagePanel::Fields(v);
    v("_chapterSelectorView", _chapterSelectorView);
    v("_pointEventButton", _pointEventButton);
    v("_tipicon", _tipicon);
    v("_imageAnchor", _imageAnchor);
}

void ChallengeQuestPagePanel::Initialize(const PageServices& services) {
    QuestPagePanel::Initialize(services);
    _assetSession = services.assets.CreateChild();
    AtEnd([this] { _assetSession->Release(); });
    _pointEventButton->Clicked.Connect(Owned(), [this] { OnSelectPointEvent.Raise(); });
}

void ChallengeQuestPagePanel::OnBackButton() {
    Services().audio.PlayGameAudio("cancel");
    OnBack.Raise();
}

Routine ChallengeQuestPagePanel::Leave(std::string tag) {
    co_yield LeaveScreen(std::move(tag));
    if (!IsPresent()) co_return;
    _circularScrollingPanel->ClearQuestList();
    if (_currentImage) Engine::Destroy(_currentImage.Get());
    _currentImageKey.clear();
}

ChapterSelectorView& ChallengeQuestPagePanel::ChapterSelector() const { return *_chapterSelectorView; }

Routine ChallengeQuestPagePanel::DisplayChapter(std::string chapterNameKey, std::string chapterTitleKey,
                                                std::string imageKey) {
    // The place stands on the ribbon, and what kind of a chapter it is above it.
    _chapterSelectorView->DisplayChapter(chapterTitleKey, chapterNameKey, false);

    if (imageKey == _currentImageKey) co_return;
    const auto cover = LoadLocalizedTemplate(*_assetSession, BrenvaleAssetType::MainPageImage, imageKey,
                                             Part<Engine::Localization>().Language());
    co_yield cover->Do();
    if (!IsPresent() || cover->Error()) co_return;
    const Engine::Ref<Engine::SceneObject> before = _currentImage;
    _currentImage = Engine::Instantiate(cover->Result(), {.parent = _imageAnchor.Get()});
    _currentImage->Get<ChapterCoverView>()->ActiveBackground();
    _currentImageKey = imageKey;
    if (before) Engine::Destroy(before.Get());
}

void ChallengeQuestPagePanel::EnablePointEventButton() { _pointEventButton->Object().SetActive(true); }
void ChallengeQuestPagePanel::DisablePointEventButton() { _pointEventButton->Object().SetActive(false); }
void ChallengeQuestPagePanel::EnablePointEventTip() { _tipicon->SetEnabled(true); }
void ChallengeQuestPagePanel::DisablePointEventTip() { _tipicon->SetEnabled(false); }

}  // namespace Tavrin::Omber::GUI
