#pragma once

#include <string>

#include "ui/common/ImageSlot.h"
#include "ui/shell/UIPanel.h"

class GemDetailPanel;

namespace Engine {
class Label;
class Localization;
}  // namespace Engine
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

// The bar above the menu: who plays, and what he has.
class IPlayerInfoView {
public:
    virtual ~IPlayerInfoView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;

    // Keeps the picture before it when there is none.
    virtual Tessel::Routine LoadAndApplyPortrait(Dunmore::IAssetSession& session, std::string portraitId) = 0;
    virtual void DisplayName(const std::string& name) = 0;
    virtual void DisplayLevel(int level) = 0;
    virtual void DisplayCoins(int coins) = 0;
    virtual void DisplayRings(int rings) = 0;
    virtual void DisplayGems(int gems) = 0;
    virtual void DisplayGemDetail(int systemGem, int purchasedGem) = 0;

    Engine::Signal<> OnExtraClicked, OnAddGemClicked, OnPortraitClicked, OnGemDetailPressed;
};

class InformationPanel final : public UIPanel, public IPlayerInfoView {
public:
    // A newcomer goes by the name that he will be offered.
    static std::string NameOf(const std::string& player, const Engine::Localization& texts);

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void Initialize(Common::Audio::IAudioManagerPresenter& audioPresenter) { _audioPresenter = &audioPresenter; }

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    Tessel::Routine LoadAndApplyPortrait(Dunmore::IAssetSession& session, std::string portraitId) override;
    void DisplayName(const std::string& name) override;
    void DisplayLevel(int level) override;
    void DisplayCoins(int coins) override;
    void DisplayRings(int rings) override;
    void DisplayGems(int gems) override;
    void DisplayGemDetail(int systemGem, int purchasedGem) override;

    // For its buttons.
    void OnAddGemButton() { OnAddGemClicked.Raise(); }
    void OnHideButton() { OnExtraClicked.Raise(); }
    void OnPortraitButton();
    void OnPressGemButton(bool isInteractable);
    void OnReleaseGemButton(bool isInteractable);

private:
    Engine::Ref<Engine::Label> _playerNameText, _playerLevelText, _coinText, _ringText, _gemText;
    ImageSlot _portraitImage{ImageSlot::Missing::Keep};
    Engine::Ref<GemDetailPanel> _gemDetailPanel;
    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
};

}  // namespace Tavrin::Omber::GUI
