#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Error.h"
#include "engine/data/Fields.h"

namespace Tavrin::Net {

namespace Errors {
inline constexpr std::string_view NETWORK_ERROR = "NETWORK_ERROR";
inline constexpr std::string_view CLOSED_QUEST_ERROR = "CLOSED_QUEST_ID";
}  // namespace Errors

// What a server says about a failure.
struct RequestError {
    std::string Error;  // a code, such as "CLOSED_QUEST_ID"
    std::string Description;

    RequestError() = default;
    RequestError(std::string error, std::string description)
        : Error(std::move(error)), Description(std::move(description)) {}
    virtual ~RequestError() = default;
    virtual void Fields(Engine::FieldVisitor& v) {
        v("Error", Error);
        v("Description", Description);
    }

    // No answer has come.
    static const std::shared_ptr<const RequestError>& NetworkError();
};

// A failure that the server explains to the player.
struct ExplainedError : RequestError {
    using Texts = std::map<std::string, std::string, std::less<>>;
    Texts Url;      // by platform
    Texts Message;  // by language code, "ja-JP"

    void Fields(Engine::FieldVisitor& v) override {
        RequestError::Fields(v);
        v("Url", Url);
        v("Message", Message);
    }
};

// This client is too old; the address is the store's.
struct ClientUpgradeError : ExplainedError {};

// The servers are being worked on.
struct MaintenanceError : ExplainedError {
    std::int64_t Eta = 0;

    void Fields(Engine::FieldVisitor& v) override {
        ExplainedError::Fields(v);
        v("Eta", Eta);
    }
};

// The failure of a request, as the error of its monad.
class RequestException : public Engine::Error {
public:
    explicit RequestException(std::shared_ptr<const RequestError> raw);

    const RequestError& Raw() const { return *_raw; }
    std::string Code() const override { return _raw->Error; }
    const std::string& Description() const { return _raw->Description; }

private:
    std::shared_ptr<const RequestError> _raw;
};

// What a failure calls for. None is no failure of any kind.
bool IsNetworkError(const Engine::ErrorPtr& e);
bool IsClosedQuestError(const Engine::ErrorPtr& e);
bool IsClientUpgrade(const Engine::ErrorPtr& e);
bool IsMaintainance(const Engine::ErrorPtr& e);
// The server doesn't know this login any more.
bool IsSessionOver(const Engine::Error& e);

// The server's code, or else the error's text.
std::string NetErrorCode(const Engine::Error& e);

// What to tell the player: a text of the server in the player's language, or else a term, "Error/" and the code. Errors
// without a code speak for themselves.
std::string ExtractMessage(const Engine::Error& e, std::string_view language);

}  // namespace Tavrin::Net
