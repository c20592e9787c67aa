#pragma once

#include <memory>

#include "assets/bundles/IAssetSession.h"
#include "metagame/home/QuestPagePanel.h"

namespace Engine {
class Button;
class Image;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class ChapterSelectorView;

class IChallengeQuestView : public virtual IQuestPageView {
public:
    virtual ChapterSelectorView& ChapterSelector() const = 0;
    // Keys of region names, and that of the picture, which is there at the end.
    virtual Tessel::Routine DisplayChapter(std::string chapterNameKey, std::string chapterTitleKey,
                                           std::string imageKey) = 0;

    virtual void EnablePointEventButton() = 0;
    virtual void DisablePointEventButton() = 0;
    virtual void EnablePointEventTip() = 0;
    virtual void DisablePointEventTip() = 0;

    Engine::Signal<> OnSelectPointEvent;
};

// Quests that are there for a time, or a few times a day, before a picture of their place.
class ChallengeQuestPagePanel final : public QuestPagePanel, public IChallengeQuestView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &ChallengeQuestPagePanel::OnBackButton); }
    void Initialize(const PageServices& services) override;

    void OnBackButton();

    Tessel::Routine Enter(std::string tag) override {
        return EnterScreen([this] { OnBackButton(); }, std::move(tag));
    }
    Tessel::Routine Leave(std::string tag) override;

    ChapterSelectorView& ChapterSelector() const override;
    Tessel::Routine DisplayChapter(std::string chapterNameKey, std::string chapterTitleKey,
                                   std::string imageKey) override;

    void EnablePointEventButton() override;
    void DisablePointEventButton() override;
    void EnablePointEventTip() override;
    void DisablePointEventTip() override;

private:
    Engine::Ref<ChapterSelectorView> _chapterSelectorView;
    Engine::Ref<Engine::Button> _pointEventButton;
    Engine::Ref<Engine::Image> _tipicon;
    Engine::Ref<Engine::SceneObject> _imageAnchor, _currentImage;
    std::string _currentImageKey;  // that was asked for
    std::shared_ptr<Dunmore::IAssetSession> _assetSession;
};

}  // namespace Tavrin::Omber::GUI
