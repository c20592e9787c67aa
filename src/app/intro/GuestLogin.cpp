/*
 * Logs the player in as a guest, with a code that comes from Launch, from the protected file on
 * the device, or from a new registration. LogIn queues the Login routine, and Update has to be
 * called each frame to move it on. FindCode reads the stored code, Register and Keep write a new
 * one, and an empty code means that somebody new begins. Failures are shown as warnings and end
 * the attempt without the callback.
 */
#include "app/intro/GuestLogin.h"

#include "app/Launch.h"
#include "app/session/Job.h"
#include "engine/core/Log.h"
#include "engine/crypto/SecretStore.h"
#include "engine/io/Files.h"
#include "net/nimbra/INimbraClient.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;
using GUI::WarningViewExtension::Show;

namespace {

bool IsUnknown(const ErrorPtr& error) { return error && error->Code() == "AUTHENTICATION_FAILED"; }

}  // namespace

GuestLogin::GuestLogin(App& app, Ref<GUI::IWarningView> warning, Ref<GUI::ILoadingOverlayView> overlay)
    : _app(app),
      _warning(std::move(warning)),
      _overlay(std::move(overlay)),
      _codeFile(Files::JoinSafe(app.Part<Paths>().DataPath(), "guest.secret")) {}

void GuestLogin::LogIn(std::shared_ptr<Nimbra::INimbraClient> accounts, Callback callback) {
    // While one login is under way, another call is dropped together with its callback.
    if (!_executor.Empty()) return;
    _accounts = std::move(accounts);
    _executor.Add(Login(std::move(callback)));
}

Routine GuestLogin::Login(Callback callback) {
    std::string code = _app.Part<Launch>().player;
    const bool isPrepared = !code.empty();
    if (!isPrepared) {
        const Job finding = Step([&] { return FindCode(code); });
        co_yield finding->Do();
        // An error here, such as a failed read, ends the attempt with the file untouched. Going on
        // with an empty code would register a new guest in place of one who may still be there.
        if (finding->Error()) {
            co_yield Show(*_warning, finding->Error());
            co_return;
        }
    }
    MonadPtr<Nimbra::LoginResult> login;
    {
        // The guard lasts for this block only, so it is gone before the warning below is shown.
        const GUI::OverlayGuard waiting(_overlay);
        login = code.empty() ? LogInAnew(code) : _accounts->GuestLogin(code);
        // A prepared code is written to the device only once it has opened an account, so a
        // refused one can't replace the stored guest.
        if (isPrepared)
            login = login->Map([this, code](const Nimbra::LoginResult& opened) {
                Keep(code);
                return opened;
            });
        co_yield login->Do();
        // He has read that somebody new would begin, and has come back all the same.
        if (IsUnknown(login->Error()) && code == _unknown) {
            login = LogInAnew(code);
            co_yield login->Do();
        }
    }
    // Say the stored code "A" is refused: it is remembered here and the warning shown. If the next
    // attempt has "A" refused again, the check above matches and registers somebody new. Any other
    // outcome clears the memory, and a code from Launch is not remembered, so a refusal doesn't
    // turn it into a new guest.
    _unknown = IsUnknown(login->Error()) && _app.Part<Launch>().player.empty() ? code : "";
    if (login->Error()) {
        co_yield Show(*_warning, login->Error());
        co_return;
    }
    callback(code);
}

// A code that can't be understood any more is set aside, and the player told that somebody new begins. One that is only
// out of reach may be back when he tries again.
Routine GuestLogin::FindCode(std::string& code) {
    std::string stored;
    const bool isFolder = Files::FolderExists(_codeFile);
    if (!isFolder) {
        // No file is the ordinary first start: the code stays empty, without a warning, and Login
        // registers a guest.
        if (!Files::Exists(_codeFile)) co_return;
        stored = co_yield Monad::NoneMonad()->Map([this](None) { return Files::Read(_codeFile); });
    }
    try {
        // Thrown so that a folder takes the same way as a code that can't be read: logged, set
        // aside and told to the player.
        if (isFolder) throw Exception("a folder stands in its place");
        code = _app.Part<SecretStore>().Unprotect(stored);
    } catch (...) {
        Log::CurrentException("this device's guest can't be understood");
        Files::SetAside(_codeFile);
    }
    // A coroutine can't yield inside a catch block, so the warning waits until here.
    if (code.empty()) co_yield Show(*_warning, "Error/GUEST_UNREADABLE");
}

// The account is only of use once the device knows its code.
MonadPtr<std::string> GuestLogin::Register() {
    return _accounts->GuestRegister()->Map([this](const Nimbra::GuestRegisterResult& guest) {
        if (guest.AuthCode.empty()) throw Exception("PARSE_ERROR");
        // An older file is moved out of the way rather than overwritten by Keep.
        if (Files::Exists(_codeFile)) Files::SetAside(_codeFile);
        Keep(guest.AuthCode);
        return guest.AuthCode;
    });
}

void GuestLogin::Keep(const std::string& code) {
    Files::WriteAtomically(_codeFile, _app.Part<SecretStore>().Protect(code));
}

// Writes the new code into the caller's variable before logging in, so Login hands the right one
// to its callback. The reference is used when the request completes, so the variable must live
// until then; Login keeps it in its own frame.
MonadPtr<Nimbra::LoginResult> GuestLogin::LogInAnew(std::string& code) {
    return Register()->Then([this, &code](const std::string& made) {
        code = made;
        return _accounts->GuestLogin(made);
    });
}

}  // namespace Tavrin::Omber
