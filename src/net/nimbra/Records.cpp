#include "net/nimbra/Records.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"

namespace Tavrin::Nimbra {
namespace {

// "2026-12-31T19:00:00Z". Fractions of a second are left out.
Engine::Ticks ReadDate(const std::string& text) {
    std::string plain = text.substr(0, 19);
    if (plain.size() == 19 && plain[10] == 'T') plain[10] = ' ';
    const auto date = Engine::ParseDate(plain);
    if (!date) throw Engine::Exception("\"" + text + "\" is no date");
    return *date;
}

}  // namespace

std::optional<SubscribeResult> SubscribeResult::Parse(std::string_view body) {
    if (body.empty()) return std::nullopt;
    const Engine::Json answer = Engine::Json::Parse(body);
    if (!answer.IsObject()) throw Engine::Exception("expects an object, not a " + std::string(answer.KindName()));
    const Engine::Json* pass = answer.Find("vip_pass");
    if (!pass) return std::nullopt;
    if (pass->Items().size() < 4) throw Engine::Exception("vip_pass has less than 4 values");

    SubscribeResult result;
    Engine::FromJson(pass->Items()[0], result.expired);
    result.dateTime = ReadDate(Engine::FromJson<std::string>(pass->Items()[1]));
    Engine::FromJson(pass->Items()[2], result.remainingDays);
    Engine::FromJson(pass->Items()[3], result.remainingSeconds);
    return result;
}

}  // namespace Tavrin::Nimbra
