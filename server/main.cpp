// Every server that the game talks to, on this machine alone.

#include <signal.h>

#include <iostream>

#include "engine/core/Arguments.h"
#include "engine/core/Log.h"
#include "server/Server.h"

namespace {

constexpr const char* kUsage =
    "usage: omber-server [--port N] [--state FOLDER] [--packed FOLDER] [--fail PATH=KIND[:TIMES]]... [--verbose]\n"
    "  --port N        where to listen (8750); 0: on any free port\n"
    "  --state FOLDER  where players and keys are kept (build/server)\n"
    "  --packed FOLDER what the packer has made (build/content)\n"
    "  --fail ...      does something wrong on purpose: KIND is late, broken, lying, empty, silent, lost or\n"
    "                  an error's code; a PATH that ends with / stands for all below it\n"
    "  --verbose       names each call\n"
    "It prints its address, and runs until it is told to end.\n";

}  // namespace

int main(int count, char** words) {
    signal(SIGPIPE, SIG_IGN);  // players stay, whoever stops reading the messages
    return Engine::RunProgram("omber-server", kUsage, [&] {
        StandIn::Server::Settings settings;
        bool verbose = false;
        Engine::Arguments arguments(count, words);
        while (arguments.Next()) {
            if (arguments.Word() == "--port") {
                settings.port = arguments.Number(0, 65535);
            } else if (arguments.Word() == "--state") {
                settings.state = arguments.Value();
            } else if (arguments.Word() == "--packed") {
                settings.packed = arguments.Value();
            } else if (arguments.Word() == "--fail") {
                settings.faults.push_back(arguments.Value());
            } else if (arguments.Word() == "--verbose") {
                verbose = true;
            } else {
                arguments.Refuse();
            }
        }
        Engine::Log::SetConsoleLevel(verbose ? Engine::LogLevel::Debug : Engine::LogLevel::Information);

        // Before any thread begins, so that none is interrupted.
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);

        const StandIn::Server server(settings);
        std::cout << server.Address() << std::endl;
        int signal = 0;
        sigwait(&ends, &signal);
        return 0;
    });
}
