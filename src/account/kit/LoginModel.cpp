#include "account/kit/LoginModel.h"

#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/crypto/SecretStore.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace Tavrin::TavrinPass {

using namespace Engine;

namespace {

// The first object of a text, whatever follows it.
std::string_view FirstObject(std::string_view text) {
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (isQuoted) {
            if (text[i] == '\\') {
                ++i;
            } else {
                isQuoted = text[i] != '"';
            }
        } else if (text[i] == '"') {
            isQuoted = true;
        } else if (text[i] == '{') {
            ++depth;
        } else if (text[i] == '}' && --depth == 0) {
            return text.substr(0, i + 1);
        }
    }
    return text;
}

}  // namespace

LoginModel::LoginModel(App& app)
    : _app(app), _file(Files::JoinSafe(app.Part<Paths>().DataPath(), FILE_NAME)), _data(Load()) {}

// A plain record is fine too. What is protected may begin with any character.
std::string LoginModel::Unprotect(std::string stored) const {
    try {
        return _app.Part<SecretStore>().Unprotect(stored);
    } catch (const Exception&) {
        if (!stored.starts_with('{')) throw;
        return stored;
    }
}

LoginModel::Data LoginModel::Load() {
    if (!Files::Exists(_file) && !Files::FolderExists(_file)) return {};
    try {
        return ReadJson<Data>(FirstObject(Unprotect(Files::Read(_file))));
    } catch (...) {
        // Its reader may quote it: no word of that.
        Log::Warning("what the device knows of its player can't be read");
        _isUnreadable = true;
        return {};
    }
}

bool LoginModel::Save() {
    try {
        if (std::exchange(_isUnreadable, false)) Files::SetAside(_file);
        Files::WriteAtomically(_file, _app.Part<SecretStore>().Protect(WriteJson(_data)));
        return true;
    } catch (...) {
        Log::Warning("this device won't remember the login: " + CurrentError()->Text());
        return false;
    }
}

bool LoginModel::Succeed(std::string service, std::optional<std::string> authCode, Nimbra::LoginResult result) {
    _data = {std::move(service), std::move(authCode)};
    _loginResult = std::move(result);
    return Save();
}

void LoginModel::Clear() {
    _data = {"", ""};
    _loginResult.reset();
    if (Save()) return;
    // A full disk still forgets: whoever logs out isn't to be let in again.
    try {
        if (Files::Exists(_file)) Files::Delete(_file);
    } catch (const Exception& error) {
        Log::Warning(error.what());
    }
}

}  // namespace Tavrin::TavrinPass
