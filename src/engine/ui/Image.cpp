/*
 * Builds the rectangles that show a sprite or a texture inside a graphic's rectangle. An image
 * picks its way by kind: one rectangle, whole or cut from a side, nine parts with fixed corners,
 * or repeated tiles. The setters only store values and mark the mesh dirty, and the work is done
 * at the next build. A new sprite also marks the layout, since the preferred size comes from it.
 */
#include "engine/ui/Image.h"

#include "engine/data/EnumNames.h"

namespace Engine {
namespace {

// A sprite too small for its rectangle is drawn larger instead of more often.
constexpr float kMostTiles = 64;  // along an axis

// The rectangle of the whole picture, when its body fills `body`.
Rect WithMargin(const Rect& body, const Sprite& sprite) {
    // Margins grow with the body. A body of 80 units shown 160 wide has a scale of 2, so margins
    // of 10 on the left and right add 20 on each side, and the result is 200 wide.
    const Vector2 size = sprite.BodySize(), scale{body.width / size.x, body.height / size.y};
    return {body.x - sprite.margin.x * scale.x, body.y - sprite.margin.y * scale.y,
            body.width + (sprite.margin.x + sprite.margin.z) * scale.x,
            body.height + (sprite.margin.y + sprite.margin.w) * scale.y};
}

// The part of a rectangle that is left when it is filled from one side.
Rect Fill(const Rect& whole, float amount, Side side) {
    Rect part = whole;
    if (side == Side::Left || side == Side::Right) {
        part.width *= amount;
        // Keeps the far edge in place: a quarter of a width of 200 from the right is 50 wide and
        // starts 150 further on.
        if (side == Side::Right) part.x += whole.width - part.width;
    } else {
        part.height *= amount;
        if (side == Side::Top) part.y += whole.height - part.height;
    }
    return part;
}

}  // namespace

ENUM_NAMES(ImageKind, Name, Simple, Sliced, Tiled, Filled)
ENUM_NAMES(Side, Name, Left, Right, Bottom, Top)

// ---- Image ---------------------------------------------------------------------------------------------------------

void Image::Fields(FieldVisitor& v) {
    Graphic::Fields(v);
    v("sprite", _sprite);
    v("kind", _kind);
    v("fillAmount", _fillAmount);
    v("fillSide", _fillSide);
}

void Image::Changed() {
    MarkDirty();
    MarkLayout();
}

void Image::MarkLayout() { Part<LayoutSystem>().Mark(Object()); }

void Image::SetSprite(AssetRef<Engine::Sprite> sprite) {
    _sprite = std::move(sprite);
    Changed();
}

void Image::SetOverrideSprite(AssetRef<Engine::Sprite> sprite) {
    _overrideSprite = std::move(sprite);
    Changed();
}

void Image::SetKind(ImageKind kind) {
    _kind = kind;
    MarkDirty();
}

void Image::SetFillAmount(float amount) {
    // The amount is stored as given, and BuildMesh() limits it to 0 to 1. Setting the same value
    // again costs no rebuild.
    if (amount == _fillAmount) return;
    _fillAmount = amount;
    MarkDirty();
}

void Image::SetFillSide(Side side) {
    _fillSide = side;
    MarkDirty();
}

const Texture* Image::MainTexture() const {
    const Engine::Sprite* sprite = ShownSprite().Get();
    return sprite ? sprite->texture.Get() : nullptr;
}

float Image::PreferredWidth() const { return ShownSprite() ? ShownSprite()->BodySize().x : -1; }
float Image::PreferredHeight() const { return ShownSprite() ? ShownSprite()->BodySize().y : -1; }

void Image::BuildMesh(MeshBuilder& mesh) {
    const Engine::Sprite* sprite = ShownSprite().Get();
    // Without a sprite, these two kinds fall through to the plain rectangle.
    if (sprite && _kind == ImageKind::Sliced) return BuildSliced(mesh, *sprite);
    if (sprite && _kind == ImageKind::Tiled) return BuildTiled(mesh, *sprite);
    Engine::Rect place = Rect().Rect(), uv{0, 0, 1, 1};
    if (sprite) {
        place = WithMargin(place, *sprite);
        uv = sprite->Uv();
    }
    if (_kind == ImageKind::Filled) {
        const float amount = std::clamp(_fillAmount, 0.0f, 1.0f);
        if (amount == 0) return;
        place = Fill(place, amount, _fillSide);
        // Place and texture coordinates are cut by the same share, so the picture is cropped and
        // not squeezed. As the margins were added before, the share is one of the whole picture,
        // not of its body.
        uv = Fill(uv, amount, _fillSide);
    }
    mesh.AddRect(place, uv, Color());
}

void Image::BuildSliced(MeshBuilder& mesh, const Engine::Sprite& sprite) const {
    const Engine::Rect body = Rect().Rect(), uv = sprite.Uv();
    const Vector4 &border = sprite.border, &margin = sprite.margin;
    // Of what lies inside the rectangle. Where there is no room for it, all corners shrink alike.
    const float wide = border.x - margin.x + border.z - margin.z, high = border.y - margin.y + border.w - margin.w;
    // With borders of 20 and margins of 5 on both sides, 30 units are needed inside. A body 15
    // wide gives a shrink of 0.5, so x becomes -2.5, 7.5, 7.5, 17.5 from the left edge, and the
    // middle column vanishes. The smaller ratio of both axes counts, which keeps the corners in
    // proportion. A need of 0 or less sets no limit.
    const float shrink = std::min({1.0f, wide > 0 ? body.width / wide : 1, high > 0 ? body.height / high : 1});
    const Vector2 min = body.Min(), max = body.Max(), size = sprite.Size();
    const float x[] = {min.x - margin.x * shrink, min.x + (border.x - margin.x) * shrink,
                       max.x - (border.z - margin.z) * shrink, max.x + margin.z * shrink};
    const float y[] = {min.y - margin.y * shrink, min.y + (border.y - margin.y) * shrink,
                       max.y - (border.w - margin.w) * shrink, max.y + margin.w * shrink};
    // Not shrunk: a corner that has less room still shows its whole part of the sprite, only
    // smaller. For a border of 20 in a size of 100, the cuts lie at 0.2 and 0.8.
    const float u[] = {0, border.x / size.x, 1 - border.z / size.x, 1};
    const float v[] = {0, border.y / size.y, 1 - border.w / size.y, 1};
    const Color32 color = Color();
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            // Leaves out parts that have no room or would be turned inside out.
            if (x[column + 1] - x[column] < 0.01f || y[row + 1] - y[row] < 0.01f) continue;
            mesh.AddRect(Engine::Rect::FromCorners({x[column], y[row]}, {x[column + 1], y[row + 1]}),
                         {uv.x + u[column] * uv.width, uv.y + v[row] * uv.height,
                          (u[column + 1] - u[column]) * uv.width, (v[row + 1] - v[row]) * uv.height},
                         color);
        }
    }
}

void Image::BuildTiled(MeshBuilder& mesh, const Engine::Sprite& sprite) const {
    const Engine::Rect body = Rect().Rect(), uv = sprite.Uv();
    // A sprite 10 wide in a body of 6400 would need 640 tiles, so each is made 100 wide instead.
    // Each axis is limited by itself, which can stretch the picture.
    const Vector2 tile{std::max(sprite.Size().x, body.width / kMostTiles),
                       std::max(sprite.Size().y, body.height / kMostTiles)};
    // The loops below advance by the tile's size and need it above 0 to end.
    if (!(tile.x > 0 && tile.y > 0)) return;
    const Color32 color = Color();
    for (float y = 0; y < body.height; y += tile.y) {
        for (float x = 0; x < body.width; x += tile.x) {
            // The last tile of a row or column is cut to what is left, and its texture part with
            // it: in a body 250 wide, tiles of 100 end with one of 50 that shows half the sprite.
            const Vector2 size{std::min(tile.x, body.width - x), std::min(tile.y, body.height - y)};
            mesh.AddRect({body.x + x, body.y + y, size.x, size.y},
                         {uv.x, uv.y, uv.width * size.x / tile.x, uv.height * size.y / tile.y}, color);
        }
    }
}

// ---- RawImage ------------------------------------------------------------------------------------------------------

void RawImage::Fields(FieldVisitor& v) {
    Graphic::Fields(v);
    v("texture", _texture);
    v("part", _part);
}

// The part is used directly as texture coordinates and stretched over the whole rectangle,
// whatever its proportions.
void RawImage::BuildMesh(MeshBuilder& mesh) { mesh.AddRect(Rect().Rect(), _part, Color()); }

}  // namespace Engine
