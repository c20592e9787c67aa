#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace Engine {

enum class ImageKind {
    Simple,
    Sliced,  // the sprite's border keeps its size
    Tiled,
    Filled,  // as much as fillAmount says, from one side
};
const EnumTable& NamesOf(ImageKind);

enum class Side { Left, Right, Bottom, Top };
const EnumTable& NamesOf(Side);

// Shows a sprite, or a plain rectangle in its colour. The sprite's body fills the rectangle; its margin reaches beyond.
class Image : public Graphic, public ILayoutElement {
public:
    Image() { _catchesPointer.reset(); }
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { MarkLayout(); }
    void OnDisable() override { MarkLayout(); }
    void OnFieldsChanged() override { Changed(); }

    const AssetRef<Engine::Sprite>& Sprite() const { return _sprite; }
    void SetSprite(AssetRef<Engine::Sprite> sprite);
    // Shown instead, until it is none again.
    const AssetRef<Engine::Sprite>& OverrideSprite() const { return _overrideSprite; }
    void SetOverrideSprite(AssetRef<Engine::Sprite> sprite);
    const AssetRef<Engine::Sprite>& ShownSprite() const { return _overrideSprite ? _overrideSprite : _sprite; }

    ImageKind Kind() const { return _kind; }
    void SetKind(ImageKind kind);
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);
    Side FillSide() const { return _fillSide; }
    void SetFillSide(Side side);

    const Texture* MainTexture() const override;
    void BuildMesh(MeshBuilder& mesh) override;

    float PreferredWidth() const override;
    float PreferredHeight() const override;

private:
    void Changed();
    void MarkLayout();
    void BuildSliced(MeshBuilder& mesh, const Engine::Sprite& sprite) const;
    void BuildTiled(MeshBuilder& mesh, const Engine::Sprite& sprite) const;

    AssetRef<Engine::Sprite> _sprite, _overrideSprite;
    ImageKind _kind = ImageKind::Simple;
    float _fillAmount = 1;
    Side _fillSide = Side::Left;
};

// Shows a texture, also one whose content changes, such as a video's.
class RawImage : public Graphic {
public:
    RawImage() { _catchesPointer.reset(); }
    void Fields(FieldVisitor& v) override;

    const AssetRef<Engine::Texture>& Texture() const { return _texture; }
    void SetTexture(AssetRef<Engine::Texture> texture) { _texture = std::move(texture); }

    const Engine::Texture* MainTexture() const override { return _texture.Get(); }
    void BuildMesh(MeshBuilder& mesh) override;

private:
    AssetRef<Engine::Texture> _texture;
    Engine::Rect _part{0, 0, 1, 1};
};

}  // namespace Engine
