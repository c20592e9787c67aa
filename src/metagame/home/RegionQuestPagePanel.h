#pragma once

#include "data/design/Enums.h"
#include "metagame/home/QuestPagePanel.h"

namespace Engine {
class Animator;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class MapScrollingPanel;
class RegionMapController;

class IRegionQuestView : public virtual IQuestPageView {
public:
    // Where the quests of the list take place.
    virtual void DisplayLocations(const std::vector<std::string>& regionLocationList) = 0;
    // The place on which the map comes to rest.
    virtual void DisplayLocation(const std::string& location) = 0;
    // Keys of region names.
    virtual void DisplayTitle(const std::string& chapterKey, const std::string& chapterTitleKey) = 0;
    virtual void DisplayQuestType(ChapterCategory questType) = 0;
    // A short feast: a road has opened.
    virtual Tessel::Routine DisplayNewRegion() = 0;
    virtual void EnableSpecificQuestOnly(int idx) = 0;
    virtual void EnableAllQuest() = 0;

    Engine::Signal<> OnNextRegion, OnPrevRegion;
};

// The quests of the story, before the map of all regions.
class RegionQuestPagePanel final : public QuestPagePanel, public IRegionQuestView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void Initialize(const PageServices& services) override;

    // For its buttons.
    void OnBackButton();
    void OnNextButton();
    void OnPrevButton();

    Tessel::Routine Enter(std::string tag) override {
        return EnterScreen([this] { OnBackButton(); }, std::move(tag));
    }
    Tessel::Routine Leave(std::string tag) override;

    void DisplayLocations(const std::vector<std::string>& regionLocationList) override;
    void DisplayLocation(const std::string& location) override;
    void DisplayTitle(const std::string& chapterKey, const std::string& chapterTitleKey) override;
    void DisplayQuestType(ChapterCategory questType) override;
    Tessel::Routine DisplayNewRegion() override;
    void EnableSpecificQuestOnly(int idx) override { QuestPagePanel::EnableSpecificQuestOnly(idx); }
    void EnableAllQuest() override { QuestPagePanel::EnableAllQuest(); }

    // Where a lesson points.
    Engine::RectTransform& GetBackButtonRectTransform() const { return *_backButtonRectTransform; }

private:
    void SetShown(bool isShown) override;

    Engine::Ref<RegionMapController> _regionMapController;
    Engine::Ref<MapScrollingPanel> _mapScrollingPanel;
    Engine::Ref<Engine::RectTransform> _backButtonRectTransform;
    Engine::Ref<Engine::LocalizedText> _textChapterLocalize, _textRegionNameLocalize, _textTypeNameLocalize;
    Engine::Ref<Engine::Animator> _openNewRegionAnimator;
    Engine::Ref<Engine::SceneObject> _openNewRegionEffect;
};

}  // namespace Tavrin::Omber::GUI
