#include "account/ModalPanel.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void ModalPanel::Fields(Engine::FieldVisitor& v) {
    v("_playerId", _playerId);
    v("_accessToken", _accessToken);
    v("_server", _server);
    v("_quality", _quality);
    v("_debugText", _debugText);
    v("_debugImage", _debugImage);
    v("_vip", _vip);
}

void ModalPanel::Methods(Engine::MethodList& m) {
    m("OnCloseSettingsButton", &ModalPanel::OnCloseSettingsButton);
    m("OnGraphicsQualitySwitchPressed", &ModalPanel::OnGraphicsQualitySwitchPressed);
    m("OnResetPlayerButton", &ModalPanel::OnResetPlayerButton);
    m("OnLogoutPlayerButton", &ModalPanel::OnLogoutPlayerButton);
    m("OnDebugToggleButton", &ModalPanel::OnDebugToggleButton);
}

void ModalPanel::DisplayAccount(const std::string& oid, const std::string& accessToken) {
    constexpr std::size_t kSeen = 4;
    std::string masked = accessToken;
    const std::size_t hidden = masked.size() > kSeen ? masked.size() - kSeen : masked.size();
    std::fill_n(masked.begin(), hidden, '*');
    _playerId->SetText("ID:#" + oid);
    _accessToken->SetText("AT:" + masked);
}

void ModalPanel::DisplayServer(const std::string& buildStage, const std::string& host) {
    _server->SetText("[" + buildStage + "] " + host);
}

void ModalPanel::DisplayQuality(const std::string& quality) { _quality->SetText("Quality: " + quality); }

void ModalPanel::DisplayDebugToggle(bool toggle) {
    constexpr Engine::Color kHighlight{1, 0.89f, 0.6f, 1}, kNormal{1, 1, 1, 1};
    _debugImage->SetColor(toggle ? kHighlight : kNormal);
    _debugText->SetText(toggle ? "Debug UI\nOn" : "Debug UI\nOff");
}

Routine ModalPanel::Enter() {
    Object().SetActive(true);
    return {};
}
Routine ModalPanel::Leave() {
    Object().SetActive(false);
    return {};
}

void ModalPanel::OnResetPlayerButton() { OnReset.Raise(_vip->IsOn()); }

}  // namespace Tavrin::Omber::GUI
