#pragma once

// Events that take over the scene until they are over.

#include <memory>
#include <vector>

#include "battle/model/rules/RuleInterfaces.h"
#include "quest/events/LevelEvent.h"
#include "quest/level/Waves.h"
#include "sequencer/events/CutsceneCommands.h"

class CutsceneReferenceBundleOperation;
class EnemySetBundleOperation;

struct WaveName {
    std::string Name;

    void Fields(Engine::FieldVisitor& v) { v("Name", Name); }
};

// A battle with a set of enemies of its wave. Whom it has chosen stays for the level.
class BattleEventPoint : public LevelEvent, public IQuestActingEvent {
public:
    bool useBattleAudio = true;
    WaveName _GroupName;
    Engine::Box<BattleModel::IConditionOfModel> endCondition;  // besides one side's defeat

    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
    bool IsEventReady() const override;
    void PrepareRefAssets(const LevelAssets& assets) override;
    void ReleaseRefAssets() override;
    IQuestActingEvent* Acting() override { return this; }

    void PreSetEventActor(ActorManager& actorManager, const Engine::Vector3& eventPos) override;
    void OnActingEventEnd(GamePlay::LevelManagerView& level) override;

private:
    Tavrin::Omber::Quest::Wave::Pick _selected;
    std::shared_ptr<EnemySetBundleOperation> _enemySetOp;
    std::string _battleAudio;
    Tavrin::Omber::AssetFactory* _factory = nullptr;
};

// A battle as authors try it out: the team is at its place at once, and the level ends with it.
class EditSceneBattleEvent final : public BattleEventPoint {
public:
    EditSceneBattleEvent() = default;
    EditSceneBattleEvent(std::string groupName, float distance) : _distance(distance) {
        _GroupName.Name = std::move(groupName);
    }

    void OnTrigger(GamePlay::LevelManagerView& level) override;
    void OnActingEventEnd(GamePlay::LevelManagerView& level) override;

private:
    float _distance = 0;  // along the road
};

struct CutsceneName {
    std::string Name;

    void Fields(Engine::FieldVisitor& v) { v("Name", Name); }
};

// How an actor stands there when a cutscene begins.
struct ActorState {
    enum class Rotate : std::int32_t { Right = 0, Left = 1 };

    LevelActorName actorName;
    bool setPosition = false;
    Engine::Vector3 pos, scale{1, 1, 1};  // against the event's place
    bool isVisible = true;
    Rotate rotate = Rotate::Right;

    void Fields(Engine::FieldVisitor& v);
};
const Engine::EnumTable& NamesOf(ActorState::Rotate);

// A cutscene on the actors of the level. Without a sequence nothing is played, and the team walks on.
class CutsceneEventPoint final : public LevelEvent, public IQuestActingEvent {
public:
    CutsceneName SequenceKey;
    std::vector<ActorState> actorState;

    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
    bool IsEventReady() const override;
    void PrepareRefAssets(const LevelAssets& assets) override;
    void ReleaseRefAssets() override;
    IQuestActingEvent* Acting() override { return SequenceKey.Name.empty() ? nullptr : this; }

    void PreSetEventActor(ActorManager& actorManager, const Engine::Vector3& eventPos) override;
    void OnActingEventEnd(GamePlay::LevelManagerView&) override {}

private:
    // Everybody else before the team arrives, and the team's own places once it has left the stage.
    void Place(ActorManager& actorManager, bool hasTeamLeft) const;

    Engine::Vector3 _eventPos;
    std::shared_ptr<CutsceneReferenceBundleOperation> _cutsceneOp;
};
