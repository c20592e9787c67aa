/*
 * Serves several installed font files as one Font, with FreeType reading and drawing them. Find()
 * looks a character up once and keeps the result; a new character is searched for in the files in
 * their order, and faces are opened on the way. The id of a glyph holds the face's number in its
 * upper 16 bits and the index within that face in the lower 16, and KerningBetween() and Draw()
 * take it apart again. A new language drops the kept glyphs but not the faces, so older ids still
 * lead to the same shapes.
 */
#include <ft2build.h>
#include <utf8proc.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <array>
#include <cmath>
#include <filesystem>

#include "engine/core/Error.h"
#include "engine/text/Font.h"
#include "engine/text/Kerning.h"
#include "engine/text/Localization.h"

namespace Engine {
namespace {

constexpr std::string_view kFolder = "/usr/share/fonts/";

// Latin fonts draw these too narrow and too low for their neighbours in Chinese and Japanese.
constexpr std::u32string_view kSharedPunctuation = U"“”‘’…—·";

// The closing function is part of the type, so the pointers below need no room for a deleter.
template <class T, auto Close>
struct Closer {
    void operator()(T* object) const { Close(object); }
};
using LibraryPtr =
    std::unique_ptr<std::remove_pointer_t<FT_Library>, Closer<std::remove_pointer_t<FT_Library>, FT_Done_FreeType>>;
using FacePtr = std::unique_ptr<std::remove_pointer_t<FT_Face>, Closer<std::remove_pointer_t<FT_Face>, FT_Done_Face>>;
using StrokerPtr =
    std::unique_ptr<std::remove_pointer_t<FT_Stroker>, Closer<std::remove_pointer_t<FT_Stroker>, FT_Stroker_Done>>;
using GlyphPtr =
    std::unique_ptr<std::remove_pointer_t<FT_Glyph>, Closer<std::remove_pointer_t<FT_Glyph>, FT_Done_Glyph>>;

GlyphPicture PictureOf(const FT_Bitmap& bitmap, int left, int top) {
    GlyphPicture picture{
        .left = left, .top = top, .width = static_cast<int>(bitmap.width), .height = static_cast<int>(bitmap.rows)};
    for (int y = 0; y < picture.height; ++y) {
        // The pitch is the distance between rows in bytes and can be more than the width, so rows
        // are copied one at a time to lie without gaps.
        const std::uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        picture.coverage.insert(picture.coverage.end(), row, row + picture.width);
    }
    return picture;
}

// A stroker's border runs backwards through counters that are narrower than it, and leaves a hole there. All that lies
// within the border's width of the face belongs to it.
void FillCounters(GlyphPicture& grown, const GlyphPicture& face, float width) {
    // For a width of 2 the reach is 1.5, so one row above and below is searched, and the span is
    // one pixel to either side in all three rows.
    const float reach = width - 0.5f;
    const int rows = static_cast<int>(reach);
    // For each row of the face, how many covered pixels lie left of a place.
    std::vector<int> sums(static_cast<std::size_t>(face.height * (face.width + 1)));
    // Each row has one place more than the face has pixels, and its first stays 0. Coverages of
    // 200, 50 and 255 give 0, 1, 1, 2, so two lookups tell whether a stretch of a row holds a
    // covered pixel.
    const auto sum = [&](int x, int y) -> int& { return sums[static_cast<std::size_t>(y * (face.width + 1) + x)]; };
    for (int y = 0; y < face.height; ++y) {
        for (int x = 0; x < face.width; ++x) {
            sum(x + 1, y) = sum(x, y) + (face.coverage[static_cast<std::size_t>(y * face.width + x)] >= 128);
        }
    }
    // From places in the grown picture to places in the face. Tops count upwards but rows
    // downwards, so the vertical difference is taken the other way round: with tops of 14 and 16,
    // row 2 of the grown picture is the face's row 0.
    const int dx = grown.left - face.left, dy = face.top - grown.top;
    const auto isNear = [&](int x, int y) {
        for (int row = std::max(y - rows, 0); row <= std::min(y + rows, face.height - 1); ++row) {
            const auto away = static_cast<float>(row - y);
            const int span = static_cast<int>(std::sqrt(reach * reach - away * away));
            const int from = std::max(x - span, 0), to = std::min(x + span + 1, face.width);
            // Beside the face the stretch is empty and its ends may lie outside the row, so they
            // are compared before sums are read.
            if (from < to && sum(to, row) > sum(from, row)) return true;
        }
        return false;
    };
    for (int y = 0; y < grown.height; ++y) {
        for (int x = 0; x < grown.width; ++x) {
            std::uint8_t& coverage = grown.coverage[static_cast<std::size_t>(y * grown.width + x)];
            if (coverage < 255 && isNear(x + dx, y + dy)) coverage = 255;
        }
    }
}

class FileFont : public Font {
public:
    FileFont(const std::vector<FontFile>& files, Localization& localization) : _localization(localization) {
        FT_Library library = nullptr;
        if (FT_Init_FreeType(&library)) throw Exception("FreeType didn't start");
        _library.reset(library);
        FT_Stroker stroker = nullptr;
        if (FT_Stroker_New(library, &stroker)) throw Exception("FreeType has no stroker");
        _stroker.reset(stroker);
        for (const FontFile& file : files) {
            const std::string path = std::string(kFolder) + file.file;
            // The order is kept, since it decides which file a character comes from.
            if (std::filesystem::exists(path)) _files.push_back({path, file.faces});
        }
        // The first installed file sets the line's measures for all the others, so the font can't
        // be made when that one is unreadable.
        const Face* first = _files.empty() ? nullptr : FaceOf(0);
        if (!first) throw Exception("none of its files is installed");
        _ascent = InEms(*first, first->face->ascender);
        // FreeType counts the descender as negative below the baseline, while _descent is a
        // positive share.
        _descent = InEms(*first, -first->face->descender);
    }

    // The reference is good until a change of language, when ChooseFaces() frees the blocks. The
    // character must be below 0x110000, where _blocks ends. U+4E2D is place 0x2D of block 0x4E.
    const Glyph& Find(char32_t c) override {
        if (_version != _localization.Version()) ChooseFaces();
        std::unique_ptr<Block>& block = _blocks[c / kBlock];
        if (!block) block = std::make_unique<Block>();
        std::optional<Glyph>& known = (*block)[c % kBlock];
        if (!known) known = Look(c);
        return *known;
    }

    float KerningBetween(char32_t left, char32_t right) override {
        const std::uint32_t glyph = Find(left).id, next = Find(right).id;
        // An index of 0 is the empty box, which has no kerning. Characters from different faces
        // have no common table either.
        if ((glyph & 0xFFFF) == 0 || glyph >> 16 != next >> 16) return 0;
        Face& face = _faces[glyph >> 16];
        if (!face.kerning) face.kerning = std::make_unique<Kerning>(_files[face.file].path, face.index);
        return face.kerning->Between(left, right);
    }

    GlyphPicture Draw(std::uint32_t glyph, float pixels, float outline) override {
        const FT_Face face = _faces[glyph >> 16].face.get();
        // FreeType takes sizes in 64ths of a point, and at 72 dots per inch a point is a pixel:
        // 12.5 pixels become 800.
        const auto size = static_cast<FT_F26Dot6>(std::lround(pixels * 64));
        if (FT_Set_Char_Size(face, 0, size, 72, 72) ||
            FT_Load_Glyph(face, glyph & 0xFFFF, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) {
            return {};
        }
        FT_Glyph shape = nullptr;
        // The shape has to be copied out before FT_Render_Glyph(), which turns the glyph in the
        // face's slot into a bitmap.
        if (outline > 0 && FT_Get_Glyph(face->glyph, &shape)) return {};
        GlyphPtr owner(shape);
        if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};
        const GlyphPicture plain = PictureOf(face->glyph->bitmap, face->glyph->bitmap_left, face->glyph->bitmap_top);
        if (outline <= 0) return plain;

        // The radius is the whole outline, not half of it, since only the part outside the contour
        // adds to the glyph.
        FT_Stroker_Set(_stroker.get(), std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        // Both calls put a new glyph in the place of the old one, which they free, unless they fail.
        owner.release();
        const bool failed = FT_Glyph_StrokeBorder(&shape, _stroker.get(), false, true) ||
                            FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true);
        // Whichever glyph is there now, the old or a new one, is owned again before the early
        // return, so it is freed in both cases.
        owner.reset(shape);
        if (failed) return {};
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        GlyphPicture grown = PictureOf(drawn->bitmap, drawn->left, drawn->top);
        FillCounters(grown, plain, outline);
        return grown;
    }

private:
    static constexpr std::size_t kBlock = 256;
    using Block = std::array<std::optional<Glyph>, kBlock>;

    struct Face {
        FacePtr face;
        std::size_t file;
        int index;
        std::unique_ptr<Kerning> kerning = nullptr;  // made when it is first asked for
    };
    struct File {
        std::string path;
        std::map<std::string, int, std::less<>> faces;
    };

    static float InEms(const Face& face, long units) {
        return static_cast<float>(units) / static_cast<float>(face.face->units_per_EM);
    }

    void ChooseFaces() {
        _version = _localization.Version();
        // The version can change while the language stays the same; the kept glyphs are then still
        // right.
        if (_language == _localization.Language()) return;
        _language = _localization.Language();
        for (auto& block : _blocks) block.reset();
    }

    // The file's face for the language, opened when it is first needed; null when it can't be read.
    const Face* FaceOf(std::size_t file) {
        const auto chosen = _files[file].faces.find(_language);
        // A language that the file doesn't list gets the first face.
        const int index = chosen == _files[file].faces.end() ? 0 : chosen->second;
        const auto known =
            std::ranges::find_if(_faces, [&](const Face& face) { return face.file == file && face.index == index; });
        // A face that failed before is remembered as null, so it is neither tried nor logged
        // again.
        if (known != _faces.end()) return known->face ? &*known : nullptr;
        FT_Face face = nullptr;
        // Faces made only of bitmaps are turned down, as Draw() loads nothing but outlines. Such a
        // face did open, so it must be closed here.
        if (FT_New_Face(_library.get(), _files[file].path.c_str(), index, &face) || !FT_IS_SCALABLE(face)) {
            Log::Warning("font file \"" + _files[file].path + "\" can't be read");
            if (face) FT_Done_Face(face);
            face = nullptr;
        }
        // This can move the whole vector, so a pointer from an earlier call must not be used after
        // it. Positions stay the same, because faces are never removed, and glyph ids depend on
        // that.
        _faces.push_back({FacePtr(face), file, index});
        return face ? &_faces.back() : nullptr;
    }

    Glyph Look(char32_t c) {
        const bool shared = kSharedPunctuation.find(c) != std::u32string_view::npos &&
                            (_language.starts_with("Chinese") || _language == "Japanese");
        for (std::size_t i = 0; i < _files.size(); ++i) {
            // For shared punctuation the search starts at the second file and comes to the first
            // one last: 1, 2, 0 with three files. With a single file the remainder leads back to
            // it.
            const Face* face = FaceOf((i + shared) % _files.size());
            const FT_UInt index = face ? FT_Get_Char_Index(face->face.get(), c) : 0;
            if (index) return GlyphOf(*face, index, c);
        }
        // Marks that only change their neighbours show nothing of their own; for others stands the empty box.
        const Face* first = FaceOf(0);
        if (!first || utf8proc_charwidth(static_cast<utf8proc_int32_t>(c)) == 0) return {};
        return GlyphOf(*first, 0, c);
    }

    // The face must be the element of _faces itself, not a copy, since its number is worked out
    // from its address. Index 36 of face 2 becomes 2 << 16 | 36 = 131108.
    Glyph GlyphOf(const Face& face, FT_UInt index, char32_t c) {
        FT_Fixed advance = 0;
        FT_Get_Advance(face.face.get(), index, FT_LOAD_NO_SCALE, &advance);
        const auto number = static_cast<std::uint32_t>(&face - _faces.data());
        const auto category = utf8proc_category(static_cast<utf8proc_int32_t>(c));
        return {number << 16 | index, InEms(face, advance), category != UTF8PROC_CATEGORY_ZS};
    }

    Localization& _localization;
    int _version = -1;
    std::string _language;
    // Members are destroyed from the last to the first. The library has to stand before the
    // stroker and the faces, for closing it also ends the faces that are still open.
    LibraryPtr _library;
    StrokerPtr _stroker;
    std::vector<File> _files;
    std::vector<Face> _faces;  // a glyph's id begins with its face's number
    // 4352 pointers; a block is made when the first of its characters is asked for.
    std::array<std::unique_ptr<Block>, 0x110000 / kBlock> _blocks;
};

}  // namespace

// Each font starts a FreeType library of its own and keeps a reference to the Localization, which
// has to outlive it.
std::unique_ptr<Font> OpenFont(const std::vector<FontFile>& files) {
    return std::make_unique<FileFont>(files, App::Current().Part<Localization>());
}

}  // namespace Engine
