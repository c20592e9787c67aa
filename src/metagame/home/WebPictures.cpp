#include "metagame/home/WebPictures.h"

#include "async/executors/Coroutine.h"
#include "async/monads/ThreadedMonad.h"
#include "engine/core/Error.h"
#include "engine/net/Http.h"
#include "engine/render/Pictures.h"

namespace Tavrin::Omber::GUI {
namespace {

constexpr std::size_t kLargestFile = 8 << 20;
constexpr int kLargestSide = 2048;

// Shared, because copying several large ones takes longer than a frame.
using SharedPixels = std::shared_ptr<Engine::Pixels>;

SharedPixels Decode(const std::string& file) {
    const Engine::PixelArea size = Engine::SizeOfPicture(file);
    if (size.width > kLargestSide || size.height > kLargestSide) {
        throw Engine::Exception("a picture of " + std::to_string(size.width) + " x " + std::to_string(size.height) +
                                " is too large for a page");
    }
    return std::make_shared<Engine::Pixels>(Engine::ReadPicture(file));
}

}  // namespace

Tessel::MonadPtr<WebPictures::Picture> WebPictures::Load(Engine::Http& http, const std::string& address) {
    return Tessel::Monad::Do<Picture>([this, &http, address](Tessel::IReturn<Picture>& ret) -> Tessel::Routine {
        Picture& picture = _pictures[address];
        if (!picture) {
            const auto transfer = http.Send({.uri = Engine::Uri(address), .bodyLimit = kLargestFile, .mayCache = true});
            while (!transfer->IsDone()) co_yield Tessel::NextFrame;
            const Engine::HttpResponse* const response = transfer->Response();
            if (!response || response->status != 200) throw Engine::Exception("no picture has come from " + address);
            const SharedPixels pixels = co_yield std::make_shared<Tessel::ThreadedMonad<SharedPixels>>(
                std::function([file = response->body] { return Decode(file); }));
            const Engine::AssetRef<Engine::Texture> texture(std::make_unique<Engine::Texture>(std::move(*pixels)));
            picture = Picture(std::make_unique<Engine::Sprite>(texture));
        }
        ret.Accept(picture);
    });
}

}  // namespace Tavrin::Omber::GUI
