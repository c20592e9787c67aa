#pragma once

#include <functional>

#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/IWarningView.h"
#include "ui/shell/UIPanel.h"

class CheckPanel;
class CommonContent;
class InformPanel;
namespace Engine {
class Label;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

// A warning with a text and an OK button of its own.
class WarningPanel : public UIPanel, public Tavrin::Omber::GUI::IWarningView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnButtonDown", &WarningPanel::OnButtonDown); }

    void Initialize(Tavrin::Omber::Common::IBackButtonRegister& backButtonRegister) {
        _backButtonRegister = &backButtonRegister;
    }
    // While the older kind below is open, it shows nothing.
    Tavrin::Tessel::Routine ShowPlainText(std::string text) override;

    // Nobody waits for this one; it calls back.
    void ShowWindow(std::string message, std::function<void()> func);

    void OnButtonDown();

private:
    Engine::Ref<Engine::Label> messageLabel;
    Tavrin::Omber::Common::IBackButtonRegister* _backButtonRegister = nullptr;
    std::vector<std::function<void()>> EnterOKEvent;
    bool _isShown = false;
    bool _leave = false;
    bool _legacyMode = false;
};

namespace Tavrin::Omber::GUI {

// A warning in the notice that a page has anyway.
class InformWarningPanel : public Engine::Component, public IWarningView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(Common::Audio::IAudioManagerPresenter* audioPresenter,
                    Common::IBackButtonRegister& backButtonRegister);
    Tessel::Routine ShowPlainText(std::string text) override;

private:
    Engine::Ref<InformPanel> _informPanel;
    Engine::Ref<Engine::Label> _text;
    Engine::Ref<CommonContent> _content;
};

// A warning in a question without a "no". It needs no sounds but its own, so it serves before there are any.
class PopupWarningPanel : public Engine::Component, public IWarningView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(Common::IBackButtonRegister& backButtonRegister);
    Tessel::Routine ShowPlainText(std::string text) override;

private:
    Engine::Ref<CheckPanel> _checkPanel;
    Engine::Ref<Engine::Label> _text;
    Engine::Ref<CommonContent> _content;
};

}  // namespace Tavrin::Omber::GUI
