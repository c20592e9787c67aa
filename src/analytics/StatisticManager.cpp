#include "analytics/StatisticManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/text/Dates.h"

namespace ZentoStatistic {

using namespace Engine;

namespace {

constexpr const char* LOG_URL = "encryptAdd.do";
constexpr const char* Init_URL = "getServerConfig.do";
constexpr const char* kFile = "zento_statistic_log.dat";

constexpr float kTimeout = 8;  // seconds
constexpr std::int64_t kRetryAfter = 5'000;
constexpr std::size_t kMostSent = 5000;  // bytes of events; servers refuse long forms
constexpr std::size_t kLongestError = 2000;
constexpr int kMostFiles = 100;  // of runs that have never reached the service
// No service is older than 2020; one that says 2100 has lost its clock too.
constexpr std::int64_t kEarliest = 1'577'836'800'000, kLatest = 4'102'444'800'000;

constexpr std::string_view kUrgent[] = {"buyGift", "buyVirtualItemsByRC", "buyVirtualCurrency", "login", "register",
                                        "startup"};

std::string GenerateRandomNumber(std::size_t length) {
    constexpr std::string_view kCharacters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::string text = RandomBytes(length);
    for (char& c : text) c = kCharacters[static_cast<unsigned char>(c) % kCharacters.size()];
    return text;
}

// Base64 has nothing else that a form would change.
std::string ToForm(const std::string& base64) {
    std::string form = "data=";
    for (const char c : base64) c == '+' ? form += "%2B" : form += c;
    return form;
}

const std::string* Answered(const HttpTransfer& transfer) {
    const HttpResponse* const response = transfer.Response();
    return response && response->status / 100 == 2 && !response->body.empty() ? &response->body : nullptr;
}

}  // namespace

bool Manager::Init(const std::string& app_id, const std::string& channel_name, const std::string& version,
                   const ExtraParams& extra, const std::string& temp_dir, int server_type) {
    if (IsStarted() || !Files::FolderExists(temp_dir)) return false;
    _host = server_type == TYPE_ABOARD    ? _service.ABOARD_HOST_SERVER
            : server_type == TYPE_RELEASE ? _service.NORMAL_HOST_SERVER
            : server_type == TYPE_DEBUG   ? _service.TEST_HOST_SERVER
                                          : "";
    _account = extra.deviceId;
    const std::string path = Files::JoinSafe(temp_dir, kFile);
    ReadLocalFiles(path);
    _batches.emplace_back(path, Json::Object{{"appId", app_id},
                                             {"platform", extra.platform},
                                             {"channelId", channel_name},
                                             {"packageId", extra.packageId},
                                             {"apkVersion", version},
                                             {"sdkVersion", StatisticData::sdkVersion},
                                             {"ts", 0},
                                             {"ip", extra.ip},
                                             {"deviceId", extra.deviceId},
                                             {"idfaimei", extra.idfaimei},
                                             {"manufacturer", extra.manufacturer},
                                             {"brand", extra.brand},
                                             {"network", extra.network},
                                             {"resolution", extra.resolution},
                                             {"gameArea", ""},
                                             {"sessionId", ""}});
    _startTime = getCurrentTimeOffset();
    if (_host.empty()) {  // nobody hears it
        on_start_up();
    } else {
        _config = _http.Send({.uri = Uri(_host + Init_URL), .timeout = kTimeout});
    }
    return true;
}

// Each run has a file of its own, so that what is left of the last one is sent as it was.
void Manager::ReadLocalFiles(const std::string& path) {
    const auto earlier = [&](int i) { return path + "." + std::to_string(i); };
    if (Files::Exists(path)) {
        int free = 0;
        while (free < kMostFiles - 1 && Files::Exists(earlier(free))) ++free;
        try {
            Files::Move(path, earlier(free));
        } catch (const Exception& error) {
            Log::Warning(error.what());
        }
    }
    for (int i = 0; i < kMostFiles; ++i) {
        if (auto batch = StatisticData::Read(earlier(i))) {
            _batches.push_back(*std::move(batch));
        } else if (Files::Exists(earlier(i))) {
            Files::Delete(earlier(i));  // nothing in it can be read
        }
    }
}

void Manager::Update() {
    if (!IsStarted()) return;
    if (_config && _config->IsDone()) ReadConfig();
    if (_upload && _upload->IsDone()) ReadAnswer();

    const std::int64_t now = getCurrentTimeOffset();
    if (_lastSentTime == 0) _lastSentTime = now;
    if (now - _lastHeartTime > _heartInterval) {
        _lastHeartTime = now;
        AddEvent("heartbeat");
    }
    const bool isDue = _sendsNow || _batches.size() > 1 || now - _lastSentTime >= ms_max_wait_time ||
                       _batches.back().EventCount() >= ms_max_event_num;
    if (isDue) Send();
}

void Manager::ReadConfig() {
    const auto transfer = std::exchange(_config, nullptr);
    try {
        const std::string* const answer = Answered(*transfer);
        if (!answer) throw Exception("no answer");
        const Json config = Json::Parse(*answer);
        StatisticData& current = _batches.back();
        if (current.Get("sessionId").Text().empty() && config["sessionId"].IsText()) {
            current.Set("sessionId", config["sessionId"]);
        }
        const auto* const time = config["serverTime"].If<std::int64_t>();
        if (time && *time >= kEarliest && *time < kLatest) {
            const std::int64_t change = *time - getCurrentTime() - _timeOffset;
            for (auto* one : {&_timeOffset, &_lastSentTime, &_lastHeartTime, &_lastEventTime}) *one += change;
        }
        const auto* const interval = config["heartbeatInterval"].If<std::int64_t>();
        if (interval && *interval >= 1 && *interval <= 86400) _heartInterval = *interval * 1000;
        _startTime = getCurrentTimeOffset();
    } catch (const Exception& error) {
        Log::Warning("the statistics have no configuration: " + std::string(error.what()));
    }
    on_start_up();
}

// The events of the first batch stay until the service has them.
void Manager::ReadAnswer() {
    const auto transfer = std::exchange(_upload, nullptr);
    if (!Answered(*transfer)) {
        _retryAt = getCurrentTime() + kRetryAfter;
        return;
    }
    StatisticData& batch = _batches.front();
    batch.Forget(_sent);
    if (_batches.size() > 1 && batch.EventCount() == 0) {
        Files::Delete(batch.Path());
        _batches.pop_front();
    }
}

void Manager::Send() {
    if (_upload || _host.empty() || getCurrentTime() < _retryAt) return;
    StatisticData& batch = _batches.front();
    _sent = batch.CountWithin(kMostSent);
    if (_sent == 0) return;
    if (batch.Get("sessionId").Text().empty()) batch.Set("sessionId", GenerateRandomNumber(32));
    batch.SetTime(getCurrentTimeOffset());
    try {
        const std::string sealed = EncryptAes(_service.AES_KEY, std::string(16, '\0'), batch.ToJson(_sent) + "\n");
        _upload = _http.Send({.uri = Uri(_host + LOG_URL),
                              .method = HttpMethod::Post,
                              .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                              .body = ToForm(ToBase64(sealed)),
                              .timeout = kTimeout});
    } catch (const Exception& error) {
        Log::Warning("the statistics can't be sent: " + std::string(error.what()));
        _retryAt = getCurrentTime() + kRetryAfter;
        return;
    }
    if (_batches.size() == 1) {
        _sendsNow = _sent < batch.EventCount();
        _lastSentTime = getCurrentTimeOffset();
    }
}

void Manager::OnApplicationPause() {
    if (!IsStarted()) return;
    _sendsNow = true;
    Send();
}

void Manager::OnApplicationQuit() {
    _upload.reset();
    _config.reset();
}

// ---- Events --------------------------------------------------------------------------------------------------------

// No two have the same time, by which the service would take them for one that was sent twice.
void Manager::AddEvent(std::string_view kind, Json::Object members, const std::string& accountId) {
    if (!IsStarted()) return;
    _lastEventTime = std::max(getCurrentTimeOffset(), _lastEventTime + 1);
    members.push_back({"ts", _lastEventTime});
    members.push_back({"event", kind});
    members.push_back({"accountId", accountId.empty() ? _account : accountId});
    _batches.back().AddEvent(std::move(members));
    if (std::ranges::count(kUrgent, kind) > 0) _sendsNow = true;
}

void Manager::on_login(const std::string& accountId) {
    if (!IsStarted()) return;
    _account = _accountId = accountId;
    AddEvent("login", {}, accountId);
    _startTime = getCurrentTimeOffset();
    loginBack.Raise();
}

void Manager::on_Pause() { AddEvent("online", {{"start", _startTime}, {"end", getCurrentTimeOffset()}}, _accountId); }

void Manager::on_error(const std::string& msg) {
    std::size_t end = std::min(msg.size(), kLongestError);
    while (end > 0 && end < msg.size() && (msg[end] & 0xC0) == 0x80) --end;  // within a character
    AddEvent("error", {{"msg", msg.substr(0, end)}});
}

void Manager::on_location(const std::string& json) {
    try {
        const Json location = Json::Parse(json);
        Json::Object members;
        for (const char* name : {"state", "province", "city", "district", "lbs"}) {
            members.push_back({name, location[name].IsNull() ? "" : location[name].Text()});
        }
        AddEvent("location", std::move(members));
    } catch (const Exception& error) {
        Log::Warning("a location can't be read: " + std::string(error.what()));
    }
}

void Manager::setIdfaImei(const std::string& imei) {
    if (!IsStarted()) return;
    if (imei.empty() || imei.find("00000000") != std::string::npos) return Log::Warning("the device has no identity");
    _batches.back().Set("idfaimei", imei);
}

void Manager::GameAera(const std::string& area) {
    if (IsStarted()) _batches.back().Set("gameArea", area);
}

std::size_t Manager::EventCount() const {
    std::size_t count = 0;
    for (const StatisticData& batch : _batches) count += batch.EventCount();
    return count;
}

std::int64_t Manager::getCurrentTime() const {
    constexpr std::int64_t kBegin = 8 * 3'600'000;  // the service counts from eight o'clock
    return ToUnixMilliseconds(_clock.LocalNow()) - kBegin;
}

}  // namespace ZentoStatistic
