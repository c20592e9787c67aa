#pragma once

#include <memory>
#include <string>

#include "assets/bundles/IAssetSession.h"
#include "assets/naming/BrenvaleAssetType.h"
#include "async/executors/Routine.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A place for a picture that is only known when the page is shown. A member of its view, which describes `image`:
//     _portrait.Show(Services().assets, BrenvaleAssetType::CharacterPortrait_LARGE, key);
// A new load ends the one before it, and so does the slot's end; the same picture stays meanwhile. One that can't be
// had is logged.
class ImageSlot {
public:
    // What the image shows while there is no picture, or none yet.
    enum class Missing {
        Keep,   // the one before
        Hide,   // nothing
        Empty,  // its plain colour
    };

    explicit ImageSlot(Missing missing = Missing::Hide) : _missing(missing) {}

    Engine::Ref<Engine::Image> image;

    // The picture comes as soon as it can.
    void Show(Dunmore::IAssetSession& session, BrenvaleAssetType type, std::string key);
    // The same for those who wait for it. Takes effect at once, also before the routine runs.
    Tessel::Routine Load(Dunmore::IAssetSession& session, BrenvaleAssetType type, std::string key);
    // Back to no picture.
    void Clear();

private:
    struct Turn {};

    static Tessel::Routine Run(std::weak_ptr<const Turn> turn, Engine::Ref<Engine::Image> image,
                               Tessel::MonadPtr<Engine::AssetRef<Engine::Sprite>> load);
    void ShowMissing(Missing how);

    Missing _missing;
    std::pair<BrenvaleAssetType, std::string> _asked;
    std::shared_ptr<const Turn> _turn;  // of the newest load, which alone may show its picture
};

}  // namespace Tavrin::Omber::GUI
