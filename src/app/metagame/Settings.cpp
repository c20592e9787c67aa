#include "app/metagame/Settings.h"

#include "account/DebugConsolePresenter.h"
#include "account/LanguageChangePresenter.h"
#include "account/PlayerNamePresenter.h"
#include "account/PlayerPortraitPresenter.h"
#include "account/PlayerSettingPresenter.h"
#include "account/SidPanel.h"
#include "account/SidPanelPresenter.h"
#include "account/VolumeSettingPresenter.h"
#include "account/kit/SettingKit.h"
#include "app/metagame/Lessons.h"
#include "app/metagame/Menu.h"
#include "app/session/Session.h"
#include "engine/assets/Assets.h"
#include "engine/io/Preferences.h"
#include "engine/render/Texture.h"
#include "engine/text/Localization.h"

namespace Tavrin::Omber {

using GUI::OpenPage;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

Routine ShowLanguages(const Menu& menu) {
    Engine::App& app = menu.session.Device.App;
    const OpenPage page = menu.Open("settings/language");
    GUI::LanguageChangePresenter presenter(page.View<GUI::LanguageChangePanel>(), *menu.session.Login.Analytics,
                                           app.Part<Engine::Localization>(), app.Part<Engine::Preferences>());
    co_yield presenter.Run();
}

Routine ShowVolumes(const Menu& menu) {
    const OpenPage page = menu.Open("settings/sound");
    GUI::VolumeSettingPresenter presenter(page.View<GUI::VolumeSettingPanel>(), menu.services.audio,
                                          menu.services.storage);
    co_yield presenter.Run();
}

Routine ShowPortraits(const Menu& menu) {
    const OpenPage page = menu.Open("settings/portrait");
    GUI::PlayerPortraitPresenter presenter(page.View<GUI::PlayerPortraitPanel>(), menu.services);
    co_yield presenter.Run();
}

Routine ShowSocialId(const Menu& menu) {
    const OpenPage page = menu.Open("settings/social_id");
    GUI::SidPanelPresenter presenter(*menu.session.Login.NimbraUser, page.View<GUI::SidPanel>(), menu.services.sending);
    co_yield presenter.Run();
}

Routine ShowAccount(const Menu& menu, IReturn<bool>& isForgotten) {
    const Session& session = menu.session;
    Engine::App& app = session.Device.App;
    TavrinPass::SettingKit kit(app, *session.Login.NimbraUser, *session.NimbraClient,
                               session.Config->TAVRIN_PASS_OPTIN_URL,
                               app.Part<Engine::Assets>().Load<Engine::Sprite>("pictures/logo"));
    co_yield kit.Run(isForgotten);
}

}  // namespace

Routine ShowPlayerName(const Menu& menu, bool useDefaultName, bool hideCancelButton) {
    const OpenPage page = menu.Open("settings/name");
    GUI::PlayerNamePresenter presenter(page.View<GUI::PlayerNamePanel>(), menu.services,
                                       menu.session.Device.App.Random());
    menu.lessons.visitor.VisitPlayerName(presenter.OnEnterEnded, presenter.OnLeaveEnded);
    co_yield presenter.Run(useDefaultName, hideCancelButton);
}

Routine ShowFirstName(const Menu& menu) {
    return ShowPlayerName(menu, menu.services.user.Player().Name().empty(), true);
}

Routine ShowSettings(const Menu& menu, IReturn<bool>& restarts) {
    const OpenPage page = menu.Open("settings");
    GUI::PlayerSettingPresenter presenter(
        page.View<GUI::PlayerSettingPanel>(), menu.services, menu.session.Device.Quality,
        {.language = [&menu] { return ShowLanguages(menu); },
         .volume = [&menu] { return ShowVolumes(menu); },
         .playerName = [&menu] { return ShowPlayerName(menu, false, false); },
         .portrait = [&menu] { return ShowPortraits(menu); },
         .socialId = [&menu] { return ShowSocialId(menu); },
         .quality = [&menu] { return menu.OpenView<GraphicQualityPanel>("settings/sharpness"); },
         .account = [&menu](IReturn<bool>& isForgotten) { return ShowAccount(menu, isForgotten); }});
    co_yield presenter.Run(restarts);
}

Routine ShowDebugConsole(const Menu& menu, IReturn<bool>& restarts) {
    const Session& session = menu.session;
    const OpenPage page = menu.Open("settings/console");
    GUI::DebugConsolePresenter presenter(session.Device.App, page.View<GUI::ModalPanel>(), menu.services,
                                         *session.Login.NimbraUser, session.Config->SERVER_HOST,
                                         session.Device.Quality);
    co_yield presenter.Run(restarts);
}

}  // namespace Tavrin::Omber
