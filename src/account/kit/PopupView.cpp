#include "account/kit/PopupView.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "net/http/RequestError.h"

namespace Tavrin::TavrinPass {

using Tessel::Routine;

namespace {

constexpr std::string_view kContents[] = {
    "AUTHENTICATION_FAILED", "AUTHCODE_EXPIRED",         "INVALID_PASSWORD", "INVALID_BINDING",
    "INVALID_TIMESTAMP",     "INVALID_SOCIALID",         "NETWORK_ERROR",    "SESSION_EXPIRED",
    "RECORD_COLLISION",      "RECONNCET_SOCIAL_ACCOUNT", "DISABLED_PLAYER",  "PASSWORD_MODIFY_FINISH",
    "TRANSFER_SUCCESS",      "STORAGE_FAILED",
};

}  // namespace

Routine FailPopup(IPopupView& popup, const Engine::ErrorPtr& error) {
    return popup.Show("OPERATION_FAIL", Net::NetErrorCode(*error));
}

void PopupView::Fields(Engine::FieldVisitor& v) {
    KitPopup::Fields(v);
    v("_title", _title);
    v("_content", _content);
}

Routine PopupView::Show(std::string title, std::string content) {
    const bool isKnown = std::ranges::find(kContents, content) != std::end(kContents);
    Engine::Log::Debug(std::string(kTerms) + content);
    _title->SetTerm(std::string(kTerms) + title);
    _content->SetTerm(std::string(kTerms) + (isKnown ? content : "UNKNOWN_ERROR"));
    return Ask();
}

void SidPopupView::Fields(Engine::FieldVisitor& v) {
    KitPopup::Fields(v);
    v("_playerSid", _playerSid);
}

Routine SidPopupView::Show(std::string sid) {
    _playerSid->SetText(std::move(sid));
    return Ask();
}

}  // namespace Tavrin::TavrinPass
