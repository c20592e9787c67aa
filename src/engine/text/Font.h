#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/App.h"
#include "engine/data/AssetRef.h"
#include "engine/render/Texture.h"

namespace Engine {

class Assets;
class GlyphPages;

// How much of each pixel a glyph covers, rows from the top.
struct GlyphPicture {
    int left = 0, top = 0;  // from the pen to the upper left corner; up is positive
    int width = 0, height = 0;
    std::vector<std::uint8_t> coverage;
};

// A font with its fall-backs. All measures are shares of the size.
class Font : public Asset {
public:
    struct Glyph {
        std::uint32_t id = 0;
        float advance = 0;
        bool isVisible = false;
    };

    Font();

    // The same for all of a text's characters, whichever fall-back they come from.
    float Ascent() const { return _ascent; }
    float LineHeight() const { return _ascent + _descent; }

    virtual const Glyph& Find(char32_t c) = 0;
    // Whether it has a shape for a character, or needs none. For others it draws an empty box.
    bool Has(char32_t c) {
        const Glyph& glyph = Find(c);
        return !glyph.isVisible || (glyph.id & 0xFFFF) != 0;
    }
    // What is added to the width of a character before this neighbour.
    virtual float KerningBetween(char32_t /*left*/, char32_t /*right*/) { return 0; }
    // At this size in pixels; with an outline, the glyph grown by its width.
    virtual GlyphPicture Draw(std::uint32_t glyph, float pixels, float outline) = 0;

    // Never used again for another font.
    std::uint32_t Id() const { return _id; }

protected:
    float _ascent = 0.8f, _descent = 0.2f;

private:
    std::uint32_t _id;
};

// Narrow characters are half an em wide and wide ones one em, lines one em high; all glyphs are plain blocks. Layouts
// that are tested with it don't depend on installed fonts.
class BlockFont : public Font {
public:
    const Glyph& Find(char32_t c) override;
    GlyphPicture Draw(std::uint32_t glyph, float pixels, float outline) override;
};

// One file of a font, relative to the system's fonts.
struct FontFile {
    std::string file;
    // Which face of the file is for which language; the first face is for all others.
    std::map<std::string, int, std::less<>> faces;

    void Fields(FieldVisitor& v) {
        v("file", file);
        v("faces", faces);
    }
};

// Characters come from the first file that has them. Files that aren't installed are left out; throws when none is
// there.
std::unique_ptr<Font> OpenFont(const std::vector<FontFile>& files);

// What a project's file says of texts. The first font is the one of all texts that name none.
struct TextProject {
    struct NamedFont {
        std::string name;
        std::vector<FontFile> files;

        void Fields(FieldVisitor& v) {
            v("name", name);
            v("files", files);
        }
    };
    struct NamedIcon {
        std::string name, sprite;

        void Fields(FieldVisitor& v) {
            v("name", name);
            v("sprite", sprite);
        }
    };

    std::vector<NamedFont> fonts;
    std::vector<NamedIcon> textIcons;

    void Fields(FieldVisitor& v) {
        v("fonts", fonts);
        v("textIcons", textIcons);
    }
};

// A small picture inside a text, written ":name:", one em high.
struct TextIcon {
    std::string name;
    AssetRef<Sprite> sprite;
};

// The fonts and icons that a project names, and the pictures of all glyphs in use.
class Fonts : public AppPart {
public:
    explicit Fonts(App& app);
    ~Fonts() override;

    void Use(TextProject project);

    // Of texts that name no font: the project's, or else blocks.
    const AssetRef<Font>& Default() const { return _default ? _default : _blocks; }

    void AddIcon(std::string name, AssetRef<Sprite> sprite) { _icons.push_back({std::move(name), std::move(sprite)}); }
    const std::vector<TextIcon>& Icons() const { return _icons; }

    GlyphPages& Pages() { return *_pages; }

private:
    Assets& _assets;
    std::vector<TextProject::NamedFont> _named;
    AssetRef<Font> _default, _blocks;
    std::vector<TextIcon> _icons;
    std::unique_ptr<GlyphPages> _pages;
};

}  // namespace Engine
