#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Referable.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Rect.h"
#include "engine/render/Mesh.h"

namespace Engine {

class PictureFile;

enum class Blend : std::uint8_t {
    Normal,  // by alpha
    Add,
};
const EnumTable& NamesOf(Blend);

// A picture in memory: eight bits for red, green, blue and alpha, rows from the top.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> data;

    Pixels() = default;
    // Clear throughout.
    Pixels(int width, int height) : width(width), height(height), data(std::size_t(4) * width * height) {}

    bool IsEmpty() const { return data.empty(); }
    std::uint8_t* At(int x, int y) { return data.data() + 4 * (std::size_t(y) * width + x); }
    const std::uint8_t* At(int x, int y) const { return data.data() + 4 * (std::size_t(y) * width + x); }
};

// Whole pixels of a picture, from its upper left corner.
struct PixelArea {
    int x = 0, y = 0, width = 0, height = 0;

    bool IsEmpty() const { return width <= 0 || height <= 0; }
    // The smallest area that holds both.
    friend PixelArea operator|(const PixelArea& a, const PixelArea& b);
};

// A picture that can be drawn. A painter brings it into an atlas, or makes a texture of its own for it, when it is
// first drawn, and sends what changed when it is drawn again.
class Texture : public Asset, public Referable {
public:
    Texture() = default;
    explicit Texture(Pixels pixels) : _pixels(std::move(pixels)) {}
    // Its pixels are read when somebody needs them, and don't stay in memory once a painter has them.
    explicit Texture(std::shared_ptr<PictureFile> file);

    int Width() const { return _pixels.width; }
    int Height() const { return _pixels.height; }
    const Pixels& Content() const {
        if (_pixels.IsEmpty() && _file) Read();
        return _pixels;
    }
    void Replace(Pixels pixels);
    // Puts a picture into this one, with its upper left corner at (x, y); what lies outside is left out.
    void Write(int x, int y, const Pixels& part);
    std::uint32_t Version() const { return _version; }
    // What differs from an earlier version of the same size.
    PixelArea ChangedSince(std::uint32_t version) const;

    // None when the content was made or changed by the program.
    const std::shared_ptr<PictureFile>& File() const { return _file; }
    // Whether a file that was read has no clear pixel. What the program makes may change.
    bool IsOpaque() const;
    // A worker will have read it soon; whoever asks for the content now waits.
    bool IsComing() const;
    // The content was passed on. It is read again if need be.
    void LetGo() const;

    // The same shape in plain white, kept for what is drawn in one colour over a picture. That of a file is read like
    // any other; see PictureLoads.
    bool HasSilhouette() const { return _silhouette != nullptr; }
    Texture& Silhouette() const;

    // For painters: what each of them made of this texture.
    struct Device {
        virtual ~Device() = default;
        const void* painter = nullptr;
        std::unique_ptr<Device> next;
    };
    mutable std::unique_ptr<Device> device;

private:
    struct Change {
        std::uint32_t version;
        PixelArea area;
    };

    void Read() const;

    mutable Pixels _pixels;  // without data while nobody needs them
    std::shared_ptr<PictureFile> _file;
    std::uint32_t _version = 1;
    std::vector<Change> _changes;  // the latest; older ones are taken as a change of everything
    mutable std::unique_ptr<Texture> _silhouette;
    mutable std::uint32_t _silhouetteVersion = 0;
};

// A part of a texture with its own measures: what images and sprite renderers show.
class Sprite : public Asset {
public:
    Sprite() = default;
    // The whole texture, or a part of it in pixels from its lower left corner.
    explicit Sprite(AssetRef<Engine::Texture> texture) : texture(std::move(texture)) {
        if (this->texture) {
            rect = {0, 0, static_cast<float>(this->texture->Width()), static_cast<float>(this->texture->Height())};
        }
    }
    Sprite(AssetRef<Engine::Texture> texture, const Engine::Rect& rect, Vector2 pivot)
        : texture(std::move(texture)), rect(rect), pivot(pivot) {}

    AssetRef<Engine::Texture> texture;
    Engine::Rect rect;          // in the texture's pixels
    Vector2 pivot{0.5f, 0.5f};  // as shares of the size
    float pixelsPerUnit = 100;
    Vector4 border;  // left, bottom, right, top: what a sliced image never stretches
    Vector4 margin;  // clear room around the body: a layout's rectangle holds the body alone
    Mesh mesh;       // what is drawn of it, in units around the pivot; none: all

    // How a sprite is described beside its picture.
    void Fields(FieldVisitor& v) {
        v("pivot", pivot);
        v("pixelsPerUnit", pixelsPerUnit);
        v("border", border);
        v("margin", margin);
        v("vertices", mesh.vertices);
        v("triangles", mesh.indices);
    }

    Vector2 Size() const { return rect.Size(); }
    // Without the margin.
    Vector2 BodySize() const {
        return {std::max(rect.width - margin.x - margin.z, 1.0f), std::max(rect.height - margin.y - margin.w, 1.0f)};
    }
    // In units, around the pivot.
    Engine::Rect Bounds() const {
        const Vector2 size = Size() / pixelsPerUnit;
        return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
    }
    // Its own mesh, or a quad.
    Mesh Outline() const {
        if (!mesh.vertices.empty()) return mesh;
        Mesh quad;
        MeshBuilder(quad).AddRect(Bounds(), Uv(), {});
        return quad;
    }
    // The texture coordinates of its corners.
    Engine::Rect Uv() const {
        if (!texture) return {0, 0, 1, 1};
        const auto w = static_cast<float>(texture->Width()), h = static_cast<float>(texture->Height());
        return {rect.x / w, rect.y / h, rect.width / w, rect.height / h};
    }
};

}  // namespace Engine
