#pragma once

#include "metagame/store/SummonResultPresenter.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class SummonSummaryContent;

namespace Engine {
class RectTransform;
class SimpleAnimation;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class CheckRollContent;
class HeroBannerView;
class SummonAnimationPagePanel;

// All who came, side by side.
class SummonSummaryPagePanel final : public UIPanel, public PagePart, public ISummonSummaryView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    void Initialize(const PageServices& services) override;

    void ShowDetailInformation() override;
    void HideDetailInformation() override;
    Tessel::Routine Enter(std::vector<SummonBannerViewData> banners) override;
    Tessel::Routine Leave(std::string tag) override;
    Tessel::MonadPtr<bool> ShowConfirmDialog(RollType type, int oneRollPrice, int tenRollPrice) override;

    // For lessons: the way out.
    Engine::RectTransform& GetRollOnceButtonRectTransform() const { return *_exitButtonRectTransform; }

private:
    void RollAgain();
    void Abort();
    // The places of so many.
    std::vector<HeroBannerView*> Places(std::size_t count) const;

    std::vector<Engine::Ref<HeroBannerView>> tenRollViews;
    Engine::Ref<HeroBannerView> oneRollView;
    Engine::Ref<Engine::SceneObject> tenRollRoot, oneRollRoot;
    Engine::Ref<Engine::RectTransform> _exitButtonRectTransform;
    Engine::Ref<SummonSummaryContent> _summonSummaryContent;
    Engine::Ref<CheckRollContent> _checkRollContent;

    std::vector<HeroBannerView*> _shown;
    std::shared_ptr<Dunmore::IAssetSession> _assetSession;
    Common::BackGuard _back;
};

// The lake with both pages of a call over it.
class SummonResultPage final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    Engine::Ref<SummonAnimationPagePanel> animation;
    Engine::Ref<SummonSummaryPagePanel> summary;

    void Show() { Object().SetActive(true); }
    // The lake goes last.
    Tessel::Routine Leave();

private:
    Engine::Ref<Engine::SimpleAnimation> _lake;
};

}  // namespace Tavrin::Omber::GUI
