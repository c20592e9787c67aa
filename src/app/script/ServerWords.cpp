/*
 * Lets a script stop and start the servers, choose how play money arrives and check the books
 * afterwards. The words hold a reference to the caller's pointer and look at it only when a line
 * is played, so the pointer must outlive the script's run, and a script without servers fails at
 * the first line that needs them.
 */
#include "app/script/ServerWords.h"

#include <cstdio>

#include "app/script/Script.h"
#include "app/servers/Servers.h"
#include "engine/core/Error.h"
#include "engine/net/Http.h"
#include "net/http/Request.h"
#include "publisher/Books.h"
#include "publisher/PlayPublisher.h"

namespace Tavrin::Omber {

namespace {

// Whatever was paid for has come, once.
Routine CheckBooks(Script& script, std::string address) {
    // The address is taken by value, as the routine goes on after its caller has returned.
    const auto asked = Net::Request<Books>::Make(script.App().Part<Engine::Http>(),
                                                 Engine::Uri(address + "/orders/books"), Engine::HttpMethod::Get);
    co_yield asked->Do();
    if (asked->Error()) throw Engine::Exception(asked->Error());
    const Books& books = asked->Result();
    // With 3 paid, 3 credited and 4 given, twice is 1 and the check below throws, though paid and
    // credited agree. The numbers are printed first, so they can be seen after a failure too.
    const int twice = books.given - books.credited;
    std::printf("%d paid, %d credited, %d twice\n", books.paid, books.credited, twice);
    // Zeros would pass the comparisons below without having shown anything.
    if (books.paid == 0) throw Engine::Exception("nothing was paid");
    if (books.credited != books.paid || twice != 0 || books.beyond != 0) throw Engine::Exception("the books are wrong");
}

}  // namespace

void AddServerWords(Script& script, const std::unique_ptr<IServers>& servers) {
    const auto needed = [&servers]() -> IServers& {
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
    // "servers begin" doesn't take these lines, since a form must use up the whole line.
    script.Add("servers begin with TEXT", [needed](ScriptLine line) -> Routine {
        needed().Begin(FaultsOf(line.Text(0)));
        co_return;
    });
    // How the publisher's window takes play money from now on.
    const auto money = [&script](auto change) -> Script::Word {
        // The change is copied, because the outer function has returned long before the line is
        // played.
        return [&script, change](ScriptLine line) -> Routine {
            // Starts from a fresh PlayMoney, so nothing stays from an earlier line: "money comes
            // at once" undoes "money comes twice" with an empty change.
            PlayMoney& money = script.App().Part<PlayMoney>() = PlayMoney(script.App());
            change(money, line);
            co_return;
        };
    };
    script.Add("money comes at once", money([](PlayMoney&, const ScriptLine&) {}));
    script.Add("money comes twice", money([](PlayMoney& money, const ScriptLine&) { money.times = 2; }));
    script.Add("money never comes", money([](PlayMoney& money, const ScriptLine&) { money.comes = false; }));
    // The cast drops the fraction: 2.9 becomes 2.
    script.Add("money comes after SECONDS",
               money([](PlayMoney& money, const ScriptLine& line) { money.after = static_cast<int>(line.Number(0)); }));
    script.Add("check the books", [&script, needed](ScriptLine) { return CheckBooks(script, needed().Address()); });
    // The line has no steps of its own; Has("errors") tells whether a script holds it.
    script.Add("errors are expected", [](ScriptLine) { return Routine(); });
}

}  // namespace Tavrin::Omber
