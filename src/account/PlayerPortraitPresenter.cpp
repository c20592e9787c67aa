#include "account/PlayerPortraitPresenter.h"

#include <algorithm>

#include "data/backend/PlayerCalls.h"
#include "data/design/GameData.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::GUI {

PlayerPortraitPresenter::PlayerPortraitPresenter(IPlayerPortraitView& view, const PageServices& services)
    : _view(view), _services(services) {
    const auto decide = [this](Status status) {
        if (_status == Status::Selecting) _status = status;
    };
    _view.OnConfirm.Connect(_connections, [decide] { decide(Status::Confirm); });
    _view.OnCancel.Connect(_connections, [decide] { decide(Status::Cancel); });
    _view.OnChangePortrait.Connect(_connections, [this](const std::string& nextId) {
        if (_status == Status::Selecting) _selectedPortraitId = nextId;
    });
}

Tessel::Routine PlayerPortraitPresenter::Run() {
    _status = Status::Selecting;
    const AvatarData* const current = _services.data.Avatars.Find(_services.user.Player().AvatarId());
    _selectedPortraitId = current ? current->Asset : "";
    co_yield _view.Enter(_selectedPortraitId, OwnedPortraits());
    while (_status == Status::Selecting) co_yield Tessel::NextFrame;
    Engine::ErrorPtr error;
    if (const std::string avatarId = AvatarOf(_selectedPortraitId); _status == Status::Confirm && !avatarId.empty()) {
        const auto kept = _services.Send([this, avatarId] { return _services.user.UpdatePlayerInfo("", avatarId); });
        co_yield kept->Do();
        error = kept->Error();
    }
    co_yield _view.Leave();
    if (error && Net::IsSessionOver(*error)) co_yield Tessel::Monad::Failed<Tessel::None>(error);
}

std::vector<std::string> PlayerPortraitPresenter::OwnedPortraits() const {
    std::vector<const AvatarData*> avatars;
    for (const std::string& id : _services.user.Player().AvatarIds()) {
        if (const AvatarData* const avatar = _services.data.Avatars.Find(id)) avatars.push_back(avatar);
    }
    std::ranges::stable_sort(avatars, {}, &AvatarData::Order);
    std::vector<std::string> portraits;
    for (const AvatarData* avatar : avatars) portraits.push_back(avatar->Asset);
    return portraits;
}

std::string PlayerPortraitPresenter::AvatarOf(const std::string& portraitId) const {
    for (const auto& [id, avatar] : _services.data.Avatars) {
        if (avatar.Asset == portraitId) return avatar.Id;
    }
    return {};
}

}  // namespace Tavrin::Omber::GUI
