#include "server/News.h"

#include "engine/data/OrderedMap.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"
#include "net/http/Brenvale.h"

namespace StandIn {
namespace {

using namespace Engine;

struct Item {
    struct Text {
        std::string title, tldr, content;
        void Fields(FieldVisitor& v) {
            v("title", title);
            v("tldr", tldr);
            v("content", content);
        }
    };
    std::string id, category;
    int day = 0;  // since the world began; the last one has just come out then
    OrderedMap<std::string, Text> texts;

    void Fields(FieldVisitor& v) {
        v("id", id);
        v("category", category);
        v("day", day);
        v("texts", texts);
    }
};

}  // namespace

void AddNews(Routes& routes, const std::string& file, Ticks began) {
    auto items = ReadJson<std::vector<Item>>(Files::Read(file), {.file = file, .strict = true});
    std::ranges::sort(items, std::ranges::greater(), &Item::day);

    routes.Get("/v1/" + std::string(Brenvale::WENDLE_SERVICE_NAME) + "/news", [items, began](const Call& call) {
        Json::List list;
        for (const Item& item : items) {
            const Item::Text* text = item.texts.Find(call.Field("locale"));
            if (!text) continue;
            const Ticks date = began - TimeSpan::FromSeconds((items[0].day - item.day) * 86400).ticks;
            list.push_back(Json::Object{{"Id", item.id},
                                        {"Category", item.category},
                                        {"Timestamp", ToUnixMilliseconds(date)},
                                        {"Priority", item.day},
                                        {"IconLink", ""},
                                        {"Title", text->title},
                                        {"TLDR", text->tldr},
                                        {"Content", text->content}});
        }
        return Answer{Json(std::move(list)).ToText()};
    });
}

}  // namespace StandIn
