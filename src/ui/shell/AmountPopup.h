#pragma once

#include <functional>
#include <string>

#include "async/monads/Monad.h"
#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/HeroViewData.h"
#include "ui/shell/IPanelContent.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Button;
class Label;
class LocalizedText;
class Slider;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class ShowHeroCard;

// Asks how many of something the player gives away, while what comes for it is counted up. Each use has a template that
// says what it is about: "pages/dialogs/sell".
class AmountPopup final : public Engine::Component, public PagePart {
public:
    struct Offer {
        std::string nameKey;
        BrenvaleAssetType pictureType{};
        std::string pictureKey;
        int owned = 0;
        int rate = 0;                        // what comes for each
        std::string givenKey{};              // the icon of one; none: the picture
        std::optional<HeroViewData> hero{};  // on his card, instead of name and picture
    };
    // Asked again after an answer that was lost, the server must know the deal.
    using Send = std::function<Tessel::MonadPtr<Tessel::None>(int amount)>;

    void Fields(Engine::FieldVisitor& v) override;

    void Initialize(const PageServices& services) override;
    // Whether it was done. A no to the last question leaves the popup open; what the server refuses was shown.
    Tessel::MonadPtr<bool> Run(Offer offer, Send send);

private:
    enum class Answer { None, Cancel, Confirm };

    Tessel::Routine Ask(Offer offer, Send send, Tessel::IReturn<bool>& ret);
    void Open(const Offer& offer);
    void Step(int by);
    void SetAmount(int amount);
    void Play(const std::string& sound) const;

    Engine::Ref<Engine::LocalizedText> _name;
    ImageSlot _picture, _givenIcon;
    Engine::Ref<ShowHeroCard> _hero;
    Engine::Ref<Engine::Label> _amountText, _gainText;
    Engine::Ref<Engine::Slider> _slider;
    Engine::Ref<Engine::Button> _decreaseButton, _increaseButton, _cancelButton, _confirmButton;
    Engine::Ref<IPanelContent> _question, _success;
    std::string _openSound, _confirmSound, _yesSound;

    int _owned = 0, _rate = 0, _amount = 0;
    Answer _answer = Answer::None;
};

}  // namespace Tavrin::Omber::GUI
