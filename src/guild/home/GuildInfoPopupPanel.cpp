#include "guild/home/GuildInfoPopupPanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "guild/common/Utils.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/TextEditScrollView.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildInfoPopupPanel::BoardView::Fields(Engine::FieldVisitor& v) {
    v("object", object);
    v("placeholder", placeholder);
    v("content", content);
}

void GuildInfoPopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_guildName", _guildName);
    v("_level", _level);
    v("_maintenanceCoin", _maintenanceCoin);
    v("_maintenanceRing", _maintenanceRing);
    v("_currentResourceCoin", _currentResourceCoin);
    v("_currentResourceRing", _currentResourceRing);
    v("_currentResourceMission", _currentResourceMission);
    v("_levelRoot", _levelRoot);
    v("_maxText", _maxText);
    v("_upgradeButton", _upgradeButton);
    v("_upgradeEffect", _upgradeEffect);
    v("_editMark", _editMark);
    v("_invitationCode", _invitationCode);
    v("_tabs", _tabs);
    v("_editor", _editor);
    v("_announcement", _announcement);
    v("_introduction", _introduction);
}

void GuildInfoPopupPanel::OnCreate() {
    _tabs->Initialize();
    _tabs->OnSelected.Connect(Owned(), [this](int index) { ShowBoard(static_cast<Board>(index)); });
    _editor->OnKeyboardGoingToPopup.Connect(Owned(), [this] {
        _editedBoard = _board;
        _editor->SetKeyboardDefaultText(Shown().text);
        _editor->SetMultiLineEnabled(_board == Board::Announcement);
    });
    // Whoever has turned to the other board meanwhile didn't mean that one.
    _editor->OnEditingFinished.Connect(Owned(), [this](bool accepted, const std::string& text) {
        if (accepted && _editedBoard == _board) OnEditFinished.Raise(_board, text);
    });
    ShowBoard(_board);
}

void GuildInfoPopupPanel::Keep(Board& board) {
    ShowBoard(board);
    _tabs->OnSelected.Connect(Owned(), [&board](int index) { board = static_cast<Board>(index); });
}

void GuildInfoPopupPanel::SetData(const GuildInfoViewData& data) {
    _guildName->SetText(data.GuildName);
    _level->SetText(std::to_string(data.GuildLevel));
    _levelRoot->SetActive(!data.IsHighestLevel);
    _maxText->SetActive(data.IsHighestLevel);
    _maintenanceCoin->SetText("- " + std::to_string(data.MaintenanceCoin));
    _maintenanceRing->SetText("- " + std::to_string(data.MaintenanceRing));
    _currentResourceCoin->SetText(std::to_string(data.CurrentResources.Coin));
    _currentResourceRing->SetText(std::to_string(data.CurrentResources.Ring));
    _currentResourceMission->SetText(std::to_string(data.CurrentResources.Mission));
    _invitationCode->Set("code", data.InvitationCode);
    _upgradeButton->SetActive(data.IsLeader && !data.IsHighestLevel);
    _upgradeEffect->SetActive(data.CanLevelUp);
    _editMark->SetActive(data.IsLeader);
    data.IsLeader ? _editor->EnableKeyboardPopup() : _editor->DisableKeyboardPopup();
}

void GuildInfoPopupPanel::SetAnnouncement(std::string text) {
    ShowText(_announcement, std::move(text), ANNOUNCEMENT_MAX_LENGTH, ANNOUNCEMENT_MAX_LINE_COUNT);
}
void GuildInfoPopupPanel::SetIntroduction(std::string text) {
    ShowText(_introduction, std::move(text), INTRODUCTION_MAX_LENGTH, ANNOUNCEMENT_MAX_LINE_COUNT);
}

void GuildInfoPopupPanel::ShowText(BoardView& board, std::string text, int maxLength, int maxLines) {
    board.text = text;
    board.placeholder->SetActive(text.empty());
    _executor.Add(Utils::TruncateAndShowMessage(std::move(text), board.content, maxLength, maxLines));
}

void GuildInfoPopupPanel::ShowBoard(Board board) {
    _board = board;
    _tabs->Select(static_cast<int>(board));
    _announcement.object->SetActive(board == Board::Announcement);
    _introduction.object->SetActive(board == Board::Introduction);
    _editor->SetContent(Shown().content->Object().Rect());
    _editor->SetVerticalPosition(1);
}

}  // namespace Tavrin::Omber::GUI::Guild
