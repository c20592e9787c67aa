#include "data/player/UnixTimeToDateTimeConverter.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;

struct UnixSeconds final : MemberConverter {
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        Ticks& date = *static_cast<Ticks*>(member);
        if (const auto* seconds = value.If<std::int64_t>()) {
            date = FromUnixSeconds(*seconds);
        } else if (value.Is<std::uint64_t>()) {
            date = kLastDate;
        } else {
            throw Exception("expects a date as whole seconds, not " + std::string(value.KindName()));
        }
    }
    Json Write(const void* member, const JsonOptions&) const override {
        const Ticks sinceEpoch = *static_cast<const Ticks*>(member) - kUnixEpoch;
        if (sinceEpoch % kTicksPerSecond == 0) return sinceEpoch / kTicksPerSecond;
        return static_cast<double>(sinceEpoch) / kTicksPerSecond;
    }
};

}  // namespace

const MemberConverter& UnixTimeToDateTimeConverter() {
    static constexpr UnixSeconds converter;
    return converter;
}

}  // namespace Tavrin::Omber
