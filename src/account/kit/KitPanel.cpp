/*
 * Brings the account's panels in and out, and turns clicks into sounds, signals and answers. A
 * panel holds the back key from EnterPanel to LeavePanel, so Initialize must have given it a
 * register before.
 */
#include "account/kit/KitPanel.h"

#include "ui/common/GameAudio.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::TavrinPass {

using Omber::GUI::UIPanelExtensions::PlayEnter;
using Omber::GUI::UIPanelExtensions::PlayLeave;
using Tessel::NextFrame;
using Tessel::Routine;

Routine KitGround::Enter() {
    // A ground that is already there stays, without a second animation.
    if (Object().IsActive()) return {};
    return PlayEnter(this);
}

Routine KitGround::Leave() {
    if (!Object().IsActive()) return {};
    return PlayLeave(this);
}

Routine KitPanel::EnterPanel(std::function<void()> onBack) {
    _back = {_backButtonRegister, std::move(onBack)};
    return PlayEnter(this);
}

Routine KitPanel::LeavePanel() {
    // The back key is given up before the panel starts to go.
    _back.TakeBack();
    return PlayLeave(this);
}

void KitPanel::PlaySound(const char* sound) {
    Part<Omber::Common::Audio::GameAudio>().Presenter().PlayGameAudio(sound);
}

void KitPanel::Press(Engine::Signal<>& event, const char* sound) {
    PlaySound(sound);
    event.Raise();
}

void KitPopup::OnOKClicked() {
    PlaySound("account_confirm");
    // Keeps an earlier answer: after a no, this click leaves it false.
    _answer = _answer.value_or(true);
}

void KitPopup::OnCancelClicked() {
    PlaySound("cancel");
    _answer = _answer.value_or(false);
}

Routine KitPopup::Ask() {
    // The popup may be asked again, and an old answer would end the wait at once.
    _answer.reset();
    co_yield EnterPanel([this] { OnCancelClicked(); });
    while (IsPresent() && !_answer) co_yield NextFrame;
    if (IsPresent()) co_yield LeavePanel();
}

}  // namespace Tavrin::TavrinPass
