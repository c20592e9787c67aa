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

void ShowLevelUpPanel::Initialize(Common::Audio::IAudioManagerPresenter& audioPresenter) {
    _audioPresenter = &audioPresenter;
    _button->Clicked.Connect(Owned(), [this] { _OnClick(); });
}

Routine ShowLevelUpPanel::ShowLevelUp(int levelOriginal, int levelAfter) {
    return Show(this, levelOriginal, levelAfter);
}

Routine ShowLevelUpPanel::Show(Engine::Hold<ShowLevelUpPanel> self, int levelOriginal, int levelAfter) {
    if (!self->IsPresent()) co_return;
    if (self->_audioPresenter) self->_audioPresenter->PlayGameAudio("quest_level");
    const Tessel::Defer close([&self] {
        if (self->IsPresent()) self->Object().SetActive(false);
    });
    self->Object().SetActive(true);
    self->_leave = false;
    self->_paramsManager->Set("origianlLevel", std::to_string(levelOriginal));
    self->_paramsManager->Set("level", std::to_string(levelAfter));
    while (!self->_leave && self->IsPresent()) co_yield Tessel::NextFrame;
}

void ShowLevelUpPanel::_OnClick() {
    if (_audioPresenter) _audioPresenter->PlayGameAudio("quest_level_confirm");
    _leave = true;
}

}  // namespace Tavrin::Omber::GUI
