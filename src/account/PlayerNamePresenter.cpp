#include "account/PlayerNamePresenter.h"

#include "engine/math/Random.h"
#include "engine/text/Localization.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/CommonDialogs.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

namespace {

constexpr int kMaxWidth = 16;  // columns

}  // namespace

PlayerNamePresenter::PlayerNamePresenter(IPlayerNameView& view, const PageServices& services, Engine::Random& random)
    : _view(view), _services(services), _random(random) {
    _view.OnConfirm.Connect(_connections, [this] { Confirm(); });
    _view.OnCancel.Connect(_connections, [this] { _cmdQueue.Interrupt(); });
    _view.OnChangeName.Connect(_connections, [this](const std::string& name) { _targetName = name; });
}

std::string PlayerNamePresenter::MakeUpName() const {
    const std::string number = std::to_string(_random.Range(0, 9999));
    return Engine::Localization::Current().TranslateOrTerm(DEFAULT_PLAYER_NAME_KEY) +
           std::string(4 - number.size(), '0') + number;
}

Routine PlayerNamePresenter::Run(bool useDefaultName, bool hideCancelButton) {
    _targetName = useDefaultName ? MakeUpName() : _services.user.Player().Name();
    _cmdQueue.Open();
    co_yield _view.Enter(_targetName, hideCancelButton);
    OnEnterEnded.Raise();
    co_yield _cmdQueue.Serve();
    co_yield _view.Leave();
    if (_sessionOver) co_yield Tessel::Monad::Failed<Tessel::None>(std::exchange(_sessionOver, nullptr));
    OnLeaveEnded.Raise();
}

void PlayerNamePresenter::Confirm() {
    const int width = StringExtension::GetHalfWidthCharCount(_targetName);
    if (width == 0) return _view.ShowEmptyNameError();
    if (width > kMaxWidth) return _view.ShowNameTooLongError();
    _view.HideError();
    _cmdQueue.TryRun([this] { return UpdatePlayerName(); });
}

Routine PlayerNamePresenter::UpdatePlayerName() {
    const std::string name = _targetName;
    const bool agrees = co_yield Tessel::Monad::Do<bool>([&](Tessel::IReturn<bool>& ret) {
        return _view.ShowConfirmDialog(name, *_services.dialogs->checkPanelSmall, ret);
    });
    if (!agrees) co_return;

    const auto update = _services.user.UpdatePlayerInfo(name, "");
    {
        const OverlayGuard waiting(_services.sending.overlay);
        co_yield update->Do();
    }
    if (!update->Error()) {
        _cmdQueue.Interrupt();
    } else if (Net::NetErrorCode(*update->Error()) == "INVALID_NAME") {
        _view.ShowInvalidNameError();
    } else if (_services.sending.warning) {
        co_yield WarningViewExtension::Show(*_services.sending.warning, update->Error());
        if (!Net::IsSessionOver(*update->Error())) co_return;
        _sessionOver = update->Error();
        _cmdQueue.Interrupt();
    }
}

}  // namespace Tavrin::Omber::GUI
