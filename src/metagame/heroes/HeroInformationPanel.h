#pragma once

#include <string>
#include <vector>

#include "engine/data/AssetRef.h"
#include "metagame/heroes/IHeroInformationView.h"
#include "ui/shell/ScreenPanel.h"
#include "ui/shell/SimpleUIController.h"

class PanelContent;

namespace Engine {
class Button;
class Image;
class Label;
class LocalizedParams;
class LocalizedText;
class Sprite;
}  // namespace Engine
namespace Tavrin::Omber::Common::CanvasUI {
class UIParticleSystemCollection;
}
namespace Tavrin::Omber::Common::GUIUtility {
class GestureArea;
class PointerButton;
}  // namespace Tavrin::Omber::Common::GUIUtility

namespace Tavrin::Omber::GUI {

class HeroFigureViewController;
class HeroInformationCharacterRankUpSubPanel;
class HeroInformationIntroductionSubPanel;
class HeroInformationSkillSubPanel;
class ISkillSetSelectorView;
class RankImageView;
class RigDisplayer;
class SkillSetSelectorView;

// Which of the page's tabs is open.
class HeroInformationTabButtons final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void HighlightSkill() { Highlight(_skill); }
    void HighlightCharacter() { Highlight(_character); }
    void HighlightIntroduction() { Highlight(_introduction); }

private:
    void Highlight(const Engine::Ref<Engine::SceneObject>& chosen);

    Engine::Ref<Engine::SceneObject> _skill, _character, _introduction;
};

// The page of a hero. Her figure fills one side, and can be swiped or looked at alone; on the other, souls flow into
// her while the orb is held.
class HeroInformationPanel final : public ScreenPanel, public IHeroInformationView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;

    Tessel::Routine Enter(HeroInformationSubPanel subPanel) override;
    Tessel::Routine Leave() override;
    void UpdateHeroInformation(const HeroInformationViewData& data) override;
    void UpdateHeroAsset(const std::string& assetId, bool greyScale, int fadeInXDirection) override;
    void UpdateInstillInformation(int needSoul, int ownedSoul, int totalSoulForLevelUp) override;
    void InterruptInstill(InterruptInstillType type) override;
    void SwitchSubPanel(HeroInformationSubPanel subPanel, bool playAudio) override;
    void SetSwitchHeroButtons(bool previous, bool next) override;
    Tessel::Routine EnterBigFigureMode() override;
    Tessel::Routine LeaveBigFigureMode() override;
    void SetResonateTip(bool enable) override;

    IHeroRankUpView& RankUp() const;
    IHeroInformationSkillSubPanelView& Skills() const;
    ISkillSetSelectorView& SkillSets() const;

    // For its buttons.
    void OnClickSubPanel(const std::string& name);
    void OnPreviousHeroButton() { OnPreviousHero.Raise(); }
    void OnNextHeroButton() { OnNextHero.Raise(); }
    void OnBackButton();

private:
    using Particles = Common::CanvasUI::UIParticleSystemCollection;

    // Of a stone's colour.
    struct ColourMark {
        BattleModel::StoneType type = BattleModel::StoneType::None;
        Engine::AssetRef<Engine::Sprite> sprite, stone;

        void Fields(Engine::FieldVisitor& v);
    };

    // ---- Souls flow from the press of the orb until it is released or left, or the presenter ends it.
    void BeginInstilling();
    void Instill(float seconds);
    void StopInstilling();
    void EndInstilling();

    void SetExpBar(float part);
    void ShowNotice(const char* term);

    Engine::Ref<HeroInformationTabButtons> _tabButtons;
    Engine::Ref<Engine::SceneObject> _characterRoot, _introductionRoot, _skillRoot, ExpPanel, RankPanel;
    Engine::Ref<HeroInformationIntroductionSubPanel> _introduction;
    Engine::Ref<HeroInformationSkillSubPanel> _skillSubPanel;
    Engine::Ref<HeroInformationCharacterRankUpSubPanel> _rankUpSubPanel;
    Engine::Ref<SkillSetSelectorView> _skillSetSelector;

    Engine::Ref<Engine::LocalizedText> _name, _title;
    Engine::Ref<Engine::LocalizedParams> _level;
    Engine::Ref<Engine::Label> _hp, _atk, _revive, _subrank, needExpText, timePieceText;
    Engine::Ref<RankImageView> _rank;
    Engine::Ref<Engine::Image> _stoneColour, Tip_Resonate;
    std::vector<ColourMark> _colourMarks;
    std::vector<Engine::Ref<Engine::Image>> _skillStones;  // for her skills, and for getting up again

    Engine::Ref<HeroFigureViewController> _figure;
    Engine::Ref<Common::GUIUtility::GestureArea> _figureArea;
    Engine::Ref<RigDisplayer> _rigDisplayer;
    std::string _currentHeroAssetId;
    std::vector<Engine::Ref<Engine::SceneObject>> _detailRoots;  // that go while the figure is looked at alone
    SimpleUIController _bigFigureUIController;
    Engine::Ref<Engine::Button> _previousHero, _nextHero;

    Engine::Ref<Common::GUIUtility::PointerButton> instillTpButton;
    Engine::Ref<Engine::Transform> _expBarMask;
    float expMinScale = 0.43f, expMaxScale = 2.04f;
    Engine::Ref<Particles> _pressedParticle, _pressingParticle, _releaseParticle, _levelUpParticle;
    Engine::Ref<PanelContent> _instillLockedNotice;
    Engine::Ref<Engine::LocalizedText> _instillLockedText;

    bool isInstilling = false, isInstillBlocked = false;
    float _pressingTime = 0;            // seconds in which souls have flowed
    float instillAudioPlayedTime = -1;  // of those; below 0 before the first time
    float delayTime = 0;                // seconds for which none flow after a level
};

}  // namespace Tavrin::Omber::GUI
