#include "omber-pack/Art.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>
#include <nlohmann/json.hpp>

#include "engine/core/Error.h"
#include "omber-pack/Poses.h"
#include "omber-pack/Svg.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// Changes with the way things are drawn, so that everything is made anew.
constexpr std::string_view kVersion = "4";

std::vector<fs::path> Drawings(const fs::path& folder) {
    std::vector<fs::path> found;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".svg") found.push_back(entry.path());
    }
    std::ranges::sort(found);
    return found;
}

// ---- Sprites -------------------------------------------------------------------------------------------------------

// One picture for each drawing, in the size it has at 1080 lines times "scale"; what an image must know of it lies
// beside it.
void AddSprites(Jobs& jobs, const fs::path& folder, const std::string& prefix) {
    const fs::path table = folder / "sprites.json";
    const Json sprites = fs::exists(table) ? ReadJson(table) : Json::object();
    for (const fs::path& drawing : Drawings(folder)) {
        const std::string name = drawing.stem().string(), svg = ReadFile(drawing);
        const Json entry = sprites.value(name, Json::object());
        const float scale = entry.value("scale", 1.0f);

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
        const Key key = Key().Add(kVersion).Add(svg).Add(description);
        jobs.Add("art/" + prefix + name + ".png", key, [=](const fs::path& path) {
            const Size size = SizeOf(svg);
            const int width = size.width + 2 * bleed, height = size.height + 2 * bleed;
            const std::string viewBox = std::to_string(-bleed) + " " + std::to_string(-bleed) + " " +
                                        std::to_string(width) + " " + std::to_string(height);
            Bake(bleed > 0 ? WithViewBox(svg, viewBox) : svg, "",
                 {static_cast<int>(width * scale), static_cast<int>(height * scale)}, path);
        });
        jobs.Add("art/" + prefix + name + ".json", key, [=](const fs::path& path) { WriteFile(path, description); });
    }
}

// ---- Characters ----------------------------------------------------------------------------------------------------

struct Portrait {
    const char* suffix;  // behind the id and "s" with the rank
    const char* group;   // shown; the other two are hidden
    const char* viewBox;
    int width, height;
};

constexpr Portrait kPortraits[] = {
    {"_normal", "bust", "84 56 470 470", 256, 256},
    {"", "bust", "0 0 640 640", 512, 512},
    {"_large", "bust", "0 0 640 640", 960, 960},
    {"_SD", "figure", "-20 -20 680 680", 320, 320},
};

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
        jobs.Add("art/characters/" + name + ".png", Key().Add(kVersion).Add(svg).Add(rules).Add(viewBox).Add(pixels),
                 [=](const fs::path& path) { Bake(WithViewBox(svg, viewBox), rules, size, path); });
    };
    for (int rank = 3; rank <= 5; ++rank) {
        const std::string colours = ranks.contains(id) ? ranks[id].value(std::to_string(rank), "") : "";
        if (rank > 3 && colours.empty()) continue;
        for (const Portrait& portrait : kPortraits) {
            add(id + "s" + std::to_string(rank) + portrait.suffix, Show(portrait.group) + colours, portrait.viewBox,
                {portrait.width, portrait.height});
        }
    }
    add(id, Show("totem"), "0 0 640 640", {96, 96});
    add(id + "_M", Show("totem"), "0 0 640 640", {192, 192});
}

// ---- Movements -----------------------------------------------------------------------------------------------------

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

constexpr int kSheetSide = 2048;

Surface NewSurface(int width, int height) {
    Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
    if (!surface) throw Engine::Exception(SDL_GetError());
    SDL_SetSurfaceBlendMode(surface.get(), SDL_BLENDMODE_NONE);
    return surface;
}

Surface Load(const fs::path& path) {
    Surface loaded(IMG_Load(path.c_str()));
    if (!loaded) throw Engine::Exception(IMG_GetError());
    Surface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    SDL_SetSurfaceBlendMode(surface.get(), SDL_BLENDMODE_NONE);
    return surface;
}

// The part of a picture that isn't clear.
SDL_Rect Visible(const SDL_Surface& surface) {
    int left = surface.w, top = surface.h, right = 0, bottom = 0;
    for (int y = 0; y < surface.h; ++y) {
        const auto* row =
            static_cast<const std::uint8_t*>(surface.pixels) + static_cast<std::ptrdiff_t>(y) * surface.pitch;
        for (int x = 0; x < surface.w; ++x) {
            if (row[x * 4 + 3] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    return left < right ? SDL_Rect{left, top, right - left, bottom - top} : SDL_Rect{0, 0, 1, 1};
}

// Lays pictures into sheets, row by row, with a clear pixel around each.
class Sheets {
public:
    explicit Sheets(std::string base) : _base(std::move(base)) {}

    struct Place {
        int sheet, x, y;
    };
    Place Add(SDL_Surface& picture, SDL_Rect part) {
        if (_x + part.w + 2 > kSheetSide) {
            _y += _rowHeight;
            _x = _rowHeight = 0;
        }
        if (!_sheet || _y + part.h + 2 > kSheetSide) {
            Save();
            _sheet = NewSurface(kSheetSide, kSheetSide);
            _x = _y = _rowHeight = 0;
        }
        SDL_Rect target{_x + 1, _y + 1, part.w, part.h};
        const Place place{_count, target.x, target.y};
        SDL_BlitSurface(&picture, &part, _sheet.get(), &target);
        _x += part.w + 1;
        _rowHeight = std::max(_rowHeight, part.h + 1);
        return place;
    }
    int Finish() {
        Save();
        return _count;
    }

private:
    void Save() {
        if (!_sheet) return;
        // The last sheet is as high as it needs to be.
        Surface cut = NewSurface(kSheetSide, std::min(_y + _rowHeight + 1, kSheetSide));
        SDL_BlitSurface(_sheet.get(), nullptr, cut.get(), nullptr);
        if (IMG_SavePNG(cut.get(), (_base + std::to_string(_count) + ".png").c_str()) != 0) {
            throw Engine::Exception(IMG_GetError());
        }
        _sheet.reset();
        ++_count;
    }

    std::string _base;
    Surface _sheet;
    int _count = 0, _x = 0, _y = 0, _rowHeight = 0;
};

// What a rig is made of. Rigs that are shown large have few animations.
struct Rig {
    std::string name, character;
    float scale = 0.5f;
    int smooth = 1;  // this many times the frames that the poses ask for
    std::vector<std::string> animations;
};

// Sheets of pictures, and a table that says where each frame lies.
void BakeRig(const Rig& rig, const std::string& svg, const Poses& poses, const fs::path& path) {
    const Size size{static_cast<int>(static_cast<float>(poses.StageWidth()) * rig.scale),
                    static_cast<int>(static_cast<float>(poses.StageHeight()) * rig.scale)};
    const std::string stage = WithViewBox(svg, poses.Stage()), base = path.string() + ".";
    Sheets sheets(base);
    Json animations = Json::object();
    for (const std::string& name : rig.animations) {
        const Animation animation = poses.For(rig.character, name);
        Json frames = Json::array();
        const int count = animation.frames * std::max(1, rig.smooth);
        for (int i = 0; i < count; ++i) {
            const int steps = animation.loops ? count : std::max(1, count - 1);
            const fs::path frame = base + "frame.png";
            Bake(stage, poses.Stylesheet(svg, animation, static_cast<float>(i) / static_cast<float>(steps)), size,
                 frame);
            const Surface picture = Load(frame);
            const SDL_Rect part = Visible(*picture);
            const Sheets::Place place = sheets.Add(*picture, part);
            // Sheet, place in the sheet, size, and place in the stage; all from the upper left.
            frames.push_back({place.sheet, place.x, place.y, part.w, part.h, part.x, part.y});
            fs::remove(frame);
        }
        animations[name] = {{"seconds", animation.seconds}, {"loop", animation.loops}, {"frames", frames}};
    }
    Json sheetNames = Json::array();
    for (int i = 0, count = sheets.Finish(); i < count; ++i)
        sheetNames.push_back("rigs/" + path.filename().string() + "." + std::to_string(i));
    const Json table{{"size", {size.width, size.height}},
                     {"pixelsPerUnit", 200 * rig.scale},
                     {"sheets", sheetNames},
                     {"animations", animations}};
    WriteFile(path, table.dump());
}

void AddRig(Jobs& jobs, Rig rig, const std::string& svg, const std::string& posesText, std::shared_ptr<Poses> poses) {
    Key key =
        Key().Add(kVersion).Add(svg).Add(posesText).Add(std::to_string(rig.scale)).Add(std::to_string(rig.smooth));
    for (const std::string& animation : rig.animations) key.Add(animation);
    jobs.Add("art/rigs/" + rig.name + ".json", key,
             [=, rig = std::move(rig)](const fs::path& path) { BakeRig(rig, svg, *poses, path); });
}

}  // namespace

void AddArt(Jobs& jobs, const fs::path& content) {
    const fs::path art = content / "art";
    AddSprites(jobs, art / "kit", "");
    AddSprites(jobs, art / "pictures", "pictures/");
    AddSprites(jobs, art / "emoticons", "emoticons/");
    AddSprites(jobs, art / "grounds", "grounds/");

    const fs::path characters = art / "characters";
    const std::string posesText = ReadJson(characters / "poses.json").dump();
    const auto poses = std::make_shared<Poses>(posesText);
    const Json ranks = ReadJson(characters / "ranks.json");
    std::vector<std::string> all;
    for (const auto& [name, animation] : poses->Animations()) all.push_back(name);
    for (const fs::path& drawing : Drawings(characters)) {
        const std::string id = drawing.stem().string(), svg = ReadFile(drawing);
        AddPortraits(jobs, id, svg, ranks);
        AddRig(jobs, {.name = id, .character = id, .animations = all}, svg, posesText, poses);
    }
    const Json rigs = ReadJson(characters / "rigs.json");
    for (const auto& [name, rig] : rigs.items()) {
        const std::string id = rig.at("of").get<std::string>();
        AddRig(jobs,
               {name, id, rig.at("scale").get<float>(), rig.value("smooth", 1),
                rig.at("animations").get<std::vector<std::string>>()},
               ReadFile(characters / (id + ".svg")), posesText, poses);
    }
}

}  // namespace Pack
