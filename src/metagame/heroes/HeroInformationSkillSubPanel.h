#pragma once

#include <array>
#include <string>

#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "metagame/heroes/IHeroInformationView.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Button;
class Image;
class Label;
class LocalizedText;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class TextCJKWrapping;

// Chooses one of the hero's skills.
class HeroInformationSkillButtonView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SetHighlightActive(bool active);
    Engine::Button& Button() const;

private:
    Engine::Ref<Engine::Image> _icon, _highlightEffect;
    Engine::AssetRef<Engine::Sprite> _normalIcon, _highlightIcon;
};

// What a hero can, one skill at a time.
class HeroInformationSkillSubPanel final : public Engine::Component,
                                           public IHeroInformationSkillSubPanelView,
                                           public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    void SetSkillType(ButtonFocus focus, bool isPlayAudio) override;
    void SetHeroSkillSetInfo(const std::string& assetId, int atk, bool fadeDescriptions) override;

private:
    // A text, and the colour in which it tells what the hero can do.
    struct Line {
        Engine::Ref<Engine::LocalizedText> term;
        Engine::Ref<Engine::Label> text;
        Engine::Color color;

        void Fields(Engine::FieldVisitor& v);
    };

    Line _skillName, _skillType, _skillDescription;
    Engine::Ref<TextCJKWrapping> _wrapping;  // of the description
    Engine::Color _fadeTextColor;
    std::array<Engine::Ref<HeroInformationSkillButtonView>, 5> _buttonViews;  // in the order of ButtonFocus
    std::string _assetId;
    int _heroATK = 50;
    ButtonFocus _currentFocus = ButtonFocus::Erase1;
};

}  // namespace Tavrin::Omber::GUI
