#pragma once

#include "engine/scene/Component.h"

class CheckPanel;
class HintPanel;
class InformPanel;
namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

class LoadingOverlayView;
class PopupWarningPanel;

// What may lie over every page, each on a canvas of its own: pages/dialogs.template.json. From below to above these are
// questions and notices, the cover of a lesson, loading views, warnings.
class CommonDialogs : public Engine::Component {
public:
    Engine::Ref<CheckPanel> checkPanel, checkPanelSmall;
    Engine::Ref<InformPanel> informPanel, informPanelMedium, informPanelSmall, informPanelForHeroRankUp;
    Engine::Ref<HintPanel> hintPanel;
    Engine::Ref<Engine::SceneObject> lessons;  // where a lesson's cover belongs
    Engine::Ref<LoadingOverlayView> loadingOverlay;
    Engine::Ref<PopupWarningPanel> warning;

    void Fields(Engine::FieldVisitor& v) override;
    // Without an audio presenter they are silent, but for the warnings.
    void Initialize(Common::IBackButtonRegister& backButtonRegister,
                    Common::Audio::IAudioManagerPresenter* audioPresenter);
};

}  // namespace Tavrin::Omber::GUI
