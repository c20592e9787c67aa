#include "ui/shell/CommonDialogs.h"

#include "ui/shell/CheckPanel.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber::GUI {

void CommonDialogs::Fields(Engine::FieldVisitor& v) {
    v("checkPanel", checkPanel);
    v("checkPanelSmall", checkPanelSmall);
    v("informPanel", informPanel);
    v("informPanelMedium", informPanelMedium);
    v("informPanelSmall", informPanelSmall);
    v("informPanelForHeroRankUp", informPanelForHeroRankUp);
    v("hintPanel", hintPanel);
    v("lessons", lessons);
    v("loadingOverlay", loadingOverlay);
    v("warning", warning);
}

void CommonDialogs::Initialize(Common::IBackButtonRegister& backButtonRegister,
                               Common::Audio::IAudioManagerPresenter* audioPresenter) {
    for (const auto& panel : {checkPanel, checkPanelSmall}) panel->Initialize(backButtonRegister, audioPresenter);
    for (const auto& panel : {informPanel, informPanelMedium, informPanelSmall, informPanelForHeroRankUp}) {
        panel->Initialize(audioPresenter, backButtonRegister);
    }
    warning->Initialize(backButtonRegister);
}

}  // namespace Tavrin::Omber::GUI
