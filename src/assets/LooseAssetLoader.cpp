/*
 * Answers asset and scene requests straight from the program's asset and scene parts, without
 * opening a bundle. A session holds nothing but the app, so Release has nothing to give back and a
 * child is simply another session.
 */
#include "assets/LooseAssetLoader.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/scene/Scenes.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;
using Dunmore::AssetId;

namespace {

class LooseAssetSession final : public Dunmore::IAssetSession {
public:
    explicit LooseAssetSession(App& app) : _app(app) {}

    MonadPtr<std::shared_ptr<AssetSlot>> LoadAsset(const AssetId& id, const std::type_info& type) override {
        // An asset without a source name is looked up by its plain asset name.
        const std::string name = AssetTypeToBundleNameConverter::GetSourceName(id).value_or(id.AssetName);
        std::shared_ptr<AssetSlot> asset = _app.Part<Assets>().Load(type, name);
        // A slot without an asset in it counts as missing too.
        if (asset && asset->asset) return Monad::Of(std::move(asset));
        return Monad::Failed<std::shared_ptr<AssetSlot>>(MakeError("ASSET_NOT_EXISTS"));
    }
    MonadPtr<bool> HasTemplate(const AssetId& id) override {
        const auto name = AssetTypeToBundleNameConverter::GetSourceName(id);
        // No fallback to the asset name here: without a source name there is no template. A source
        // name "a/b" is looked up as "a/b.template.json".
        return Monad::Of(name && _app.Part<Assets>().Find(*name + ".template.json").has_value());
    }
    MonadPtr<std::shared_ptr<SceneLoad>> LoadSceneAsync(const AssetId& id, SceneMode mode) override {
        return Monad::Of(_app.Part<Scenes>().LoadScene("scenes/" + id.AssetName, mode));
    }
    MonadPtr<None> LoadScene(const AssetId& id, SceneMode mode) override {
        // Ends when LoadSceneAsync answers, and drops the load handle.
        return LoadSceneAsync(id, mode)->Then([](const std::shared_ptr<SceneLoad>&) {});
    }
    std::shared_ptr<IAssetSession> CreateChild() override { return std::make_shared<LooseAssetSession>(_app); }
    void Release() override {}

private:
    App& _app;
};

}  // namespace

std::shared_ptr<Dunmore::IAssetSession> LooseAssetLoader::CreateSession() {
    return std::make_shared<LooseAssetSession>(_app);
}

}  // namespace Tavrin::Omber
