#include "ui/shell/InformationPanel.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/GemDetailPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void InformationPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_playerNameText", _playerNameText);
    v("_playerLevelText", _playerLevelText);
    v("_coinText", _coinText);
    v("_ringText", _ringText);
    v("_gemText", _gemText);
    v("_portraitImage", _portraitImage.image);
    v("_gemDetailPanel", _gemDetailPanel);
}

void InformationPanel::Methods(Engine::MethodList& m) {
    m("OnAddGemButton", &InformationPanel::OnAddGemButton);
    m("OnHideButton", &InformationPanel::OnHideButton);
    m("OnPortraitButton", &InformationPanel::OnPortraitButton);
    m("OnPressGemButton", &InformationPanel::OnPressGemButton);
    m("OnReleaseGemButton", &InformationPanel::OnReleaseGemButton);
}

Routine InformationPanel::Enter() { return UIPanelExtensions::PlayEnter(this); }
Routine InformationPanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

Routine InformationPanel::LoadAndApplyPortrait(Dunmore::IAssetSession& session, std::string portraitId) {
    return _portraitImage.Load(session, BrenvaleAssetType::CharacterPortrait_LARGE,
                               AssetNameRule::PortraitIdToPortraitImageLargeName(portraitId));
}

std::string InformationPanel::NameOf(const std::string& player, const Engine::Localization& texts) {
    return player.empty() ? texts.Translate("Metagame/default_playerName").value_or("") : player;
}

void InformationPanel::DisplayName(const std::string& name) {
    static constexpr int kRoom = 24;  // columns, in the smallest letters
    _playerNameText->SetText(StringExtension::Truncate(NameOf(name, Part<Engine::Localization>()), kRoom));
}
void InformationPanel::DisplayLevel(int level) { _playerLevelText->SetText(std::to_string(level)); }
void InformationPanel::DisplayCoins(int coins) { _coinText->SetText(std::to_string(coins)); }
void InformationPanel::DisplayRings(int rings) { _ringText->SetText(std::to_string(rings)); }
void InformationPanel::DisplayGems(int gems) { _gemText->SetText(std::to_string(gems)); }
void InformationPanel::DisplayGemDetail(int systemGem, int purchasedGem) {
    _gemDetailPanel->Display(systemGem, purchasedGem);
}

void InformationPanel::OnPortraitButton() {
    if (_audioPresenter) _audioPresenter->PlayGameAudio("index_account");
    OnPortraitClicked.Raise();
}

void InformationPanel::OnPressGemButton(bool isInteractable) {
    if (isInteractable) OnGemDetailPressed.Raise();
}

void InformationPanel::OnReleaseGemButton(bool isInteractable) {
    if (isInteractable) _gemDetailPanel->EndDisplay();
}

}  // namespace Tavrin::Omber::GUI
