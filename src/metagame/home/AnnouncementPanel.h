#pragma once

#include <string>
#include <vector>

#include "metagame/home/AnnouncementElement.h"
#include "ui/shell/ScreenPanel.h"
#include "ui/shell/SyncRows.h"

namespace Tavrin::Omber::GUI {

class IAnnouncementView {
public:
    virtual ~IAnnouncementView() = default;
    virtual Tessel::Routine Enter(std::vector<AnnouncementViewData> announcements) = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual Tessel::Routine ExpandAnnouncement(std::string announcementId) = 0;

    Engine::Signal<const std::string&> OnReadingAnnouncement;
    Engine::Signal<> OnLeave;
};

// The news, one of which may be open.
class AnnouncementPanel final : public ScreenPanel, public IAnnouncementView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &AnnouncementPanel::OnBackButton); }

    Tessel::Routine Enter(std::vector<AnnouncementViewData> announcements) override;
    Tessel::Routine Leave() override;
    Tessel::Routine ExpandAnnouncement(std::string announcementId) override;

    void OnBackButton() { OnLeave.Raise(); }

private:
    void SetViewData(const std::vector<AnnouncementViewData>& announcements);
    void CollapseAllAnnouncements();
    // To the list.
    void TakeContentBack();

    Engine::Ref<Engine::RectTransform> _content;  // the text that unfolds
    Engine::Ref<Engine::Label> _contentText;
    RowPool<AnnouncementElement> _rows;
    Engine::Ref<Engine::SceneObject> _anchor, _empty;
};

}  // namespace Tavrin::Omber::GUI
