#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "async/monads/Monad.h"
#include "engine/core/Clock.h"
#include "engine/data/Fields.h"
#include "engine/net/Http.h"

namespace Tavrin::Wendle {

// An announcement.
struct NewsItem {
    std::string Id;
    std::string Category;
    Engine::Ticks Timestamp = 0;  // in local time
    int Priority = 0;
    std::string IconLink;
    std::string Title;
    std::string TLDR;
    std::string Content;

    void Fields(Engine::FieldVisitor& v);
};

// Asks the news service for a game's announcements.
class WendleClient {
public:
    // Throws when the address of the host can't be read.
    WendleClient(Engine::Http& http, const Engine::Clock& clock, std::string_view hostUrl, std::string_view service);

    // By the code of a language, such as "en_US".
    Tessel::MonadPtr<std::vector<NewsItem>> ListNews(std::string_view language) const;

private:
    Engine::Http& _http;
    const Engine::Clock& _clock;
    Engine::Uri _listNewsUri;
};

}  // namespace Tavrin::Wendle
