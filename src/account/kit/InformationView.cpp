/*
 * Puts the account's data on its page and downloads the player's picture. Two layouts share this
 * code, so many parts are optional, and the small helpers pass over what a layout lacks. Texts and
 * switches act at once, while the picture is a routine that waits for the network and may find the
 * page gone afterwards.
 */
#include "account/kit/InformationView.h"

#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/render/Pictures.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "net/http/Request.h"

namespace Tavrin::TavrinPass {

using Engine::Key;
using Engine::Ref;
using Tessel::Routine;

namespace {

// 4 << 20 is 4,194,304, the limit set for the body of the download.
constexpr std::size_t kLargestPicture = 4 << 20;

void Write(const Ref<Engine::Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}
void Switch(const Ref<Engine::SceneObject>& part, bool isOn) {
    if (part) part->SetActive(isOn);
}

}  // namespace

void InformationView::Fields(Engine::FieldVisitor& v) {
    KitPanel::Fields(v);
    v("_sidEdit", _sidEdit);
    v("_playerSid", _playerSid);
    v("_playerHashTag", _playerHashTag);
    v(Key("_playerPicture").Optional(), _playerPicture);
    v(Key("_social").Optional(), _social);
    v(Key("_userNameText").Optional(), _userNameText);
    v(Key("_socialText").Optional(), _socialText);
    v(Key("_playerEmail").Optional(), _playerEmail);
    v(Key("_connectFacebook").Optional(), _connectFacebook);
    v(Key("_connectTwitter").Optional(), _connectTwitter);
    v(Key("_passwordEdit").Optional(), _passwordEdit);
    v(Key("_or").Optional(), _or);
}

void InformationView::Methods(Engine::MethodList& m) {
    m("OnLogOut", &InformationView::OnLogOut);
    m("OnBackClicked", &InformationView::OnBackClicked);
    m("OnSidEdit", &InformationView::OnSidEdit);
    m("OnPasswordEdit", &InformationView::OnPasswordEdit);
    m("OnFacebook", &InformationView::OnFacebook);
    m("OnTwitter", &InformationView::OnTwitter);
}

void InformationView::SidEditEnable(bool enable) { Switch(_sidEdit, enable); }
void InformationView::DisplayPlayerSid(const std::string& sid) { Write(_playerSid, sid); }
// A tag of "0423" becomes "#0423"; an empty one leaves no lone sign behind.
void InformationView::DisplayPlayerHash(const std::string& tag) { Write(_playerHashTag, tag.empty() ? "" : "#" + tag); }
void InformationView::DisplayPlayerEmail(const std::string& email) { Write(_playerEmail, email); }
// Giving a name also switches _social on, and no method here switches it off again.
void InformationView::DisplayPlayerName(const std::string& name) {
    Switch(_social, true);
    Write(_userNameText, name);
}
void InformationView::ShowPasswordEdit(bool enable) { Switch(_passwordEdit, enable); }
void InformationView::AssignSocialText(const std::string& text) { Write(_socialText, text); }

void InformationView::DisplaySocialButton(bool enable) {
    // If either button is missing, the other one and _or are left as they are too.
    if (!_connectFacebook || !_connectTwitter) return;
    for (const auto* part : {&_connectFacebook, &_connectTwitter, &_or}) Switch(*part, enable);
}

Routine InformationView::DisplayPlayerHead(std::string url) {
    if (url.empty() || !_playerPicture) co_return;
    const auto download =
        Part<Engine::Http>().Send({.uri = Engine::Uri(std::move(url)), .timeout = 10, .bodyLimit = kLargestPicture});
    co_yield Net::NetTools::WaitRequest(download);
    // The page may have gone during the download, so that is asked before its parts are touched. A
    // failed download ends quietly and the page keeps the look it had.
    if (!IsPresent() || Net::NetTools::ErrorOf(download->Response())) co_return;
    try {
        Engine::Pixels picture = Engine::ReadPicture(download->Response()->body);
        // The sides are read before the pixels are moved into the texture.
        const float shape = static_cast<float>(picture.width) / static_cast<float>(picture.height);
        _playerPicture->SetTexture(Engine::AssetRef(std::make_unique<Engine::Texture>(std::move(picture))));
        // Reached only if the picture could be read; a fault above leaves the object as it was.
        _playerPicture->Object().SetActive(true);
        _playerPicture->Object().Transform().SetLocalScale(shape > 1 ? Engine::Vector3{shape, 1, 1}
                                                                     : Engine::Vector3{1, shape, 1});
    } catch (const Engine::Exception& fault) {
        // The fault ends here: a picture that cannot be read does not stop whoever is filling the
        // page.
        Engine::Log::Warning(std::string("the player has no picture: ") + fault.what());
    }
}

}  // namespace Tavrin::TavrinPass
