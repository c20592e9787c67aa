#include "account/SidPanel.h"

#include "engine/ui/Label.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/OmberClipBoard.h"
#include "ui/shell/HintPanel.h"

namespace Tavrin::Omber::GUI {

void SidPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_sidText", _sidText);
    v("_copyCompleteContent", _copyCompleteContent);
    v("_hintPanel", _hintPanel);
}

Tessel::Routine SidPanel::Show(std::string playerSid) {
    _leave = false;
    _sidText->SetText(playerSid);
    co_yield EnterScreen([this] { OnCloseButton(); });
    while (!_leave) co_yield Tessel::NextFrame;
    co_yield LeaveScreen();
}

void SidPanel::OnCopyButton() {
    Services().audio.PlayGameAudio("account_sid");
    Part<OmberClipBoard>().SetText(_sidText->Text());
    _executor.Add(_hintPanel->Show(_copyCompleteContent));
}

void SidPanel::OnCloseButton() {
    Services().audio.PlayGameAudio("cancel");
    _leave = true;
}

}  // namespace Tavrin::Omber::GUI
