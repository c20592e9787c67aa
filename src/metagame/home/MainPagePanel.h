#pragma once

#include <string>

#include "async/executors/Executor.h"
#include "data/design/Enums.h"
#include "ui/shell/IPanelContent.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class IRootBackgroundPanel;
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

// The home page: the chapter that is chosen, in a large picture, with the ways to other chapters, and to the pages that
// lie over this one.
class MainPagePanel final : public UIPanel, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;
    void OnUpdate() override;

    // The page brings its own ground: the one that all pages share is hidden while it is there.
    Tessel::Routine Enter(std::string tag);
    Tessel::Routine Leave(std::string tag);

    // The buttons that open pages, each by the name of its object. Without this one they throw.
    Engine::Signal<>& OnSelect(const std::string& button);
    void DisplayStatus(const std::string& button, bool isNew);  // a red dot
    void DisplaySwitch(const std::string& button, bool isOn);   // its page is open before this one
    void DisplayEventStatus(bool isNew);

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

    Engine::Signal<> OnClickChallenge, OnClickActivity, OnClickMain, OnClickArea, OnClickEnter;

private:
    void SelectCategory(const Engine::Ref<MainPageButton>& label);
    Tessel::Routine ChangeMainImage(std::string imageKey, int direction, bool isLock);

    Engine::Ref<Engine::Image> _eventTip;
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
