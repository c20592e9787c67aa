/*
 * Gives parameter names their numbers, turns blocks of named values into JSON and back, and works
 * out the final look of a surface. The names sit in one table for the whole program, so equal
 * names give equal ids and blocks can search by number. A Surface starts from its defaults, takes
 * over the material's own fields, and then lets the parameters change the result.
 */
#include "engine/render/Parameters.h"

#include <algorithm>
#include <deque>

#include "engine/data/Json.h"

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

class BlockConverter final : public MemberConverter {
public:
    void Read(const Json& value, void* member, const JsonOptions& options) const override {
        auto& block = *static_cast<PropertyBlock*>(member);
        // What the block held before goes, so a name that is absent from the data does not
        // survive.
        block.Clear();
        for (const auto& [name, entry] : value.Members()) {
            if (entry.IsText()) {
                block.Set(std::string_view(name), FromJson<Color>(entry, options));
            } else if (entry.IsList()) {
                block.Set(std::string_view(name), FromJson<Vector4>(entry, options));
            } else {
                block.Set(std::string_view(name), FromJson<float>(entry, options));
            }
        }
    }
    Json Write(const void* member, const JsonOptions&) const override {
        Json object(Json::Object{});
        for (const auto& [id, value] : static_cast<const PropertyBlock*>(member)->Values()) {
            // At most one of the three matches; a texture matches none and is left out. Entries
            // come in the order of their ids, which is the order in which the names were first
            // used.
            if (const auto* number = std::get_if<float>(&value)) object.Add(std::string(id.Name()), *number);
            if (const auto* color = std::get_if<Color>(&value)) object.Add(std::string(id.Name()), color->ToText());
            if (const auto* vector = std::get_if<Vector4>(&value)) {
                object.Add(std::string(id.Name()), Json::List{vector->x, vector->y, vector->z, vector->w});
            }
        }
        return object;
    }
};

}  // namespace

const MemberConverter& PropertyBlock::InJson() {
    static const BlockConverter converter;
    return converter;
}

void PropertyBlock::Set(ParameterId id, ParameterValue value) { _values.insert_or_assign(id, std::move(value)); }

void Material::Fields(FieldVisitor& v) {
    v("shader", shader);
    v("blend", blend);
    v({"parameters", PropertyBlock::InJson()}, parameters);
    v("mainTexture", mainTexture);
    v("mainTextureOffset", mainTextureOffset);
    v("mainTextureScale", mainTextureScale);
}

ParameterId::ParameterId(std::string_view name) {
    Names& all = Names::All();
    auto found = all.numbers.find(name);
    if (found == all.numbers.end()) {
        const auto number = static_cast<int>(all.names.size());
        // The key has to view the stored string, not the caller's, which may be gone later.
        // Growing a deque at its end leaves the strings in it where they are.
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
        blend = material->blend;
        texture = material->mainTexture;
        offset = material->mainTextureOffset;
        scale = material->mainTextureScale;
        if (material->parameters.IsEmpty() && block.IsEmpty()) return;
    } else if (block.IsEmpty()) {
        return;
    }
    const auto find = [&]<class T>(ParameterId id, T otherwise) {
        // A value of another type counts as not set: a number under "_Color" in the block lets the
        // material's colour through.
        if (const T* own = block.Find<T>(id)) return *own;
        const T* shared = material ? material->parameters.Find<T>(id) : nullptr;
        return shared ? *shared : otherwise;
    };
    tint = find(kColor, Color()) * find(kTint, Color());
    // An alpha of 0.5 and a progress of 0.25 leave 0.5 * 0.75 = 0.375 of the opacity.
    tint.a *= std::clamp(find(kAlpha, 1.0f), 0.0f, 1.0f) * (1 - std::clamp(find(kProgress, 0.0f), 0.0f, 1.0f));
    // From 0.5 upwards the colour stays as it is; 0.25 halves it and 0 makes it black.
    const float brightness = std::clamp(2 * find(kSaturation, 0.5f), 0.0f, 1.0f);
    tint = {tint.r * brightness, tint.g * brightness, tint.b * brightness, tint.a};
    added = find(kAdd, Color(0, 0, 0, 0));
    addedCovers = find(kBlend, 0.0f) == 2;
    onTop = find(kZTest, 2.0f) == 0;
    sortOffset = find(kOffset, 0.0f);
    // Has to come after the material's mainTexture is taken over, as that is the fallback here.
    texture = find(kMainTexture, texture);
}

}  // namespace Engine
