#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "async/monads/Monad.h"
#include "net/nimbra/Records.h"

namespace Tavrin::Nimbra {
class INimbraUser;
}

namespace Tavrin::TavrinPass {

// What the account's pages show of it. Nobody is told of changes: pages read it when they come.
class IProfileModel {
public:
    virtual ~IProfileModel() = default;

    // "Wren#0742" is a social id and its tag.
    virtual const std::string& Sid() const = 0;
    virtual const std::string& HashTag() const = 0;
    // None without a social network.
    virtual const std::optional<std::string>& PlayerPicture() const = 0;
    virtual const std::string& Email() const = 0;
    virtual const std::string& SocialName() const = 0;
    // "email", "facebook", "twitter", or "guest" alone.
    virtual const std::vector<std::string>& AuthType() const = 0;
    // A social id is chosen once.
    virtual bool EnableSidEdit() const = 0;
    bool Has(std::string_view authType) const;

    virtual void Clear() = 0;
    virtual void UpdatePlayerInfo(const Nimbra::GetInfoResult& result) = 0;
    virtual void UpdateSid(const Nimbra::ModifySidResult& result) = 0;
    virtual void UpdateProfileImage(std::string url) = 0;
};

class ProfileModel final : public IProfileModel {
public:
    const std::string& Sid() const override { return _sid; }
    const std::string& HashTag() const override { return _hashTag; }
    const std::optional<std::string>& PlayerPicture() const override { return _playerPicture; }
    const std::string& Email() const override { return _email; }
    const std::string& SocialName() const override { return _socialName; }
    const std::vector<std::string>& AuthType() const override { return _authType; }
    bool EnableSidEdit() const override { return _enableSidEdit; }

    void Clear() override { *this = ProfileModel(); }
    // Without a social id, nothing changes.
    void UpdatePlayerInfo(const Nimbra::GetInfoResult& result) override;
    void UpdateSid(const Nimbra::ModifySidResult& result) override;
    void UpdateProfileImage(std::string url) override { _playerPicture = std::move(url); }

private:
    void SplitSid(std::string_view sid);
    void AddAuthType(const char* kind, bool isThere);

    std::string _sid, _socialName, _hashTag, _email;
    std::optional<std::string> _playerPicture;
    bool _enableSidEdit = false;
    std::vector<std::string> _authType;
};

// Asks the service.
Tessel::MonadPtr<ProfileModel> CreateProfileModel(Nimbra::INimbraUser& user);

}  // namespace Tavrin::TavrinPass
