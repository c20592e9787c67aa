#include "publisher/ZentoGameData.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/io/Preferences.h"
#include "engine/net/Http.h"
#include "engine/render/Screen.h"
#include "engine/scene/ClassInfo.h"
#include "publisher/PaymentWindow.h"
#include "publisher/Publisher.h"
#include "publisher/ZentoPurchase.h"

namespace Tavrin::Omber {

using namespace Engine;

// ---- The device ----------------------------------------------------------------------------------------------------

std::string SDKMark::getSysData(const std::string& key) const { return _app.Part<Preferences>().GetText(key); }

void SDKMark::setSysData(const std::string& key, const std::string& value) {
    auto& preferences = _app.Part<Preferences>();
    preferences.SetText(key, value);
    preferences.SaveSoon();
}

std::string SDKMark::getResolution() const {
    const auto& screen = _app.Part<Screen>();
    return std::to_string(screen.Width()) + "*" + std::to_string(screen.Height());
}

std::string SDKMark::uniqueIdentifier() const { return ToHex(RandomBytes(16)); }

// ---- The component -------------------------------------------------------------------------------------------------

void ZentoGameData::Fields(FieldVisitor& v) {
    v("testHost", service.TEST_HOST_SERVER);
    v("normalHost", service.NORMAL_HOST_SERVER);
    v("aboardHost", service.ABOARD_HOST_SERVER);
    v("key", service.AES_KEY);
}

void ZentoGameData::Methods(MethodList& m) {
    m("receiveLoaction", &ZentoGameData::receiveLoaction);
    m("onReceivedError", &ZentoGameData::onReceivedError);
    m("onReceivedImei", &ZentoGameData::onReceivedImei);
    m("onLoginSuccess", &ZentoGameData::onLoginSuccess);
    m("onPaySuccess", &ZentoGameData::onPaySuccess);
}

void ZentoGameData::OnCreate() {
    Object().KeepAcrossScenes();
    Object().SetName("ZentoGame");
}

void ZentoGameData::OnUpdate() {
    if (_manager) _manager->Update();
}

void ZentoGameData::OnPause(bool paused) {
    if (!_manager) return;
    paused ? _manager->on_Pause() : _manager->on_Resume();
    _manager->OnApplicationPause();
}

void ZentoGameData::OnQuit() {
    if (_manager) _manager->OnApplicationQuit();
}

void ZentoGameData::initSDK(const std::string& appid, const std::string& channelname, const std::string& version,
                            int serverType) {
    if (_manager) return;
    const auto& mark = Part<SDKMark>();
    const ZentoStatistic::ExtraParams extra{.packageId = mark.getMark(),
                                            .deviceId = KeptDeviceId(),
                                            .brand = mark.model(),
                                            .idfaimei = mark.getImei(),
                                            .manufacturer = mark.getManufacturer(),
                                            .network = mark.getNetwork(),
                                            .resolution = mark.getResolution(),
                                            .ip = mark.getIp()};
    auto manager = std::make_unique<ZentoStatistic::Manager>(Part<Http>(), Clock(), service);
    try {
        if (!manager->Init(appid, channelname, version, extra, Part<Paths>().DataPath(), serverType)) {
            return Log::Warning("init failed !!");
        }
    } catch (const Exception& error) {
        return Log::Warning("initSDK: " + std::string(error.what()));
    }
    _manager = std::move(manager);
    _manager->loginBack.Connect(Owned(), [this] { getLocation(); });
}

std::string ZentoGameData::KeptDeviceId() {
    auto& mark = Part<SDKMark>();
    std::string id = mark.getSysData(KEY_DEVICE_ID);
    if (id.empty()) {
        id = mark.uniqueIdentifier();
        mark.setSysData(KEY_DEVICE_ID, id);
    }
    return id;
}

std::string ZentoGameData::getDeviceId() { return KeptDeviceId() + "#" + Part<SDKMark>().getImei(); }

std::string ZentoGameData::getBasicData(const std::string& apkVersion, const std::string& channelId,
                                        const std::string& gameArea, const std::string& accountId,
                                        const std::string& appId, const std::string& ip) {
    const auto& mark = Part<SDKMark>();
    Json::Object data{{"appId", appId},
                      {"platform", "1"},
                      {"manufacturer", mark.getManufacturer()},
                      {"resolution", mark.getResolution()},
                      {"channelId", channelId},
                      {"gameArea", gameArea},
                      {"packageId", mark.getMark()},
                      {"apkVersion", apkVersion},
                      {"sdkVersion", ZentoStatistic::StatisticData::sdkVersion},
                      {"ip", ip},
                      {"deviceId", getDeviceId()},
                      {"accountId", accountId},
                      {"brand", mark.model()}};
    if (const std::string network = mark.getConnection(); !network.empty()) data.push_back({"network", network});
    return Json(std::move(data)).ToText();
}

// ---- The publisher's windows ---------------------------------------------------------------------------------------

void ZentoGameData::Call(std::string_view method, const std::vector<std::string>& arguments) {
    if (_activity) _activity->Call(method, arguments);
}

void ZentoGameData::doLogin(std::function<void(const std::string&)> callback) {
    _loginSucc = std::move(callback);
    Call("doLogin", {"msg"});
}

void ZentoGameData::doPay(const std::string& price, const std::string& productId, const std::string& orderId,
                          std::function<void()> callback) {
    _payAction = std::move(callback);
    Call("doPay", {price, productId, orderId});
}

// ---- What the device says ------------------------------------------------------------------------------------------

std::string ZentoGameData::WithCountryCode(const std::string& location) {
    try {
        const std::string name = Json::Parse(location)["state"].Text();
        const auto& countries = COUNTRY_NAME();
        const auto country = std::ranges::find(countries, name, &std::pair<std::string_view, std::string_view>::first);
        if (country == countries.end()) throw Exception("a country without a code");
        std::string result = location;
        for (std::size_t at = 0; (at = result.find(name, at)) != std::string::npos; at += country->second.size()) {
            result.replace(at, name.size(), country->second);
        }
        return result;
    } catch (const Exception& error) {
        Log::Warning("a location stays as it is: " + std::string(error.what()));
        return location;
    }
}

void ZentoGameData::receiveLoaction(const std::string& location) {
    if (_manager) _manager->on_location(WithCountryCode(location));
}

void ZentoGameData::onReceivedError(const std::string& error) {
    if (_manager) _manager->on_error(error);
}

void ZentoGameData::onReceivedImei(const std::string& imei) {
    if (_manager) _manager->setIdfaImei(imei);
}

// Whoever is called back may ask for the next login or payment, which replaces the callback.
void ZentoGameData::onLoginSuccess(const std::string& tokenAndUid) {
    const std::size_t end = tokenAndUid.find('#');
    _token = tokenAndUid.substr(0, end);
    if (end != std::string::npos) _uid = tokenAndUid.substr(end + 1);
    if (_purchase) _purchase->mToken = _token;
    if (const auto callback = _loginSucc) callback(_token);
}

void ZentoGameData::onPaySuccess() {
    if (const auto callback = _payAction) callback();
}

// ---- The example ---------------------------------------------------------------------------------------------------

void ZentoSample::Fields(FieldVisitor& v) {
    v("appId", appId);
    v("channel", channel);
    v("version", version);
    v("account", account);
}

void ZentoSample::OnStart() {
    auto& data = *Get<ZentoGameData>();
    data.initSDK(appId, channel, version, ZentoStatistic::TYPE_ABOARD);
    if (auto* const statistics = data.Statistics()) statistics->on_login(account);
}

}  // namespace Tavrin::Omber

void RegisterPublisher(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::ZentoGameData>();
    registry.Add<Tavrin::Omber::ZentoSample>();
    registry.Add<Tavrin::Omber::PaymentWindow>();
}
