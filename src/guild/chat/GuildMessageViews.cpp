#include "guild/chat/GuildMessageViews.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "guild/common/MessageBubbleSizeUpdater.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::Omber::GUI::Guild {
namespace {

constexpr TextSizePredict kSentence{.MaxSize = {550, 550}, .MaxCharCount = 60, .MaxLineCount = 2};
constexpr TextSizePredict kEvent{.MaxSize = {740, 500}, .MaxLineCount = 5};

// Others have a term that is called like the event itself.
std::string TermOf(const std::string& eventKey) {
    static constexpr std::pair<std::string_view, std::string_view> kTerms[] = {
        {"join_guild", "sysMsgJoinGuild"},
        {"quit_guild", "sysMsgQuitGuild"},
        {"kick_guild_member", "sysMsgKickGuildMember"},
        {"level_up_guild", "sysMsgLevelUpGuild"},
        {"downgrade_guild", "sysMsgDownGradeGuild"},
        {"insufficient_guild_currency", "sysMsgInsufficientGuildCurrency"},
    };
    const auto* const term = std::ranges::find(kTerms, eventKey, &std::pair<std::string_view, std::string_view>::first);
    return "Chatroom/" + (term == std::end(kTerms) ? eventKey : std::string(term->second));
}

}  // namespace

void GuildMessageView::Fields(Engine::FieldVisitor& v) {
    v("_content", _content);
    v("_message", _message);
    v("_bubble", _bubble);
    v("_bubbleUpdater", _bubbleUpdater);
}

void GuildMessageView::Show() { _content->SetAlpha(1); }
void GuildMessageView::Hide() { _content->SetAlpha(0); }
float GuildMessageView::Height() const { return Object().Rect()->Height(); }

void GuildMessageView::SetMessage(const std::string& text, const TextSizePredict& size, float spacing) {
    _bubble->SetActive(!text.empty());
    size.TruncateAndShowMessage(*_message, text);
    Object().Rect()->SetSize(1, _message->Rect().Height() + _bubbleUpdater->PaddingBottom() + spacing);
}

// ---- Of another player ---------------------------------------------------------------------------------------------

void GuildOtherMessageView::Fields(Engine::FieldVisitor& v) {
    GuildMessageView::Fields(v);
    v("_personalIconButton", _personalIconButton);
    v("_personalIcon", _personalIcon.image);
    v("_authority", _authority);
    v("_name", _name);
    v("_nameColor", _nameColor);
    v("_rankedNameColor", _rankedNameColor);
}

void GuildOtherMessageView::OnCreate() {
    _personalIconButton->Clicked.Connect(Owned(), [this] { OnPortraitClicked.Raise(_playerId, _isGuildMember); });
}

void GuildOtherMessageView::SetData(const GuildChatMsgData& row, Dunmore::IAssetSession& assets) {
    constexpr float kSpacing = 9;
    const auto& data = std::get<OtherMessageViewData>(row.Data);
    _playerId = data.PlayerId;
    _isGuildMember = data.Authority.has_value();
    SwitchDecorator(data.Authority);
    _name->SetText(StringExtension::Truncate(data.Name, MAX_NAME_CHAR_LENGTH));
    SetMessage(data.MessageText, kSentence, _name->Rect().Height() + kSpacing);
    _personalIcon.Show(assets, BrenvaleAssetType::CharacterPortrait,
                       AssetNameRule::PortraitIdToPortraitImageName(data.PortraitId));
}

void GuildOtherMessageView::SwitchDecorator(std::optional<Authority> authority) {
    const bool isRanked = authority.value_or(Authority::OrdinaryMember) != Authority::OrdinaryMember;
    _authority->SwitchSimbolTo(authority.value_or(Authority::OrdinaryMember));
    _name->SetColor(isRanked ? _rankedNameColor : _nameColor);
    // The sign stands where the name of others begins.
    const Engine::Vector2 side{isRanked ? 1.0f : 0.0f, 0.5f};
    _name->Rect().SetAnchors(side, side);
    _name->Rect().SetAnchoredPosition({0, _name->Rect().AnchoredPosition().y});
}

// ---- The player's own ----------------------------------------------------------------------------------------------

void GuildSelfMessageView::SetData(const GuildChatMsgData& row, Dunmore::IAssetSession&) {
    constexpr float kSpacing = 15;
    SetMessage(std::get<SelfMessageViewData>(row.Data).MessageText, kSentence, kSpacing);
}

// ---- What has happened ---------------------------------------------------------------------------------------------

void GuildSystemMessageView::Fields(Engine::FieldVisitor& v) {
    GuildMessageView::Fields(v);
    v("_messageLoc", _messageLoc);
    v("_messgeLocParamMgr", _messgeLocParamMgr);
}

void GuildSystemMessageView::OnCreate() {
    _messageLoc->OnLocalized.Connect(Owned(), [this] { ShowTranslation(); });
}

void GuildSystemMessageView::SetData(const GuildChatMsgData& row, Dunmore::IAssetSession&) {
    const auto& data = std::get<SystemMessageViewData>(row.Data);
    // Of an event that names nobody.
    _messgeLocParamMgr->Set("memberName", "Chatroom/somebody", false, true);
    for (const auto& [name, value] : data.AdditionalInfo) _messgeLocParamMgr->Set(name, value, false);
    _messageLoc->SetTerm(data.SystemEventKey.empty() ? std::string() : TermOf(data.SystemEventKey));
    if (data.SystemEventKey.empty()) ShowTranslation();
}

void GuildSystemMessageView::ShowTranslation() {
    constexpr float kSpacing = 5;
    SetMessage(_messageLoc->Term().empty() ? std::string() : _messageLoc->Translation(), kEvent, kSpacing);
    OnLocalizeChanged.Raise();
}

}  // namespace Tavrin::Omber::GUI::Guild
