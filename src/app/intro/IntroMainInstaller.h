#pragma once

#include "app/intro/IntroPresenter.h"
#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
}  // namespace Engine
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

class CommonDialogs;

// Stands in the title's scene, and runs it.
class IntroMainInstaller : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Ends once the player is logged in and everything is there. The result is filled by then.
    Tessel::Routine Resolve(IntroServices services, Common::Audio::IAudioManagerPresenter& audioPresenter,
                            Common::IBackButtonRegister& backButtonRegister, IWarningView& globalWarningView,
                            IntroResult& result);

private:
    Tessel::Routine PlayOpening(const Dunmore::IDownloader& downloader);

    Engine::Ref<IntroPanel> _startPanel;
    Engine::Ref<CommonDialogs> _dialogs;
    // Templates that are only read when they are shown: most starts need neither.
    std::string _firstLoginPanel, _opening;
    Engine::Ref<Engine::RectTransform> _termsPlace;
};

}  // namespace Tavrin::Omber::GUI
