#pragma once

#include <memory>
#include <string>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/stage/BattleScenery.h"
#include "quest/road/CameraViewBoundPresenter.h"

class EmoticonStage;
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

    void ShowFlashLight() override;

    const Engine::SceneObject* EffectTemplate(const std::string& key) override;
    std::shared_ptr<Kyrra::KSequenceAsset> SequenceAsset(const std::string& key) override;
    IDialogBox* DialogBox() override;
    void ShowEmoticon(Engine::Transform& actor, EmoticonType emoticon, float seconds) override;
    void ClearEmoticons(const Engine::Transform& actor) override;
    Engine::Transform* ViewBound() override { return Bound->GetActingTransform(); }
    void UpdateViewBoundSizeRate(float rate) override { BoundPresenter->UpdateViewBoundSizeRate(rate); }
    const Engine::Spline* RoadSpline() override;

private:
    Tavrin::Omber::AssetFactory& _factory;
    Dravel::CoroutineExecuter& _executer;
    Engine::Ref<EmoticonStage> _emoticons;
    Engine::Ref<IDialogBox> _dialogBox;
};

}  // namespace GamePlay
