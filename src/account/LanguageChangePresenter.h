#pragma once

#include <string>

#include "account/LanguageChangePanel.h"

namespace Engine {
class Localization;
class Preferences;
}  // namespace Engine
namespace Tavrin::Omber::Analytics {
class IAnalytics;
}

namespace Tavrin::Omber::GUI {

// Has the game speak another language, at once and from now on.
class LanguageChangePresenter {
public:
    // All outlive it.
    LanguageChangePresenter(ILanguageChangeView& view, Analytics::IAnalytics& analytics,
                            Engine::Localization& localization, Engine::Preferences& preferences);

    Tessel::Routine Run();

private:
    void ChangeLanguage(const std::string& locale);
    void Confirm();
    void Cancel();

    ILanguageChangeView& _view;
    Analytics::IAnalytics& _analytics;
    Engine::Localization& _localization;
    Engine::Preferences& _preferences;
    bool _leaveFlag = false;
    std::string _targetLanguage;  // the marked one
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
