#pragma once

#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/HeroViewData.h"

class ICustomButton;

namespace Engine {
class Label;
class LocalizedText;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A hero on a card, wherever heroes are listed: one of the player's, one who can be called or can't yet, or nobody.
class ShowHeroCard final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void DisplayHero(Dunmore::IAssetSession& assetSession, const HeroViewData& data);
    void SetToEmptyCard();
    // As before the first hero; nobody listens to its button any more.
    void Reset();

    // He is taken.
    void MarkUsingStatus(bool isUsing);
    // Who lends him; a hero of the player's has no owner to be told.
    void SetOwnerNameVisibility(bool isVisible);
    // Keepsakes are given back: those of heroes whom the player has are counted, and nobody is called.
    void SetDisenchantingMode(bool isOn);

    ICustomButton& PointerButton() const;

private:
    enum class Mode { Hero, ReadyToSummon, NotEnoughSoulStone, NoSoulStone, Empty };
    // How cards of a colour look.
    struct Look {
        BattleModel::StoneType type = BattleModel::StoneType::None;
        Engine::AssetRef<Engine::Sprite> ground, mark;

        void Fields(Engine::FieldVisitor& v);
    };

    static Mode ModeOf(const HeroViewData& data);
    void ShowMode(Mode mode);
    void ShowOwned(const HeroViewData& data);
    void ShowMissing(const HeroViewData& data);
    void ClearImages();

    Engine::Ref<Engine::SceneObject> _heroRoot, _soulCardRoot, _emptyRoot;
    ImageSlot _heroImage, _soulImage, _totemImage;
    std::vector<Look> _looks;
    Engine::Ref<Engine::Image> _ground, _mark;
    std::vector<Engine::Ref<Engine::SceneObject>> _rankFrames;  // from the first rank on
    Engine::Ref<Engine::LocalizedText> _name;
    Engine::Ref<Engine::Label> _level, _ownerName;
    Engine::Ref<Engine::SceneObject> _tip, _usingMask;
    Engine::Ref<Engine::SceneObject> _missingVeil;  // over those who can't be called yet
    Engine::Ref<Engine::SceneObject> _keepsakes, _summonButton;
    Engine::Ref<Engine::Label> _keepsakeCount;
    Engine::Ref<Engine::SceneObject> _progressBar;
    Engine::Ref<Engine::RectTransform> _progressFilling;

    Mode _mode = Mode::Empty;
    bool _isDisenchanting = false;
};

}  // namespace Tavrin::Omber::GUI
