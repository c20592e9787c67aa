#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/io/Preferences.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "net/backend/IBackendUser.h"
#include "net/http/KeyHolder.h"
#include "net/nimbra/NimbraContext.h"
#include "publisher/SDKMain.h"

// The gem store with the bridge to a publisher whose services, and the game's, answer as the test says.
struct Shop : PageTest {
    struct Activity : Tavrin::Omber::INativeActivity {
        std::vector<std::string> calls;
        void Call(std::string_view method, const std::vector<std::string>& arguments) override {
            std::string call(method);
            for (const std::string& argument : arguments) call += " " + argument;
            calls.push_back(std::move(call));
        }
    };

    Activity activity;
    Tavrin::Omber::SDKMain sdk{{app.Http(), app.Part<Engine::Preferences>(), activity, "http://publisher"}};
    const std::shared_ptr<Tavrin::Nimbra::INimbraClient> accounts = Tavrin::Nimbra::NimbraTools::CreateClient(
        app.Http(), app.Clock(),
        {"http://pay", "omber", "1", "android", std::make_shared<Tavrin::Crypto::KeyHolder>(std::string(16, ' '))});
    const std::shared_ptr<Tavrin::Omber::GUI::BrenvalePurchaser> purchaser =
        std::make_shared<Tavrin::Omber::GUI::BrenvalePurchaser>(
            app.Http(), sdk, accounts, accounts->WithUser({.AccessToken = "token"}),
            std::shared_ptr<Tavrin::Omber::Backend::IBackendUser>(std::shared_ptr<void>(), &stage.Services().user),
            nullptr,
            std::shared_ptr<const Tavrin::Omber::GameData::Table<Tavrin::Omber::GemStoreProductData>>(
                std::shared_ptr<void>(), &stage.Services().data.Products));

    // Bodies by path; an error's code answers as such, and to what isn't here no answer comes.
    std::map<std::string, std::string, std::less<>> bodies;
    // What was asked since the last look: "/purchase dew_60 order-1".
    std::vector<std::string> asked;
    int orders = 0;

    static constexpr const char* kPackages = R"({"Title": "", "Packages": [
        {"Id": "dew_60", "Metadata": "600"}, {"Id": "dew_180", "Metadata": "1850"}, {"Id": "dew_free", "Metadata": "0"},
        {"Id": "dew_360", "Metadata": "6 yen"}, {"Id": "dew_750", "Metadata": ""}, {"Id": "dew_month", "Metadata": "3000"}]})";

    Shop() {
        bodies = {
            {"/product/packages", kPackages},
            {"/oauth/user/me", R"({"data": {"id": "me"}})"},
            {"/client/login", R"({"errno": "200", "data": {"token": "a token"}})"},
            {"/iap/list", R"({"data": {"purchaseStats": {"premiumExpiry": 0, "packageCount": {"dew_60": 1}}}})"},
            {"/purchase", R"({"Transaction": {"id": "t", "product": "dew_60"}, "TransactionSignature": "s"})"},
            {"/iap/buy", R"({"data": {"gem": 5000, "purchasedGem": 5000, "purchaseStats": {"packageCount": {}}}})"}};
        app.Http().answer = [this](const Engine::HttpRequest& request) { return Answer(request); };
        sdk.SetAccounts(accounts, "");
        Work(purchaser->Initialize());
    }

    std::optional<Engine::HttpResponse> Answer(const Engine::HttpRequest& request) {
        const std::string text = request.uri.TextWithoutQuery();
        const std::string path = text.substr(text.find('/', std::string("http://").size()));
        std::string line = path;
        for (const auto& [name, value] : request.fields) {
            if (name == "product" || name == "productId" || name == "receipt") line += " " + value;
        }
        asked.push_back(line);
        if (path == "/order" && !bodies.contains(path)) {
            return Engine::HttpResponse{
                200, R"({"errno": 200, "data": {"zento_order_idde": "order-)" + std::to_string(++orders) + "\"}}"};
        }
        const auto body = bodies.find(path);
        if (body == bodies.end()) return std::nullopt;
        if (body->second.starts_with('{')) return Engine::HttpResponse{200, body->second};
        return Engine::HttpResponse{400, R"({"error": ")" + body->second + R"(", "description": ""})"};
    }

    void LogIn() {
        sdk.doLogin([] {});
        sdk.onSDKMainLoginSuccess("a code");
        Wait(0.5f);
    }
    void Work(Tavrin::Tessel::Routine routine) {
        stage.Work.Add(std::move(routine));
        Wait(0.5f);
    }
    void Wait(float seconds) {
        for (float time = 0; time < seconds; time += 0.05f) {
            app.Step(0.05f);
            stage.Work.Resume(0.05f);
            sdk.Update(0.05f);
        }
    }
    std::string Pending() {
        std::string ids;
        for (const auto& order : sdk.Orders().All()) ids += order.orderId + " ";
        return ids;
    }
    std::vector<std::string> Asked() { return std::exchange(asked, {}); }
};
