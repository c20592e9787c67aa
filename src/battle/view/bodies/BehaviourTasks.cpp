#include "battle/view/bodies/BehaviourTasks.h"

#include <algorithm>

#include "async/composable/ExecuterTable.h"
#include "async/util/CommonUtility.h"
#include "async/util/DeltaTimer.h"
#include "battle/view/bodies/BattleCharacterView.h"
#include "battle/view/bodies/BuffViewWithFSM.h"
#include "engine/anim/Graph.h"
#include "engine/data/EnumNames.h"
#include "engine/render/Particles.h"
#include "sequencer/players/KSequenceCollector.h"
#include "sequencer/players/KyrraExtensionMethod.h"
#include "sequencer/players/PlaySequenceHelpers.h"

namespace GamePlay {

using namespace Engine;
using namespace Kyrra;

namespace {

// A task's agent is a component of the graph's object.
template <class T>
T* AgentOf(const GraphOwner* owner) {
    return owner->Get<T>();
}

constexpr char kFirstTime[] = "FirstTimeToCurrentPhase", kPreviousState[] = "PreviousState";

// ---- Sequences -----------------------------------------------------------------------------------------------------

class SequenceTask : public IActionTask {
public:
    bool isLoop = false;
    Bound<std::string> sequenceName;
    Bound<int> startFrom;  // frame

    void Fields(FieldVisitor& v) override {
        v("isLoop", isLoop);
        v("sequenceName", sequenceName);
        v("startFrom", startFrom);
    }
    void Start() override {
        _name = sequenceName.Get(owner->Variables());
        auto* collector = AgentOf<KSequenceCollector>(owner);
        KSequence* sequence = collector ? collector->GetSequence(_name) : nullptr;
        _player = sequence ? Play(*sequence) : nullptr;
    }
    TaskStatus Update() override {
        if (!_player) return TaskStatus::Failure;
        if (_player->IsPaused()) _player->Resume();
        if (!_player->IsPlaying()) {
            Log::Debug("Restart");
            _player->Play(startFrom.Get(owner->Variables()));
        }
        return _player->Update(Speed()) ? TaskStatus::Running : TaskStatus::Success;
    }
    void Pause() override {
        if (_player) _player->Pause();
    }
    void Stop() override {
        if (!_player) return;
        if (!owner->IsDying()) _player->Update(1);
        _player->Stop();
        _player.reset();
    }

protected:
    virtual std::unique_ptr<IPlaySequenceHelper> MakePlayer(KSequence& sequence) const = 0;
    virtual float Speed() { return 1; }

    std::string _name;

private:
    std::unique_ptr<IPlaySequenceHelper> Play(KSequence& sequence) const {
        auto player = sequence.Childs().empty() ? std::make_unique<DummyPlaySequenceHelper>() : MakePlayer(sequence);
        player->Play(startFrom.Get(owner->Variables()));
        return player;
    }

    std::unique_ptr<IPlaySequenceHelper> _player;
};

// Of a battler's body. Those who begin a phase together may begin at different speeds, so that they don't breathe as
// one.
class PlaySequenceTask final : public SequenceTask {
public:
    bool saveState = true;
    bool resetPhaseFlag = false;
    float randomSpeedDuration = 0, maxRandomSpeed = 0, minRandomSpeed = 0;

    void Fields(FieldVisitor& v) override {
        SequenceTask::Fields(v);
        v("saveState", saveState);
        v("resetPhaseFlag", resetPhaseFlag);
        v("randomSpeedDuration", randomSpeedDuration);
        v("maxRandomSpeed", maxRandomSpeed);
        v("minRandomSpeed", minRandomSpeed);
    }
    void Start() override {
        SequenceTask::Start();
        Blackboard& variables = owner->Variables();
        const bool isFirstTime = variables.Get<bool>(kFirstTime);
        if (resetPhaseFlag || !variables.Has(kFirstTime)) variables.Set(kFirstTime, false);
        _initialSpeed = isFirstTime ? CommonUtility::SystemRandomRange(minRandomSpeed, maxRandomSpeed) : 0;
        _elapsed = 0;
    }
    TaskStatus Update() override {
        const TaskStatus status = SequenceTask::Update();
        if (saveState && status != TaskStatus::Failure) owner->Variables().Set(kPreviousState, _name);
        return status;
    }
    void Pause() override {
        SequenceTask::Pause();
        Log::Warning("Somebody call PlaySequenceTask.OnPause. It should not be removed");
    }

private:
    std::unique_ptr<IPlaySequenceHelper> MakePlayer(KSequence& sequence) const override {
        Dravel::CoroutineExecuter& scene = ExecuterTable::AlwaysRunExecutor();
        if (isLoop && KyrraExtensionMethod::IsCharacterTimelineShorterThanSequence(sequence)) {
            return std::make_unique<OverlapLoopSceneTimelineOnExecuterHelper>(sequence, scene);
        }
        return std::make_unique<SingleSceneTimelineOnExecuterHelper>(sequence, scene, isLoop);
    }
    float Speed() override {
        if (randomSpeedDuration <= 0) return 1;
        _elapsed = std::clamp(_elapsed + DeltaTimer::Timer().DeltaTime(), 0.0f, randomSpeedDuration);
        return Lerp(_initialSpeed + 1, 1.0f, _elapsed / std::max(0.01f, randomSpeedDuration));
    }

    float _initialSpeed = 0, _elapsed = 0;
};

// Of a buff's effect.
class PlayBuffSequenceTask final : public SequenceTask {
    std::unique_ptr<IPlaySequenceHelper> MakePlayer(KSequence& sequence) const override {
        return std::make_unique<DirectPlaySequenceHelper>(sequence, isLoop);
    }
};

// Prefers a special form of a sequence, if the body has one.
class PostfixSequenceTask final : public IActionTask {
public:
    std::string postFixString = "_sp";
    Bound<std::string> targetToModify;

    void Fields(FieldVisitor& v) override {
        v("postFixString", postFixString);
        v("targetToModify", targetToModify);
    }
    TaskStatus Update() override {
        const std::string special = targetToModify.Get(owner->Variables()) + postFixString;
        const auto* collector = AgentOf<KSequenceCollector>(owner);
        if (!collector || !collector->SequenceExist(special)) return TaskStatus::Failure;
        if (targetToModify.variable.empty()) {
            targetToModify.value = special;
        } else {
            owner->Variables().Set(targetToModify.variable, special);
        }
        return TaskStatus::Success;
    }
};

class SequenceExistCondition final : public IConditionTask {
public:
    std::string sequenceName;

    void Fields(FieldVisitor& v) override { v("sequenceName", sequenceName); }
    bool Check() override {
        const auto* collector = AgentOf<KSequenceCollector>(owner);
        return collector && collector->SequenceExist(sequenceName);
    }
};

// ---- The battler ---------------------------------------------------------------------------------------------------

enum class PhaseOfTask { CutScene = 0, Walking = 1, Battle = 2 };
ENUM_NAMES(PhaseOfTask, Name, CutScene, Walking, Battle)

CharacterPhase ToPhase(PhaseOfTask phase) {
    if (phase < PhaseOfTask::CutScene || phase > PhaseOfTask::Battle) {
        throw Exception("Input check phase is not handled");
    }
    return static_cast<CharacterPhase>(static_cast<int>(phase) + 1);
}

class RaisePhaseFlagTask final : public IActionTask {
public:
    void Start() override { owner->Variables().Set(kFirstTime, true); }
    TaskStatus Update() override { return TaskStatus::Failure; }
};

class ReadyTriggerTask final : public IActionTask {
public:
    PhaseOfTask readyTiming{};

    void Fields(FieldVisitor& v) override { v("readyTiming", readyTiming); }
    TaskStatus Update() override {
        AgentOf<BattleCharacterView>(owner)->SetReadyForPhase(ToPhase(readyTiming));
        return TaskStatus::Success;
    }
};

enum class SkillTiming { Start = 0, End = 1 };
ENUM_NAMES(SkillTiming, Name, Start, End)

class SkillTriggerTask final : public IActionTask {
public:
    SkillTiming skillTiming{};

    void Fields(FieldVisitor& v) override { v("skillTiming", skillTiming); }
    TaskStatus Update() override {
        if (skillTiming == SkillTiming::End) AgentOf<BattleCharacterView>(owner)->TriggerSkillOver();
        return TaskStatus::Success;
    }
};

class DeadEndTriggerTask final : public IActionTask {
public:
    TaskStatus Update() override {
        AgentOf<BattleCharacterView>(owner)->SetDeadAnimEnd();
        return TaskStatus::Success;
    }
};

class CheckCharacterPhaseTask final : public IConditionTask {
public:
    PhaseOfTask checkPhase{};

    void Fields(FieldVisitor& v) override { v("checkPhase", checkPhase); }
    bool Check() override { return AgentOf<BattleCharacterView>(owner)->CurrentPhase() == ToPhase(checkPhase); }
};

enum class CharacterState {
    IsDead = 0,
    IsSick = 1,
    IsRunning = 2,
    IsPerformingSkill = 3,
    IsIdle = 4,
    IsFreeze = 5,
    IsAnimated = 6
};
ENUM_NAMES(CharacterState, Name, IsDead, IsSick, IsRunning, IsPerformingSkill, IsIdle, IsFreeze, IsAnimated)

class CheckCharacterStateTask final : public IConditionTask {
public:
    CharacterState checkType{};

    void Fields(FieldVisitor& v) override { v("checkType", checkType); }
    bool Check() override {
        const auto& view = *AgentOf<BattleCharacterView>(owner);
        switch (checkType) {
            case CharacterState::IsDead: return view.IsDead();
            case CharacterState::IsSick: return view.IsSick() && !view.IsDead() && !view.IsRunning();
            case CharacterState::IsRunning: return view.IsRunning();
            case CharacterState::IsPerformingSkill: return view.IsPerformingSkill();
            case CharacterState::IsIdle:
                return !view.IsDead() && !view.IsSick() && !view.IsRunning() && !view.IsPerformingSkill();
            case CharacterState::IsFreeze: return view.IsRigStateFreeze();
            case CharacterState::IsAnimated: return view.IsAnimated();
        }
        return false;
    }
};

// ---- Buffs ---------------------------------------------------------------------------------------------------------

const BattleModel::BuffForView* FindBuff(const GraphOwner* owner, const std::string& id) {
    const auto& buffs = AgentOf<BattleCharacterView>(owner)->BuffListForView();
    const auto found = std::ranges::find(buffs, id, &BattleModel::BuffForView::ID);
    return id.empty() || found == buffs.end() ? nullptr : &*found;
}

class CharacterBuffIdCondition final : public IConditionTask {
public:
    std::string buffID;

    void Fields(FieldVisitor& v) override { v("buffID", buffID); }
    bool Check() override { return FindBuff(owner, buffID) != nullptr; }
};

class CharacterBuffTagCondition final : public IConditionTask {
public:
    BattleModel::BuffTag buffTag{};

    void Fields(FieldVisitor& v) override { v("buffTag", buffTag); }
    bool Check() override {
        return std::ranges::any_of(AgentOf<BattleCharacterView>(owner)->BuffListForView(),
                                   [this](const BattleModel::BuffForView& buff) { return buff.HasTag(buffTag); });
    }
};

enum class Comparison { EqualTo = 0, GreaterThan = 1, LessThan = 2, GreaterOrEqualTo = 3, LessOrEqualTo = 4 };
ENUM_NAMES(Comparison, Name, EqualTo, GreaterThan, LessThan, GreaterOrEqualTo, LessOrEqualTo)

bool Compare(int value, Comparison op, int other) {
    switch (op) {
        case Comparison::EqualTo: return value == other;
        case Comparison::GreaterThan: return value > other;
        case Comparison::LessThan: return value < other;
        case Comparison::GreaterOrEqualTo: return value >= other;
        case Comparison::LessOrEqualTo: return value <= other;
    }
    return false;
}

enum class BuffValue { CD = 0, Level = 1, Duration = 2, UserDefined = 3 };
ENUM_NAMES(BuffValue, Name, CD, Level, Duration, UserDefined)

class CharacterBuffCondition final : public IConditionTask {
public:
    std::string buffID;
    BuffValue checkState = BuffValue::Level;
    Comparison op{};
    int compareNum = 0;

    void Fields(FieldVisitor& v) override {
        v("buffID", buffID);
        v("checkState", checkState);
        v("op", op);
        v("compareNum", compareNum);
    }
    bool Check() override {
        const BattleModel::BuffForView* buff = FindBuff(owner, buffID);
        if (!buff) return false;
        const int values[] = {buff->CountDown, buff->Level, buff->Duration, buff->UserDefineVariable};
        const auto place = static_cast<std::size_t>(checkState);
        return place < std::size(values) && Compare(values[place], op, compareNum);
    }
};

enum class BuffComparison { Equal = 0, Greater = 1, Less = 2 };
ENUM_NAMES(BuffComparison, Name, Equal, Greater, Less)

// Parks a buff's effect, once all that it has thrown is gone.
class ClearBuffTask final : public IActionTask {
public:
    void Start() override {
        for (ParticleSystem* particles : Particles()) particles->Stop(false);
    }
    TaskStatus Update() override {
        if (!std::ranges::all_of(Particles(), &ParticleSystem::IsStopped)) return TaskStatus::Running;
        AgentOf<BuffViewWithFSM>(owner)->Clear();
        return TaskStatus::Success;
    }

private:
    std::vector<ParticleSystem*> Particles() const { return owner->Object().GetAllInChildren<ParticleSystem>(); }
};

class CheckBuffStateTask final : public IConditionTask {
public:
    BuffValue checkType{};
    BuffComparison method{};
    int compareNum = 0;

    void Fields(FieldVisitor& v) override {
        v("checkType", checkType);
        v("method", method);
        v("compareNum", compareNum);
    }
    bool Check() override {
        const auto& view = *AgentOf<BuffViewWithFSM>(owner);
        const int value = checkType == BuffValue::CD ? view.CountDown : checkType == BuffValue::Level ? view.Level : 0;
        return Compare(value, static_cast<Comparison>(method), compareNum);
    }
};

}  // namespace

BehaviourTasks::BehaviourTasks(App& app) {
    auto& tasks = app.Part<GraphTasks>();
    tasks.Add<PlaySequenceTask>();
    tasks.Add<PlayBuffSequenceTask>();
    tasks.Add<PostfixSequenceTask>();
    tasks.Add<SequenceExistCondition>();
    tasks.Add<RaisePhaseFlagTask>();
    tasks.Add<ReadyTriggerTask>();
    tasks.Add<SkillTriggerTask>();
    tasks.Add<DeadEndTriggerTask>();
    tasks.Add<CheckCharacterPhaseTask>();
    tasks.Add<CheckCharacterStateTask>();
    tasks.Add<CharacterBuffIdCondition>();
    tasks.Add<CharacterBuffTagCondition>();
    tasks.Add<CharacterBuffCondition>();
    tasks.Add<CheckBuffStateTask>();
    tasks.Add<ClearBuffTask>();
}

}  // namespace GamePlay
