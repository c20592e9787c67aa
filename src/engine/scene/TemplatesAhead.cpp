#include "engine/scene/TemplatesAhead.h"

#include <algorithm>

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
    for (const Json& root : ReadTree(assets.Read(scene + ".scene.json")).Items()) Find(root);
}

void TemplatesAhead::Find(const Json& object) {
    if (const std::string name = object["template"].IsText() ? object["template"].Text() : "";
        !name.empty() && std::ranges::find(_parts, name, &Part::name) == _parts.end()) {
        const auto text = _assets.Read(name + ".template.json");
        const std::size_t place = _parts.size();
        _parts.push_back({name, text ? text->size() : 0});  // known from here on: it may name itself
        Find(ReadTree(text));
        std::rotate(_parts.begin() + static_cast<std::ptrdiff_t>(place),
                    _parts.begin() + static_cast<std::ptrdiff_t>(place) + 1, _parts.end());
    }
    for (const Json& child : object["children"].Items()) Find(child);
}

bool TemplatesAhead::LoadNext() {
    for (std::size_t bytes = 0; _next < _parts.size() && bytes < kBytesPerFrame; ++_next) {
        bytes += _parts[_next].bytes;
        _loaded.push_back(_assets.Load<Template>(_parts[_next].name));
    }
    return _next < _parts.size();
}

}  // namespace Engine
