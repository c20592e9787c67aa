#pragma once

#include <string>
#include <string_view>

#include "account/ChoiceWindow.h"

namespace Tavrin::Omber::GUI {

class ILanguageChangeView : public IChoiceView {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // Marks the language of this name, if it is one of those.
    virtual void UpdateCurrentLanguageView(std::string_view language) = 0;

    Engine::Signal<const std::string&> OnChangeLanguage;  // a code: "ja_JP"
};

// The languages, each in its own.
class LanguageChangePanel final : public ChoiceWindow<ILanguageChangeView> {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        ChoiceWindow::Methods(m);
        m("OnChangeLocaleButton", &LanguageChangePanel::OnChangeLocaleButton);
    }

    Tessel::Routine Enter() override { return EnterWindow(); }
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void UpdateCurrentLanguageView(std::string_view language) override;

    void OnChangeLocaleButton(const std::string& locale);

private:
    Engine::Ref<Engine::SceneObject> _zhtwHighlight, _zhcnHighlight, _enHighlight, _jpHighlight, _krHighlight;
};

}  // namespace Tavrin::Omber::GUI
