#include "server/Server.h"

#include <httplib.h>

#include <chrono>
#include <thread>

#include "engine/core/Log.h"
#include "engine/crypto/Encoding.h"
#include "engine/text/Dates.h"
#include "server/AccountPages.h"
#include "server/Accounts.h"
#include "server/Content.h"
#include "server/DataTables.h"
#include "server/Faults.h"
#include "server/News.h"
#include "server/Publisher.h"
#include "server/Statistics.h"
#include "server/game/Calls.h"
#include "server/game/Guilds.h"

namespace StandIn {
namespace {

using namespace Engine;

// Of services that this game doesn't use.
constexpr std::string_view kEmpty[] = {"FIREBASE_PROJECT_ID",     "FIREBASE_IOS_API_KEY", "FIREBASE_ANDROID_API_KEY",
                                       "FIREBASE_ANDROID_APP_ID", "FIREBASE_IOS_APP_ID",  "FIREBASE_DATABASE_URL",
                                       "FIREBASE_STORAGE_BUCKET"};

// What the client is told first: where everything is.
std::vector<std::vector<std::string>> Configuration(const std::string& address, const Keys& keys) {
    std::vector<std::vector<std::string>> rows = {
        {"CONFIG_NAME", "stand-in"},
        {"BONJOUR", ToBase64("bonjour")},
        {"SERVER_HOST", address},
        {"NIMBRA_HOST", address},
        {"NIMBRA_APP_KEY", "omber"},
        {"NIMBRA_PUBLIC_KEY", keys.PublicKey()},
        {"WENDLE_HOST", address},
        {"TAVRIN_PASS_OPTIN_URL", address},
        {"VEXIL_GAMEDATA_TAG_UUID", "gamedata"},
        {"VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID", "android"},
        {"VEXIL_DOWNLOAD_DATA_IOS_TAG_UUID", "ios"},
    };
    for (const auto name : kEmpty) rows.push_back({std::string(name), ""});
    return rows;
}

// In the form of the truth, with other values.
Json Lie(const Json& truth) {
    if (truth.IsText()) return "?";
    if (const bool* const value = truth.If<bool>()) return !*value;
    if (truth.IsList()) {
        Json::List items;
        for (const Json& item : truth.Items()) items.push_back(Lie(item));
        return items;
    }
    if (truth.IsObject()) {
        Json::Object members;
        for (const auto& [name, value] : truth.Members()) members.emplace_back(name, Lie(value));
        return members;
    }
    return truth.IsNull() ? truth : Json(-7);
}

std::string Lie(std::string truth) {
    try {
        return Lie(Json::Parse(truth)).ToText();
    } catch (const Exception&) {  // a file
        if (!truth.empty()) truth[truth.size() / 2] ^= 1;
        return truth;
    }
}

}  // namespace

class Server::Running {
public:
    explicit Running(const Settings& settings)
        : _clock(settings.clock ? *settings.clock : _wall),
          _keys(settings.state),
          _database(settings.state + "/players.db"),
          _faults(settings.faults),
          _orders(_database, _clock),
          _accounts(_database, _keys, _clock, _orders, settings.content + "/server/players"),
          _accountPages(_database, _clock, _accounts, settings.content, settings.state + "/letters"),
          _tables(_database, ToUnixSeconds(_clock.UtcNow())) {
        // Before there is a socket. Whoever connects, but is slow to ask, is heard all the same: he would be taken for
        // one who has nothing more to say.
        _http.set_tcp_nodelay(true);
        _http.set_socket_options([](socket_t socket) {
            httplib::default_socket_options(socket);
            const int seconds = 60;
            setsockopt(socket, IPPROTO_TCP, TCP_DEFER_ACCEPT, &seconds, sizeof seconds);
        });
        const int port = settings.port == 0                               ? _http.bind_to_any_port("127.0.0.1")
                         : _http.bind_to_port("127.0.0.1", settings.port) ? settings.port
                                                                          : -1;
        if (port < 0) throw Exception("port " + std::to_string(settings.port) + " is taken");
        address = "http://127.0.0.1:" + std::to_string(port);

        _tables.Publish("settings", "Config", {"Key", "Value"}, Configuration(address, _keys));
        _world.emplace(settings.content, settings.packed, address);
        _world->data.RevisionID = static_cast<std::uint64_t>(_tables.Publish("gamedata", _world->tables));
        PublishBundles(_tables, settings.packed, address);
        _tables.AddTo(_routes);
        _accounts.AddTo(_routes);
        _accountPages.AddTo(_routes, address);
        AddNews(_routes, settings.content + "/server/news.json", Began());
        AddGame();
        AddContent(_routes, settings.packed);

        // A thread serves one connection as long as it is kept: many clients, each with a few, may stay.
        _http.new_task_queue = [] { return new httplib::ThreadPool(64); };
        _http.set_keep_alive_max_count(1'000'000);
        _http.set_payload_max_length(4 << 20);  // no client has more to say at once
        _http.set_keep_alive_timeout(1);        // so long does stopping take at most
        const auto handle = [this](const httplib::Request& request, httplib::Response& response) {
            Handle(request, response);
        };
        _http.Get(".*", handle).Post(".*", handle);
        _thread = std::thread([this] { _http.listen_after_bind(); });
        while (!_http.is_running()) std::this_thread::yield();
    }

    ~Running() {
        _http.stop();
        _thread.join();
    }

    std::string address;

private:
    void AddGame() {
        _routes.Get("/game", [](const Call&) { return Answer{"{}"}; });
        AddPackages(_routes, *_world);
        AddPublisher(_routes, _accounts, _orders, _world->data.Products);
        AddStatistics(_routes, _database, _clock);
        Calls calls(_routes, _database, _accounts, *_world, _clock);
        AddPlayerCalls(calls);
        AddHeroCalls(calls);
        AddQuestCalls(calls, _keys.BattleRecord());
        AddRewardCalls(calls);
        AddStoreCalls(calls, _accounts);
        AddSummonCalls(calls);
        BeginGuilds(_database, *_world, _clock.UtcNow());
        AddGuildCalls(calls);
        AddChatCalls(calls);
    }

    // When the first of these servers was started.
    Ticks Began() {
        return _database.Transaction([&] {
            _database.Run("INSERT INTO world SELECT ? WHERE NOT EXISTS (SELECT * FROM world)",
                          {ToUnixSeconds(_clock.UtcNow())});
            return FromUnixSeconds(std::stoll(_database.Run("SELECT began FROM world")[0][0]));
        });
    }

    void Handle(const httplib::Request& request, httplib::Response& response) {
        const std::string fault = _faults.Next(request.path);
        Answer answer;
        try {
            if (fault == "silent") return BreakOff(response);
            if (!fault.empty() && std::isupper(static_cast<unsigned char>(fault[0])))
                throw Refusal(fault, "on purpose", StatusOf(fault));
            answer = _routes.Handle(request);
        } catch (const Refusal& refusal) {
            answer = Refused(refusal);
        } catch (...) {
            Log::CurrentException(request.method + " " + request.path);
            answer = Refused(Refusal("UNKOWN_SERVER_ERROR", "see the server's log", 500));
        }
        // Never the query, or anything that was sent: there are tokens in them.
        Log::Debug(request.method + " " + request.path + " " + std::to_string(answer.status));

        if (fault == "lost") return BreakOff(response);
        if (fault == "late") std::this_thread::sleep_for(std::chrono::seconds(2));
        if (fault == "broken") answer.body.resize(answer.body.size() / 2);
        if (fault == "lying") answer.body = Lie(std::move(answer.body));
        if (fault == "empty") answer.body = "{}";
        response.status = answer.status;
        for (const auto& [name, value] : answer.headers) response.set_header(name, value);
        response.set_content(answer.body, answer.type);
    }

    static int StatusOf(std::string_view code) {
        return code == "CLIENT_UPGRADE_REQUIRED" ? 410 : code == "UNDER_MAINTENANCE" ? 503 : 400;
    }
    static Answer Refused(const Refusal& refusal) {
        Answer answer{Json(Json::Object{{"error", refusal.code}, {"description", refusal.description}}).ToText()};
        answer.status = refusal.status;
        return answer;
    }

    // Closes the connection before the answer is whole: for the client, none has come.
    static void BreakOff(httplib::Response& response) {
        response.status = 200;
        response.set_content_provider(1, "application/json", [](auto, auto, auto&) { return false; });
    }

    const WallClock _wall;
    const WallClock& _clock;
    Keys _keys;
    Database _database;
    Faults _faults;
    Orders _orders;
    Accounts _accounts;
    AccountPages _accountPages;
    DataTables _tables;
    std::optional<World> _world;
    Routes _routes;
    httplib::Server _http;
    std::thread _thread;
};

Server::Server(const Settings& settings) : _running(std::make_unique<Running>(settings)) {}
Server::~Server() = default;

const std::string& Server::Address() const { return _running->address; }

}  // namespace StandIn
