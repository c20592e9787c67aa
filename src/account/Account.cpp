#include "account/Account.h"

#include "account/GraphicQualityPanel.h"
#include "account/LanguageChangePanel.h"
#include "account/ModalPanel.h"
#include "account/PlayerNamePanel.h"
#include "account/PlayerPortraitPanel.h"
#include "account/PlayerSettingPanel.h"
#include "account/SidPanel.h"
#include "account/VolumeSettingPanel.h"
#include "account/kit/KitView.h"
#include "engine/scene/ClassInfo.h"

using namespace Tavrin::Omber::GUI;

void RegisterAccount(Engine::Registry& registry) {
    registry.Add<PlayerSettingPanel>();
    registry.Add<LanguageChangePanel>();
    registry.Add<VolumeSettingPanel>();
    registry.Add<Tavrin::Omber::GraphicQualityPanel>();
    registry.Add<PlayerNameConfirmContent>();
    registry.Add<PlayerNamePanel>();
    registry.Add<PortraitCell>();
    registry.Add<PlayerPortraitPanel>();
    registry.Add<CopyCompleteContent>();
    registry.Add<SidPanel>();
    registry.Add<ModalPanel>();

    using namespace Tavrin::TavrinPass;
    registry.Add<KitGround>();
    registry.Add<PopupView>();
    registry.Add<LogOutPopupView>();
    registry.Add<SidPopupView>();
    registry.Add<SimpleView>();
    registry.Add<LoginView>();
    registry.Add<EmailCredentialView>();
    registry.Add<InformationView>();
    registry.Add<SidView>();
    registry.Add<PasswordView>();
    registry.Add<KitView>();
    registry.Add<SettingKitView>();
}
