#include "app/servers/ServerProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/Error.h"

namespace Tavrin::Omber {

using Engine::Exception;

namespace {

std::vector<char*> WordsOf(std::vector<std::string>& command) {
    std::vector<char*> words;
    for (std::string& word : command) words.push_back(word.data());
    words.push_back(nullptr);
    return words;
}

}  // namespace

pid_t BeginProgram(std::vector<std::string> command, Engine::FunctionRef<void()> inside) {
    const std::vector<char*> words = WordsOf(command);
    const pid_t parent = getpid();
    const pid_t id = fork();
    if (id != 0) return id;
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != parent) _exit(1);
    inside();
    execv(words[0], words.data());
    _exit(127);
}

int EndOf(pid_t program) {
    int status = 0;
    if (program < 0 || waitpid(program, &status, 0) < 0 || !WIFEXITED(status)) return 1;
    return WEXITSTATUS(status);
}

ServerProcess::ServerProcess(std::vector<std::string> command) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw Exception("can't talk to the servers");
    _id = BeginProgram(command, [&] {
        setpgid(0, 0);  // an interrupt at the terminal reaches the game, which ends the servers
        dup2(ends[1], STDOUT_FILENO);
    });
    close(ends[1]);
    // Its first line is the address.
    for (char c = 0; _id > 0 && read(ends[0], &c, 1) == 1 && c != '\n';) _address += c;
    close(ends[0]);
    if (!_address.starts_with("http")) {
        EndOf(_id);
        throw Exception("the servers can't be started: " + command[0]);
    }
}

ServerProcess::~ServerProcess() {
    kill(_id, SIGTERM);
    EndOf(_id);
}

}  // namespace Tavrin::Omber
