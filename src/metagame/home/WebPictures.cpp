#include "metagame/home/WebPictures.h"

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

Tessel::MonadPtr<std::string> Fetch(Engine::Http& http, const Engine::Uri& address) {
    return Tessel::Monad::Do<std::string>([&http, address](Tessel::IReturn<std::string>& ret) -> Tessel::Routine {
        const auto transfer = http.Send({.uri = address, .bodyLimit = kLargestFile, .mayCache = true});
        while (!transfer->IsDone()) co_yield Tessel::NextFrame;
        const Engine::HttpResponse* const response = transfer->Response();
        if (response && response->status == 200) {
            ret.Accept(response->body);
        } else {
            ret.Fail(Engine::MakeError("no picture has come from " + address.Text()));
        }
    });
}

}  // namespace

Tessel::MonadPtr<WebPictures::Picture> WebPictures::Load(Engine::Http& http, const std::string& address) {
    if (const auto known = _pictures.find(address); known != _pictures.end()) return Tessel::Monad::Of(known->second);
    return Tessel::Monad::Of(address)
        ->Then([&http](const std::string& text) { return Fetch(http, Engine::Uri(text)); })
        ->Then([](const std::string& file) {
            return std::make_shared<Tessel::ThreadedMonad<SharedPixels>>(
                std::function([file] { return Decode(file); }));
        })
        ->Map([this, address](const SharedPixels& pixels) {
            const Engine::AssetRef<Engine::Texture> texture(std::make_unique<Engine::Texture>(std::move(*pixels)));
            return _pictures[address] = Picture(std::make_unique<Engine::Sprite>(texture));
        });
}

}  // namespace Tavrin::Omber::GUI
