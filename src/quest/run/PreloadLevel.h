#pragma once

#include "engine/core/App.h"
#include "quest/level/LevelInfo.h"
#include "quest/preload/IPreloadLevel.h"

namespace Tavrin::Omber::Quest {

// What loading ahead wants of a level, without the level itself: loads that nobody waits for any longer may outlast it.
class PreloadLevel final : public IPreloadLevel {
public:
    // Throws when the level has no music.
    PreloadLevel(Engine::App& app, const LevelInfo& level);

    std::string MainAudio() const override { return _mainAudio; }
    std::string BattleAudio() const override { return _battleAudio; }
    const EnemySetModel* FindEnemySet(const std::string& name) const override { return _enemySets.Find(name); }
    std::string GetActorKey(const std::string& actorTag) const override {
        return _actors.GetActorCharacterKey(actorTag);
    }
    Tessel::MonadPtr<Engine::AssetRef<BattleCharacterAsset>> LoadCharacterAssetFromBundle(
        const std::string& assetName) override;
    std::string ConcateWithLocale(const std::string& assetKey) const override;
    void LoadDialogListFromBundle(const std::string& assetName) override;

private:
    Engine::App& _app;
    std::string _mainAudio, _battleAudio;
    Engine::OrderedMap<std::string, EnemySetModel> _enemySets;
    LevelActorData _actors;
};

}  // namespace Tavrin::Omber::Quest
