/*
 * Declares the page on which a player without a guild looks for one, the rows of its list and the
 * content of its code dialog. The page is the presenter's view: it passes list operations on to
 * _list and turns presses into the interface's signals. Each row has signals of its own, which the
 * page connects when the row is added.
 */
#pragma once

#include "guild/common/GuildAnimateChangePageView.h"
#include "guild/enrollment/GuildEnrollmentPresenter.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class InputField;
class Label;
class LocalizedParams;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

// A guild to choose. Its button says at once what the player has done; a page that comes anew says what is.
class GuildElementView final : public GuildListElementView {
public:
    // The limits apply to the shown text only; the row's data keeps its full length.
    static constexpr int GUILD_NAME_MAX_LENGTH = 16, DEFAULT_INTRODUCTION_MAX_LENGTH = 72;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("Apply", &GuildElementView::Apply);
        m("Withdraw", &GuildElementView::Withdraw);
    }

    void SetData(const GuildViewData& viewData);
    const GuildViewData& GetData() const { return _viewData; }

    // For its buttons.
    void Apply();
    void Withdraw();

    // Both carry the row's own data by reference, so a listener that works on later must copy what
    // it needs.
    Engine::Signal<const GuildViewData&> OnApply, OnWithdraw;

private:
    // Exactly one of the two buttons is active after this.
    void ShowApplied(bool isApplied);

    GuildViewData _viewData;
    Engine::Ref<Engine::Label> _name, _guildDescription, _memberCount;
    Engine::Ref<Engine::SceneObject> _guildDefaultDescription, _applyButton, _withdrawButton;
    Engine::Ref<Engine::LocalizedParams> _level;
};

// Asks for the code that somebody has whispered.
class CheckInvitationCodeContent final : public PanelContent {
public:
    // The field has to be listed here, since InvitationCode() reads through it without a check.
    void Fields(Engine::FieldVisitor& v) override;
    const std::string& InvitationCode() const;

private:
    Engine::Ref<Engine::InputField> _userInput;
};

// Implements the presenter's view on top of an animated list. Paging and rows belong to _list; the
// page adds the sign for an empty list and the dialogs.
class GuildEnrollmentPagePanel final : public UIPanel, public PagePart, public IGuildInitView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("TypeCode", &GuildEnrollmentPagePanel::TypeCode);
        m("CreateGuild", &GuildEnrollmentPagePanel::CreateGuild);
    }

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    // Takes the number of all guilds, not of the rows on this page, so the sign appears only when
    // there are none at all.
    void SetCount(int count) override { _empty->SetActive(count == 0); }
    void UpdateElements(const std::vector<GuildInfoData>& guilds) override;
    Tessel::MonadPtr<std::optional<std::string>> DisplayEnterInvitationCodePanel() override;
    Tessel::Routine DisplayOverApplyLimitationPanel() override;

    IGuildChangePageView& Pages() override { return *_list; }
    Tessel::Routine AddElement(GuildViewData data) override;
    Tessel::Routine RemoveElement(int index) override { return _list->RemoveEntry(index); }
    Tessel::Routine ClearElements() override { return _list->ClearEntry(); }

    // For its buttons.
    void TypeCode() { OnTypeInvitationCodeBtnClicked.Raise(); }
    void CreateGuild() { OnCreatGuildBtnClicked.Raise(); }

private:
    Engine::Ref<GuildAnimateChangePageView> _list;
    Engine::Ref<Engine::SceneObject> _empty;
    Engine::Ref<CheckInvitationCodeContent> _checkInvitationCodeContent;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
};

}  // namespace Tavrin::Omber::GUI::Guild
