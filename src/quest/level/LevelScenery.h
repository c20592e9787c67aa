#pragma once

#include <functional>
#include <memory>
#include <string>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/stage/BattleScenery.h"
#include "quest/road/CameraViewBoundPresenter.h"

class EmoticonStage;
namespace Engine {
class Texture;
}
namespace Tavrin::Omber {
class AssetFactory;
}
namespace Tavrin::Omber::QuestRoad {
class LevelRoadView;
}

namespace GamePlay {

// How a quest's level looks and sounds: a stage with its cameras, and the scene that was built on it.
class LevelScenery final : public BattleScenery {
public:
    // All outlive it. Throws when the stage can't show a level, and when there is no such scene or it has no road.
    LevelScenery(Engine::SceneObject& stage, const std::string& sceneName, Tavrin::Omber::AssetFactory& factory,
                 Audio& audio, Dravel::CoroutineExecuter& executer);

    Engine::Ref<Engine::SceneObject> Scene;
    Engine::Ref<Tavrin::Omber::QuestRoad::LevelRoadView> Road;
    Engine::Ref<Tavrin::Omber::QuestRoad::CameraViewBound> Bound;
    std::unique_ptr<Tavrin::Omber::QuestRoad::CameraViewBoundPresenter> BoundPresenter;

    // Out of the dark, and into it.
    Tavrin::Tessel::Routine FadeInLevel() { return FadeTo({0, 0, 0, 0}, 1); }
    Tavrin::Tessel::Routine FadeOutLevel(float seconds) { return FadeTo({0, 0, 0, 1}, seconds); }
    // The task runs while all is white.
    Tavrin::Tessel::Routine FlashLightTask(std::function<void()> task);
    void ShowFlashLight(std::function<void()> task) { _executer.Run(FlashLightTask(std::move(task))); }
    void ShowFlashLight() override { ShowFlashLight({}); }
    // Draws what a camera sees, and on it what a second one does, into the first one's target. Answers a copy of that.
    static std::unique_ptr<Engine::Texture> RTImage(Engine::Camera& camera, Engine::Camera* second = nullptr);

    const Engine::SceneObject* EffectTemplate(const std::string& key) override;
    std::shared_ptr<Kyrra::KSequenceAsset> SequenceAsset(const std::string& key) override;
    IDialogBox* DialogBox() override;
    void ShowEmoticon(Engine::Transform& actor, EmoticonType emoticon, float seconds) override;
    void ClearEmoticons(const Engine::Transform& actor) override;
    Engine::Transform* ViewBound() override { return Bound->GetActingTransform(); }
    void UpdateViewBoundSizeRate(float rate) override { BoundPresenter->UpdateViewBoundSizeRate(rate); }
    const Engine::Spline* RoadSpline() override;

private:
    Tavrin::Tessel::Routine FadeTo(const Engine::Color& mask, float seconds);

    Tavrin::Omber::AssetFactory& _factory;
    Dravel::CoroutineExecuter& _executer;
    Engine::Ref<EmoticonStage> _emoticons;
    Engine::Ref<IDialogBox> _dialogBox;
};

}  // namespace GamePlay
