#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "async/monads/Monad.h"
#include "engine/data/AssetRef.h"

namespace Engine {
class SceneLoad;
enum class SceneMode;
}  // namespace Engine

namespace Tavrin::Dunmore {

// An asset or a scene of a bundle: by its full path there, or by its bare name.
struct AssetId {
    std::string BundleName;
    std::string AssetName;
    friend bool operator==(const AssetId&, const AssetId&) = default;
};

// What a screen, a scene or a service has loaded. It keeps the bundles open until its owner is done, and releases it.
//     const auto sprite = co_yield session.LoadAsset<Sprite>({"item_icon", "bread"});
class IAssetSession {
public:
    virtual ~IAssetSession() = default;

    template <class T>
    Tessel::MonadPtr<Engine::AssetRef<T>> LoadAsset(const AssetId& id) {
        return LoadAsset(id, typeid(T))->Map([](const std::shared_ptr<Engine::AssetSlot>& slot) {
            return Engine::AssetRef<T>(slot);
        });
    }
    // For a type that is known only then.
    virtual Tessel::MonadPtr<std::shared_ptr<Engine::AssetSlot>> LoadAsset(const AssetId& id,
                                                                           const std::type_info& type) = 0;

    // For templates that may be missing.
    virtual Tessel::MonadPtr<bool> HasTemplate(const AssetId& id) = 0;

    // Hands over the scene's load, which then goes on by itself.
    virtual Tessel::MonadPtr<std::shared_ptr<Engine::SceneLoad>> LoadSceneAsync(const AssetId& id,
                                                                                Engine::SceneMode mode) = 0;
    // Starts it; the caller waits for the scene himself.
    virtual Tessel::MonadPtr<Tessel::None> LoadScene(const AssetId& id, Engine::SceneMode mode) = 0;

    // Is released with this one, or earlier.
    virtual std::shared_ptr<IAssetSession> CreateChild() = 0;
    // The session can be used again afterwards.
    virtual void Release() = 0;
};

// The program's assets, wherever they lie.
class IAssetLoader {
public:
    virtual ~IAssetLoader() = default;
    virtual std::shared_ptr<IAssetSession> CreateSession() = 0;
    // Closes everything, whoever uses it. What sessions give back later is ignored.
    virtual void Dispose() = 0;
};

}  // namespace Tavrin::Dunmore
