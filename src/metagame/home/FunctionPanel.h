#pragma once

#include <functional>
#include <vector>

#include "async/executors/Executor.h"
#include "engine/math/Curve.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/IPanelContent.h"
#include "ui/shell/UIPanel.h"

class CheckPanel;

namespace Engine {
class Image;
}  // namespace Engine
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}
namespace Tavrin::Omber::Common::CanvasUI {
class UIParticleSystemCollection;
}

namespace Tavrin::Omber::GUI {

// The bar below the pages of the menu. The ball turns, faster at home than elsewhere. The back key leads home, and from
// there out of the game.
class FunctionPanel final : public UIPanel, public IFunctionalView {
public:
    enum class Mode { Tab, Simple };

    // A part of the ball that moves and grows while the home tab is open.
    struct BallPart {
        Engine::Ref<Engine::Transform> transform;
        float duration = 0.5f, delay = 0;
        float localOffsetX = 0, targetLocalScale = 1;
        Engine::Curve movementCurve, scaleCurve;

        void Fields(Engine::FieldVisitor& v);
    };

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void OnUpdate() override;

    void Initialize(Common::Audio::IAudioManagerPresenter& audioPresenter,
                    Common::IBackButtonRegister& backButtonRegister, CheckPanel& checkPanel,
                    std::function<void()> quit);

    // For its buttons.
    void OnAdventureButton();
    void OnHerosButton() { Touch(1); }
    void OnGuildButton();
    void OnSummonButton() { Touch(3); }
    void OnStoreButton() { Touch(4); }
    void OnBackButton();

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void Select(int idx) override;
    void SetSecondaryButton(bool active) override;
    void SetAdventureBallInteractable(bool isInteractable) override;
    void EnableAdventureBallMain() override { ShowBall(true); }
    void EnableAdventureBallFight() override { ShowBall(false); }
    void PlayGoFightAudio() override;

    void EnableResonateTip() override;
    void DisableResonateTip() override;
    void EnableGuildTip() override;
    void DisableGuildTip() override;
    void EnableSummonTip() override;
    void DisableSummonTip() override;
    void EnableStoreTip() override;
    void DisableStoreTip() override;

    // Where a lesson points.
    Engine::RectTransform& GetIdleBallRectTransform() const;
    Engine::RectTransform& GetHeroPanelButtonRectTransform() const;
    Engine::RectTransform& GetGashaponButtonRectTransform() const;

private:
    Tessel::Routine AskToLeave();

    void Touch(int idx);
    void TurnBall(float delta);
    void Highlight(int idx);
    void HighlightBall(bool isSelected);
    void ShowBall(bool isMain);
    static void Sparkle(const Engine::Ref<Common::CanvasUI::UIParticleSystemCollection>& fx,
                        const Engine::SceneObject& at);
    Engine::RectTransform& ButtonRect(std::size_t index) const;

    // Seconds for a turn of the ball: now, at home and elsewhere. The way between the two takes accelerateTime.
    float ballRotatePeriod = 5, upperPeriod = 5, lowerPeriod = 15, accelerateTime = 2;
    float buttonAnimationOffset = 20, buttonAnimationDuration = 0.5f;
    Engine::Curve buttonAnimationCurve{{0, 0, 2, 2}, {1, 1, 0, 0}};
    std::vector<BallPart> adventureBallAnimation;

    Engine::Ref<Engine::SceneObject> _adventureBallGameObject;
    std::vector<Engine::Ref<Engine::SceneObject>> _secondaryButtonGameObjectList;  // heroes, guild, summon, store
    Engine::Ref<Engine::SceneObject> _beam;                                        // below them
    Engine::Ref<Engine::Image> _resonateStatusTip, _guildStatusTip, _summonStatusTip, _storeStatusTip;
    bool _isGuildLocked = true;
    Engine::Ref<Engine::SceneObject> _guildTipRootGameObject;  // says that the guild is locked, when it is switched off
    Engine::Ref<Engine::Transform> adventureBlueMainBall, adventureBlueFightBall;
    Engine::Ref<Engine::SceneObject> adventureBallMain, adventureBallFight;
    Engine::Ref<Common::CanvasUI::UIParticleSystemCollection> functionButtonFX, adventureBallFX;
    Engine::Ref<IPanelContent> _checkLeaveGameContent;

    struct Rest {
        float x = 0, scale = 1;
    };
    std::vector<float> buttonInitialPositionX;
    std::vector<Rest> _ballRest;
    int _currentFunction = -1;
    int _answered = -1;  // the tab whose sound was heard with the touch
    Mode _mode = Mode::Tab;

    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    Common::IBackButtonRegister* _backButtonRegister = nullptr;
    Engine::Ref<CheckPanel> _checkPanel;
    std::function<void()> _quit;
    Common::BackGuard _back;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
