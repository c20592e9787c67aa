#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/render/Texture.h"

namespace Engine {

// A parameter's name, as the number that stands for it.
class ParameterId {
public:
    ParameterId(std::string_view name);
    ParameterId(const char* name) : ParameterId(std::string_view(name)) {}
    std::string_view Name() const;
    friend auto operator<=>(ParameterId, ParameterId) = default;

private:
    int _number;
};

using ParameterValue = std::variant<float, Vector4, Color, AssetRef<Texture>>;

// Named values that say how something is drawn: "_Color", "_Alpha", "_AddColor", "_Progress", "_Saturation", "_ZTest",
// "_Offset", "_MainTex"; others are only kept. A value: get a copy, change it, put it back.
class PropertyBlock {
public:
    void Set(ParameterId id, ParameterValue value);
    template <class T>
    const T* Find(ParameterId id) const {
        const auto found = _values.find(id);
        return found == _values.end() ? nullptr : std::get_if<T>(&found->second);
    }
    float Float(ParameterId id, float otherwise = 0) const {
        const float* value = Find<float>(id);
        return value ? *value : otherwise;
    }
    bool IsEmpty() const { return _values.empty(); }
    void Clear() { _values.clear(); }
    const std::map<ParameterId, ParameterValue>& Values() const { return _values; }

    // In data an object: a number, a colour as text, a list of four numbers.
    void Fields(FieldVisitor&) {}
    static const MemberConverter& InJson();

private:
    std::map<ParameterId, ParameterValue> _values;
};

// How surfaces are drawn, shared by all that use it.
class Material : public Asset {
public:
    std::string shader;  // only kept
    Blend blend = Blend::Normal;
    PropertyBlock parameters;
    AssetRef<Texture> mainTexture;
    Vector2 mainTextureOffset, mainTextureScale{1, 1};

    void Fields(FieldVisitor& v);
};

// What the parameters come to for one drawing: those of the block win over the material's.
struct Surface {
    Color tint;                // multiplies
    Color added{0, 0, 0, 0};   // a layer of one colour over the shape
    bool addedCovers = false;  // it blends towards its colour instead of adding it
    float sortOffset = 0;
    Blend blend = Blend::Normal;
    bool onTop = false;  // after everything else of the camera
    AssetRef<Texture> texture;
    Vector2 offset, scale{1, 1};  // of the texture

    Surface() = default;
    Surface(const Material* material, const PropertyBlock& block);
};

}  // namespace Engine
