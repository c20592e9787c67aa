#include "app/intro/GuestLogin.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "FullDisk.h"
#include "app/intro/Accounts.h"
#include "engine/io/Files.h"
#include "engine/testing/TestApp.h"
#include "net/http/RequestError.h"

using namespace Tavrin;
using namespace Tavrin::Tessel;
using Engine::Files::Read;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Warnings : Omber::GUI::IWarningView, Engine::Referable {
    std::vector<std::string> texts;
    Routine ShowPlainText(std::string text) override {
        texts.push_back(std::move(text));
        return {};
    }
};

// Registers "guest 1", "guest 2" and so on.
struct Guests : Accounts {
    int registered = 0;
    std::string unknown;  // has been forgotten since
    MonadPtr<Nimbra::GuestRegisterResult> GuestRegister() override {
        return Monad::Of(Nimbra::GuestRegisterResult{"guest " + std::to_string(++registered)});
    }
    MonadPtr<Nimbra::LoginResult> GuestLogin(std::string code) override {
        if (code == unknown) {
            return Monad::Failed<Nimbra::LoginResult>(std::make_shared<Net::RequestException>(
                std::make_shared<Net::RequestError>("AUTHENTICATION_FAILED", "")));
        }
        return Monad::Of(Nimbra::LoginResult{.AccessToken = std::move(code)});
    }
};

struct GuestLoginTest : testing::Test {
    Engine::TestApp app;
    const std::string file = app.DataPath() + "/guest.secret";
    Warnings warnings;
    std::shared_ptr<Guests> guests = std::make_shared<Guests>();

    // As whom a new start of the program logs in; empty: it doesn't.
    std::string LogIn() {
        Omber::GuestLogin login(app, &warnings, {});
        return LogIn(login);
    }
    std::string LogIn(Omber::GuestLogin& login) {
        warnings.texts.clear();
        std::string code;
        login.LogIn(guests, [&](const std::string& found) { code = found; });
        for (int i = 0; i < 10; ++i) login.Update(0.1f);
        return code;
    }
};

TEST_F(GuestLoginTest, ABrokenGuestIsKeptAndSomebodyNewBegins) {
    EXPECT_EQ(LogIn(), "guest 1");
    EXPECT_EQ(LogIn(), "guest 1");
    EXPECT_THAT(warnings.texts, IsEmpty());
    const std::string first = Read(file);
    for (const int start : {1, 2}) {
        const std::string broken = "broken " + std::to_string(start);
        Engine::Files::Write(file, broken);
        EXPECT_EQ(LogIn(), "guest " + std::to_string(start + 1));
        EXPECT_THAT(warnings.texts, ElementsAre("Error/GUEST_UNREADABLE"));
        EXPECT_EQ(Read(file + ".unreadable-" + std::to_string(start)), broken);
    }
    Engine::Files::Write(file, first);
    EXPECT_EQ(LogIn(), "guest 1") << "the key is still the same";

    Engine::Files::Delete(file);
    Engine::Files::Delete(app.DataPath() + "/secret.key");
    Engine::Files::CreateFolder(app.DataPath() + "/secret.key/x");
    Engine::Files::CreateFolder(file);
    EXPECT_EQ(LogIn(), "guest 4");
    EXPECT_THAT(warnings.texts, ElementsAre("Error/GUEST_UNREADABLE"));
    EXPECT_EQ(LogIn(), "guest 4");
}

TEST_F(GuestLoginTest, AGuestOutOfReachIsNotReplaced) {
    LogIn();
    std::filesystem::rename(file, file + ".away");
    // Says that it is longer than can be read of it.
    std::filesystem::create_symlink("/sys/devices/system/cpu/online", file);
    EXPECT_EQ(LogIn(), "");
    std::filesystem::rename(file + ".away", file);
    EXPECT_THAT(warnings.texts, ElementsAre("Error/STORAGE_FAILED"));
    EXPECT_EQ(LogIn(), "guest 1");
}

TEST_F(GuestLoginTest, AnUnknownGuestIsReplacedOnceThePlayerKnows) {
    LogIn();
    const std::string first = Read(file);
    guests->unknown = "guest 1";
    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(LogIn(), "");
        EXPECT_THAT(warnings.texts, ElementsAre("Error/AUTHENTICATION_FAILED"));
        EXPECT_EQ(Read(file), first);
    }
    Omber::GuestLogin login(app, &warnings, {});
    EXPECT_EQ(LogIn(login), "");
    EXPECT_EQ(LogIn(login), "guest 2");
    EXPECT_EQ(Read(file + ".unreadable-1"), first);
}

TEST_F(GuestLoginTest, OnAFullDiskOnlyTheOneWhoIsKnownGetsIn) {
    {
        const FullDisk full;
        EXPECT_EQ(LogIn(), "");
        EXPECT_THAT(warnings.texts, ElementsAre("Error/STORAGE_FAILED"));
    }
    EXPECT_EQ(LogIn(), "guest 2");
    const FullDisk full;
    EXPECT_EQ(LogIn(), "guest 2");
}

}  // namespace
