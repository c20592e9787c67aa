#include "net/http/RequestError.h"

#include <algorithm>

#include "net/http/LanguageName.h"
#include "net/http/ShownException.h"

namespace Tavrin::Net {
namespace {

// The server's record, if the failure carries one of this kind.
template <class Record = RequestError>
const Record* RecordOf(const Engine::Error* e) {
    while (const auto* shown = dynamic_cast<const ShownException*>(e)) e = shown->InnerException().get();
    const auto* request = dynamic_cast<const RequestException*>(e);
    return request ? dynamic_cast<const Record*>(&request->Raw()) : nullptr;
}

bool HasCode(const Engine::ErrorPtr& e, std::string_view code) {
    const RequestError* record = RecordOf(e.get());
    return record && record->Error == code;
}

bool IsCode(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](char c) {
        return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
    });
}

}  // namespace

const std::shared_ptr<const RequestError>& RequestError::NetworkError() {
    static const auto error =
        std::make_shared<const RequestError>(std::string(Errors::NETWORK_ERROR), "Request failed");
    return error;
}

RequestException::RequestException(std::shared_ptr<const RequestError> raw)
    : Engine::Error(raw->Error + ": " + raw->Description), _raw(std::move(raw)) {}

bool IsNetworkError(const Engine::ErrorPtr& e) { return HasCode(e, Errors::NETWORK_ERROR); }
bool IsClosedQuestError(const Engine::ErrorPtr& e) { return HasCode(e, Errors::CLOSED_QUEST_ERROR); }
bool IsClientUpgrade(const Engine::ErrorPtr& e) { return RecordOf<ClientUpgradeError>(e.get()) != nullptr; }
bool IsMaintainance(const Engine::ErrorPtr& e) { return RecordOf<MaintenanceError>(e.get()) != nullptr; }
bool IsSessionOver(const Engine::Error& e) {
    const std::string code = NetErrorCode(e);
    return code == "SESSION_EXPIRED" || code == "SESSION_ERROR";
}

std::string NetErrorCode(const Engine::Error& e) {
    const RequestError* record = RecordOf(&e);
    return record ? record->Error : e.Text();
}

std::string ExtractMessage(const Engine::Error& e, std::string_view language) {
    if (const auto* explained = RecordOf<ExplainedError>(&e)) {
        std::string key(LanguageName::ToCode(language));
        std::ranges::replace(key, '_', '-');
        if (const auto text = explained->Message.find(key); text != explained->Message.end()) return text->second;
    }
    const std::string code = RecordOf(&e) || e.Code().empty() ? NetErrorCode(e) : e.Code();
    return RecordOf(&e) || IsCode(code) ? "Error/" + code : code;
}

}  // namespace Tavrin::Net
