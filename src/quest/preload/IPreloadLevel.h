#pragma once

#include <memory>
#include <string>

#include "async/monads/Monad.h"
#include "engine/data/AssetRef.h"

class BattleCharacterAsset;
struct EnemySetModel;

// What loading ahead wants of the level that is entered. Loads keep one that is shared.
class IPreloadLevel : public std::enable_shared_from_this<IPreloadLevel> {
public:
    virtual ~IPreloadLevel() = default;

    virtual std::string MainAudio() const = 0;
    virtual std::string BattleAudio() const = 0;
    // None when the level has no such set.
    virtual const EnemySetModel* FindEnemySet(const std::string& name) const = 0;
    // The battler who plays the actor.
    virtual std::string GetActorKey(const std::string& actorTag) const = 0;

    // Battlers are loaded in the sessions of the level's actors.
    virtual Tavrin::Tessel::MonadPtr<Engine::AssetRef<BattleCharacterAsset>> LoadCharacterAssetFromBundle(
        const std::string& assetName) = 0;

    // The dialogue's asset in the player's language.
    virtual std::string ConcateWithLocale(const std::string& assetKey) const = 0;
    // Its lines can be looked up from now on.
    virtual void LoadDialogListFromBundle(const std::string& assetName) = 0;
};
