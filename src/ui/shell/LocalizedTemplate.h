#pragma once

#include <string>
#include <string_view>

#include "assets/bundles/IAssetSession.h"
#include "assets/naming/BrenvaleAssetType.h"

namespace Engine {
class Template;
}

namespace Tavrin::Omber::GUI {

// A picture with words in it has one for each language; all others are shared. One that can't be had is logged.
Tessel::MonadPtr<Engine::AssetRef<Engine::Template>> LoadLocalizedTemplate(Dunmore::IAssetSession& session,
                                                                           BrenvaleAssetType type, std::string key,
                                                                           std::string_view language);

}  // namespace Tavrin::Omber::GUI
