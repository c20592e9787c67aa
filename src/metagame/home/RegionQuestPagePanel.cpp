#include "metagame/home/RegionQuestPagePanel.h"

#include "async/executors/Defer.h"
#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/text/LocalizedText.h"
#include "metagame/home/RegionMapController.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void RegionQuestPagePanel::Fields(Engine::FieldVisitor& v) {
    QuestPagePanel::Fields(v);
    v("_regionMapController", _regionMapController);
    v("_mapScrollingPanel", _mapScrollingPanel);
    v("_backButtonRectTransform", _backButtonRectTransform);
    v("_textChapterLocalize", _textChapterLocalize);
    v("_textRegionNameLocalize", _textRegionNameLocalize);
    v("_textTypeNameLocalize", _textTypeNameLocalize);
    v("_openNewRegionAnimator", _openNewRegionAnimator);
    v("_openNewRegionEffect", _openNewRegionEffect);
}

void RegionQuestPagePanel::Methods(Engine::MethodList& m) {
    m("OnBackButton", &RegionQuestPagePanel::OnBackButton);
    m("OnNextButton", &RegionQuestPagePanel::OnNextButton);
    m("OnPrevButton", &RegionQuestPagePanel::OnPrevButton);
}

void RegionQuestPagePanel::Initialize(const PageServices& services) {
    QuestPagePanel::Initialize(services);
    _mapScrollingPanel->SetMap(*_regionMapController);
}

void RegionQuestPagePanel::OnBackButton() {
    Services().audio.PlayGameAudio("cancel");
    OnBack.Raise();
}

void RegionQuestPagePanel::OnNextButton() {
    Services().audio.PlayGameAudio("stage_mode2");
    OnNextRegion.Raise();
}

void RegionQuestPagePanel::OnPrevButton() {
    Services().audio.PlayGameAudio("stage_mode2");
    OnPrevRegion.Raise();
}

Routine RegionQuestPagePanel::Leave(std::string tag) {
    co_yield LeaveScreen(std::move(tag));
    if (IsPresent()) _circularScrollingPanel->ClearQuestList();
}

void RegionQuestPagePanel::DisplayLocations(const std::vector<std::string>& regionLocationList) {
    _regionMapController->UpdatePOI(regionLocationList);
}

void RegionQuestPagePanel::DisplayLocation(const std::string& location) {
    _regionMapController->SelectLocation(location);
}

void RegionQuestPagePanel::DisplayTitle(const std::string& chapterKey, const std::string& chapterTitleKey) {
    _textChapterLocalize->SetTerm("Region Name/" + chapterKey);
    _textRegionNameLocalize->SetTerm("Region Name/" + chapterTitleKey);
}

void RegionQuestPagePanel::DisplayQuestType(ChapterCategory questType) {
    if (questType == ChapterCategory::Region) _textTypeNameLocalize->SetTerm("Metagame/area_quest");
    if (questType == ChapterCategory::Main) _textTypeNameLocalize->SetTerm("Metagame/main_quest");
}

Routine RegionQuestPagePanel::DisplayNewRegion() {
    const Engine::Ref<Engine::SceneObject> effect = _openNewRegionEffect;
    const Tessel::Defer end([effect] {
        if (effect) effect->SetActive(false);
    });
    effect->SetActive(true);
    _openNewRegionAnimator->Play("Show");
    co_yield Extensions::AnimatorExtensions::WaitForNextState(_openNewRegionAnimator, 0);
}

void RegionQuestPagePanel::SetShown(bool isShown) {
    QuestPagePanel::SetShown(isShown);
    _regionMapController->Object().SetActive(isShown);
    _mapScrollingPanel->Object().SetActive(isShown);
}

}  // namespace Tavrin::Omber::GUI
