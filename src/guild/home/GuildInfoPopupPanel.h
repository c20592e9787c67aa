#pragma once

#include "async/executors/Executor.h"
#include "guild/common/PopupPanel.h"
#include "guild/home/GuildInfoPanelPresenter.h"

class TabControl;
class TextEditScrollView;

namespace Engine {
class Label;
class LocalizedParams;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

// The announcement is for members, the introduction for those who look for a guild.
class GuildInfoPopupPanel final : public PopupPanel, public IGuildInfoPopupView {
public:
    static constexpr int ANNOUNCEMENT_MAX_LENGTH = 400, ANNOUNCEMENT_MAX_LINE_COUNT = 200;
    static constexpr int INTRODUCTION_MAX_LENGTH = 72;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("Upgrade", &GuildInfoPopupPanel::Upgrade);
        m("Close", &GuildInfoPopupPanel::Close);
    }
    void OnCreate() override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    Tessel::Routine Enter() override { return PopupPanel::Enter(); }
    Tessel::Routine Leave() override { return PopupPanel::Leave(); }
    void SetData(const GuildInfoViewData& data) override;
    void SetAnnouncement(std::string text) override;
    void SetIntroduction(std::string text) override;

    // Begins with this board, and writes there which one was chosen last. It outlives the popup.
    void Keep(Board& board);

    // For its buttons.
    void Upgrade() { OnUpgradeBtnClicked.Raise(); }
    void Close() { OnExitBtnClicked.Raise(); }

private:
    struct BoardView {
        Engine::Ref<Engine::SceneObject> object, placeholder;
        Engine::Ref<Engine::Label> content;
        std::string text;

        void Fields(Engine::FieldVisitor& v);
    };

    void ShowBoard(Board board);
    void ShowText(BoardView& board, std::string text, int maxLength, int maxLines);
    BoardView& Shown() { return _board == Board::Announcement ? _announcement : _introduction; }

    Engine::Ref<Engine::Label> _guildName, _level, _maintenanceCoin, _maintenanceRing;
    Engine::Ref<Engine::Label> _currentResourceCoin, _currentResourceRing, _currentResourceMission;
    Engine::Ref<Engine::SceneObject> _levelRoot, _maxText, _upgradeButton, _upgradeEffect, _editMark;
    Engine::Ref<Engine::LocalizedParams> _invitationCode;
    Engine::Ref<TabControl> _tabs;
    Engine::Ref<TextEditScrollView> _editor;
    BoardView _announcement, _introduction;

    Board _board = Board::Announcement, _editedBoard = Board::Announcement;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI::Guild
