/*
 * Starts Xvfb as a child process, learns the display's number from it through a pipe and points
 * the environment at it. It has to be made before SDL opens its video, and to outlive the windows
 * on it, since the destructor ends the server.
 */
#pragma once

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <string>

#include "engine/core/Error.h"

// A display without a screen, for this program's windows, with nobody who manages them.
class UnseenDisplay {
public:
    explicit UnseenDisplay(const char* size) {
        const std::string screen = std::string(size) + "x24";
        int ends[2];
        if (pipe(ends) != 0) throw Engine::Exception("no pipe");
        _server = fork();
        if (_server == 0) {
            // Ends the server if the test dies without running the destructor.
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            dup2(ends[1], 3);
            execlp("Xvfb", "Xvfb", "-displayfd", "3", "-screen", "0", screen.c_str(), "-nolisten", "tcp", "-noreset",
                   nullptr);
            _exit(1);
        }
        // With this end left open, the read below would wait forever if the server failed to
        // start.
        close(ends[1]);
        _name = ":";
        for (char c = 0; read(ends[0], &c, 1) == 1 && c != '\n';) _name += c;
        close(ends[0]);
        if (_name == ":") throw Engine::Exception("Xvfb doesn't start: run tools/setup");
        setenv("SDL_VIDEODRIVER", "x11", 1);
        setenv("DISPLAY", _name.c_str(), 1);
    }
    UnseenDisplay(const UnseenDisplay&) = delete;
    UnseenDisplay& operator=(const UnseenDisplay&) = delete;
    ~UnseenDisplay() {
        kill(_server, SIGTERM);
        waitpid(_server, nullptr, 0);
    }

    const std::string& Name() const { return _name; }

private:
    pid_t _server = -1;
    std::string _name;
};
