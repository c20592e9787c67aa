#include "account/LanguageChangePresenter.h"

#include <algorithm>

#include "data/analytics/IAnalytics.h"
#include "engine/io/Preferences.h"
#include "engine/text/Localization.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI {

LanguageChangePresenter::LanguageChangePresenter(ILanguageChangeView& view, Analytics::IAnalytics& analytics,
                                                 Engine::Localization& localization, Engine::Preferences& preferences)
    : _view(view), _analytics(analytics), _localization(localization), _preferences(preferences) {
    _view.OnConfirm.Connect(_connections, [this] { Confirm(); });
    _view.OnCancel.Connect(_connections, [this] { Cancel(); });
    _view.OnChangeLanguage.Connect(_connections, [this](const std::string& locale) { ChangeLanguage(locale); });
}

Tessel::Routine LanguageChangePresenter::Run() {
    _leaveFlag = false;
    _targetLanguage = _localization.Language();
    _view.UpdateCurrentLanguageView(_targetLanguage);
    co_yield _view.Enter();
    while (!_leaveFlag) co_yield Tessel::NextFrame;
    co_yield _view.Leave();
}

void LanguageChangePresenter::ChangeLanguage(const std::string& locale) {
    const auto languages = _localization.Languages();
    const auto chosen = std::ranges::find(languages, locale, LanguageName::ToCode);
    if (chosen != languages.end()) _targetLanguage = *chosen;
    _view.UpdateCurrentLanguageView(_targetLanguage);
}

void LanguageChangePresenter::Confirm() {
    _localization.SetLanguage(_targetLanguage);
    _preferences.SaveSoon();
    _analytics.SetLocale(std::string(LanguageName::ToCode(_localization.Language())));
    _leaveFlag = true;
}

void LanguageChangePresenter::Cancel() {
    _targetLanguage = _localization.Language();
    _leaveFlag = true;
}

}  // namespace Tavrin::Omber::GUI
