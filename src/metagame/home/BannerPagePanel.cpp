#include "metagame/home/BannerPagePanel.h"

#include <algorithm>
#include <ranges>

#include "engine/text/LocalizedText.h"
#include "engine/ui/ScrollView.h"

namespace Tavrin::Omber::GUI {
namespace {

constexpr std::size_t kPlaces = 3;  // of the strip, as far as it is seen

}  // namespace

void BannerPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_cover", _cover);
    v("_banner", _banners.sample);
    v("_scrollView", _scrollView);
    v("_anchor", _anchor);
    v("_empty", _empty);
    v("_waiting", _waiting);
    v("_leftArrow", _leftArrow);
    v("_rightArrow", _rightArrow);
}

void BannerPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _cover->AddClickAction([this] { OnClickCover.Raise(); });
    _scrollView->Changed.Connect(Owned(), [this](Engine::Vector2 position) { ShowArrows(position.x); });
    ShowArrows(0);
}

void BannerPagePanel::LoadBanners(const std::vector<std::string>& banners) {
    const auto places = std::views::iota(std::size_t(0), std::max(banners.size(), kPlaces));
    SyncRows(
        *_anchor, _banners, places,
        [&](BannerElement& element, std::size_t i) {
            element.ClearImage();
            if (i < banners.size()) element.LoadImage(_pictures, banners[i]);
        },
        [this](std::size_t i) { Select(i); });
    _cover->ClearImage();
    _waiting->Hide();
    _empty->Object().SetActive(banners.empty());
    ShowArrows(0);
    Select(0);
}

void BannerPagePanel::DisplayNoAnswer() {
    LoadBanners({});
    _empty->SetTerm("Chatroom/cannotLoginChatMessage");  // true here as well
}

void BannerPagePanel::Select(std::size_t index) {
    OnClickBanner.Raise(static_cast<int>(index));
    for (std::size_t i = 0; i < _banners.rows.size(); ++i) _banners.rows[i]->ShowIndicator(i == index);
}

void BannerPagePanel::ShowArrows(float position) {
    constexpr float kEnd = 0.02f;
    const auto shown = std::ranges::count_if(
        _banners.rows, [](const auto& element) { return element && element->Object().IsActiveSelf(); });
    const bool isLong = shown > static_cast<std::ptrdiff_t>(kPlaces);
    _leftArrow->SetActive(isLong && position > kEnd);
    _rightArrow->SetActive(isLong && position < 1 - kEnd);
}

}  // namespace Tavrin::Omber::GUI
