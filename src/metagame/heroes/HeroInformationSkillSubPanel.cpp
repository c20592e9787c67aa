#include "metagame/heroes/HeroInformationSkillSubPanel.h"

#include "battle/view/information/SkillTranslation.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/TextCJKWrapping.h"

namespace Tavrin::Omber::GUI {

void HeroInformationSkillButtonView::Fields(Engine::FieldVisitor& v) {
    v("_icon", _icon);
    v("_highlightEffect", _highlightEffect);
    v("_normalIcon", _normalIcon);
    v("_highlightIcon", _highlightIcon);
}

void HeroInformationSkillButtonView::SetHighlightActive(bool active) {
    _icon->SetSprite(active ? _highlightIcon : _normalIcon);
    _highlightEffect->Object().SetActive(active);
}

Engine::Button& HeroInformationSkillButtonView::Button() const { return *Get<Engine::Button>(); }

void HeroInformationSkillSubPanel::Line::Fields(Engine::FieldVisitor& v) {
    v("term", term);
    v("text", text);
    v("color", color);
}

void HeroInformationSkillSubPanel::Fields(Engine::FieldVisitor& v) {
    v("_skillName", _skillName);
    v("_skillType", _skillType);
    v("_skillDescription", _skillDescription);
    v("_wrapping", _wrapping);
    v("_fadeTextColor", _fadeTextColor);
    v("_assistantButtonView", _buttonViews[0]);
    v("_passiveButtonView", _buttonViews[1]);
    v("_erase1ButtonView", _buttonViews[2]);
    v("_erase2ButtonView", _buttonViews[3]);
    v("_erase4ButtonView", _buttonViews[4]);
}

void HeroInformationSkillSubPanel::OnCreate() {
    for (std::size_t i = 0; i < _buttonViews.size(); ++i) {
        _buttonViews[i]->Button().Clicked.Connect(Owned(),
                                                  [this, i] { OnSkillTypeChanged.Raise(static_cast<ButtonFocus>(i)); });
    }
    _wrapping->PreProcess = [this](const std::string& text) {
        return SkillTranslation::Replace(text, _heroATK, false);
    };
}

void HeroInformationSkillSubPanel::SetSkillType(ButtonFocus focus, bool isPlayAudio) {
    static constexpr std::array<const char*, 5> kSuffixes{"A1", "P1", "S1", "S2", "S3"};

    if (isPlayAudio) Services().audio.PlayGameAudio("char_page2");
    _currentFocus = focus;
    const auto chosen = static_cast<std::size_t>(focus);
    const std::string suffix = kSuffixes.at(chosen), prefix = "Metagame Skill Info/";
    _skillName.term->SetTerm(prefix + _assetId + "_" + suffix + "_name");
    _skillType.term->SetTerm(prefix + "skilltype_" + suffix);
    _skillDescription.term->SetTerm(prefix + _assetId + "_" + suffix + "_skillinfo");
    for (std::size_t i = 0; i < _buttonViews.size(); ++i) _buttonViews[i]->SetHighlightActive(i == chosen);
}

void HeroInformationSkillSubPanel::SetHeroSkillSetInfo(const std::string& assetId, int atk, bool fadeDescriptions) {
    _assetId = assetId;
    _heroATK = atk;
    for (const Line* const line : {&_skillName, &_skillType, &_skillDescription}) {
        line->text->SetColor(fadeDescriptions ? _fadeTextColor : line->color);
    }
    SetSkillType(_currentFocus, false);
}

}  // namespace Tavrin::Omber::GUI
