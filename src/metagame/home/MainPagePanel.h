#pragma once

#include <string>

#include "async/executors/Executor.h"
#include "data/design/Enums.h"
#include "metagame/home/BannerElement.h"
#include "metagame/home/WebPictures.h"
#include "ui/shell/IPanelContent.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class IRootBackgroundPanel;
class TabControl;
namespace Engine {
class Button;
class Image;
}  // namespace Engine
namespace Tavrin::Omber::Common::GUIUtility {
class GestureArea;
}

namespace Tavrin::Omber::GUI {

class ChapterSelectorView;
class MainPageButton;

// The home page: the chapter that is chosen, in a large picture, with the ways to other chapters, to the mailbox, the
// missions, the news and the banners.
class MainPagePanel final : public UIPanel, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnClickBannerButton", &MainPagePanel::OnClickBannerButton); }
    void Initialize(const PageServices& services) override;
    void OnUpdate() override;

    // The page brings its own ground: the one that all pages share is hidden while it is there.
    Tessel::Routine Enter(std::string tag);
    Tessel::Routine Leave(std::string tag);

    // The red dots.
    void DisplayMailStatus(bool isNew);
    void DisplayAnnouncementStatus(bool isNew);
    void DisplayAchievementStatus(bool isNew);
    void DisplayEventStatus(bool isNew);
    // On the way to all banners, by the address of its picture.
    void DisplayBanner(const std::string& picture) { _banner->LoadImage(_pictures, picture); }
    // Which page is open before this one.
    void DisplayMailSwitch(bool isOn) { Switch(Tab::Mailbox, isOn); }
    void DisplayAchievementSwitch(bool isOn) { Switch(Tab::Achievement, isOn); }
    void DisplayAnnouncementSwitch(bool isOn) { Switch(Tab::Announcement, isOn); }

    void PlayEnterChapterAudio();
    // No category is chosen.
    void InitializeButton();
    void TriggerCategoryButton(ChapterCategory category);
    // Nothing can be entered in this category just now.
    void DisplayNothingOpen();

    // The new picture comes from the side that the direction names, 1 for the left and -1 for the right, and takes the
    // place of the old one. A further change cuts it short.
    void DisplayMainImage(const std::string& imageKey, int direction, bool isLock);

    ChapterSelectorView& ChapterSelector() const { return *_chapterSelectorView; }
    void LockChapterSwitch();
    void UnlockChapterSwitch();

    // Where a lesson points.
    Engine::RectTransform& GetEnterButtonRectTransform() const;
    Engine::RectTransform& GetRightChapterButtonRectTransform() const;
    Engine::RectTransform& GetChallengeButtonRectTransform() const;

    void OnClickBannerButton() { OnClickBanner.Raise(); }

    Engine::Signal<> OnSelectMailBox, OnSelectAnnouncement, OnSelectAchievement;
    Engine::Signal<> OnClickChallenge, OnClickActivity, OnClickMain, OnClickArea, OnClickEnter, OnClickBanner;

private:
    enum class Tab { Mailbox, Achievement, Announcement };

    void Switch(Tab tab, bool isOn);
    void SelectCategory(const Engine::Ref<MainPageButton>& label);
    Tessel::Routine ChangeMainImage(std::string imageKey, int direction, bool isLock);

    Engine::Ref<TabControl> _tabControl;
    Engine::Ref<Engine::Image> letterTip, _announcementTip, _achievementTip, _eventTip;
    WebPictures _pictures;
    Engine::Ref<BannerElement> _banner;
    Engine::Ref<ChapterSelectorView> _chapterSelectorView;
    Engine::Ref<Engine::Button> _challengeButton, _activityButton, _mainButton, _areaButton;
    Engine::Ref<MainPageButton> _challengePageButton, _activityPageButton, _mainPageButton, _areaPageButton;
    Engine::Ref<Common::GUIUtility::GestureArea> _enterButton;
    Engine::Ref<Engine::SceneObject> _mainImageAnchor, _lockObject;
    Engine::Ref<IPanelContent> _nothingOpen;
    Engine::Ref<IRootBackgroundPanel> _backgroundPanel;

    Engine::Ref<MainPageButton> _currentSelectedButton;
    Engine::Ref<Engine::SceneObject> _currentMainImage;
    Tessel::Executor _executor{*this}, _mainImageExecutor{*this};
};

}  // namespace Tavrin::Omber::GUI
