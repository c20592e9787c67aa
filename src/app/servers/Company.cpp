/*
 * Plays all scripts of a folder at the same time, each in a program of its own, against the same
 * servers. PlayTogether starts the programs and holds one end of a socket pair for each;
 * SharedServers is the other end, inside a program. A program reports its line without waiting,
 * but stands still after a wish until "done" comes back. One loop serves the wishes in turn, and a
 * closed socket means that a program has ended.
 */
#include "app/servers/Company.h"

#include <poll.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <filesystem>
#include <memory>

#include "app/servers/ServerProcess.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"

namespace Tavrin::Omber {

using Engine::Exception;
namespace Files = Engine::Files;

namespace {

// For the whole folder, not for each player.
constexpr std::chrono::seconds kLongest(240);

// What they say to whoever keeps the servers: a word, and what belongs to it. Wishes are answered once they are done.
constexpr std::string_view kEnd = "end", kBegin = "begin ", kAt = "at ";
constexpr std::string_view kDone = "done";

// Without MSG_NOSIGNAL, writing to a program that has ended would raise SIGPIPE and end this one.
void Send(int socket, std::string_view text) { send(socket, text.data(), text.size(), MSG_NOSIGNAL); }

// Empty: nobody is there any more.
std::string Receive(int socket) {
    std::array<char, 4096> text;
    // The sockets keep messages apart, so one call takes one whole message; what exceeds 4096
    // bytes is lost. An error gives -1 and is treated as an end.
    const ssize_t length = recv(socket, text.data(), text.size(), 0);
    return {text.data(), static_cast<std::size_t>(std::max<ssize_t>(length, 0))};
}

// One of those who play. His program ends with this object.
class Player {
public:
    Player(std::vector<std::string> command, std::string name) : name(std::move(name)) {
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0) throw Exception("no socket is to be had");
        socket = ends[0];
        // Both ends close on exec, but a duplicate doesn't, so this is the one that his program
        // inherits.
        const int inside = dup(ends[1]);  // stays open in his program
        command.insert(command.end(), {"--company", std::to_string(inside)});
        _program = BeginProgram(std::move(command));
        // As long as a copy of the far end is open here, the end of his program can't be noticed.
        // The duplicate must also be gone before the next player starts, or that one would inherit
        // it.
        close(ends[1]);
        close(inside);
    }
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;
    ~Player() {
        // HasFailed leaves -1 behind, and kill with -1 would reach every process this user may
        // signal.
        if (_program > 0) {
            kill(_program, SIGKILL);
            EndOf(_program);
        }
        close(socket);
    }

    // To be asked once, since it gives the process up.
    bool HasFailed() { return EndOf(std::exchange(_program, -1)) != 0; }

    std::string name, line;
    int socket;

private:
    pid_t _program;
};

using Players = std::vector<std::unique_ptr<Player>>;

std::string WhereAllAre(const Players& players) {
    std::string text;
    for (const auto& player : players) text += "\n  " + player->name + " is at " + player->line;
    return text;
}

void Obey(Player& player, const std::string& wish, IServers& servers) {
    if (wish.starts_with(kAt)) {
        player.line = wish.substr(kAt.size());
        return;
    }
    // A "begin" ends the servers too, so they come back with the new faults. "begin a b " leaves
    // "a b " for FaultsOf. This touches the servers of all players.
    servers.End();
    if (wish.starts_with(kBegin)) servers.Begin(FaultsOf(wish.substr(kBegin.size())));
    // Only now, because Ask takes it to mean that the wish is done.
    Send(player.socket, kDone);
}

std::vector<std::string> ScriptsIn(const std::string& folder) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        // A file named "faults" has no such extension and isn't taken for a script.
        if (file.path().extension() == ".txt") names.push_back(file.path().stem());
    }
    if (names.empty()) throw Exception(folder + " holds no scripts");
    // The directory's own order isn't specified.
    std::ranges::sort(names);
    return names;
}

}  // namespace

SharedServers::SharedServers(int socket, std::string address, std::string keys)
    : _socket(socket), _address(std::move(address)), _keys(std::move(keys)) {}

void SharedServers::Begin(const std::vector<std::string>& faults) {
    std::string wish(kBegin);
    for (const std::string& fault : faults) wish += fault + " ";
    Ask(wish);
}

void SharedServers::End() { Ask(std::string(kEnd)); }

// Obey doesn't answer this one, so waiting for a reply would hang.
void SharedServers::Tell(const std::string& line) { Send(_socket, std::string(kAt) + line); }

void SharedServers::Ask(const std::string& wish) {
    Send(_socket, wish);
    if (Receive(_socket) != kDone) throw Exception("the servers are gone");
}

void PlayTogether(const std::vector<std::string>& command, const std::string& folder, const std::string& pictures,
                  IServers& servers) {
    if (const std::string faults = folder + "/faults"; Files::Exists(faults))
        servers.Begin(FaultsOf(Files::Read(faults)));
    Players players;
    for (const std::string& name : ScriptsIn(folder)) {
        std::vector<std::string> words = command;
        // Each script has its own folder for pictures, so equal names don't overwrite each other.
        words.insert(words.end(), {"--script", folder + "/" + name + ".txt", "--shots", pictures + "/" + name,
                                   "--storage", servers.Address(), "--keys", servers.Keys()});
        players.push_back(std::make_unique<Player>(std::move(words), name));
    }

    const auto end = std::chrono::steady_clock::now() + kLongest;
    while (!players.empty()) {
        std::vector<pollfd> sockets;
        for (const auto& player : players) sockets.push_back({player->socket, POLLIN, 0});
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now());
        // The time left is worked out anew each round. It must be above 0, as poll would wait
        // without limit on a negative one.
        if (left.count() <= 0 || poll(sockets.data(), sockets.size(), static_cast<int>(left.count())) == 0)
            throw Exception(folder + " takes too long:" + WhereAllAre(players));
        // Backwards, because erase shifts the players behind i: those still to come keep the index
        // of their socket. Forwards, after player 0 of 3 is gone, socket 1 would meet player 2.
        for (std::size_t i = sockets.size(); i-- > 0;) {
            if (sockets[i].revents == 0) continue;
            Player& player = *players[i];
            if (const std::string wish = Receive(player.socket); !wish.empty()) {
                Obey(player, wish, servers);
            } else if (player.HasFailed()) {
                // Leaving by an exception destroys the players, which kills the programs that
                // still run.
                throw Exception(player.name + " has failed:" + WhereAllAre(players));
            } else {
                players.erase(players.begin() + static_cast<std::ptrdiff_t>(i));
            }
        }
    }
}

}  // namespace Tavrin::Omber
