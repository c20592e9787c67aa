#include "engine/render/Parameters.h"

#include <algorithm>
#include <deque>

namespace Engine {
namespace {

struct Names {
    std::deque<std::string> names;  // by number; the views into it stay
    std::map<std::string_view, int> numbers;

    static Names& All() {
        static Names all;
        return all;
    }
};

}  // namespace

ParameterId::ParameterId(std::string_view name) {
    Names& all = Names::All();
    auto found = all.numbers.find(name);
    if (found == all.numbers.end()) {
        const auto number = static_cast<int>(all.names.size());
        found = all.numbers.emplace(all.names.emplace_back(name), number).first;
    }
    _number = found->second;
}

std::string_view ParameterId::Name() const { return Names::All().names[_number]; }

Surface::Surface(const Material* material, const PropertyBlock& block) {
    static const ParameterId kColor("_Color"), kTint("_TintColor"), kAlpha("_Alpha"), kAdd("_AddColor"),
        kBlend("_BlendFlag"), kProgress("_Progress"), kSaturation("_Saturation"), kZTest("_ZTest"), kOffset("_Offset"),
        kMainTexture("_MainTex");
    if (material) {
        texture = material->mainTexture;
        offset = material->mainTextureOffset;
        scale = material->mainTextureScale;
        if (material->parameters.IsEmpty() && block.IsEmpty()) return;
    } else if (block.IsEmpty()) {
        return;
    }
    const auto find = [&]<class T>(ParameterId id, T otherwise) {
        if (const T* own = block.Find<T>(id)) return *own;
        const T* shared = material ? material->parameters.Find<T>(id) : nullptr;
        return shared ? *shared : otherwise;
    };
    tint = find(kColor, Color()) * find(kTint, Color());
    tint.a *= std::clamp(find(kAlpha, 1.0f), 0.0f, 1.0f) * (1 - std::clamp(find(kProgress, 0.0f), 0.0f, 1.0f));
    const float brightness = std::clamp(2 * find(kSaturation, 0.5f), 0.0f, 1.0f);
    tint = {tint.r * brightness, tint.g * brightness, tint.b * brightness, tint.a};
    added = find(kAdd, Color(0, 0, 0, 0));
    addedCovers = find(kBlend, 0.0f) == 2;
    onTop = find(kZTest, 2.0f) == 0;
    sortOffset = find(kOffset, 0.0f);
    texture = find(kMainTexture, texture);
}

}  // namespace Engine
