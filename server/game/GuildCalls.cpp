// Nobody has a guild yet: whoever asks for his own hears so, and lists are empty.

#include "data/backend/GuildAnswers.h"
#include "server/game/Calls.h"

namespace StandIn {

using namespace Tavrin::Omber::Backend;

void AddGuildCalls(Calls& calls) {
    calls.Post("/guild/status", [](Visit&, const Call&) { return GuildStatusResult(); });
    calls.Post("/guild/query", [](Visit&, const Call&) { return std::vector<GuildInfo>(); });
    calls.Get("/guild/count", [](Visit&, const Call&) { return GetGuildCountResult(); });
    calls.Get("/guild/donate", [](Visit&, const Call&) { return ExchangeRateResult{0.01f, 1}; });
    calls.Get("/guild/assistants", [](Visit&, const Call&) { return GetGuildAssistantsData(); });

    const auto refuse = [](Visit&, const Call&) -> CheckGuildResult { throw Refusal("DO_NOT_HAVE_GUILD"); };
    calls.Get("/guild/", refuse);
    calls.Post("/guild/", refuse);
}

}  // namespace StandIn
