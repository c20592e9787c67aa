#pragma once

#include <optional>
#include <string>

#include "engine/data/Fields.h"
#include "net/nimbra/Records.h"

namespace Engine {
class App;
}

namespace Tavrin::TavrinPass {

// As whom this device has logged in last, and what lets it in again without asking.
class ILoginModel {
public:
    virtual ~ILoginModel() = default;

    // Of the last login or transfer through this model; none before.
    virtual const std::optional<Nimbra::LoginResult>& LoginResult() const = 0;
    // "guest", "email" or a social network; empty: nobody is known.
    virtual const std::string& Service() const = 0;
    // None for social networks, which have to be asked again.
    virtual const std::optional<std::string>& AuthCode() const = 0;

    // For this model alone; the device keeps the old one.
    virtual void SaveAuthCode(std::string authCode) = 0;
    // Answers whether the device will remember it.
    virtual bool Succeed(std::string service, std::optional<std::string> authCode, Nimbra::LoginResult result) = 0;
    virtual void Clear() = 0;
};

// Keeps that in a file of the device, protected; see SecretStore. Each model knows the file as it was when the model
// was made.
class LoginModel final : public ILoginModel {
public:
    static constexpr const char* FILE_NAME = "g926d5xc42szsndt";

    explicit LoginModel(Engine::App& app);

    const std::optional<Nimbra::LoginResult>& LoginResult() const override { return _loginResult; }
    const std::string& Service() const override { return _data.Service; }
    const std::optional<std::string>& AuthCode() const override { return _data.AuthCode; }
    void SaveAuthCode(std::string authCode) override { _data.AuthCode = std::move(authCode); }
    bool Succeed(std::string service, std::optional<std::string> authCode, Nimbra::LoginResult result) override;
    void Clear() override;

private:
    struct Data {
        std::string Service;
        std::optional<std::string> AuthCode;

        void Fields(Engine::FieldVisitor& v) {
            v("Service", Service);
            v("AuthCode", AuthCode);
        }
    };

    std::string Unprotect(std::string stored) const;
    Data Load();
    bool Save();

    Engine::App& _app;
    const std::string _file;
    bool _isUnreadable = false;  // the file; it is kept under another name when a new one takes its place
    Data _data;
    std::optional<Nimbra::LoginResult> _loginResult;
};

}  // namespace Tavrin::TavrinPass
