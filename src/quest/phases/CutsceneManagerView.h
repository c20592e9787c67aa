#pragma once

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

// The phase of a level that is a cutscene: a stored sequence, played on the level's actors.
class CutsceneManagerView final : public Engine::Component, public ILevelPhase {
public:
    // Just before its first picture, so that whoever makes room doesn't leave the stage empty.
    Engine::Signal<> OnBegin;

    CutsceneManagerView();
    ~CutsceneManagerView() override;

    // What is played, before it is entered.
    void SetSequenceKey(std::string key) { _sequenceKey = std::move(key); }

    void Enter() override;
    Tavrin::Tessel::Routine BeforeProcessCoroutine() override;
    Tavrin::Tessel::Routine ProcessCoroutine() override { return Play(this); }
    Dravel::CoroutineExecuter& Executer() override { return _executer; }
    // All that is left of it happens at once, and can't be heard.
    void Skip() override;
    void Restart() override {}

private:
    static Tavrin::Tessel::Routine Play(Engine::Hold<CutsceneManagerView> self);
    static Tavrin::Tessel::Routine SettleCamera(Engine::Ref<CameraRuler> ruler);
    void BringActors();
    void SendActorsAway();

    std::string _sequenceKey;
    Engine::Ref<Kyrra::KSequence> _sequence;
    std::unique_ptr<Kyrra::IPlaySequenceHelper> _player;
    std::vector<Engine::Ref<Engine::SceneObject>> _actors;  // who came only for it
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
