#include "ui/shell/WarningPanels.h"

#include "async/executors/Defer.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/ui/Label.h"
#include "net/http/RequestError.h"
#include "net/http/ShownException.h"
#include "ui/common/GameAudio.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/PanelContents.h"

using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

void WarningPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("messageLabel", messageLabel);
}

Routine WarningPanel::ShowPlainText(std::string text) {
    while (_isShown && IsPresent()) co_yield NextFrame;
    if (_legacyMode || !IsPresent()) co_return;

    // Whoever shows it may live longer than it does.
    const Tavrin::Tessel::Defer close([self = Engine::Ref(this)] {
        if (!self) return;
        self->_isShown = false;
        if (self->IsPresent()) self->Object().SetActive(false);
    });
    const Tavrin::Omber::Common::BackGuard back(_backButtonRegister, [this] { OnButtonDown(); });
    EnterOKEvent.clear();
    _isShown = true;
    _leave = false;
    Object().SetActive(true);
    messageLabel->SetText(text);
    while (!_leave && IsPresent()) co_yield NextFrame;
}

void WarningPanel::ShowWindow(std::string message, std::function<void()> func) {
    _legacyMode = true;
    EnterOKEvent.push_back(std::move(func));
    messageLabel->SetText(std::move(message));
    Object().SetActive(true);
}

void WarningPanel::OnButtonDown() {
    if (!_legacyMode) {
        _leave = true;
        return;
    }
    const auto listeners = std::exchange(EnterOKEvent, {});
    for (const auto& listener : listeners) {
        if (listener) listener();
    }
    _legacyMode = false;
    Object().SetActive(false);
}

namespace Tavrin::Omber::GUI {

void InformWarningPanel::Fields(Engine::FieldVisitor& v) {
    v("_informPanel", _informPanel);
    v("_text", _text);
    v("_content", _content);
}

void InformWarningPanel::Initialize(Common::Audio::IAudioManagerPresenter* audioPresenter,
                                    Common::IBackButtonRegister& backButtonRegister) {
    _informPanel->Initialize(audioPresenter, backButtonRegister);
}

// Each warning has its text only when its turn has come.
Routine InformWarningPanel::ShowPlainText(std::string text) {
    co_yield _informPanel->Turn();
    if (!_informPanel) co_return;
    _text->SetText(text);
    co_yield _informPanel->Show(_content);
}

void PopupWarningPanel::Fields(Engine::FieldVisitor& v) {
    v("_checkPanel", _checkPanel);
    v("_text", _text);
    v("_content", _content);
}

void PopupWarningPanel::Initialize(Common::IBackButtonRegister& backButtonRegister) {
    _checkPanel->Initialize(backButtonRegister, &Part<Common::Audio::GameAudio>().Presenter());
}

Routine PopupWarningPanel::ShowPlainText(std::string text) {
    co_yield _checkPanel->Turn();
    if (!_checkPanel) co_return;
    _text->SetText(text);
    co_yield _checkPanel->Notice(_content);
}

namespace WarningViewExtension {

namespace {

std::string TextOf(std::string_view code) {
    const auto text = Engine::Localization::Current().Translate(code);
    return text && !text->empty() ? *text : std::string(code);
}

}  // namespace

Routine Show(IWarningView& view, std::string_view code) { return view.ShowPlainText(TextOf(code)); }

Routine Show(IWarningView& view, std::string_view code, std::span<const Engine::FormatValue> args) {
    return view.ShowPlainText(Engine::FormatList(TextOf(code), args));
}

Routine Show(IWarningView& view, const Engine::ErrorPtr& e) {
    if (Net::ShownException::Is(e)) return {};
    view.told.push_back(e);
    const std::string message = Net::ExtractMessage(*e, Engine::Localization::Current().Language());
    // What has no code was written for whoever looks for the cause.
    if (message == e->Text() && !Engine::Localization::Current().Translate(message)) {
        Engine::Log::Error("the player can't be told of this: " + message);
        return Show(view, "Error/UNKOWN_CLIENT_ERROR");
    }
    return Show(view, message);
}

}  // namespace WarningViewExtension
}  // namespace Tavrin::Omber::GUI
