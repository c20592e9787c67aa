/*
 * Runs the settings page together with the windows that it can open. The windows are made first
 * and hidden, then presenters are built around them, and last comes the page's presenter, which
 * gets a callback for opening each kind of window. The order matters, because those callbacks
 * refer to the windows and presenters made before. The stage's work then carries the page's
 * presenter until the page is left.
 */
#include "account/LanguageChangePresenter.h"
#include "account/PlayerNamePresenter.h"
#include "account/PlayerPortraitPresenter.h"
#include "account/PlayerSettingPresenter.h"
#include "account/SidPanel.h"
#include "account/VolumeSettingPresenter.h"
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/player/QualitySettingManager.h"
#include "engine/io/Preferences.h"
#include "engine/text/Localization.h"

namespace Tavrin::Omber {
namespace {

// A window over the page, which comes when it is asked for.
template <class View>
View& Make(PageStage& stage, const std::string& name) {
    // The view has to sit on the root of the template, where Get looks for it. The reference
    // returned belongs to the made page, so the caller owns nothing.
    Engine::SceneObject& page = stage.Make("pages/settings/" + name);
    // Switched off in the same step that makes it, so it does not show up before its turn.
    page.SetActive(false);
    return *page.Get<View>();
}

}  // namespace

Tessel::Routine RunSettingsPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    GUI::InitializeParts(page, services);
    QualitySettingManager quality(services.storage, app.Part<Engine::Screen>());
    Analytics::AnalyticsMock analytics;
    GUI::LanguageChangePresenter language(Make<GUI::LanguageChangePanel>(stage, "language"), analytics,
                                          app.Part<Engine::Localization>(), app.Part<Engine::Preferences>());
    GUI::VolumeSettingPresenter volume(Make<GUI::VolumeSettingPanel>(stage, "sound"), services.audio, services.storage);
    GUI::PlayerNamePresenter name(Make<GUI::PlayerNamePanel>(stage, "name"), services, app.Random());
    GUI::PlayerPortraitPresenter portrait(Make<GUI::PlayerPortraitPanel>(stage, "portrait"), services);
    auto& socialId = Make<GUI::SidPanel>(stage, "social_id");
    auto& sharpness = Make<GraphicQualityPanel>(stage, "sharpness");
    // The callbacks refer to locals of this coroutine, whose frame keeps them while stage.Run goes
    // on. The quality view is a shared_ptr made from an empty owner and a bare address: it points
    // at the sharpness panel but counts no references, so letting go of it deletes nothing. The
    // panel stays the scene's.
    GUI::PlayerSettingPresenter presenter(
        *page.Get<GUI::PlayerSettingPanel>(), services, quality,
        {.language = [&] { return language.Run(); },
         .volume = [&] { return volume.Run(); },
         .playerName = [&] { return name.Run(false, false); },
         .portrait = [&] { return portrait.Run(); },
         .socialId = [&] { return socialId.Show("Wren#0742"); },
         .quality = [&] { return std::shared_ptr<GUI::IGraphicQualityView>(std::shared_ptr<void>(), &sharpness); },
         .account = {}});
    co_yield Tessel::NextFrame;  // the page has found its sizes
    // The presenter reports through an IReturn, which Do supplies; the answer is not read here.
    // The lambda takes the presenter by reference, so both have to live in this frame.
    stage.Work.Add(
        Tessel::Monad::Do<bool>([&](Tessel::IReturn<bool>& restarts) { return presenter.Run(restarts); })->Do());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
