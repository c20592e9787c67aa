/*
 * Finds the templates nested in a JSON tree and loads them depth first, within a budget of bytes
 * per call. _open is a stack: LoadNext() opens the next name that the top entry needs, or finishes
 * the entry once it needs none, so a template is made after those inside it.
 */
#include "engine/scene/TemplatesAhead.h"

#include <algorithm>

#include "engine/assets/AssetLinks.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/scene/Templates.h"

namespace Engine {
namespace {

// Of text, which counts once when it is parsed and again when its objects are made.
constexpr std::size_t kBytesPerFrame = 8192;

void Find(const Json& object, const AssetLinks& links, std::vector<std::string>& names) {
    if (object["template"].IsText()) names.push_back(links.FullName(object["template"].Text()));
    for (const Json& child : object["children"].Items()) Find(child, links, names);
}

}  // namespace

TemplatesAhead::TemplatesAhead(Assets& assets, const std::string& owner, const Json& tree) : _assets(assets) {
    // The owner's tree goes to the bottom with an empty name, so that Finish() makes nothing of
    // it.
    _open.push_back({{}, {}, 0, NestedIn(tree, owner)});
}

std::vector<std::string> TemplatesAhead::NestedIn(const Json& tree, const std::string& owner) const {
    const AssetLinks links(_assets, owner);
    std::vector<std::string> names;
    Find(tree, links, names);
    for (const Json& root : tree.Items()) Find(root, links, names);
    std::ranges::reverse(names);
    return names;
}

std::size_t TemplatesAhead::Open(const std::string& name) {
    if (!_known.insert(name).second) return 0;  // also when it names itself
    if (auto loaded = _assets.Loaded(typeid(Template), name)) {
        _loaded.emplace_back(std::move(loaded));
        return 0;
    }
    const auto text = _assets.Read(name + ".template.json");
    if (!text) return 0;
    try {
        Json tree = ParseTemplate(*text, name);
        auto nested = NestedIn(tree, name);
        _open.push_back({name, std::move(tree), text->size(), std::move(nested)});
    } catch (const Exception&) {
        // Whoever needs it says what is wrong with it.
    }
    return text->size();
}

std::size_t TemplatesAhead::Finish(Part part) {
    if (part.name.empty()) return 0;
    _loaded.emplace_back(_assets.Load(typeid(Template), part.name,
                                      [&]() -> std::unique_ptr<Asset> { return MakeTemplate(part.tree, part.name); }));
    return part.bytes;
}

bool TemplatesAhead::LoadNext() {
    std::size_t bytes = 0;
    while (!_open.empty() && bytes < kBytesPerFrame) {
        std::vector<std::string>& nested = _open.back().nested;
        if (nested.empty()) {
            Part part = std::move(_open.back());
            _open.pop_back();
            bytes += Finish(std::move(part));
        } else {
            // Taken out before Open(), which may grow _open and leave the reference to this list
            // dangling.
            const std::string name = std::move(nested.back());
            nested.pop_back();
            bytes += Open(name);
        }
    }
    // The budget is checked between steps, so 5000 and 5000 bytes make 10000 before it stops. With
    // no bytes counted the loop ran until _open was empty, so false means finished; after true,
    // one more call is needed even if nothing is left.
    return bytes > 0;
}

}  // namespace Engine
