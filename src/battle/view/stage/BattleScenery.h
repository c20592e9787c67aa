#pragma once

#include "sequencer/stage/ILevelStage.h"

class CameraRuler;
class SceneCameraRenderPath;

namespace GamePlay {

class IBattleCharacterView;
class IBattleUI;

// Numbers that rise from a battler and fade.
class IFloatingTexts {
public:
    virtual ~IFloatingTexts() = default;
    // From a point of the world. One battler's changes appear one after the other.
    virtual void ShowHP(const IBattleCharacterView& battler, const Engine::Vector3& position, int hpChange) = 0;
    virtual void ShowArmor(const IBattleCharacterView& battler, const Engine::Vector3& position, int armorChange,
                           bool isBreakArmor) = 0;
    virtual void ShowDamageWithArmor(const IBattleCharacterView& battler, const Engine::Vector3& position, int hpChange,
                                     int armorChange, bool isBreakArmor) = 0;
};

// How a level looks and sounds, as battles know it. Each part may be absent, but a battle needs the interface.
class BattleScenery : public IStageScenery {
public:
    using Audio = Tavrin::Omber::Common::Audio::IAudioManagerPresenter;

    BattleScenery() = default;
    // With the cameras and texts below the stage's root.
    BattleScenery(const Engine::SceneObject& stage, Audio& audio);

    // Of the level that is played, or an empty one. Bodies and displays come out of templates, and ask for it there.
    static BattleScenery& Current();

    Engine::Ref<CameraRuler> Ruler;
    Engine::Ref<SceneCameraRenderPath> RenderPath;
    Engine::Ref<IFloatingTexts> FloatingTexts;
    Engine::Ref<IBattleUI> Ui;  // of the quest; whoever sets up the level gives it

    // White for a moment, which hides who changes his place.
    virtual void ShowFlashLight() {}

    Audio* MainAudioPresenter() override { return _audio; }
    ICameraRuler* GetRuler() override;
    Engine::Camera* MainCamera() override;
    Engine::Camera* BottomUICamera() override;
    IColorControls* SkillMask() override;

private:
    Audio* _audio = nullptr;
};

}  // namespace GamePlay
