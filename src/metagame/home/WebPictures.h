#pragma once

#include <map>
#include <string>

#include "async/monads/Monad.h"
#include "engine/data/AssetRef.h"

namespace Engine {
class Http;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// Pictures from the web, each made once. What is none, or far too large for a page, fails like one that didn't come.
class WebPictures {
public:
    using Picture = Engine::AssetRef<Engine::Sprite>;

    // Both outlive the job.
    Tessel::MonadPtr<Picture> Load(Engine::Http& http, const std::string& address);

private:
    std::map<std::string, Picture, std::less<>> _pictures;  // by address
};

}  // namespace Tavrin::Omber::GUI
