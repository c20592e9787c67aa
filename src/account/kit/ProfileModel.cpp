#include "account/kit/ProfileModel.h"

#include <algorithm>

#include "engine/net/Uri.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::TavrinPass {

using Engine::Uri;

bool IProfileModel::Has(std::string_view authType) const {
    return std::ranges::find(AuthType(), authType) != AuthType().end();
}

void ProfileModel::SplitSid(std::string_view sid) {
    const std::size_t name = std::min(sid.find('#'), sid.size());
    _sid = sid.substr(0, name);
    sid.remove_prefix(std::min(name + 1, sid.size()));
    _hashTag = sid.substr(0, sid.find('#'));
}

void ProfileModel::AddAuthType(const char* kind, bool isThere) {
    if (isThere && !Has(kind)) _authType.emplace_back(kind);
}

void ProfileModel::UpdatePlayerInfo(const Nimbra::GetInfoResult& result) {
    if (result.Sid.empty()) return;
    SplitSid(result.Sid);
    const auto& [email, twitter, facebook] = result.Credentials;
    AddAuthType("email", email.has_value());
    AddAuthType("facebook", facebook.has_value());
    AddAuthType("twitter", twitter.has_value());
    AddAuthType("guest", _authType.empty());
    if (email) _email = email->Email;
    if (facebook) {
        _playerPicture = "https://graph.facebook.com/" + Uri::Encode(facebook->Facebook_id) + "/picture?type=large";
        _socialName = facebook->Faccebook_name;
    } else if (twitter) {
        _playerPicture = "https://twitter.com/" + Uri::Encode(twitter->Twitter_screen_name) + "/profile_image";
        _socialName = twitter->Twitter_name;
    }
    _enableSidEdit = result.SidEnable;
}

void ProfileModel::UpdateSid(const Nimbra::ModifySidResult& result) {
    SplitSid(result.Sid);
    _enableSidEdit = false;
}

Tessel::MonadPtr<ProfileModel> CreateProfileModel(Nimbra::INimbraUser& user) {
    return user.GetPlayerInfo()->Map([](const Nimbra::GetInfoResult& info) {
        ProfileModel profile;
        profile.UpdatePlayerInfo(info);
        return profile;
    });
}

}  // namespace Tavrin::TavrinPass
