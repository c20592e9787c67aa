#include "ui/shell/AmountPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/ShowHeroCard.h"

namespace Tavrin::Omber::GUI {

using Tessel::NextFrame;
using Tessel::Routine;

void AmountPopup::Fields(Engine::FieldVisitor& v) {
    v("_name", _name);
    v("_picture", _picture.image);
    v("_givenIcon", _givenIcon.image);
    v(Engine::Key("_hero").Optional(), _hero);
    v("_amountText", _amountText);
    v("_gainText", _gainText);
    v("_slider", _slider);
    v("_decreaseButton", _decreaseButton);
    v("_increaseButton", _increaseButton);
    v("_cancelButton", _cancelButton);
    v("_confirmButton", _confirmButton);
    v("_question", _question);
    v("_success", _success);
    v("_openSound", _openSound);
    v("_confirmSound", _confirmSound);
    v("_yesSound", _yesSound);
}

void AmountPopup::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _decreaseButton->Clicked.Connect(Owned(), [this] { Step(-1); });
    _increaseButton->Clicked.Connect(Owned(), [this] { Step(1); });
    _cancelButton->Clicked.Connect(Owned(), [this] { _answer = Answer::Cancel; });
    _confirmButton->Clicked.Connect(Owned(), [this] { _answer = Answer::Confirm; });
    _slider->Changed.Connect(Owned(), [this](float share) {
        SetAmount(static_cast<int>(std::nearbyint(static_cast<double>(share) * _owned)));
    });
}

Tessel::MonadPtr<bool> AmountPopup::Run(Offer offer, Send send) {
    return Tessel::Monad::Do<bool>(
        [self = Engine::Hold(this), offer, send](Tessel::IReturn<bool>& ret) { return self->Ask(offer, send, ret); });
}

Routine AmountPopup::Ask(Offer offer, Send send, Tessel::IReturn<bool>& ret) {
    Open(offer);
    const Tessel::Defer close([this] {
        if (IsPresent()) Object().SetActive(false);
    });
    const Common::BackGuard back(Services().backButton, [this] { _answer = Answer::Cancel; });
    CheckPanel& question = *Services().dialogs->checkPanelSmall;
    for (; IsPresent(); co_yield NextFrame) {
        const Answer answer = std::exchange(_answer, Answer::None);
        if (answer == Answer::Cancel) {
            Play("cancel");
            break;
        }
        if (answer == Answer::None || _amount == 0) continue;
        Play(_confirmSound);
        question.AddYesEvent([this] { Play(_yesSound); });
        co_yield question.Confirm(_question);
        if (!question.Yes()) continue;

        const auto sent = Services().Send([send, amount = _amount] { return send(amount); });
        co_yield sent->Do();
        if (sent->Error()) {
            ret.Fail(sent->Error());
            co_return;
        }
        co_yield Services().dialogs->informPanelSmall->Show(_success);
        ret.Accept(true);
        co_return;
    }
    ret.Accept(false);
}

void AmountPopup::Open(const Offer& offer) {
    _owned = std::max(offer.owned, 0);
    _rate = offer.rate;
    _answer = Answer::None;
    Object().SetActive(true);
    Play(_openSound);
    if (offer.hero) {
        _hero->DisplayHero(Services().assets, *offer.hero);
    } else {
        _name->SetTerm(offer.nameKey);
        _picture.Show(Services().assets, offer.pictureType, offer.pictureKey);
    }
    const bool hasIcon = !offer.givenKey.empty();
    _givenIcon.Show(Services().assets, hasIcon ? BrenvaleAssetType::ItemIconMid : offer.pictureType,
                    hasIcon ? offer.givenKey : offer.pictureKey);
    _slider->SetInteractable(_owned > 0);
    SetAmount(0);
}

void AmountPopup::Step(int by) { SetAmount(by > 0 ? std::min(_amount, _owned - by) + by : std::max(_amount + by, 0)); }

void AmountPopup::SetAmount(int amount) {
    _amount = amount;
    _amountText->SetText("x" + std::to_string(amount));
    _gainText->SetText(std::to_string(std::int64_t{amount} * _rate));
    _confirmButton->SetInteractable(amount > 0);
    _decreaseButton->SetInteractable(amount > 0);
    _increaseButton->SetInteractable(amount < _owned);
    _slider->SetValue(static_cast<float>(amount) / static_cast<float>(std::max(_owned, 1)));
}

void AmountPopup::Play(const std::string& sound) const { Services().audio.PlayGameAudio(sound); }

}  // namespace Tavrin::Omber::GUI
