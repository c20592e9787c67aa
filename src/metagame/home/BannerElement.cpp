#include "metagame/home/BannerElement.h"

#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "metagame/home/WebPictures.h"

namespace Tavrin::Omber::GUI {

void BannerElement::Fields(Engine::FieldVisitor& v) {
    v("_image", _image);
    v("_indicator", _indicator);
}

void BannerElement::AddClickAction(std::function<void()> action) {
    Get<Engine::Button>()->Clicked.Connect(std::move(action));
}

void BannerElement::LoadImage(WebPictures& pictures, const std::string& address) {
    ClearImage();
    _executor.Add(Load(pictures, address));
}

Tessel::Routine BannerElement::Load(WebPictures& pictures, std::string address) {
    const auto load = pictures.Load(Part<Engine::Http>(), address);
    co_yield load->Do();
    if (load->Error()) {
        Engine::Log::Warning("a banner stays without its picture: " + load->Error()->Text());
        co_return;
    }
    _image->SetSprite(load->Result());
    _image->SetEnabled(true);
}

void BannerElement::ClearImage() {
    _executor.Clear();
    _image->SetSprite(nullptr);
    _image->SetEnabled(false);
}

void BannerElement::ShowIndicator(bool isSelected) { _indicator->SetActive(isSelected); }

}  // namespace Tavrin::Omber::GUI
