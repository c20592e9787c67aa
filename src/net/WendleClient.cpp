/*
 * Fetches a game's news in one language. The constructor builds the address once, and ListNews
 * adds the locale, sends the request and maps the answer. Timestamps travel as milliseconds,
 * become ticks while the JSON is read and are moved to local time only afterwards.
 */
#include "net/WendleClient.h"

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"
#include "net/http/Request.h"

namespace Tavrin::Wendle {
namespace {

// Dates that travel as milliseconds since 1970.
struct UnixTimeConverter final : Engine::MemberConverter {
    // Refuses a value that isn't held as a 64-bit integer, so a date sent as text fails the
    // reading and doesn't turn into a wrong time.
    void Read(const Engine::Json& value, void* member, const Engine::JsonOptions&) const override {
        const auto* milliseconds = value.If<std::int64_t>();
        if (!milliseconds) throw Engine::Exception("expects whole milliseconds");
        *static_cast<Engine::Ticks*>(member) = Engine::FromUnixMilliseconds(*milliseconds);
    }
    Engine::Json Write(const void* member, const Engine::JsonOptions&) const override {
        return Engine::ToUnixMilliseconds(*static_cast<const Engine::Ticks*>(member));
    }
};

}  // namespace

void NewsItem::Fields(Engine::FieldVisitor& v) {
    // It has no state, so one instance serves all items.
    static const UnixTimeConverter kTime;
    v("Id", Id);
    v("Category", Category);
    v({"Timestamp", kTime}, Timestamp);
    v("Priority", Priority);
    v("IconLink", IconLink);
    v("Title", Title);
    v("TLDR", TLDR);
    v("Content", Content);
}

WendleClient::WendleClient(Engine::Http& http, const Engine::Clock& clock, std::string_view hostUrl,
                           std::string_view service)
    : _http(http),
      _clock(clock),
      _listNewsUri(Engine::Uri(hostUrl).Resolve("/v1/" + Engine::Uri::Encode(service) + "/news")) {}

Tessel::MonadPtr<std::vector<NewsItem>> WendleClient::ListNews(std::string_view language) const {
    // The locale is encoded because it becomes part of a query.
    const Engine::Uri uri(_listNewsUri.Text() + "?locale=" + Engine::Uri::Encode(language));
    Engine::Log::Debug(uri.Text());
    // The handler holds the clock and not the client, so the client may go while the request is
    // under way, but the clock may not.
    return Net::Request<std::vector<NewsItem>>::Make(_http, uri, Net::HttpMethod::Get)
        ->WithTimeout()
        ->Map([&clock = _clock](std::vector<NewsItem> news) {
            // The converter leaves the time in UTC, as Unix time counts. This must happen exactly
            // once for each item, or the time zone's offset would be added again.
            for (NewsItem& item : news) item.Timestamp = clock.ToLocal(item.Timestamp);
            return news;
        });
}

}  // namespace Tavrin::Wendle
