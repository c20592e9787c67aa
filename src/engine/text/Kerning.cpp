/*
 * Measures with HarfBuzz how far a font moves two neighbouring characters together or apart. A
 * pair is shaped once, the advance of its first glyph is compared with the advance that glyph has
 * alone, and the difference is remembered by pair. All measuring goes through one buffer, which is
 * emptied for each pair.
 */
#include "engine/text/Kerning.h"

#include <hb.h>

namespace Engine {
namespace {

template <class T, auto Destroy>
struct Closer {
    void operator()(T* object) const { Destroy(object); }
};
using BlobPtr = std::unique_ptr<hb_blob_t, Closer<hb_blob_t, hb_blob_destroy>>;
using FacePtr = std::unique_ptr<hb_face_t, Closer<hb_face_t, hb_face_destroy>>;
using FontPtr = std::unique_ptr<hb_font_t, Closer<hb_font_t, hb_font_destroy>>;
using BufferPtr = std::unique_ptr<hb_buffer_t, Closer<hb_buffer_t, hb_buffer_destroy>>;

}  // namespace

struct Kerning::Shaper {
    FontPtr font;
    BufferPtr buffer{hb_buffer_create()};
    float unitsPerEm = 1;

    Shaper(const std::string& file, int index) {
        const BlobPtr blob(hb_blob_create_from_file(file.c_str()));
        const FacePtr face(hb_face_create(blob.get(), static_cast<unsigned>(index)));
        // HarfBuzz counts references: the font holds the face and the face holds the blob, so both
        // may be let go at the end of this constructor.
        font.reset(hb_font_create(face.get()));
        unitsPerEm = static_cast<float>(hb_face_get_upem(face.get()));
    }
};

Kerning::Kerning(const std::string& file, int face) : _shaper(std::make_unique<Shaper>(file, face)) {}
Kerning::~Kerning() = default;

float Kerning::Between(char32_t left, char32_t right) {
    // The left character fills the upper half of the key, so "AV" and "VA" are remembered apart.
    const auto [known, isNew] = _known.try_emplace(std::uint64_t(left) << 32 | right);
    if (isNew) known->second = Measure(left, right);
    return known->second;
}

float Kerning::Measure(char32_t left, char32_t right) const {
    hb_buffer_t* const buffer = _shaper->buffer.get();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add(buffer, left, 0);
    hb_buffer_add(buffer, right, 1);
    // Clearing the buffer has also dropped its content type, script and direction. The type must
    // be set before the guess, which reads the characters as Unicode.
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_guess_segment_properties(buffer);
    // Both are drawn as they are, one by one.
    const hb_feature_t noLigatures[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'a', 'l', 't'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
    hb_shape(_shaper->font.get(), buffer, noLigatures, std::size(noLigatures));

    unsigned count = 0;
    const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer, nullptr);
    // Characters that merge or split into another number of glyphs have no single distance between
    // them.
    if (count != 2) return 0;
    // After shaping, codepoint holds the glyph's index. With 1000 units per em, an advance of 520
    // in the pair and 600 alone gives -0.08.
    const hb_position_t alone = hb_font_get_glyph_h_advance(_shaper->font.get(), glyphs[0].codepoint);
    return static_cast<float>(places[0].x_advance - alone) / _shaper->unitsPerEm;
}

}  // namespace Engine
