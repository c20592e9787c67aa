#include "guild/common/PureTextPopupInvoker.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

void PureTextPanelContent::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("_title").Optional(), _title);
    v(Engine::Key("_titleLocalize").Optional(), _titleLocalize);
    v("_contentLocalize", _contentLocalize);
    v("_contentLocalizeParam", _contentLocalizeParam);
}

void PureTextPanelContent::Show() {
    PanelContent::Show();
    Engine::RefreshLayout();
    auto& label = *_contentLocalize->Get<Engine::Label>();
    const bool isOneLine = label.Lines().size() <= 1;
    label.Change([&](Engine::TextSettings& settings) {
        settings.alignment = isOneLine ? Engine::TextAnchor::MiddleCenter : Engine::TextAnchor::MiddleLeft;
    });
}

void PureTextPanelContent::SetText(const std::string& titleKey, const std::string& messageKey,
                                   const std::map<std::string, std::string>& parameters) {
    if (_title) {
        _title->SetActive(!titleKey.empty());
        _titleLocalize->SetTerm(titleKey);
    }
    _contentLocalizeParam->Clear();
    for (const auto& [name, value] : parameters) _contentLocalizeParam->Set(name, value, false);
    _contentLocalize->SetTerm(messageKey);
}

void PureTextPopupInvoker::Fields(Engine::FieldVisitor& v) {
    v("_window", _window);
    v("_hint", _hint);
}

Tessel::MonadPtr<bool> PureTextPopupInvoker::ShowPureMessageCheckPanel(PureText text, Size size) {
    const CommonDialogs& dialogs = *Services().dialogs;
    return Tessel::Monad::Do<bool>(
        [text, window = _window,
         panel = size == Size::Small ? dialogs.checkPanelSmall : dialogs.checkPanel](Tessel::IReturn<bool>& yes) {
            window->SetText(text.titleKey, text.messageKey, text.parameters);
            return panel->Ask(window, yes);
        });
}

Routine PureTextPopupInvoker::ShowPureMessageInformPanel(PureText text) {
    _window->SetText(text.titleKey, text.messageKey, text.parameters);
    return Services().dialogs->informPanelMedium->Show(_window);
}

Routine PureTextPopupInvoker::ShowPureMessageHintPanel(PureText text) {
    _hint->SetText({}, text.messageKey, text.parameters);
    return Services().dialogs->hintPanel->Show(_hint);
}

}  // namespace Tavrin::Omber::GUI::Guild
