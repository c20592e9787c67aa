#include "ui/shell/Shell.h"

#include "engine/scene/ClassInfo.h"
#include "ui/shell/AmountPopup.h"
#include "ui/shell/BaseProgressBar.h"
#include "ui/shell/CanvasTextSharpener.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/DialogVeil.h"
#include "ui/shell/FontSizeModifier.h"
#include "ui/shell/GemDetailPanel.h"
#include "ui/shell/GeneralButton.h"
#include "ui/shell/HeroSelectionScroll.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/InformationPanel.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/ItemPopup.h"
#include "ui/shell/LoadingIndicatorPopup.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/LoadingPanel.h"
#include "ui/shell/LongList.h"
#include "ui/shell/PageScenery.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/RankStars.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/ShowHeroCard.h"
#include "ui/shell/ShowLevelUpPanel.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/TextCJKWrapping.h"
#include "ui/shell/TextEditScrollView.h"
#include "ui/shell/TopMenuPresenter.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"
#include "ui/shell/UISceneView.h"
#include "ui/shell/WarningPanels.h"
#include "ui/shell/YesNoPanel.h"

void RegisterShell(Engine::Registry& registry) {
    registry.Add<UISceneView>();
    registry.Add<UIPanel>();
    registry.Add<BlackPanel>();
    registry.Add<WhitePanel>();

    registry.Add<CheckPanel>();
    registry.Add<InformPanel>();
    registry.Add<HintPanel>();
    registry.Add<WarningPanel>();
    registry.Add<Tavrin::Omber::GUI::InformWarningPanel>();
    registry.Add<Tavrin::Omber::GUI::PopupWarningPanel>();
    registry.Add<YesNoPanel>();
    registry.Add<GemDetailPanel>();
    registry.Add<Tavrin::Omber::GUI::DialogVeil>();
    registry.Add<Tavrin::Omber::GUI::CommonDialogs>();

    registry.Add<CommonContent>();
    registry.Add<CheckBuyContent>();
    registry.Add<InsufficientContent>();
    registry.Add<RefreshStoreContent>();
    registry.Add<SummonSummaryContent>();

    registry.Add<Tavrin::Omber::GUI::LoadingOverlayView>();
    registry.Add<Tavrin::Omber::GUI::BaseProgressBar>();
    registry.Add<LoadingIndicatorPopup>();
    registry.Add<LoadingPanel>();
    registry.Add<LoadingPanelMottle>();
    registry.Add<RootBackgroundPanel>();

    registry.Add<Tavrin::Omber::GUI::TopMenuPanel>();
    registry.Add<Tavrin::Omber::GUI::InformationPanel>();
    registry.Add<Tavrin::Omber::GUI::ShowLevelUpPanel>();
    registry.Add<Tavrin::Omber::GUI::TreasurePopupPanelGenerator>();
    registry.Add<Tavrin::Omber::GUI::ItemFigure>();
    registry.Add<Tavrin::Omber::GUI::ItemInfo>();
    registry.Add<Tavrin::Omber::GUI::ItemPopup>();
    registry.Add<Tavrin::Omber::GUI::AmountPopup>();
    registry.Add<Tavrin::Omber::GUI::RankStars>();
    registry.Add<Tavrin::Omber::GUI::ShowHeroCard>();
    registry.Add<Tavrin::Omber::GUI::HeroSelectionScroll>();
    registry.Add<Tavrin::Omber::GUI::LongList>();
    registry.Add<Tavrin::Omber::GUI::PageScenery>();
    registry.Add<TabControl>();
    registry.Add<TabElement>();

    registry.Add<GeneralButton>();
    registry.Add<TextEditScrollView>();
    registry.Add<Tavrin::Omber::GUI::TextCJKWrapping>();
    registry.Add<Tavrin::Omber::GUI::FontSizeModifier>();
    registry.Add<Tavrin::Omber::GUI::CanvasTextSharpener>();
}
