#include "omber-pack/Poses.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/core/Error.h"

namespace Pack {
namespace {

using Json = nlohmann::json;

void ReadTracks(const Json& tracks, Animation& into) {
    for (const auto& [group, keys] : tracks.items()) {
        if (group == "face") {
            into.faces.clear();
            for (const Json& key : keys) into.faces.emplace_back(key.at(0).get<float>(), key.at(1).get<std::string>());
            continue;
        }
        std::vector<Animation::Key>& track = into.tracks[group];
        track.clear();
        for (const Json& key : keys) {
            Animation::Key full{key.at(0).get<float>(), {0, 0, 0, 1, 1}};
            for (std::size_t i = 1; i < std::min<std::size_t>(key.size(), 6); ++i)
                full.values[i - 1] = key[i].get<float>();
            track.push_back(full);
        }
        if (track.empty()) throw Engine::Exception("the track \"" + group + "\" has no keys");
    }
}

}  // namespace

Animation::Key Animation::At(const std::string& group, float time) const {
    const auto found = tracks.find(group);
    if (found == tracks.end()) return {time, {0, 0, 0, 1, 1}};
    const std::vector<Key>& track = found->second;
    for (std::size_t i = 1; i < track.size(); ++i) {
        const Key &a = track[i - 1], &b = track[i];
        if (time > b.time) continue;
        float u = (time - a.time) / (b.time - a.time);
        u = u * u * (3 - 2 * u);
        Key key{time, {}};
        for (int v = 0; v < 5; ++v) key.values[v] = a.values[v] + (b.values[v] - a.values[v]) * u;
        return key;
    }
    return track.back();
}

namespace {

struct Group {
    float pivot[2];
    std::string parent;
};

std::string Attribute(std::string_view tag, std::string_view name) {
    const std::size_t begin = tag.find(name);
    if (begin == std::string_view::npos) return {};
    const std::size_t start = begin + name.size();
    return std::string(tag.substr(start, tag.find('"', start) - start));
}

}  // namespace

Poses::Poses(std::string_view text) {
    const Json json = Json::parse(text);
    const Json& stage = json.at("stage");
    for (const Json& number : stage) _stage += (_stage.empty() ? "" : " ") + number.dump();
    _stageWidth = stage.at(2).get<int>();
    _stageHeight = stage.at(3).get<int>();
    for (int i = 0; i < 2; ++i) _root[i] = json.at("root").at(i).get<float>();
    for (const auto& [name, source] : json.at("animations").items()) {
        Animation& animation = _animations[name];
        animation.seconds = source.at("seconds").get<float>();
        animation.frames = source.at("frames").get<int>();
        animation.loops = source.at("loop").get<bool>();
        ReadTracks(source.at("tracks"), animation);
    }
    for (const auto& [character, animations] : json.at("overrides").items()) {
        for (const auto& [name, tracks] : animations.items()) ReadTracks(tracks, _overrides[character][name]);
    }
}

Animation Poses::For(std::string_view character, const std::string& name) const {
    const auto found = _animations.find(name);
    if (found == _animations.end()) throw Engine::Exception("there is no animation \"" + name + "\"");
    Animation animation = found->second;
    const auto own = _overrides.find(character);
    if (own == _overrides.end() || !own->second.contains(name)) return animation;
    const Animation& changes = own->second.at(name);
    for (const auto& [group, track] : changes.tracks) animation.tracks[group] = track;
    if (!changes.faces.empty()) animation.faces = changes.faces;
    return animation;
}

std::string Poses::Stylesheet(std::string_view svg, const Animation& animation, float time) const {
    std::vector<std::pair<std::string, Group>> groups{{"root", {{_root[0], _root[1]}, ""}}};
    for (std::size_t at = 0; (at = svg.find("<g id=\"", at)) != std::string_view::npos; ++at) {
        const std::string_view tag = svg.substr(at, svg.find('>', at) - at);
        const std::string pivot = Attribute(tag, "data-pivot=\"");
        if (pivot.empty()) continue;
        Group group{{}, Attribute(tag, "data-parent=\"")};
        if (std::sscanf(pivot.c_str(), "%f %f", &group.pivot[0], &group.pivot[1]) != 2) {
            throw Engine::Exception("a group has the pivot \"" + pivot + "\"");
        }
        groups.emplace_back(Attribute(tag, "id=\""), group);
    }

    // A group's move is its parents' moves, outermost first, then its own.
    const auto chain = [&](auto& self, const std::string& name, int depth) -> std::string {
        const auto group = std::ranges::find(groups, name, [](const auto& entry) { return entry.first; });
        if (group == groups.end() || depth > 16) return {};
        const std::string above = group->second.parent.empty() ? "" : self(self, group->second.parent, depth + 1);
        if (!animation.tracks.contains(name)) return above;
        const auto [t, v] = animation.At(name, time);
        const float* p = group->second.pivot;
        char move[200];
        std::snprintf(move, sizeof move,
                      " translate(%.2fpx,%.2fpx) rotate(%.2fdeg) scale(%.3f,%.3f) translate(%gpx,%gpx)", p[0] + v[1],
                      p[1] + v[2], v[0], v[3], v[4], -p[0], -p[1]);
        return above + move;
    };
    std::string css;
    for (const auto& [name, group] : groups) {
        if (name == "root") continue;
        if (const std::string move = chain(chain, name, 0); !move.empty())
            css += "#" + name + "{transform:" + move.substr(1) + "}\n";
    }
    std::string face = "face";
    for (const auto& [from, name] : animation.faces) {
        if (from <= time) face = name;
    }
    if (face != "face" && svg.find("id=\"" + face + "\"") != std::string_view::npos) {
        css += "#face{display:none} #" + face + "{display:inline}\n";
    }
    return css;
}

}  // namespace Pack
