#pragma once

#include <string>
#include <vector>

#include "assets/records/UIOffsets.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Graphic;
class Image;
class Label;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class RigDisplayer;

// Where a picture with a hero's whole body stands, against the object that holds it: the shift leads from there to its
// upper left corner. Without a sprite it stays as it is.
void PlaceFigure(Engine::Image& image, const UIOffset& offset);

// A hero's place in a team. It shows what it is told, and tells when it is touched.
class TeamCompositionHeroUiView : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("OnHeroImageClicked", &TeamCompositionHeroUiView::OnHeroImageClicked);
    }

    void SetLockActive(bool isActive);
    void SetSelectionIndicatorActive(bool isActive);
    virtual void SetShowAsDark(bool isDark) = 0;
    // Where the skills of the hero are told.
    const Engine::Transform& GetSkillInfoButtonAnchor() const;

    // For its button.
    void OnHeroImageClicked() { onHeroImageClicked.Raise(); }

    Engine::Signal<> onHeroImageClicked;

private:
    Engine::Ref<Engine::SceneObject> _lockImage, _selectedImage;
    Engine::Ref<Engine::Transform> _skillInfoButtonAnchor;
};

// For one who fights.
class TeamCompositionBattlerUiView final : public TeamCompositionHeroUiView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void SetLevelText(const std::string& text);
    void UpdateRig(const std::string& uiOffsetKey, const std::string& rigKey);
    void Reset();
    void SetShowAsDark(bool isDark) override;

private:
    Engine::Ref<Engine::Label> _levelText;
    Engine::Ref<RigDisplayer> _rigDisplayer;
};

// For an assistant.
class TeamCompositionAssistantUiView final : public TeamCompositionHeroUiView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // None leaves the place empty.
    void SetHeroSprite(Engine::AssetRef<Engine::Sprite> sprite);
    void AdjustHeroImageTransform(const UIOffset& offset) { PlaceFigure(*_heroImage, offset); }
    void SetShowAsDark(bool isDark) override;

private:
    Engine::Ref<Engine::Image> _heroImage;
};

// The number of a team.
class TeamCompositionTeamIndexButtonView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Show(bool isSelected, const Engine::Color& textColor);
    Engine::Button& Button() const;

private:
    Engine::Ref<Engine::Graphic> _highlightImage, _highlightEffectImage;
    Engine::Ref<Engine::Label> _indexText;
};

// The numbers of all teams.
class TeamCompositionTeamIndexUiView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    // A number that isn't there means the nearest.
    void SetTeamButtonAsSelected(int teamIndex);

    Engine::Signal<int> onTeamButtonClicked;

private:
    std::vector<Engine::Ref<TeamCompositionTeamIndexButtonView>> _otherTeamButtonGameObjects;  // in order
    Engine::Color _highlightColor, _normalColor;
};

}  // namespace Tavrin::Omber::GUI
