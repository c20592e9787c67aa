/*
 * Starts and restarts one server process, and gives scripts the words to do so. Begin ends the
 * process that runs, builds a command line with the faults wanted, and reads the address that the
 * new process reports. The port found in it is kept for the next Begin, so a restart asks for the
 * same one. The script words reach the servers through a shared check that throws when there are
 * none.
 */
#include "app/Servers.h"

#include "app/Launch.h"
#include "app/Script.h"
#include "engine/core/Error.h"

namespace Tavrin::Omber {

Servers::Servers(std::string program, std::string packed, std::string state)
    : _program(std::move(program)), _packed(std::move(packed)), _state(std::move(state)) {}

void Servers::Begin(const std::vector<std::string>& faults) {
    // The old process has to be gone first, since the new one is given the same port.
    End();
    std::vector<std::string> command{_program, "--port", _port, "--packed", _packed, "--state", _state};
    for (const std::string& fault : faults) command.insert(command.end(), {"--fail", fault});
    _process.emplace(std::move(command));
    _address = _process->Address();
    // An address that ends in ":4001" leaves "4001" here, in place of the "0" that the first start
    // passes.
    _port = _address.substr(_address.rfind(':') + 1);
}

void AddServerWords(Script& script, const std::unique_ptr<Servers>& servers) {
    // The pointer is looked at when a word is played, not when it is added, so a script without
    // these words needs no servers. It is held by reference and must outlive the script's words.
    const auto needed = [&servers]() -> Servers& {
        if (!servers) throw Engine::Exception("no servers were started; see --server");
        return *servers;
    };
    script.Add("servers end", [needed](ScriptLine) -> Routine {
        needed().End();
        co_return;
    });
    script.Add("servers begin", [needed](ScriptLine) -> Routine {
        needed().Begin();
        co_return;
    });
    script.Add("servers begin with TEXT", [needed](ScriptLine line) -> Routine {
        // Each space begins another fault: "slow lost" becomes "slow" and "lost", and so two
        // --fail options.
        std::vector<std::string> faults(1);
        for (const char c : line.Text(0)) {
            if (c == ' ') {
                faults.emplace_back();
            } else {
                faults.back() += c;
            }
        }
        needed().Begin(faults);
        co_return;
    });
    script.Add("player NAME", [&script](ScriptLine line) -> Routine {
        script.App().Part<Launch>().player = line.Text(0);
        co_return;
    });
    script.Add("errors are expected", [](ScriptLine) { return Routine(); });
}

}  // namespace Tavrin::Omber
