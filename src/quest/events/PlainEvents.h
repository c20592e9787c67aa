#pragma once

// Events that act at once, and let the team walk on.

#include <memory>
#include <vector>

#include "battle/model/core/BattleHeroData.h"
#include "quest/events/LevelEvent.h"
#include "sequencer/targets/AbstractOwner.h"

class BattleCharacterBundleOperation;

// The level's music begins.
class LevelBeginEventPoint final : public LevelEvent {
public:
    float _mainAudioVolume = 1;

    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
};

// The quest is won.
class LevelEndEventPoint final : public LevelEvent {
public:
    void OnTrigger(GamePlay::LevelManagerView& level) override;
};

// The quest goes on in another level.
class SceneSwitchEventPoint final : public LevelEvent {
public:
    std::string SceneName, LevelName;

    // None before the server has told it.
    const Tavrin::Omber::Quest::LevelInfo* NextLevel() const { return _request ? _request->level.get() : nullptr; }
    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
    void PrepareRefAssets(const LevelAssets& assets) override;

private:
    Tavrin::Tessel::Routine Switch(GamePlay::LevelManagerView& level);

    RequestLevel _requestLevel;
    std::shared_ptr<const LevelRequest> _request;
};

// The team stands somewhere else at once.
class TransportEvent final : public LevelEvent {
public:
    RoadDistance destination;

    float Destination() const { return destination.Value; }
    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
};

// Everybody gets up, and better.
class CharacterRecoverEventPoint final : public LevelEvent {
public:
    float recoverBloodRatio = 1, recoverArmorRatio = 0;

    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
};

// What happens to the battler of one colour.
struct BattleHeroMask {
    enum class Type : std::int32_t { None = 0, Hide = 1, Undo = 2, Replace = 3 };

    Type MaskType = Type::None;
    BattleModel::BattleHeroData HeroData;  // who replaces him

    void Fields(Engine::FieldVisitor& v);
};
const Engine::EnumTable& NamesOf(BattleHeroMask::Type);

// Others take the places of battlers, or those come back.
class CharacterReplaceEvent final : public LevelEvent {
public:
    BattleHeroMask GoldMask, BlackMask, WhiteMask;

    void Fields(Engine::FieldVisitor& v) override;
    void OnTrigger(GamePlay::LevelManagerView& level) override;
    bool IsEventReady() const override;
    void PrepareRefAssets(const LevelAssets& assets) override;
    void ReleaseRefAssets() override;

private:
    std::vector<std::shared_ptr<BattleCharacterBundleOperation>> _characterOps;
};
