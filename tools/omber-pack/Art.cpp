#include "omber-pack/Art.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <regex>
#include <sstream>

#include "engine/render/Pictures.h"
#include "omber-pack/Poses.h"
#include "omber-pack/Svg.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// Changes with the way things are drawn, so that everything is made anew.
constexpr std::string_view kVersion = "6";

// The same for rigs alone, which take longest.
constexpr std::string_view kRigVersion = "3";

// Of a drawing of a character: in a level, a hero is one and a half units tall.
constexpr int kRigPixelsPerUnit = 370;

std::vector<fs::path> Drawings(const fs::path& folder) {
    std::vector<fs::path> found;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".svg") found.push_back(entry.path());
    }
    std::ranges::sort(found);
    return found;
}

// As a view box is written.
std::string Join(int x, int y, int width, int height) {
    return std::to_string(x) + " " + std::to_string(y) + " " + std::to_string(width) + " " + std::to_string(height);
}

void SavePicture(Engine::Pixels pixels, const fs::path& path) {
    Engine::SpreadColors(pixels);
    WriteFile(path, Engine::BakePicture(pixels));
}

Engine::Pixels Draw(std::string_view svg, std::string_view stylesheet, Size size, const fs::path& path) {
    const fs::path png = path.string() + ".png";
    Bake(svg, stylesheet, size, png);
    Engine::Pixels pixels = Engine::ReadPicture(ReadFile(png));
    fs::remove(png);
    return pixels;
}

// ---- Sprites -------------------------------------------------------------------------------------------------------

// A part of a drawing, from its upper left corner.
struct Part {
    int x = 0, y = 0, width = 0, height = 0;
};

// A picture, and beside it what an image must know of it. "rules" is a stylesheet. Without a part it is the whole.
void AddSprite(Jobs& jobs, const std::string& name, const std::string& svg, const std::string& rules, const Json& entry,
               float scale, const std::optional<Part>& part = std::nullopt) {
    // Room around the drawing for what reaches beyond its edges.
    const int bleed = entry.value("bleed", 0);

    Json side{{"pixelsPerUnit", 100 * scale}};
    const float margin = (entry.value("margin", 0.0f) + static_cast<float>(bleed)) * scale;
    if (margin > 0) side["margin"] = {margin, margin, margin, margin};
    if (entry.contains("border")) {
        // Authored as left, top, right, bottom; a sprite counts from below.
        const Json& b = entry["border"];
        side["border"] = {b.at(0).get<float>() * scale, b.at(3).get<float>() * scale, b.at(2).get<float>() * scale,
                          b.at(1).get<float>() * scale};
    }
    const std::string description = side.dump();
    Key key = Key().Add(kVersion).Add(svg).Add(description);
    if (!rules.empty()) key.Add(rules);
    if (part) key.Add(Join(part->x, part->y, part->width, part->height));
    jobs.Add("art/" + name + ".pixels", key, [=](const fs::path& path) {
        const Size size = SizeOf(svg);
        const Part shown = part.value_or(Part{0, 0, size.width, size.height});
        const int width = shown.width + 2 * bleed, height = shown.height + 2 * bleed;
        const std::string viewBox = Join(shown.x - bleed, shown.y - bleed, width, height);
        const Size pixels{static_cast<int>(width * scale), static_cast<int>(height * scale)};
        SavePicture(Draw(bleed > 0 || part ? WithViewBox(svg, viewBox) : svg, rules, pixels, path), path);
    });
    jobs.Add("art/" + name + ".json", key, [=](const fs::path& path) { WriteFile(path, description); });
}

// In the size that it has at 1080 lines times "scale"; things that one can own also larger, times "large". Letters ask
// for some of these by names of their own.
void AddSprite(Jobs& jobs, const std::string& name, const std::string& svg, const std::string& rules,
               const Json& entry) {
    AddSprite(jobs, name, svg, rules, entry, entry.value("scale", 1.0f));
    if (!entry.contains("large")) return;
    std::vector<std::string> names = entry.value("letters", std::vector<std::string>());
    names.push_back(name);
    for (const std::string& each : names) {
        AddSprite(jobs, each + "_M", svg, rules, entry, entry["large"].get<float>());
    }
}

// A picture that is too large for one frame to take in comes in several, counted row by row: "map_1", "map_2" …
void AddTiles(Jobs& jobs, const std::string& name, const std::string& svg, const Json& entry) {
    const int columns = entry["tiles"].at(0), rows = entry["tiles"].at(1);
    const Size size = SizeOf(svg);
    const int width = size.width / columns, height = size.height / rows;
    for (int i = 0; i < columns * rows; ++i) {
        const Part part{i % columns * width, i / columns * height, width, height};
        AddSprite(jobs, name + "_" + std::to_string(i + 1), svg, "", entry, entry.value("scale", 1.0f), part);
    }
}

void AddSprites(Jobs& jobs, const fs::path& folder, const std::string& prefix) {
    const fs::path table = folder / "sprites.json";
    const Json sprites = fs::exists(table) ? ReadJson(table) : Json::object();
    for (const fs::path& drawing : Drawings(folder)) {
        const std::string name = drawing.stem().string();
        const Json entry = sprites.value(name, Json::object());
        if (entry.contains("tiles")) {
            AddTiles(jobs, prefix + name, ReadFile(drawing), entry);
        } else {
            AddSprite(jobs, prefix + name, ReadFile(drawing), "", entry);
        }
    }
}

// Each drawing in its layers, which are its groups with a depth: a camera moves over them.
void AddLayers(Jobs& jobs, const fs::path& folder, const std::string& prefix) {
    static const std::regex kLayer("<g id=\"(\\w+)\" data-depth=");
    for (const fs::path& drawing : Drawings(folder)) {
        const std::string svg = ReadFile(drawing);
        std::vector<std::string> layers;
        for (std::sregex_iterator found(svg.begin(), svg.end(), kLayer), end; found != end; ++found) {
            layers.push_back((*found)[1]);
        }
        for (const std::string& layer : layers) {
            std::string rules;
            for (const std::string& other : layers) rules += other == layer ? "" : "#" + other + "{display:none}";
            AddSprite(jobs, prefix + drawing.stem().string() + "_" + layer, svg, rules, {{"bleed", 160}}, 0.8f);
        }
    }
}

// ---- Characters ----------------------------------------------------------------------------------------------------

struct Portrait {
    const char* suffix;  // behind the id and "s" with the rank
    const char* group;   // shown; the other two are hidden
    const char* viewBox;
    int width, height;
    int margin = 0;  // in which hair, scarves and lanterns reach beyond the body's box
};

constexpr const char* kFace = "84 56 470 470";
constexpr Size kFaceSize{256, 256};

// Of heroes, in each of their looks.
constexpr Portrait kPortraits[] = {
    {"_normal", "bust", kFace, kFaceSize.width, kFaceSize.height},  // who talks, and who helps in a fight
    {"_iconL", "bust", kFace, kFaceSize.width, kFaceSize.height},   // a player's own, from a bundle of their own
    {"_icon", "bust", kFace, 160, 160},                             // the same, in lists
    {"", "bust", "0 0 640 640", 512, 512},
    {"_large", "bust", "-64 -64 768 768", 1152, 1152, 96},
    {"_SD", "figure", "-20 -20 680 680", 320, 320},
};

// Only heroes stand in lists and teams, and on cards.
bool IsHero(const std::string& id) { return id.starts_with('h'); }

std::string ColoursOf(const Json& ranks, const std::string& id, int look) {
    return ranks.contains(id) ? ranks[id].value(std::to_string(look), "") : "";
}

std::string Show(std::string_view group) {
    std::string rules;
    for (const std::string_view other : {"figure", "bust", "totem"}) {
        rules += "#" + std::string(other) + (other == group ? "{display:inline}" : "{display:none}");
    }
    return rules + "\n";
}

void AddPortraits(Jobs& jobs, const std::string& id, const std::string& svg, const Json& ranks) {
    const auto add = [&](const std::string& name, const std::string& rules, const char* viewBox, Size size) {
        const std::string pixels = std::to_string(size.width) + "x" + std::to_string(size.height);
        jobs.Add("art/characters/" + name + ".pixels", Key().Add(kVersion).Add(svg).Add(rules).Add(viewBox).Add(pixels),
                 [=](const fs::path& path) { SavePicture(Draw(WithViewBox(svg, viewBox), rules, size, path), path); });
    };
    // Whoever talks does so in his first look.
    const std::string first = id + "s" + std::to_string(kFirstLook) + "_";
    for (const std::string_view face : kMoods) {
        const std::string mood(face);
        add(first + mood, Show("bust") + "#face{display:none}#face-" + mood + "{display:inline}", kFace, kFaceSize);
    }
    if (!IsHero(id)) return add(first + "normal", Show("bust"), kFace, kFaceSize);
    add(id + "_M", Show("totem"), "0 0 640 640", {192, 192});
    for (int look = kFirstLook; look <= kLastLook; ++look) {
        const std::string colours = ColoursOf(ranks, id, look);
        if (look > kFirstLook && colours.empty()) continue;
        for (const Portrait& portrait : kPortraits) {
            const std::string name = id + "s" + std::to_string(look) + portrait.suffix;
            add(name, Show(portrait.group) + colours, portrait.viewBox, {portrait.width, portrait.height});
            if (portrait.margin == 0) continue;
            const std::string side = Json{{"margin", std::vector(4, portrait.margin)}}.dump();
            jobs.Add("art/characters/" + name + ".json", Key().Add(side),
                     [=](const fs::path& path) { WriteFile(path, side); });
        }
    }
}

// A pebble with a hero's sign on it.
void AddKeepsake(Jobs& jobs, const fs::path& kit, const std::string& hero, const std::string& svg) {
    std::string pebble = ReadFile(kit / "keepsake.svg");
    const std::size_t inside = svg.find('>', svg.find("<svg")) + 1;
    pebble.insert(pebble.rfind("</svg>"), R"(<svg x="11" y="9" width="42" height="42" viewBox="0 0 640 640">)" +
                                              svg.substr(inside, svg.rfind("</svg>") - inside) + "</svg>");
    AddSprite(jobs, "keepsake_" + hero, pebble, Show("totem"), ReadJson(kit / "sprites.json").at("keepsake_of"));
}

// ---- Movements -----------------------------------------------------------------------------------------------------

constexpr int kSheetSide = 2048;

// The part of a picture that isn't clear.
Engine::PixelArea Visible(const Engine::Pixels& picture) {
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            if (picture.At(x, y)[3] == 0) continue;
            left = std::min(left, x);
            top = std::min(top, y);
            right = std::max(right, x + 1);
            bottom = y + 1;
        }
    }
    return left < right ? Engine::PixelArea{left, top, right - left, bottom - top} : Engine::PixelArea{0, 0, 1, 1};
}

// Lays pictures into sheets, row by row, with a clear pixel around each; as wide as leaves the least room empty. One of
// them lies first on every sheet, so that it can be drawn together with any other.
class Sheets {
public:
    Sheets(const Engine::Pixels& first, const Engine::PixelArea& part) : _first(Cut(first, part)) {}

    void Add(const Engine::Pixels& picture, const Engine::PixelArea& part) { _pictures.push_back(Cut(picture, part)); }

    struct Place {
        int sheet, x, y;
    };
    struct Layout {
        std::vector<Size> sheets;
        std::vector<Place> places;  // of the pictures as they were added

        std::int64_t Area() const {
            std::int64_t area = 0;
            for (const Size& sheet : sheets) area += std::int64_t(sheet.width) * sheet.height;
            return area;
        }
    };
    Layout Arrange() const {
        Layout best = Arrange(kSheetSide);
        for (int width = kSheetSide - kWidthStep; width > 0; width -= kWidthStep) {
            Layout layout = Arrange(width);
            if (layout.Area() < best.Area()) best = std::move(layout);
        }
        return best;
    }
    void Save(const Layout& layout, const std::string& base) const {
        for (int i = 0; i < static_cast<int>(layout.sheets.size()); ++i) {
            Engine::Pixels sheet(layout.sheets[i].width, layout.sheets[i].height);
            Put(_first, 1, 1, sheet);
            for (std::size_t picture = 0; picture < _pictures.size(); ++picture) {
                const Place& place = layout.places[picture];
                if (place.sheet == i) Put(_pictures[picture], place.x, place.y, sheet);
            }
            SavePicture(std::move(sheet), base + std::to_string(i) + ".pixels");
        }
    }

private:
    static constexpr int kWidthStep = 8;

    static Engine::Pixels Cut(const Engine::Pixels& picture, const Engine::PixelArea& part) {
        Engine::Pixels cut(part.width, part.height);
        for (int row = 0; row < part.height; ++row) {
            std::memcpy(cut.At(0, row), picture.At(part.x, part.y + row), std::size_t(4) * part.width);
        }
        return cut;
    }
    static void Put(const Engine::Pixels& picture, int x, int y, Engine::Pixels& sheet) {
        for (int row = 0; row < picture.height; ++row) {
            std::memcpy(sheet.At(x, y + row), picture.At(0, row), std::size_t(4) * picture.width);
        }
    }

    // A row ends before this width, unless a single picture is wider.
    Layout Arrange(int width) const {
        Layout layout;
        int x = 0, y = 0, rowHeight = 0;
        const auto put = [&](const Engine::Pixels& picture) {
            Size& sheet = layout.sheets.back();
            const Place place{static_cast<int>(layout.sheets.size()) - 1, x + 1, y + 1};
            x += picture.width + 1;
            rowHeight = std::max(rowHeight, picture.height + 1);
            sheet = {std::max(sheet.width, x + 1), std::max(sheet.height, y + rowHeight + 1)};
            return place;
        };
        for (const Engine::Pixels& picture : _pictures) {
            if (x + picture.width + 2 > width) {
                y += rowHeight;
                x = rowHeight = 0;
            }
            if (layout.sheets.empty() || y + picture.height + 2 > kSheetSide) {
                layout.sheets.push_back({});
                x = y = rowHeight = 0;
                put(_first);
            }
            layout.places.push_back(put(picture));
        }
        return layout;
    }

    Engine::Pixels _first;
    std::vector<Engine::Pixels> _pictures;
};

// What a rig is made of. Rigs that are shown large have few animations.
struct Rig {
    std::string name, character;
    float scale = 0.5f;
    int smooth = 1;  // this many times the frames that the poses ask for
    std::vector<std::string> animations;
    std::string rules;  // a stylesheet over all poses
};

double Rounded(float number) { return std::round(number * 100) / 100.0; }

// Sheets of pictures, and a table that says where each frame lies. The shadow is a picture of its own, which stays on
// the ground when the body leaves it; its track in the poses stands beside each frame.
void BakeRig(const Rig& rig, const std::string& svg, const Poses& poses, const fs::path& path) {
    const Size size{static_cast<int>(static_cast<float>(poses.StageWidth()) * rig.scale),
                    static_cast<int>(static_cast<float>(poses.StageHeight()) * rig.scale)};
    const std::string stage = WithViewBox(svg, poses.Stage()), base = path.string() + ".";
    const Engine::Pixels shadow =
        Draw(stage, "#figure{visibility:hidden}#shadow{visibility:visible}" + rig.rules, size, base + "frame");
    const Engine::PixelArea shadowPart = Visible(shadow);
    Sheets sheets(shadow, shadowPart);
    Json animations = Json::object();
    for (const std::string& name : rig.animations) {
        const Animation animation = poses.For(rig.character, name);
        Json frames = Json::array();
        const int count = animation.frames * std::max(1, rig.smooth);
        for (int i = 0; i < count; ++i) {
            const int steps = animation.loops ? count : std::max(1, count - 1);
            const float time = static_cast<float>(i) / static_cast<float>(steps);
            const Engine::Pixels picture =
                Draw(stage, poses.Stylesheet(svg, animation, time) + rig.rules + "#shadow{display:none}", size,
                     base + "frame");
            const Engine::PixelArea part = Visible(picture);
            sheets.Add(picture, part);
            const auto [at, move] = animation.At("shadow", time);
            // Sheet and place in the sheet, which are known at the end, size, and place in the stage, all from the
            // upper left; how far the shadow has moved, and how wide it is.
            frames.push_back(
                {0, 0, 0, part.width, part.height, part.x, part.y, Rounded(move[1] * rig.scale), Rounded(move[3])});
        }
        animations[name] = {{"seconds", animation.seconds}, {"loop", animation.loops}, {"frames", frames}};
    }
    const Sheets::Layout layout = sheets.Arrange();
    sheets.Save(layout, base);
    auto place = layout.places.begin();
    for (const std::string& name : rig.animations) {
        for (Json& frame : animations[name]["frames"]) {
            frame[0] = place->sheet;
            frame[1] = place->x;
            frame[2] = place->y;
            ++place;
        }
    }
    Json sheetNames = Json::array();
    for (std::size_t i = 0; i < layout.sheets.size(); ++i)
        sheetNames.push_back("rigs/" + path.filename().string() + "." + std::to_string(i));
    const Json table{{"size", {size.width, size.height}},
                     {"pixelsPerUnit", kRigPixelsPerUnit * rig.scale},
                     {"sheets", sheetNames},
                     {"shadow", {0, 1, 1, shadowPart.width, shadowPart.height, shadowPart.x, shadowPart.y}},
                     {"animations", animations}};
    WriteFile(path, table.dump());
}

void AddRig(Jobs& jobs, Rig rig, const std::string& svg, const std::string& posesText, std::shared_ptr<Poses> poses) {
    Key key =
        Key().Add(kVersion).Add(svg).Add(posesText).Add(std::to_string(rig.scale)).Add(std::to_string(rig.smooth));
    key.Add(kRigVersion).Add(std::to_string(kRigPixelsPerUnit));
    for (const std::string& animation : rig.animations) key.Add(animation);
    if (!rig.rules.empty()) key.Add(rig.rules);
    jobs.Add("art/rigs/" + rig.name + ".json", key,
             [=, rig = std::move(rig)](const fs::path& path) { BakeRig(rig, svg, *poses, path); });
}

// ---- Banners -------------------------------------------------------------------------------------------------------

// Each is seen in two forms, for which it has words of its own.
struct BannerForm {
    const char* suffix;
    const char* words;    // in server/banners.json
    const char* viewBox;  // the part of the drawing
    Size size;
    int x, y, fontSize;  // of the first line, in the drawing
};

constexpr BannerForm kBannerForms[] = {
    {"", "strip", "360 120 704 320", {352, 160}, 392, 216, 74},
    {"_cover", "cover", "0 0 1120 630", {1120, 630}, 44, 584, 46},
};

// Han characters have other shapes in each language.
const char* FontOf(std::string_view locale) {
    return locale == "zh_TW"   ? "Noto Sans CJK TC"
           : locale == "zh_CN" ? "Noto Sans CJK SC"
           : locale == "ja_JP" ? "Noto Sans CJK JP"
                               : "Noto Sans CJK KR";
}

std::string WordsOn(const BannerForm& form, const std::string& text, std::string_view locale) {
    std::string words =
        "<g fill=\"#fff6de\" stroke=\"#3a1a0e\" stroke-linejoin=\"round\" paint-order=\"stroke\" "
        "font-weight=\"700\" font-family=\"Quicksand, " +
        std::string(FontOf(locale)) + "\" font-size=\"" + std::to_string(form.fontSize) + "\" stroke-width=\"" +
        std::to_string(form.fontSize / 6) + "\">";
    std::istringstream lines(text);
    int y = form.y;
    for (std::string line; std::getline(lines, line); y += form.fontSize * 5 / 4) {
        for (std::size_t at = 0; (at = line.find_first_of("&<", at)) != std::string::npos; ++at) {
            line.replace(at, 1, line[at] == '&' ? "&amp;" : "&lt;");
        }
        words += "<text x=\"" + std::to_string(form.x) + "\" y=\"" + std::to_string(y) + "\">" + line + "</text>";
    }
    return words + "</g>";
}

// Plain pictures, which the game fetches from the web like anybody.
void AddBanners(Jobs& jobs, const fs::path& content) {
    for (const Json& banner : ReadJson(content / "server" / "banners.json")) {
        const std::string id = banner.at("id").get<std::string>();
        const std::string svg = ReadFile(content / "art" / "banners" / (id + ".svg"));
        for (const auto& [locale, texts] : banner.at("texts").items()) {
            for (const BannerForm& form : kBannerForms) {
                const std::string words = WordsOn(form, texts.at(form.words).get<std::string>(), locale);
                jobs.Add("banners/" + id + "_" + locale + form.suffix + ".png",
                         Key().Add(kVersion).Add(svg).Add(words).Add(form.viewBox), [=](const fs::path& path) {
                             std::string drawing = WithViewBox(svg, form.viewBox);
                             drawing.insert(drawing.rfind("</svg>"), words);
                             Bake(drawing, "", form.size, path);
                         });
            }
        }
    }
}

}  // namespace

void AddArt(Jobs& jobs, const fs::path& content) {
    const fs::path art = content / "art";
    AddSprites(jobs, art / "kit", "");
    AddSprites(jobs, art / "pictures", "pictures/");
    AddSprites(jobs, art / "emoticons", "emoticons/");
    AddSprites(jobs, art / "autographs", "autographs/");
    AddSprites(jobs, art / "grounds", "grounds/");
    AddSprites(jobs, art / "effects", "effects/");
    AddLayers(jobs, art / "movie", "movie/");
    AddBanners(jobs, content);

    const fs::path characters = art / "characters";
    const std::string posesText = ReadJson(characters / "poses.json").dump();
    const auto poses = std::make_shared<Poses>(posesText);
    const Json ranks = ReadJson(characters / "ranks.json");
    std::vector<std::string> all;
    for (const auto& [name, animation] : poses->Animations()) all.push_back(name);
    for (const fs::path& drawing : Drawings(characters)) {
        const std::string id = drawing.stem().string(), svg = ReadFile(drawing);
        AddPortraits(jobs, id, svg, ranks);
        if (IsHero(id)) AddKeepsake(jobs, art / "kit", id, svg);
        // Whoever has no body only speaks.
        if (!fs::exists(content / "bodies" / (id + ".template.json"))) continue;
        AddRig(jobs, {.name = id, .character = id, .animations = all}, svg, posesText, poses);
        for (int look = kFirstLook; look <= kLastLook; ++look) {
            const std::string colours = ColoursOf(ranks, id, look), name = id + "s" + std::to_string(look);
            if (!colours.empty()) {
                AddRig(jobs, {.name = name, .character = id, .animations = all, .rules = colours}, svg, posesText,
                       poses);
            }
        }
    }
    const Json rigs = ReadJson(characters / "rigs.json");
    for (const auto& [name, rig] : rigs.items()) {
        const std::string id = rig.at("of").get<std::string>();
        AddRig(jobs,
               {name, id, rig.at("scale").get<float>(), rig.value("smooth", 1),
                rig.at("animations").get<std::vector<std::string>>(),
                rig.contains("without") ? "#" + rig["without"].get<std::string>() + "{display:none}" : ""},
               ReadFile(characters / (id + ".svg")), posesText, poses);
    }
}

}  // namespace Pack
