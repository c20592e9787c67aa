#include "ui/shell/CommonDialogs.h"

#include "ui/shell/CheckPanel.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber::GUI {

void CommonDialogs::Fields(Engine::FieldVisitor& v) {
    v("checkPanel", checkPanel);
    v("informPanel", informPanel);
    v("hintPanel", hintPanel);
    v("lessons", lessons);
    v("loadingOverlay", loadingOverlay);
    v("warning", warning);
}

void CommonDialogs::Initialize(Common::IBackButtonRegister& backButtonRegister,
                               Common::Audio::IAudioManagerPresenter* audioPresenter) {
    checkPanel->Initialize(backButtonRegister, audioPresenter);
    informPanel->Initialize(audioPresenter, backButtonRegister);
    warning->Initialize(backButtonRegister);
}

}  // namespace Tavrin::Omber::GUI
