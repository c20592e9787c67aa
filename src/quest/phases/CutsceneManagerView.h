#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/view/stage/ILevelPhase.h"
#include "engine/scene/Component.h"
#include "sequencer/model/KSequence.h"

class CameraRuler;
namespace Kyrra {
class IPlaySequenceHelper;
}

namespace GamePlay {

class LevelManagerView;

// The phase of a level that is a cutscene: a stored sequence, played on the level's actors.
class CutsceneManagerView final : public Engine::Component, public ILevelPhase {
public:
    CutsceneManagerView();
    ~CutsceneManagerView() override;

    // Before it is entered; it outlives it.
    void SetLevel(LevelManagerView& level) { _level = &level; }
    // What is played, before it is entered, and what sets the scene for its first moment.
    void SetSequenceKey(std::string key, std::function<void()> setScene) {
        _sequenceKey = std::move(key);
        _setScene = std::move(setScene);
    }

    void Enter() override;
    Tavrin::Tessel::Routine BeforeProcessCoroutine() override;
    Tavrin::Tessel::Routine ProcessCoroutine() override;
    Dravel::CoroutineExecuter& Executer() override { return _executer; }
    // All that is left of it happens at once, and can't be heard.
    void Skip() override;
    void Restart() override {}

private:
    static Tavrin::Tessel::Routine SettleCamera(Engine::Ref<CameraRuler> ruler);
    Tavrin::Tessel::Routine RelieveTeam();
    void BringActors();
    void SendActorsAway();
    // Nobody sees who changes his place behind the curtain, or before a level appears.
    bool IsStageSeen() const;
    // Of a hero's two bodies, the actor or the one that walks is seen from now on: first where the other one was, from
    // where it glides to its own place.
    void Relieve(const Engine::SceneObject& actor, bool isActorNext);

    LevelManagerView* _level = nullptr;
    std::string _sequenceKey;
    std::function<void()> _setScene;
    Engine::Ref<Kyrra::KSequence> _sequence;
    std::unique_ptr<Kyrra::IPlaySequenceHelper> _player;
    std::vector<Engine::Ref<Engine::SceneObject>> _actors;  // who came only for it
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
