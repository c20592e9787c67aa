#include "metagame/home/QuestPagePanel.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::GUI {

void QuestPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_circularScrollingPanel", _circularScrollingPanel);
    v("_itemInfo", _itemInfo);
    v("_empty", _empty);
    v("_askAgain", _askAgain);
}

void QuestPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _itemInfo->Initialize();
    _circularScrollingPanel->Initialize(*_itemInfo);
    _askAgain->Clicked.Connect(Owned(), [this] { OnAskAgain.Raise(); });
}

void QuestPagePanel::SetFunctionalView(IFunctionalView& functionalView) {
    functionalView.OnClick.Connect(Owned(), [this] { OnEnterQuest(); });
}

void QuestPagePanel::UpdateQuests(const std::vector<QuestListElementViewData>& quests) {
    _empty->SetActive(quests.empty());
    _askAgain->Object().SetActive(false);
    _circularScrollingPanel->RefreshQuestList(quests, Services().assets);
}

void QuestPagePanel::DisplayNoAnswer() {
    UpdateQuests({});
    _empty->SetActive(false);
    _askAgain->Object().SetActive(true);
}

void QuestPagePanel::DisplayQuest(int idx) {
    _currentQuestIdx = idx;
    _circularScrollingPanel->SelectQuest(idx);
}

void QuestPagePanel::SetIsBlockingCircularScrollDraging(bool isBlocking) {
    _circularScrollingPanel->SetIsBlockingDrag(isBlocking);
}

void QuestPagePanel::EnableSpecificQuestOnly(int idx) {
    _circularScrollingPanel->SetAllButtonInteractable(false);
    _circularScrollingPanel->SetButtonInteractable(idx, true);
}

void QuestPagePanel::EnableAllQuest() { _circularScrollingPanel->SetAllButtonInteractable(true); }

void QuestPagePanel::OnSelectedQuestChanged(int idx) {
    _currentQuestIdx = idx;
    OnSelectQuest.Raise(idx);
}

void QuestPagePanel::OnEnterQuest() {
    if (!Object().IsActive() || !_isShown) return;
    Services().audio.PlayGameAudio("stage_select");
    OnClickQuest.Raise(_currentQuestIdx);
}

void QuestPagePanel::SetShown(bool isShown) {
    _isShown = isShown;
    if (auto* const canvas = Get<Engine::Canvas>()) canvas->SetEnabled(isShown);
}

}  // namespace Tavrin::Omber::GUI
