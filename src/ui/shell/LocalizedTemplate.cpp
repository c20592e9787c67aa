#include "ui/shell/LocalizedTemplate.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI {

using Source = Engine::AssetRef<Engine::Template>;

Tessel::MonadPtr<Source> LoadLocalizedTemplate(Dunmore::IAssetSession& session, BrenvaleAssetType type, std::string key,
                                               std::string_view language) {
    const auto load = [&session, type](const std::string& name) {
        return AssetTypeToBundleNameConverter::LoadAsset<Engine::Template>(session, type, name);
    };
    const std::string own = LanguageName::AddSuffixWithLocale(key, language);
    return session.HasTemplate(AssetTypeToBundleNameConverter::GetAssetId(type, own))
        ->Then([load, key, own](bool hasOwn) {
            if (!hasOwn) return load(key);
            return load(own)->Catch([load, key](const Engine::ErrorPtr&) { return load(key); });
        })
        ->Catch([type, key](const Engine::ErrorPtr& error) {
            Engine::Log::Warning(
                Engine::Format("Failed to load [{0}] of type {1}: {2}", key, Engine::NameOf(type), error->Text()));
            return Tessel::Monad::Failed<Source>(error);
        });
}

}  // namespace Tavrin::Omber::GUI
