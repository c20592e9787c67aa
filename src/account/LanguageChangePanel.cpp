#include "account/LanguageChangePanel.h"

#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI {

void LanguageChangePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_zhtwHighlight", _zhtwHighlight);
    v("_zhcnHighlight", _zhcnHighlight);
    v("_enHighlight", _enHighlight);
    v("_jpHighlight", _jpHighlight);
    v("_krHighlight", _krHighlight);
}

void LanguageChangePanel::UpdateCurrentLanguageView(std::string_view language) {
    const std::string_view code = LanguageName::ToCode(language);
    _zhtwHighlight->SetActive(code == "zh_TW");
    _zhcnHighlight->SetActive(code == "zh_CN");
    _enHighlight->SetActive(code == "en_US");
    _jpHighlight->SetActive(code == "ja_JP");
    _krHighlight->SetActive(code == "ko_KR");
}

void LanguageChangePanel::OnChangeLocaleButton(const std::string& locale) {
    Services().audio.PlayGameAudio("account_language");
    OnChangeLanguage.Raise(locale);
}

}  // namespace Tavrin::Omber::GUI
