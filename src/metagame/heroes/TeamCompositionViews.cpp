#include "metagame/heroes/TeamCompositionViews.h"

#include <algorithm>

#include "engine/render/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "metagame/heroes/RigDisplayer.h"

namespace Tavrin::Omber::GUI {

void PlaceFigure(Engine::Image& image, const UIOffset& offset) {
    if (!image.Sprite()) return;
    const Engine::Vector2 body = image.Sprite()->BodySize();
    const Engine::Vector2 size{offset.FinalWidth, offset.FinalWidth * body.y / body.x};
    Engine::RectTransform& rect = image.Rect();
    rect.SetSize(0, size.x);
    rect.SetSize(1, size.y);
    rect.SetLocalPosition({size.x / 2 - offset.Shift.x, offset.Shift.y - size.y / 2, 0});
    rect.SetLocalEulerAngles({0, 0, -offset.RotateDegree});
}

// ---- Places --------------------------------------------------------------------------------------------------------

void TeamCompositionHeroUiView::Fields(Engine::FieldVisitor& v) {
    v("_lockImage", _lockImage);
    v("_selectedImage", _selectedImage);
    v("_skillInfoButtonAnchor", _skillInfoButtonAnchor);
}

const Engine::Transform& TeamCompositionHeroUiView::GetSkillInfoButtonAnchor() const { return *_skillInfoButtonAnchor; }
void TeamCompositionHeroUiView::SetLockActive(bool isActive) { _lockImage->SetActive(isActive); }
void TeamCompositionHeroUiView::SetSelectionIndicatorActive(bool isActive) { _selectedImage->SetActive(isActive); }

void TeamCompositionBattlerUiView::Fields(Engine::FieldVisitor& v) {
    TeamCompositionHeroUiView::Fields(v);
    v("_levelText", _levelText);
    v("_rigDisplayer", _rigDisplayer);
}

void TeamCompositionBattlerUiView::SetLevelText(const std::string& text) { _levelText->SetText(text); }

void TeamCompositionBattlerUiView::UpdateRig(const std::string& uiOffsetKey, const std::string& rigKey) {
    _rigDisplayer->UpdateRig(uiOffsetKey, rigKey, CharacterUIOffset::Type::FightArrangementRig);
}

void TeamCompositionBattlerUiView::Reset() { _rigDisplayer->Reset(); }
void TeamCompositionBattlerUiView::SetShowAsDark(bool isDark) { _rigDisplayer->SetDarkFlag(isDark); }

void TeamCompositionAssistantUiView::Fields(Engine::FieldVisitor& v) {
    TeamCompositionHeroUiView::Fields(v);
    v("_heroImage", _heroImage);
}

void TeamCompositionAssistantUiView::SetHeroSprite(Engine::AssetRef<Engine::Sprite> sprite) {
    _heroImage->SetEnabled(static_cast<bool>(sprite));
    _heroImage->SetSprite(std::move(sprite));
}

void TeamCompositionAssistantUiView::SetShowAsDark(bool isDark) {
    _heroImage->SetColor(isDark ? kDarkFigure : kLitFigure);
}

// ---- Numbers -------------------------------------------------------------------------------------------------------

void TeamCompositionTeamIndexButtonView::Fields(Engine::FieldVisitor& v) {
    v("_highlightImage", _highlightImage);
    v("_highlightEffectImage", _highlightEffectImage);
    v("_indexText", _indexText);
}

void TeamCompositionTeamIndexButtonView::Show(bool isSelected, const Engine::Color& textColor) {
    _highlightImage->SetEnabled(isSelected);
    _highlightEffectImage->SetEnabled(isSelected);
    _indexText->SetColor(textColor);
}

Engine::Button& TeamCompositionTeamIndexButtonView::Button() const { return *Get<Engine::Button>(); }

void TeamCompositionTeamIndexUiView::Fields(Engine::FieldVisitor& v) {
    v("_otherTeamButtonGameObjects", _otherTeamButtonGameObjects);
    v("_highlightColor", _highlightColor);
    v("_normalColor", _normalColor);
}

void TeamCompositionTeamIndexUiView::OnCreate() {
    int index = 0;
    for (const auto& button : _otherTeamButtonGameObjects) {
        button->Button().Clicked.Connect(Owned(), [this, index] { onTeamButtonClicked.Raise(index); });
        ++index;
    }
}

void TeamCompositionTeamIndexUiView::SetTeamButtonAsSelected(int teamIndex) {
    const int count = static_cast<int>(_otherTeamButtonGameObjects.size());
    const int selected = std::clamp(teamIndex, 0, std::max(count - 1, 0));
    for (int i = 0; i < count; ++i) {
        const bool isSelected = i == selected;
        _otherTeamButtonGameObjects[static_cast<std::size_t>(i)]->Show(isSelected,
                                                                       isSelected ? _highlightColor : _normalColor);
    }
}

}  // namespace Tavrin::Omber::GUI
