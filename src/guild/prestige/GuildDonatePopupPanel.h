#pragma once

#include "guild/common/PopupPanel.h"
#include "guild/prestige/DonationStrategy.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Button;
class Label;
class Slider;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

class IGuildDonatePopupView {
public:
    virtual ~IGuildDonatePopupView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;

    Engine::Signal<> OnIncreaseClicked, OnDecreaseClicked, OnCancelClicked, OnConfirmClicked, OnExitClicked;
    Engine::Signal<int> OnScrollValueChanged;  // by the player

    // Of the buttons for more and for less.
    virtual void SetRightArrowStatus(bool status) = 0;
    virtual void SetLeftArrowStatus(bool status) = 0;
    virtual void SetDonateType(DonateType type) = 0;
    // What the slider's far end stands for.
    virtual void InitializeMaxScrollValue(int maxValue) = 0;
    virtual void SetSliderStatus(int value) = 0;
    virtual void SetDonateNumber(int num) = 0;
    virtual void SetPrestigeNumber(int num) = 0;
    virtual void SetConfirmBtnStatus(bool isInteractable) = 0;

    virtual Tessel::Routine DisplayThanksPanel(DonateType type, int donateNum, int prestigeEarned) = 0;
    // The same without figures.
    virtual Tessel::Routine DisplayDonateSucceededPanel() = 0;
};

// The jar, and how much goes into it.
class GuildDonatePopupPanel final : public PopupPanel, public PagePart, public IGuildDonatePopupView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;

    void SetRightArrowStatus(bool status) override;
    void SetLeftArrowStatus(bool status) override;
    void SetDonateType(DonateType type) override;
    void InitializeMaxScrollValue(int maxValue) override;
    void SetSliderStatus(int value) override;
    void SetDonateNumber(int num) override;
    void SetPrestigeNumber(int num) override;
    void SetConfirmBtnStatus(bool isInteractable) override;

    Tessel::Routine DisplayThanksPanel(DonateType type, int donateNum, int prestigeEarned) override;
    Tessel::Routine DisplayDonateSucceededPanel() override;

private:
    bool IsForRings() const;

    Engine::Ref<Engine::Label> _donateCount, _prestigeCount;
    Engine::Ref<Engine::Button> _exitBtn, _confirmBtn, _cancelBtn, _increaseBtn, _decreaseBtn;
    Engine::Ref<Engine::SceneObject> _coinImage, _ringImage;
    Engine::Ref<Engine::Slider> _slider;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
    bool _isSetting = false;  // the slider follows, and isn't asked
};

}  // namespace Tavrin::Omber::GUI::Guild
