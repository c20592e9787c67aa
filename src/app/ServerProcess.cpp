/*
 * Starts a command as a child process and takes the first line of its standard output as the
 * servers' address. The constructor blocks until that line or the end of the pipe arrives, and
 * throws unless the line begins with "http". The destructor asks the child to end and waits until
 * it has.
 */
#include "app/ServerProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/Error.h"

namespace Tavrin::Omber {

using Engine::Exception;

ServerProcess::ServerProcess(std::vector<std::string> command) {
    std::vector<char*> words;
    for (std::string& word : command) words.push_back(word.data());
    // execv finds the end of the arguments by this null. The words point into command's own
    // strings, so command must stay unchanged until the fork.
    words.push_back(nullptr);
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw Exception("can't talk to the servers");

    const pid_t parent = getpid();
    _id = fork();
    if (_id == 0) {
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        // Had the parent died before prctl took effect, no signal would ever come, so the child
        // checks for that itself.
        if (getppid() != parent) _exit(1);
        setpgid(0, 0);  // an interrupt at the terminal reaches the game, which ends the servers
        dup2(ends[1], STDOUT_FILENO);
        execv(words[0], words.data());
        _exit(1);
    }
    // While the parent held this end open, the read below would never see the end of the pipe if
    // the child died without a line.
    close(ends[1]);
    // Its first line is the address.
    for (char c = 0; _id > 0 && read(ends[0], &c, 1) == 1 && c != '\n';) _address += c;
    close(ends[0]);
    if (!_address.starts_with("http")) {
        if (_id > 0) waitpid(_id, nullptr, 0);
        throw Exception("the servers can't be started: " + command[0]);
    }
}

ServerProcess::~ServerProcess() {
    kill(_id, SIGTERM);
    waitpid(_id, nullptr, 0);
}

}  // namespace Tavrin::Omber
