#pragma once

#include "async/executors/Executor.h"
#include "metagame/store/SummonPagePresenter.h"
#include "ui/shell/SyncRows.h"
#include "ui/shell/UIPanel.h"

class InsufficientContent;
class IRootBackgroundPanel;

namespace Engine {
class Image;
class Label;
class LocalizedParams;
class LocalizedText;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class CheckRollContent;
class GashaponPackSelector;
class GashaponPackView;

// The lake where heroes are called, with those of the chosen pack on its stone.
class SummonPagePanel final : public UIPanel, public PagePart, public ISummonPageView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter(std::string tag, int oneRollPrice, int tenRollPrice) override;
    Tessel::Routine Leave(std::string tag) override;
    Tessel::Routine CreateBannerList(std::vector<std::string> bannerKeys, int initialIndex) override;
    Tessel::Routine ShowLargeImage(std::string backgroundKey, Engine::Ticks endTime, bool isLocked) override;
    Tessel::MonadPtr<bool> ConfirmRolling(RollType type, int oneRollPrice, int tenRollPrice) override;
    Tessel::Routine DisplayInsufficientContent() override;
    void ActiveNormalMode() override;
    void ActiveLimitedMode(bool isLimited) override;

    // For lessons.
    Engine::RectTransform& GetRollOnceButtonRectTransform() const { return *rollOnceButtonRectTransform; }

private:
    void ShowOneRollDialog();
    void ShowTenRollDialog();
    Tessel::Routine ShowBanner(Engine::Ref<GashaponPackView> view, std::string key);
    void ShowRemainingTime(Engine::Ticks left);
    static Tessel::Routine FadeOut(Engine::Ref<Engine::SceneObject> oldCover);

    Engine::Ref<Engine::RectTransform> rollOnceButtonRectTransform;
    RowPool<GashaponPackView> _bannerViews;
    Engine::Ref<Engine::SceneObject> packBannerContainer;
    Engine::Ref<GashaponPackSelector> packSelector;
    Engine::Ref<CheckRollContent> rollContent;
    Engine::Ref<InsufficientContent> _insufficientContent;
    Engine::Ref<Engine::LocalizedText> remainingTextLocalize;
    Engine::Ref<Engine::LocalizedParams> remainingTimeLocalizationParamsManager;
    Engine::Ref<Engine::SceneObject> timeRoot, _lockIndicator;
    Engine::Ref<Engine::Label> _oneRollPriceText;
    std::vector<Engine::Ref<Engine::Label>> _tenRollPriceTexts;  // on the button of either mode
    Engine::Ref<Engine::SceneObject> _normalMode, _limitedMode, _limitedButton, _limitedDescription;
    Engine::Ref<Engine::SceneObject> _coverAnchor;
    Engine::Ref<Engine::Image> background;               // while there is no other
    Engine::Ref<IRootBackgroundPanel> _backgroundPanel;  // may be none

    std::shared_ptr<Dunmore::IAssetSession> _assetSession;  // of a visit
    Engine::Ref<Engine::SceneObject> _currentCover;
    std::string _currentCoverKey;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
