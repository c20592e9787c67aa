#include "app/samples/SamplePages.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber {

using namespace Engine;

// All that a second game on the same device shows. It ends once that is read.
Tessel::Routine RunOpenAlreadyPage(App& app, SceneObject&) {
    Common::BackButtonIntermediate backButton(app.Part<Input>());
    const OwnedObject over(Instantiate(app.Part<Assets>().Load<Template>("pages/dialogs")));
    auto& dialogs = *over->Get<GUI::CommonDialogs>();
    dialogs.Initialize(backButton, &app.Part<Common::Audio::GameAudio>().Presenter());
    co_yield GUI::WarningViewExtension::Show(*dialogs.warning, "Error/OPEN_ALREADY");
    app.Quit();
}

}  // namespace Tavrin::Omber
