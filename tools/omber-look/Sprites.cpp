/*
 * Finds baked sprites and rigs by name, prints a list of them, and lays sprites out on a screen.
 * The Find functions turn files into names of assets, and these names are what PrintSprites and
 * ShowSprites load through Assets. A name that loads nothing is passed over in both. ShowSprites
 * builds its own scene, with a camera, a canvas and, for each sprite, a label below an image.
 */
#include "omber-look/Sprites.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/Rig.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace Look {
namespace {

constexpr std::string_view kRigs = "rigs";  // the folder, with pictures that only rigs draw

// The files below a folder with this ending, as names of assets.
std::vector<std::string> Find(const fs::path& folder, std::string_view ending, std::span<const std::string> words) {
    // A missing folder is reported here in words that tell what to do, before the iterator would
    // fail on it.
    if (!fs::exists(folder)) throw Exception("there is no baked art in " + folder.string() + ": run tools/bake");
    std::vector<std::string> names;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        fs::path path = entry.path().lexically_relative(folder);
        // The first part of the relative path is compared, so a search in the art folder leaves
        // the rigs folder out, while FindRigs, which starts inside that folder, isn't affected.
        if (path.extension() != ending || *path.begin() == kRigs) continue;
        // The name keeps its folders and loses the ending: "ui/button.pixels" becomes "ui/button".
        // The words are then looked for in all of it, so a word can match a folder too.
        std::string name = path.replace_extension().string();
        const auto isIn = [&name](const std::string& word) { return name.contains(word); };
        if (words.empty() || std::ranges::any_of(words, isIn)) names.push_back(std::move(name));
    }
    // What lies in no folder is used most.
    std::ranges::sort(names, {}, [](const std::string& name) { return std::pair(name.contains('/'), name); });
    return names;
}

// Adds an object with a rectangle given in distances from the lower left corner of its parent.
// Both anchors lie on that corner, so the offsets are simply the lower left and upper right
// corners of the place, whatever size the parent has.
SceneObject* AddBox(SceneObject* parent, const std::string& name, Rect place) {
    SceneObject* const box = SceneObject::Create(name, parent, Space::Rect);
    box->Rect()->SetAnchors({0, 0}, {0, 0});
    box->Rect()->SetOffsets({place.x, place.y}, {place.x + place.width, place.y + place.height});
    return box;
}

}  // namespace

std::vector<std::string> FindSprites(const fs::path& baked, std::span<const std::string> words) {
    return Find(baked / "art", ".pixels", words);
}

std::vector<std::string> FindRigs(const fs::path& baked, std::span<const std::string> words) {
    return Find(baked / "art" / kRigs, ".json", words);
}

void PrintSprites(std::span<const std::string> sprites, std::span<const std::string> rigs) {
    Assets& assets = App::Current().Part<Assets>();
    if (!sprites.empty()) {
        std::printf("%-40s %s\n", "sprite", "width x height of its body, and what a sliced one doesn't stretch");
    }
    for (const std::string& name : sprites) {
        const auto sprite = assets.Load<Sprite>(name);
        if (!sprite) continue;
        const Vector2 body = sprite->BodySize();
        std::printf("%-40s %4.0f x %-4.0f", name.c_str(), body.x, body.y);
        const Vector4 &border = sprite->border, &margin = sprite->margin;
        // Border and margin are both counted from the edge of the picture, the printed numbers
        // from the edge of the body: a left border of 20 with a margin of 4 gives 16. A sprite
        // without a border isn't sliced and gets no numbers.
        if (border != Vector4()) {
            std::printf(" left %.0f, bottom %.0f, right %.0f, top %.0f", border.x - margin.x, border.y - margin.y,
                        border.z - margin.z, border.w - margin.w);
        }
        std::printf("\n");
    }
    if (!rigs.empty()) std::printf("\n%-40s %s\n", "rig", "its animations");
    for (const std::string& name : rigs) {
        const auto rig = assets.Load<Rig>(name);
        if (!rig) continue;
        std::printf("%-40s", name.c_str());
        for (const auto& [animation, frames] : rig->animations) std::printf(" %s", animation.c_str());
        std::printf("\n");
    }
}

void ShowSprites(std::span<const std::string> sprites) {
    constexpr int kColumns = 12;
    constexpr float kCell = 160, kPicture = 112, kName = 36, kGap = 6;
    const int count = static_cast<int>(sprites.size());
    // Rounding up gives 30 sprites 12 columns and (30 + 11) / 12 = 3 rows, so a screen of 1920 x
    // 480. Five sprites take 5 columns and one row, 800 x 160. Without sprites one empty cell
    // remains, so the screen never gets a size of zero.
    const int columns = std::clamp(count, 1, kColumns), rows = std::max((count + kColumns - 1) / kColumns, 1);
    const float height = kCell * static_cast<float>(rows);

    App& app = App::Current();
    app.Part<Screen>().Resize(static_cast<int>(kCell) * columns, static_cast<int>(height));
    SceneObject::Create("Camera")->AddComponent<Camera>()->background = Color(0.55f, 0.38f, 0.47f, 1);
    SceneObject* const canvas = SceneObject::Create("Sprites", nullptr, Space::Rect);
    canvas->AddComponent<Canvas>();
    for (int i = 0; i < count; ++i) {
        auto sprite = app.Part<Assets>().Load<Sprite>(sprites[i]);
        // The place of a cell follows from i alone, so a sprite that is passed over leaves its
        // cell empty and the others stay where they are.
        if (!sprite) continue;
        const float x = kCell * static_cast<float>(i % kColumns);
        // Heights count from the bottom, but the first row belongs at the top. With 3 rows, sprite
        // 13 is in the second row: x is 160 * 1 and y is 480 - 160 * 2 = 160.
        const float y = height - kCell * static_cast<float>(i / kColumns + 1);
        auto* const name = AddBox(canvas, sprites[i], {x + kGap, y, kCell - 2 * kGap, kName})->AddComponent<Label>();
        name->SetText(sprites[i]);
        name->Change([](TextSettings& settings) {
            // Long names may shrink from 16 down to 8 to fit the cell in one line.
            settings.size = settings.maxSize = 16;
            settings.minSize = 8;
            settings.bestFit = true;
            settings.wrap = settings.rich = false;
            settings.outlineWidth = 1.5f;
        });
        const Vector2 body = sprite->BodySize();
        // Large bodies shrink to fit and small ones keep their size: 224 x 56 is halved to 112 x
        // 28, while 50 x 40 stays.
        const Vector2 size = body * std::min(1.0f, kPicture / std::max(body.x, body.y));
        // Centred in the part of the cell above the name. A size of 112 x 28 starts 24 from the
        // left of the cell and 36 + 42 = 78 from its bottom.
        const Rect place{x + (kCell - size.x) / 2, y + kName + (kPicture - size.y) / 2, size.x, size.y};
        AddBox(canvas, sprites[i], place)->AddComponent<Image>()->SetSprite(std::move(sprite));
    }
}

}  // namespace Look
