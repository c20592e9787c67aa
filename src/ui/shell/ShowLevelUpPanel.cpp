#include "ui/shell/ShowLevelUpPanel.h"

#include "async/executors/Defer.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void ShowLevelUpPanel::Fields(Engine::FieldVisitor& v) {
    v("_paramsManager", _paramsManager);
    v("_button", _button);
}

void ShowLevelUpPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _button->Clicked.Connect(Owned(), [this] { OnClick(); });
}

Routine ShowLevelUpPanel::ShowLevelUp(int levelOriginal, int levelAfter) {
    if (!IsPresent()) co_return;
    Services().audio.PlayGameAudio("quest_level");
    const Tessel::Defer close([this] {
        if (IsPresent()) Object().SetActive(false);
    });
    Object().SetActive(true);
    _leave = false;
    _paramsManager->Set("origianlLevel", std::to_string(levelOriginal));
    _paramsManager->Set("level", std::to_string(levelAfter));
    while (!_leave && IsPresent()) co_yield Tessel::NextFrame;
}

void ShowLevelUpPanel::OnClick() {
    Services().audio.PlayGameAudio("quest_level_confirm");
    _leave = true;
}

}  // namespace Tavrin::Omber::GUI
