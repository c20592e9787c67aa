#include "quest/level/LevelScenery.h"

#include "assets/AssetFactory.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/anim/Spline.h"
#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderSystem.h"
#include "engine/scene/Templates.h"
#include "quest/road/LevelRoadView.h"
#include "quest/talk/EmoticonContainer.h"
#include "sequencer/model/KSequence.h"

namespace GamePlay {

using namespace Engine;
using namespace Tavrin::Omber;
using Tavrin::Tessel::Routine;

LevelScenery::LevelScenery(SceneObject& stage, const std::string& sceneName, AssetFactory& factory, Audio& audio,
                           Dravel::CoroutineExecuter& executer)
    : BattleScenery(stage, audio),
      Bound(stage.GetInChildren<QuestRoad::CameraViewBound>(true)),
      _factory(factory),
      _executer(executer),
      _emoticons(stage.GetInChildren<EmoticonStage>(true)) {
    const auto scene = factory.LoadAssetFromBundle<Template>(BrenvaleAssetType::LevelData_LevelScenePrefab, sceneName);
    if (!scene) throw Exception("there is no scene " + sceneName);
    Scene = Instantiate(&scene->Root(), {.parent = &stage});
    Scene->Transform().SetPosition({0, 0, 100});
    Road = Scene->GetInChildren<QuestRoad::LevelRoadView>(true);
    Road->RoadSpline().Refresh();
    BoundPresenter = std::make_unique<QuestRoad::CameraViewBoundPresenter>(*Bound, Bound->GetProperty(),
                                                                           Road->GetRoadPointPosition(0).x);
}

Routine LevelScenery::FadeTo(const Color& mask, float seconds) {
    return RenderPath ? RenderPath->FadeMaskColor(mask, seconds) : Routine();
}

Routine LevelScenery::FlashLightTask(std::function<void()> task) {
    if (RenderPath) co_yield RenderPath->FadeMaskColor({1, 1, 1, 1}, 0.2f);
    if (task) task();
    if (RenderPath) co_yield RenderPath->FadeMaskColor({1, 1, 1, 0}, 0.5f);
}

std::unique_ptr<Texture> LevelScenery::RTImage(Camera& camera, Camera* second) {
    Texture& target = *camera.target;
    target.Replace(camera.Part<RenderSystem>().Picture(camera, target.Width(), target.Height(), second));
    return std::make_unique<Texture>(target.Content());
}

const SceneObject* LevelScenery::EffectTemplate(const std::string& key) {
    const auto effect = _factory.LoadAssetFromBundle<Template>(BrenvaleAssetType::VFXPrefab, key);
    return effect ? &effect->Root() : nullptr;
}

std::shared_ptr<Kyrra::KSequenceAsset> LevelScenery::SequenceAsset(const std::string& key) {
    const auto asset = _factory.LoadAssetFromBundle<Kyrra::KSequenceAsset>(BrenvaleAssetType::CutsceneSequence, key);
    return asset ? std::shared_ptr<Kyrra::KSequenceAsset>(asset.Slot(), asset.Get()) : nullptr;
}

IDialogBox* LevelScenery::DialogBox() {
    if (!_dialogBox) _dialogBox = dynamic_cast<Component&>(*Ui).GetInChildren<IDialogBox>(true);
    return _dialogBox.Get();
}

void LevelScenery::ShowEmoticon(Engine::Transform& actor, EmoticonType emoticon, float seconds) {
    if (_emoticons) _emoticons->Show(actor, emoticon, seconds);
}

void LevelScenery::ClearEmoticons(const Engine::Transform& actor) { EmoticonStage::Clear(actor); }

const Spline* LevelScenery::RoadSpline() { return &Road->RoadSpline(); }

}  // namespace GamePlay
