#include "metagame/home/AnnouncementPanel.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void AnnouncementPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("content", _content);
    v("contentText", _contentText);
    v("_announcementElement", _rows.sample);
    v("_anchor", _anchor);
    v("_empty", _empty);
}

Routine AnnouncementPanel::Enter(std::vector<AnnouncementViewData> announcements) {
    SetViewData(announcements);
    Services().audio.PlayGameAudio("ui_popup");
    return EnterScreen([this] { OnLeave.Raise(); });
}

Routine AnnouncementPanel::Leave() {
    Services().audio.PlayGameAudio("cancel");
    return LeaveScreen();
}

void AnnouncementPanel::SetViewData(const std::vector<AnnouncementViewData>& announcements) {
    _empty->SetActive(announcements.empty());
    SyncRows(*_anchor, _rows, announcements,
             [this](AnnouncementElement& row, const AnnouncementViewData& announcement) {
                 row.SetData(announcement);
                 row.showAction = [this, id = announcement.id] { OnReadingAnnouncement.Raise(id); };
                 row.endAction = [this] {
                     CollapseAllAnnouncements();
                     Services().audio.PlayGameAudio("announce_cancel");
                 };
             });
}

Routine AnnouncementPanel::ExpandAnnouncement(std::string announcementId) {
    const auto row = std::ranges::find_if(
        _rows.rows, [&](const auto& row) { return row->IsExpanded() && row->Data().id == announcementId; });
    if (row == _rows.rows.end()) co_return;
    _content->Object().SetActive(true);
    _contentText->SetText((*row)->Data().content);
    TakeContentBack();
    (*row)->SetExpandContent(*_content);
    Services().audio.PlayGameAudio("announce_select");
}

void AnnouncementPanel::CollapseAllAnnouncements() {
    _content->Object().SetActive(false);
    TakeContentBack();
}

void AnnouncementPanel::TakeContentBack() {
    for (const auto& row : _rows.rows) row->RemoveExpandContent(*_anchor);
}

}  // namespace Tavrin::Omber::GUI
