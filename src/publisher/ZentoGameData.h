#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "analytics/StatisticManager.h"
#include "engine/core/App.h"
#include "engine/scene/Component.h"
#include "publisher/INativeActivity.h"

namespace Tavrin::Omber {

class ZentoPurchase;

// What the publisher's library knows about the device. Without one, hardly anything.
class SDKMark : public Engine::AppPart {
public:
    explicit SDKMark(Engine::App& app) : _app(app) {}

    virtual std::string getMark() const { return "unKnown"; }
    // Small texts that outlast the program's own.
    virtual std::string getSysData(const std::string& key) const;
    virtual void setSysData(const std::string& key, const std::string& value);
    virtual std::string getImei() const { return ""; }
    virtual std::string getIp() const { return "unKnown"; }
    virtual std::string getManufacturer() const { return "unKnown"; }
    virtual std::string getResolution() const;
    virtual std::string getNetwork() const { return "unKnown"; }
    // "wifi" or "4G"; nothing without a network.
    virtual std::string getConnection() const { return "wifi"; }
    // It comes as the message "receiveLoaction".
    virtual void androidGetlocation() {}
    // An id of the device, new with each installation.
    virtual std::string uniqueIdentifier() const;
    virtual std::string model() const { return "desktop"; }

private:
    Engine::App& _app;
};

// Has the publisher hear how the program is used: gathers what is known of the device, and forwards what the device
// says. It stays across scenes. Neither identities nor tokens are written to the log.
class ZentoGameData final : public Engine::Component {
public:
    static constexpr const char* KEY_DEVICE_ID = "key_device_id";
    static const std::vector<std::pair<std::string_view, std::string_view>>& COUNTRY_NAME();

    ZentoStatistic::Service service;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

    void initSDK(const std::string& appid, const std::string& channelname, const std::string& version, int serverType);
    // "id#identity".
    std::string getDeviceId();
    std::string getBasicData(const std::string& apkVersion, const std::string& channelId, const std::string& gameArea,
                             const std::string& accountId, const std::string& appId, const std::string& ip);
    void getLocation() { Part<SDKMark>().androidGetlocation(); }
    ZentoStatistic::Manager* Statistics() { return _manager.get(); }

    // ---- The publisher's windows, by another way than SDKMain's
    void UseActivity(INativeActivity& activity) { _activity = &activity; }
    // Who logs in there orders with the token that he gets.
    void UsePurchase(ZentoPurchase& purchase) { _purchase = &purchase; }
    void doInit() { Call("doInit", {"ZentoGame"}); }
    void doLogin(std::function<void(const std::string& token)> callback);
    void doPay(const std::string& price, const std::string& productId, const std::string& orderId,
               std::function<void()> callback);
    void showMsg(const std::string& text) { Call("showMsg", {text}); }
    const std::string& mToken() const { return _token; }
    const std::string& mUid() const { return _uid; }

    // ---- What the device says
    void receiveLoaction(const std::string& location);
    void onReceivedError(const std::string& error);
    void onReceivedImei(const std::string& imei);
    void onLoginSuccess(const std::string& tokenAndUid);
    void onPaySuccess();

    // With the country's code in place of its name. What can't be read stays as it is.
    static std::string WithCountryCode(const std::string& location);

private:
    void Call(std::string_view method, const std::vector<std::string>& arguments);
    // The kept id, or this installation's, which is kept from then on.
    std::string KeptDeviceId();

    std::unique_ptr<ZentoStatistic::Manager> _manager;
    INativeActivity* _activity = nullptr;
    ZentoPurchase* _purchase = nullptr;
    std::function<void(const std::string&)> _loginSucc;
    std::function<void()> _payAction;
    std::string _token, _uid;
};

// The publisher's example of how that is begun. The game doesn't use it.
class ZentoSample final : public Engine::Component {
public:
    std::string appId, channel, version, account;

    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override;
};

}  // namespace Tavrin::Omber
