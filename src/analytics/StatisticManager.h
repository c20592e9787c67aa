#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "analytics/StatisticData.h"
#include "engine/core/Signal.h"

namespace Engine {
class Clock;
class Http;
class HttpTransfer;
}  // namespace Engine

namespace ZentoStatistic {

constexpr int TYPE_DEBUG = 1, TYPE_RELEASE = 2, TYPE_ABOARD = 3;  // which service is reported to

// What the publisher gives with his library.
struct Service {
    std::string TEST_HOST_SERVER, NORMAL_HOST_SERVER, ABOARD_HOST_SERVER;  // each ends with "/"
    std::string AES_KEY;                                                   // 32 bytes
};

// The device.
struct ExtraParams {
    int platform = -1;
    std::string packageId = "unKnown", deviceId = "unKnown", brand = "unKnown", idfaimei = "unKnown",
                manufacturer = "unKnown", network = "unKnown", resolution = "unKnown", ip = "unKnown";
};

// Reports how the program is used to the publisher. Before Init() has succeeded, nothing is reported. Times are
// milliseconds of the service's clock. What is reported never stands in the log.
class Manager {
public:
    static constexpr std::int64_t ms_max_wait_time = 150'000;
    static constexpr std::size_t ms_max_event_num = 50;

    // Both outlive it.
    Manager(Engine::Http& http, const Engine::Clock& clock, Service service)
        : _http(http), _clock(clock), _service(std::move(service)) {}

    // False when there is no such folder.
    bool Init(const std::string& app_id, const std::string& channel_name, const std::string& version,
              const ExtraParams& extra, const std::string& temp_dir, int server_type);
    // Once a frame.
    void Update();
    void OnApplicationPause();
    // What isn't sent is in the file.
    void OnApplicationQuit();

    void on_start_up() { AddEvent("startup"); }
    void on_login(const std::string& accountId);
    void on_Pause();
    void on_Resume() { _startTime = getCurrentTimeOffset(); }
    void on_error(const std::string& msg);
    void on_location(const std::string& json);
    // An identity without a value is refused.
    void setIdfaImei(const std::string& imei);
    void GameAera(const std::string& area);
    const std::string& Account() const { return _account; }
    // Of events that are on this device only.
    std::size_t EventCount() const;

    Engine::Signal<> loginBack;  // after a login

private:
    bool IsStarted() const { return !_batches.empty(); }
    void ReadLocalFiles(const std::string& path);
    void AddEvent(std::string_view kind, Engine::Json::Object members = {}, const std::string& accountId = {});
    void ReadConfig();
    void ReadAnswer();
    void Send();
    std::int64_t getCurrentTime() const;
    std::int64_t getCurrentTimeOffset() const { return getCurrentTime() + _timeOffset; }

    Engine::Http& _http;
    const Engine::Clock& _clock;
    const Service _service;
    std::string _host;
    std::deque<StatisticData> _batches;  // those of earlier runs, then that of this one
    std::shared_ptr<Engine::HttpTransfer> _config, _upload;
    std::size_t _sent = 0;      // events of the first batch that are on their way
    bool _sendsNow = false;     // something has happened that is worth a request of its own
    std::int64_t _retryAt = 0;  // by the device's clock
    std::int64_t _lastSentTime = 0, _lastHeartTime = 0, _lastEventTime = 0, _startTime = 0;
    std::int64_t _heartInterval = 30'000;
    std::int64_t _timeOffset = 0;  // from the device's clock to the service's
    std::string _account, _accountId;
};

}  // namespace ZentoStatistic
