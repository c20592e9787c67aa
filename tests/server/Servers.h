/*
 * Gives every test a server on a folder of its own and a client that talks to it over HTTP. The
 * constructor packs the tables and starts the server; Start replaces it while the folder, and so
 * the state, stays. LogIn stores a token that Calling sends along, and Call, Refused and State are
 * built on that. Requests run only while the app's frames do, so Result and ErrorOf finish a
 * request before they read it.
 */
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <sstream>

#include "data/backend/PlayerCalls.h"
#include "data/player/PlayerState.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/text/Dates.h"
#include "net/Finish.h"
#include "net/http/Brenvale.h"
#include "net/http/Request.h"
#include "net/nimbra/NimbraContext.h"
#include "omber-pack/Tables.h"
#include "server/Keys.h"
#include "server/Server.h"

// The servers with a folder of their own, on a date that a test sets, and a client with a real network.
class Servers : public testing::Test {
protected:
    struct Date : Engine::WallClock {
        // Atomic, so that a test can move the date while a server is reading it.
        std::atomic<Engine::Ticks> now = *Engine::ParseDate("2026-03-02 12:00:00") + 1234567;
        Engine::Ticks UtcNow() const override { return now; }
    };

    Servers() {
        std::ostringstream report;
        // A result above zero counts as failure, with the report as the reason. "content" is a
        // relative path, so the tests have to run from the folder that holds it.
        if (Pack::PackTables("content", folder + "/packed", report) > 0) throw Engine::Exception(report.str());
        Start();
    }

    void Start(std::vector<std::string> faults = {}, int port = 0) {
        // The old server has to go first. Without this line the new one would be built while the
        // old one still held the same state folder and perhaps the same port.
        server.reset();
        server = std::make_unique<StandIn::Server>(StandIn::Server::Settings{.packed = folder + "/packed",
                                                                             .state = folder + "/state",
                                                                             .port = port,
                                                                             .faults = std::move(faults),
                                                                             .clock = &date});
    }
    // The server's port. Between two servers it stays taken, so that no other program gets it.
    class KeptPort {
    public:
        explicit KeptPort(const StandIn::Server& server)
            : number(std::stoi(server.Address().substr(server.Address().rfind(':') + 1))) {
            const int yes = 1;
            // Must be set before bind. It lets this socket share the port with a server whose
            // socket has the option too. As it never listens, no connection ends up here.
            setsockopt(_socket, SOL_SOCKET, SO_REUSEPORT, &yes, sizeof yes);
            sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<std::uint16_t>(number))};
            address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
            if (bind(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) ADD_FAILURE() << number;
        }
        ~KeptPort() { close(_socket); }
        KeptPort(const KeptPort&) = delete;

        const int number;

    private:
        const int _socket = socket(AF_INET, SOCK_STREAM, 0);
    };

    void Pass(int days) { date.now += days * 86400 * Engine::kTicksPerSecond; }

    Engine::Uri At(const std::string& path) const { return Engine::Uri(server->Address() + path); }

    std::shared_ptr<Tavrin::Nimbra::INimbraClient> AccountClient() {
        // The key comes from the folder the server keeps its state in, so the client checks
        // answers against the same pair of keys.
        const auto key = std::make_shared<Tavrin::Crypto::KeyHolder>(StandIn::Keys(folder + "/state").PublicKey());
        return Tavrin::Nimbra::NimbraTools::CreateClient(http, app.Clock(),
                                                         {server->Address(), "omber", "1.0.0", "android", key});
    }

    template <class M>
    auto Result(const std::shared_ptr<M>& monad) {
        Finished(app, monad);
        // Throws, so that a failed call ends the test where it happened. Where a failure is
        // expected, ErrorOf gives its code instead.
        if (monad->Error()) throw Engine::Exception(monad->Error());
        return monad->Result();
    }
    template <class M>
    std::string ErrorOf(const std::shared_ptr<M>& monad) {
        Finished(app, monad);
        return monad->Error() ? monad->Error()->Code() : "";
    }

    // Logs in with a guest's code, or as a prepared player.
    void LogIn(const std::string& code) { token = Result(AccountClient()->GuestLogin(code)).AccessToken; }

    // What somebody does on the account service's pages: an empty text, or the code of a refusal.
    std::string Write(const std::string& page, const std::string& field, const std::string& value,
                      const std::string& key = "") {
        const auto request = Tavrin::Net::Request<Tavrin::Tessel::None>::Make(http, At(page), Engine::HttpMethod::Post)
                                 ->AddField(field, value);
        if (!key.empty()) request->AddField("key", key);
        return ErrorOf(request);
    }
    // What was sent last.
    std::string LastLetter() const {
        int last = 0;
        for (const auto& letter : std::filesystem::directory_iterator(folder + "/state/letters")) {
            // Compares as numbers, since by name "10" would come before "9".
            last = std::max(last, std::stoi(letter.path().stem()));
        }
        return Engine::Files::Read(folder + "/state/letters/" + std::to_string(last) + ".html");
    }
    std::string LetterKey() const {
        const std::string text = LastLetter();
        // Skips the four letters of "key=" and takes the 32 behind them. The last letter must be
        // one that carries a key.
        return text.substr(text.find("key=") + 4, 32);
    }
    void Register(const std::string& address, const std::string& password, const std::string& page = "/register") {
        // This call makes the service send a letter, whose key the next line needs. No other
        // letter may be sent in between, as LetterKey reads the newest.
        EXPECT_EQ(Write(page, "account", address), "");
        EXPECT_EQ(Write("/letter", "secret", password, LetterKey()), "");
    }

    // A call to the game server, with its whole answer.
    template <class T>
    auto Calling(const std::string& path, const std::string& body = "{}") {
        // Gives back the request unfinished. The token is the one of this moment, so a later LogIn
        // doesn't change a request already made.
        return Tavrin::Net::Request<T>::PostRaw(http, At(path), body)
            ->AddHeader("Content-Type", "application/json")
            ->AddHeader("Access-Token", token);
    }
    template <class T, class M = void>
    auto Call(const std::string& path, const std::string& body = "{}") {
        return Result(Calling<Tavrin::Omber::Backend::APIResponse<T, M>>(path, body));
    }
    std::string Refused(const std::string& path, const std::string& body = "{}") {
        return ErrorOf(Calling<Tavrin::Tessel::None>(path, body));
    }
    // Reads the state by logging in to the game, so each use counts as a login and also meets any
    // fault set for "/p/login".
    Tavrin::Omber::PlayerState State() {
        return Call<Tavrin::Omber::PlayerState, Tavrin::Omber::Backend::LoginMeta>("/p/login", "").Data;
    }

    // Stands first, so the folder exists before the server starts and is removed after everything
    // below is gone.
    const Engine::PassingFolder _folder;
    const std::string& folder = _folder.Path();
    Date date;
    std::unique_ptr<StandIn::Server> server;  // outlives the client, whose connections it would wait for
    Engine::TestApp app;
    Engine::Http& http = app.Install(std::make_unique<Engine::Http>(app));
    std::string token;
};
