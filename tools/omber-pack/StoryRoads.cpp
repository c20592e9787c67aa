#include "omber-pack/StoryRoads.h"

#include <cmath>
#include <numbers>

#include "engine/text/Format.h"
#include "omber-pack/StoryLevels.h"

namespace Pack {
namespace {

using namespace Engine;

constexpr float kPixels = 100;    // of a picture in one unit
constexpr float kLean = 12.924f;  // backwards, so that the camera sees it upright
constexpr float kRadians = kLean * std::numbers::pi_v<float> / 180;
constexpr float kRepeats = 3840;  // pixels after which a layer begins anew
constexpr float kBehindBattlers = 1.3f;
constexpr float kPageWidth = 1920, kPageHeight = 1080;
constexpr Color kDaylight;
constexpr int kOverPeople = 40;

// One of the pictures behind one another. It is drawn for a page; its middle stands at y and z.
struct Layer {
    std::string_view name;
    const char* node;
    float middle;  // the picture's, as a line of the page
    float y, z, scale;
    float step;  // pixels of the page to one unit, for what stands there
    int order;
    float margin;  // seen beyond the ends of the road
};
constexpr Layer kLayers[] = {
    {"hills", "Hills", 595, -23.609f, 103.021f, 2.1149f, 0, -3000, 45},
    {"things", "Things", 510, -1.357f, 12.193f, 0.705f, 124, -2000, 16},
    {"ground", "Ground", 780, -0.186f, 0.47f, 0.5287f, 166, -1000, 12},
};

Json Vector(float x, float y, float z) {
    const auto tidy = [](float value) { return std::round(value * 1000.0) / 1000.0; };
    return Json::List{tidy(x), tidy(y), tidy(z)};
}

Json Drawn(const std::string& node, Json position, Json scale, const std::string& sprite, int order,
           const Color& light) {
    return Json::Object{
        {"name", node},
        {"pos", std::move(position)},
        {"rot", Vector(kLean, 0, 0)},
        {"scale", std::move(scale)},
        {"components",
         Json::List{Json::Object{
             {"type", "SpriteRenderer"}, {"sprite", sprite}, {"color", light.ToText()}, {"sortingOrder", order}}}}};
}

// A layer's picture again and again, as far as anybody can see.
void AddTiles(Json::List& nodes, const Layer& layer, const std::string& picture, float length, const Color& light) {
    constexpr float kOverlap = 0.01f;  // so that no line shows
    const float width = kRepeats / kPixels * layer.scale - kOverlap;
    const auto count = static_cast<int>(std::ceil((length + 2 * layer.margin) / width));
    const float first = length / 2 - static_cast<float>(count - 1) * width / 2;
    for (int i = 0; i < count; ++i) {
        const float x = first + static_cast<float>(i) * width;
        nodes.push_back(Drawn(layer.node, Vector(x, layer.y, layer.z), Vector(layer.scale, layer.scale, 1),
                              "pictures/" + picture, layer.order, light));
    }
}

// The ground's picture ends where the stones begin; on other screens one sees farther down.
// In pieces, since what is drawn costs its whole size.
void AddEarth(Json::List& nodes, const Color& color, float length) {
    constexpr float kWidth = 16, kMargin = 15, kHeight = 1.0636f, kTop = -2.3107f, kNear = 0.1878f;
    constexpr int kRows = 5;
    constexpr float kOverlap = 0.02f;
    for (float at = -kMargin; at < length + kMargin; at += kWidth) {
        for (int row = 0; row < kRows; ++row) {
            const float down = kHeight * static_cast<float>(row);
            nodes.push_back(Drawn(
                "Earth", Vector(at + kWidth / 2, kTop - down * std::cos(kRadians), kNear - down * std::sin(kRadians)),
                Vector(kWidth + kOverlap, kHeight + kOverlap, 1), "effects/plain", -1200, color));
        }
    }
}

// The place stays, and clips move the picture in it.
Json ActingIfAny(const RoadThings::Thing& thing, Json drawn) {
    if (thing.actor.empty()) return drawn;
    Json clips = Json::Object(), place = Json::Object();
    for (const auto& [act, clip] : thing.acts) clips.Add(act, clip);
    const Json begin = clips.Has("begin") ? "begin" : "";
    for (const Json::Member& member : drawn.Members()) {
        if (member.name != "components") place.Add(member.name, member.value);
    }
    place.Add("components",
              Json::List{Json::Object{{"type", "SceneryActor"}, {"tag", thing.actor}},
                         Json::Object{{"type", "SimpleAnimation"}, {"clips", std::move(clips)}, {"playing", begin}}});
    place.Add("children", Json::List{Json::Object{{"name", "Picture"}, {"components", drawn["components"]}}});
    return place;
}

// Its foot stands on a line of the page, and later ones lie over those before.
Json Standing(const RoadThings::Thing& thing, const RoadThings::Picture& picture, const Layer& layer, bool isBehind,
              std::size_t index, const Color& light) {
    const float scale = kPixels / layer.step * thing.scale;
    const float right = (picture.size[0] / 2 - picture.foot[0]) / kPixels * scale;
    const float up =
        (layer.middle - thing.y) / kPixels * layer.scale + (picture.foot[1] - picture.size[1] / 2) / kPixels * scale;
    const Json position =
        Vector(thing.at + right, layer.y + up * std::cos(kRadians), layer.z + up * std::sin(kRadians));
    const int order = layer.order + (isBehind ? -100 : 1) + static_cast<int>(index);
    return ActingIfAny(thing, Drawn(thing.picture, position, Vector(scale, scale, 1), "pictures/" + thing.picture,
                                    order, picture.glows ? kDaylight : light));
}

// ---- What can be touched -------------------------------------------------------------------------------------------

constexpr std::string_view kRemark = "Remark ";

Json Remark(const std::string& remark, Json position, float width, float height) {
    return Json::Object{
        {"name", std::string(kRemark) + remark},
        {"pos", std::move(position)},
        {"components",
         Json::List{
             Json::Object{{"type", "BoxCollider"}, {"size", Vector(width, height, 0.1f)}},
             Json::Object{{"type", "GeneralButton"}},
             Json::Object{{"type", "SceneObjectInteractionPoint"}, {"_button", "@"}, {"_descriptionKey", remark}}}}};
}

// By turns on the far and on the near side of the road.
Json Find(const std::string& thing, float at, std::size_t index) {
    return Json::Object{{"name", thing + " " + std::to_string(index + 1)},
                        {"template", "scenes/parts/" + thing},
                        {"pos", Vector(at, 0, index % 2 == 0 ? kBehindBattlers : -1.8f)},
                        {"rot", Vector(kLean, 0, 0)}};
}

// ---- The whole -----------------------------------------------------------------------------------------------------

// The sky stands still, and so does what hangs there.
Json Sky(const std::string& picture, const std::vector<RoadThings::Thing>& things, const RoadThings& all) {
    Json::List hanging;
    for (const RoadThings::Thing& thing : things) {
        if (thing.layer != "sky" && thing.layer != "over") continue;
        const RoadThings::Picture& drawn = all.pictures.at(thing.picture);
        const float x = thing.x - kPageWidth / 2 + (drawn.size[0] / 2 - drawn.foot[0]) * thing.scale;
        const float y = kPageHeight / 2 - thing.y + (drawn.foot[1] - drawn.size[1] / 2) * thing.scale;
        const int order = thing.layer == "sky" ? -3900 + static_cast<int>(hanging.size()) : kOverPeople;
        hanging.push_back(ActingIfAny(
            thing, Json::Object{{"name", thing.picture},
                                {"pos", Vector(x / kPixels, y / kPixels, 0)},
                                {"scale", Vector(thing.scale, thing.scale, 1)},
                                {"components", Json::List{Json::Object{{"type", "SpriteRenderer"},
                                                                       {"sprite", "pictures/" + thing.picture},
                                                                       {"sortingOrder", order}}}}}));
    }
    return Json::Object{
        {"name", "Sky"},
        {"rot", Vector(kLean, 0, 0)},
        {"components", Json::List{Json::Object{{"type", "SceneSky"}}, Json::Object{{"type", "SpriteRenderer"},
                                                                                   {"sprite", "pictures/" + picture},
                                                                                   {"sortingOrder", -4000}}}},
        {"children", std::move(hanging)}};
}

Json Road(const StoryLevel& level) {
    constexpr int kPieces = 4;
    Json::List way, points;
    for (int i = 0; i <= kPieces; ++i) way.push_back(Vector(level.length * static_cast<float>(i) / kPieces, 0, 0));
    for (const float at : RoadPoints(level)) {
        points.push_back(Json::Object{{"roadDistance", Json::Object{{"popupIndex", 0}, {"Value", at}}}});
    }
    return Json::Object{
        {"name", "Level Road"},
        {"components", Json::List{Json::Object{{"type", "Spline"}, {"points", std::move(way)}},
                                  Json::Object{{"type", "LevelRoadView"}, {"RoadPoints", std::move(points)}}}}};
}

}  // namespace

void CheckThings(const std::filesystem::path& content, const RoadThings& things,
                 const std::function<void(const std::string& fault)>& report) {
    const auto need = [&](const std::string& place, const std::string& picture) {
        if (std::filesystem::exists(content / "art/pictures" / (picture + ".svg"))) return;
        report(place + ": there is no art/pictures/" + picture + ".svg");
    };
    for (const auto& [level, layers] : things.layers) {
        for (const auto& [layer, picture] : layers) {
            if (picture) need(level, *picture);
        }
    }
    for (const auto& [level, standing] : things.levels) {
        for (const RoadThings::Thing& thing : standing) {
            need(level, thing.picture);
            const auto picture = things.pictures.find(thing.picture);
            if (picture == things.pictures.end() || picture->second.size.size() != 2 ||
                picture->second.foot.size() != 2) {
                report(level + ": \"" + thing.picture + "\" has no size and foot under \"pictures\"");
            }
            constexpr std::string_view kPlaces[] = {"sky", "over", "things", "things_back", "ground", "ground_back"};
            if (!Holds(kPlaces, thing.layer)) {
                report(level + ": there is no layer \"" + thing.layer + "\"");
            }
            for (const auto& [act, clip] : thing.acts) {
                const std::string file = "animations/" + clip + ".clip.json";
                if (!std::filesystem::exists(content / file)) report(level + ": there is no " + file);
            }
        }
    }
}

Json RoadTemplate(const StoryLevel& level, const RoadThings& things) {
    const auto standing = things.levels.find(level.id);
    const auto own = things.layers.find(level.id);
    const std::vector<RoadThings::Thing> none;
    const auto& all = standing == things.levels.end() ? none : standing->second;

    // None where the level goes without.
    const auto pictureOf = [&](std::string_view layer) -> std::optional<std::string> {
        if (own != things.layers.end()) {
            if (const auto found = own->second.find(std::string(layer)); found != own->second.end())
                return found->second;
        }
        return level.scenery + "_" + std::string(layer);
    };

    const auto lit = things.light.find(level.id);
    const Color light = lit == things.light.end() ? kDaylight : lit->second;
    Json::List nodes{Road(level)};
    if (const auto sky = pictureOf("sky")) nodes.push_back(Sky(*sky, all, things));
    for (const Layer& layer : kLayers) {
        if (const auto picture = pictureOf(layer.name)) AddTiles(nodes, layer, *picture, level.length, light);
        for (std::size_t i = 0; i < all.size(); ++i) {
            const bool isBehind = all[i].layer == std::string(layer.name) + "_back";
            if (!isBehind && all[i].layer != layer.name) continue;
            const RoadThings::Picture& picture = things.pictures.at(all[i].picture);
            nodes.push_back(Standing(all[i], picture, layer, isBehind, i, light));
            if (all[i].touch.empty()) continue;
            const float scale = all[i].scale / layer.step;
            nodes.push_back(
                Remark(all[i].touch, nodes.back()["pos"], picture.size[0] * scale, picture.size[1] * scale));
        }
    }
    for (const StoryRemark& remark : level.beside) {
        // What the scenery's own pictures show there.
        if (Holds(all, remark.remark, &RoadThings::Thing::touch)) continue;
        nodes.push_back(Remark(remark.remark, Vector(remark.at, 1.5f, 0.7f), 2.2f, 3));
    }
    for (const auto& [thing, places] : level.finds) {
        for (std::size_t i = 0; i < places.size(); ++i) nodes.push_back(Find(thing, places[i], i));
    }
    if (const auto ground = pictureOf("ground")) {
        if (const auto earth = things.earth.find(*ground); earth != things.earth.end())
            AddEarth(nodes, earth->second * light, level.length);
    }
    return Json::Object{{"name", level.id},
                        {"pos", Vector(0, 0, 100)},
                        {"components", Json::List{Json::Object{{"type", "InteractionPointCollector"}}}},
                        {"children", std::move(nodes)}};
}

void CheckFinds(const Json& road, const std::function<void(const std::string& fault)>& report) {
    for (const Json& find : road["children"].Items()) {
        if (!find.Has("template")) continue;
        const auto place = FromJson<Vector3>(find["pos"]);
        for (const Json& remark : road["children"].Items()) {
            const std::string name = remark["name"].Text();
            if (!name.starts_with(kRemark)) continue;
            const auto before = FromJson<Vector3>(remark["pos"]);
            const auto size = FromJson<Vector3>(remark["components"].Items().front()["size"]);
            if (before.z > place.z || std::abs(before.x - place.x) > size.x / 2) continue;
            report(Format("{0}, at {1}, lies behind the remark \"{2}\", and can't be touched", find["name"].Text(),
                          place.x, name.substr(kRemark.size())));
        }
    }
}

}  // namespace Pack
