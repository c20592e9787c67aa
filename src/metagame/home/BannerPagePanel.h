#pragma once

#include <string>
#include <vector>

#include "metagame/home/BannerElement.h"
#include "metagame/home/WebPictures.h"
#include "ui/shell/ScreenPanel.h"
#include "ui/shell/SyncRows.h"

namespace Engine {
class LocalizedText;
class ScrollView;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IBannerPageView {
public:
    virtual ~IBannerPageView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // By the addresses of their pictures. The first one is selected.
    virtual void LoadBanners(const std::vector<std::string>& banners) = 0;
    // In their place, when nobody could say what there is.
    virtual void DisplayNoAnswer() = 0;
    virtual void LoadCover(const std::string& cover) = 0;

    Engine::Signal<int> OnClickBanner;  // also for the empty places of a short strip
    Engine::Signal<> OnClickCover, OnLeave;
};

// What is on just now: a strip of banners, and the selected one large above it.
class BannerPagePanel final : public ScreenPanel, public IBannerPageView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("OnBackButton", &BannerPagePanel::OnBackButton);
        m("OnLeftArrow", &BannerPagePanel::OnLeftArrow);
        m("OnRightArrow", &BannerPagePanel::OnRightArrow);
    }
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override {
        _waiting->Show();
        return EnterScreen([this] { OnLeave.Raise(); });
    }
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void LoadBanners(const std::vector<std::string>& banners) override;
    void DisplayNoAnswer() override;
    void LoadCover(const std::string& cover) override { _cover->LoadImage(_pictures, cover); }

    void OnBackButton() { OnLeave.Raise(); }
    void OnLeftArrow() { Turn(-1); }
    void OnRightArrow() { Turn(1); }

private:
    void Select(std::size_t index);
    std::size_t CountShown() const;
    void ShowArrows(float position);
    // The strip, to the next banners that aren't seen.
    void Turn(int direction);

    WebPictures _pictures;
    Engine::Ref<BannerElement> _cover;
    RowPool<BannerElement> _banners;
    Engine::Ref<Engine::ScrollView> _scrollView;
    Engine::Ref<Engine::SceneObject> _anchor, _leftArrow, _rightArrow;
    Engine::Ref<Engine::LocalizedText> _empty;  // says why there are none
    Engine::Ref<ILoadingOverlayView> _waiting;  // until they come
};

}  // namespace Tavrin::Omber::GUI
