#include "engine/scene/TemplatesAhead.h"

#include <algorithm>

#include "engine/assets/AssetLinks.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/scene/Templates.h"

namespace Engine {
namespace {

constexpr std::size_t kBytesPerFrame = 8192;

// Whoever reads the file for good says what is wrong with it.
Json ReadTree(const std::optional<std::string>& text) {
    try {
        if (text) return Json::Parse(*text);
    } catch (const Exception&) {
    }
    return {};
}

}  // namespace

TemplatesAhead::TemplatesAhead(Assets& assets, const std::string& scene) : _assets(assets) {
    for (const Json& root : ReadTree(assets.Read(scene + ".scene.json")).Items()) Find(root, scene);
}

void TemplatesAhead::Find(const Json& object, const std::string& owner) {
    if (object["template"].IsText()) Add(AssetLinks(_assets, owner).FullName(object["template"].Text()));
    for (const Json& child : object["children"].Items()) Find(child, owner);
}

void TemplatesAhead::Add(const std::string& name) {
    if (std::ranges::find(_parts, name, &Part::name) != _parts.end()) return;
    const auto text = _assets.Read(name + ".template.json");
    const Json tree = ReadTree(text);
    if (!tree.IsObject()) return;
    const auto place = static_cast<std::ptrdiff_t>(_parts.size());
    _parts.push_back({name, text->size()});  // known from here on: it may name itself
    Find(tree, name);
    std::rotate(_parts.begin() + place, _parts.begin() + place + 1, _parts.end());
}

bool TemplatesAhead::LoadNext() {
    if (_loaded.size() == _parts.size()) return false;
    for (std::size_t bytes = 0; _loaded.size() < _parts.size() && bytes < kBytesPerFrame;) {
        const Part& part = _parts[_loaded.size()];
        bytes += part.bytes;
        _loaded.push_back(_assets.Load<Template>(part.name));
    }
    return true;
}

}  // namespace Engine
