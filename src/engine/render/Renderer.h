#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/data/AssetRef.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/IBounded.h"

namespace Engine {

class Camera;
class Painter;

// ---- Parameters ----------------------------------------------------------------------------------------------------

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
    void Set(ParameterId id, ParameterValue value) { _values.insert_or_assign(id, std::move(value)); }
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

private:
    std::map<ParameterId, ParameterValue> _values;
};

// How surfaces are drawn, shared by all that use it.
class Material : public Asset {
public:
    std::string shader;
    PropertyBlock parameters;
    AssetRef<Texture> mainTexture;
    Vector2 mainTextureOffset, mainTextureScale{1, 1};
};

// ---- Layers --------------------------------------------------------------------------------------------------------

// The layers that cameras choose from, by fixed numbers.
namespace Layers {
inline constexpr int Default = 0, UI = 5;
int NumberOf(std::string_view name);  // -1: there is no such layer
std::string_view NameOf(int number);
}  // namespace Layers

// Which of the sorting layers, from the farthest to the nearest; a layer keeps its id when the list changes.
struct SortingLayer {
    int id = 0;

    static std::optional<SortingLayer> ByName(std::string_view name);
    std::string_view Name() const;
    int Position() const;

    void Fields(FieldVisitor& v) { v("id", id); }
    static bool FromText(std::string_view text, SortingLayer& layer);
    std::string ToText() const { return std::string(Name()); }
    friend bool operator==(const SortingLayer&, const SortingLayer&) = default;
};

// ---- Renderers -----------------------------------------------------------------------------------------------------

// One camera drawing one picture.
struct DrawContext {
    Engine::Camera& camera;
    Engine::Painter& painter;
    Matrix worldToScreen;  // to pixels; z is the depth along the view
};

// Base of everything that a camera sees. It has its place in the order: sorting layer, order in it, distance,
// hierarchy.
class Renderer : public Component, public IBounded {
public:
    void Fields(FieldVisitor& v) override;

    SortingLayer Layer() const { return _sortingLayer; }
    void SetSortingLayer(SortingLayer layer) { _sortingLayer = layer; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }

    // An own copy, made at the first use.
    Engine::Material& Material();
    const AssetRef<Engine::Material>& SharedMaterial() const { return _material; }
    void SetSharedMaterial(AssetRef<Engine::Material> material);

    // Wins over the material, until it is replaced.
    PropertyBlock GetPropertyBlock() const { return _block; }
    void SetPropertyBlock(PropertyBlock block) { _block = std::move(block); }

    virtual void Draw(DrawContext& context) = 0;

    bool IsVisible() const { return _visible; }

protected:
    friend class RenderSystem;

    AssetRef<Engine::Material> _material;
    PropertyBlock _block;
    SortingLayer _sortingLayer;
    int _sortingOrder = 0;
    bool _ownsMaterial = false;
    bool _visible = false;
};

}  // namespace Engine
