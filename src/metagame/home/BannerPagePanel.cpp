#include "metagame/home/BannerPagePanel.h"

#include <algorithm>
#include <cmath>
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

std::size_t BannerPagePanel::CountShown() const {
    return static_cast<std::size_t>(std::ranges::count_if(
        _banners.rows, [](const auto& element) { return element && element->Object().IsActiveSelf(); }));
}

void BannerPagePanel::ShowArrows(float position) {
    constexpr float kEnd = 0.02f;
    const bool isLong = CountShown() > kPlaces;
    _leftArrow->SetActive(isLong && position > kEnd);
    _rightArrow->SetActive(isLong && position < 1 - kEnd);
}

void BannerPagePanel::Turn(int direction) {
    const std::size_t shown = CountShown();
    if (shown <= kPlaces) return;
    const auto hidden = static_cast<float>(shown - kPlaces);
    const float from = _scrollView->HorizontalPosition();
    const float first = std::round(from * hidden) + static_cast<float>(direction) * static_cast<float>(kPlaces);
    _executor.Clear();
    _executor.Add([](Engine::Ref<Engine::ScrollView> strip, float from, float to) -> Tessel::Routine {
        constexpr float kSeconds = 0.25f;
        for (float share = 0; share < 1 && !strip->IsDragged(); co_yield Tessel::NextFrame) {
            share = std::min(share + Tessel::Coroutine::Delta() / kSeconds, 1.0f);
            strip->SetHorizontalPosition(Engine::Lerp(from, to, share));
        }
    }(_scrollView, from, std::clamp(first / hidden, 0.0f, 1.0f)));
}

}  // namespace Tavrin::Omber::GUI
