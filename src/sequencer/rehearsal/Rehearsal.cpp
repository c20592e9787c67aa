#include "sequencer/rehearsal/Rehearsal.h"

#include <optional>

#include "async/composable/ExecuterTable.h"
#include "async/util/DeltaTimer.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/math/Noise.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Templates.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/players/PlaySequenceHelpers.h"
#include "sequencer/players/SkillTiming.h"
#include "sequencer/stage/ILevelStage.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

using namespace Engine;
using namespace Kyrra;

namespace {

constexpr float kPause = 0.6f, kStagger = 0.25f;  // seconds

// Stands there as a battler would, and leans back when it is hit.
class RehearsalBody final : public Component,
                            public ISkillPerformer,
                            public ITargetable,
                            public IAnchoredMultiTransform,
                            public IRigStateControl {
public:
    bool isEnemy = false;

    Engine::Transform& Body() const override { return Transform(); }
    bool IsEnemy() const override { return isEnemy; }
    Engine::Transform* GetActingTransform() const override { return GetActingTransform("skeleton"); }
    Engine::Transform* GetActingTransform(std::string_view name) const override {
        const SceneObject* child = Object().FindChild("Rig/" + std::string(name));
        return child ? &child->Transform() : nullptr;
    }
    void SetRigStateFreeze(bool) override {}
    void SetRigStateByString(std::string_view) override {}
    void ReleaseRigStateFromBT() override {}

    void Hit() { _staggers = kStagger; }
    void OnUpdate() override {
        if (_staggers <= 0) return;
        _staggers = std::max(0.0f, _staggers - Clock().Delta());
        const float lean = 14 * std::sin(_staggers / kStagger * 3.14159265f);
        if (SceneObject* rig = Object().FindChild("Rig")) rig->Transform().SetLocalEulerAngles({0, 0, -lean});
    }

private:
    float _staggers = 0;
};

class Rehearsal final : public Component,
                        public ILevelStage,
                        public IStageScenery,
                        public ICameraRuler,
                        public IColorControls {
public:
    KSequence* skill = nullptr;  // of the caster, who stands below this object
    Ref<KSequence> idle;
    Assets* assets = nullptr;

    void OnCreate() override { ILevelStage::SetCurrent(this); }
    void OnUpdate() override {
        if (!_player) Begin();
        _time += DeltaTimer::Timer().DeltaTime();
        if (_wait > 0) {
            _wait -= DeltaTimer::Timer().DeltaTime();
            if (_idle) _idle->Update(1);
            if (_wait <= 0) Begin();
        } else {
            ShowHits();
            const bool goesOn = _player->Update(1);
            if (!goesOn && !_player->IsPlaying()) Rest();
        }
        Shake();
    }

    IStageScenery& Scenery() override { return *this; }
    const SceneObject* EffectTemplate(const std::string& key) override {
        auto& effect = _effects[key];
        if (!effect) effect = assets->Load<Template>("effects/" + key);
        return effect ? &effect->Root() : nullptr;
    }
    ICameraRuler* GetRuler() override { return this; }
    IColorControls* SkillMask() override { return this; }

    void SetAdditiveRotation(float) override {}
    void SwitchToCGMode() override {}
    void SwitchToNormalMode() override {}
    void StartShake() override { _strength = {}; }
    void SetShakeStrength(float x, float y) override { _strength = {x, y}; }
    void SetShakeSpeed(float speed) override { _speed = speed; }
    void StopShake() override { _strength = {}; }
    void ResetCameraShake() override { _strength = {}; }

    int RequestControl() override { return 0; }
    void SetControl(int, const Color& color) override {
        if (SceneObject* mask = Object().FindChild("Mask")) mask->Get<SpriteRenderer>()->color = color;
    }
    void ReleaseControl(int id) override { SetControl(id, {0, 0, 0, 0}); }

private:
    void Begin() {
        if (_idle) _idle->Stop();
        std::vector<Ref<ITargetable>> targets;
        for (RehearsalBody* body : GetAllBodies()) {
            if (&body->Object() != &skill->Object() && !skill->Object().IsBelow(&body->Object()))
                targets.emplace_back(body);
        }
        // Not everybody is hit by a skill for one.
        const bool isForAll = std::ranges::any_of(skill->Childs(), [](const Box<KTimeline>& timeline) {
            return timeline->AsOwnerTimeline() && timeline->AsOwnerTimeline()->IsMultiTarget();
        });
        if (!isForAll && !targets.empty()) targets.resize(1);
        const Ref<ITargetable> caster = skill->GetInParents<RehearsalBody>();
        skill->SetTargetViews({targets, {caster}, {caster}});
        const int counts[] = {static_cast<int>(targets.size()), 0, 0};
        _hits = KSequenceExtension::GetSkillControlTime(*skill, counts)->GetViewActionTimes();
        _player =
            std::make_unique<SingleSceneTimelineOnExecuterHelper>(*skill, ExecuterTable::AlwaysRunExecutor(), false);
        _player->Play(0);
        _time = _wait = 0;
        _nextHit = 0;
    }
    void Rest() {
        _player->Stop();
        _wait = kPause;
        if (!idle) return;
        _idle = std::make_unique<SingleSceneTimelineOnExecuterHelper>(*idle, ExecuterTable::AlwaysRunExecutor(), true);
        _idle->Play(0);
    }
    std::vector<RehearsalBody*> GetAllBodies() const { return Object().GetAllInChildren<RehearsalBody>(); }

    void ShowHits() {
        for (; _nextHit < _hits.size() && _hits[_nextHit].displayTime <= _time; ++_nextHit) {
            const std::string& key = _hits[_nextHit].keyAndIndex;
            const auto index = static_cast<std::size_t>(key.back() - '0');
            const auto& targets = skill->TargetViews().front();
            if (index < targets.size()) dynamic_cast<RehearsalBody&>(*targets[index]).Hit();
        }
    }
    void Shake() {
        const auto* camera = GetInChildren<Camera>();
        if (!camera) return;
        if (!_cameraPlace) _cameraPlace = camera->Transform().LocalPosition();
        const float way = _time * _speed;
        const Vector3 shift(_strength.x * (2 * PerlinNoise(way, 0.5f) - 1),
                            _strength.y * (2 * PerlinNoise(0.5f, way) - 1));
        camera->Transform().SetLocalPosition(*_cameraPlace + shift);
    }

    std::map<std::string, AssetRef<Template>> _effects;
    std::unique_ptr<IPlaySequenceHelper> _player, _idle;
    std::vector<ViewActionTime> _hits;
    std::size_t _nextHit = 0;
    float _time = 0, _wait = 0;
    Vector2 _strength;
    float _speed = 0;
    std::optional<Vector3> _cameraPlace;
};

}  // namespace

void Rehearse(SceneObject& stage, const SceneObject& body, const std::string& skill, bool isEnemy, Assets& assets) {
    const auto prepare = [&](SceneObject& object, bool isCaster) {
        object.AddComponent<RehearsalBody>()->isEnemy = isCaster == isEnemy;
        if (!isEnemy) return;
        const Vector3 place = object.Transform().LocalPosition();
        object.Transform().SetLocalPosition({-place.x, place.y, place.z});
        object.Transform().SetLocalEulerAngles({0, WrapAngle(object.Transform().LocalEulerAngles().y + 180), 0});
    };
    SceneObject* place = stage.FindChild("Caster");
    if (!place) throw Exception("the stage has no place for a caster");
    for (SceneObject* child : std::vector(stage.Children())) {
        if (child->Name() == "Target") prepare(*child, false);
    }
    SceneObject* caster = Instantiate(&body, {.parent = &stage});
    caster->Transform().SetLocalPosition(place->Transform().LocalPosition());
    prepare(*caster, true);
    const SceneObject* object = caster->FindChild(skill);
    auto* sequence = object ? object->Get<KSequence>() : nullptr;
    if (!sequence) {
        std::string others;
        for (const auto* other : caster->GetAllInChildren<GamePlay::BattleSkillView>(true)) {
            others += (others.empty() ? "" : ", ") + other->Object().Name();
        }
        throw Exception(Format("{0} has no skill \"{1}\"; it has {2}", body.Name(), skill, others));
    }
    auto* rehearsal = stage.AddComponent<Rehearsal>();
    rehearsal->skill = sequence;
    rehearsal->assets = &assets;
    if (const SceneObject* idle = caster->FindChild("Animation/Idle1")) rehearsal->idle = idle->Get<KSequence>();
}
