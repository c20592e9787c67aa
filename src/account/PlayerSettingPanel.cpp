#include "account/PlayerSettingPanel.h"

#include "data/design/AssetNameRule.h"
#include "data/design/GameData.h"
#include "engine/core/Desktop.h"
#include "engine/text/Localization.h"
#include "engine/ui/Label.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/InformationPanel.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void PlayerSettingPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_playerNameText", _playerNameText);
    v("_portraitImage", _portraitImage.image);
    v("_expText", _expText);
    v("_level", _level);
    v("_expBar", _expBar);
    v("_account", _account);
}

void PlayerSettingPanel::Methods(Engine::MethodList& m) {
    m("OnClickChangeLanguage", &PlayerSettingPanel::OnClickChangeLanguage);
    m("OnClickModifyVolume", &PlayerSettingPanel::OnClickModifyVolume);
    m("OnClickGraphicQuality", &PlayerSettingPanel::OnClickGraphicQuality);
    m("OnClickChangePlayerName", &PlayerSettingPanel::OnClickChangePlayerName);
    m("OnClickChangePlayerPortrait", &PlayerSettingPanel::OnClickChangePlayerPortrait);
    m("OnClickSidCheck", &PlayerSettingPanel::OnClickSidCheck);
    m("OnClickAccountSetting", &PlayerSettingPanel::OnClickAccountSetting);
    m("OnClickStaffList", &PlayerSettingPanel::OnClickStaffList);
    m("OnClickTermsOfService", &PlayerSettingPanel::OnClickTermsOfService);
    m("OnClickPrivacyPolicy", &PlayerSettingPanel::OnClickPrivacyPolicy);
    m("OnExit", &PlayerSettingPanel::OnExit);
}

Routine PlayerSettingPanel::Enter(std::string playerName) {
    SetPlayerName(playerName);
    return EnterScreen([this] { OnExit(); });
}

void PlayerSettingPanel::SetPlayerName(const std::string& playerName) {
    _playerNameText->SetText(InformationPanel::NameOf(playerName, Part<Engine::Localization>()));
}

void PlayerSettingPanel::UpdateExp(int level, int exp, int expStartFrom, int expForNext) {
    const bool hasNext = level < GameData::MAX_PLAYER_LEVEL && expForNext >= 1;
    const int won = exp - expStartFrom, needed = expForNext - expStartFrom;
    _level->SetText(std::to_string(level));
    _expText->SetText(hasNext ? std::to_string(won) + "/" + std::to_string(needed) : "-/-");
    ShowPart(*_expBar, hasNext && needed > 0 ? static_cast<float>(won) / static_cast<float>(needed) : 1);
}

Routine PlayerSettingPanel::LoadAndApplySprite(std::string portraitId) {
    return _portraitImage.Load(Services().assets, BrenvaleAssetType::CharacterPortrait_LARGE,
                               AssetNameRule::PortraitIdToPortraitImageLargeName(portraitId));
}

void PlayerSettingPanel::EnableAccountSetting(bool enabled) { _account->SetActive(enabled); }

void PlayerSettingPanel::Press(Engine::Signal<>& event) {
    Services().audio.PlayGameAudio("account_pop");
    event.Raise();
}

void PlayerSettingPanel::OpenTerms(const char* part) {
    Services().audio.PlayGameAudio("account_pop");
    Part<Engine::Browser>().OpenUrl(Part<Engine::Localization>().TranslateOrTerm(LINK_TO_TOS_KEY) + part);
}

void PlayerSettingPanel::OnExit() {
    Services().audio.PlayGameAudio("cancel");
    OnClose.Raise();
}

}  // namespace Tavrin::Omber::GUI
