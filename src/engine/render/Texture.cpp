#include "engine/render/Texture.h"

#include <algorithm>
#include <cstring>

#include "engine/data/EnumNames.h"
#include "engine/render/PictureFile.h"

namespace Engine {
namespace {

constexpr std::size_t kChangesKept = 32;

}  // namespace

ENUM_NAMES(Blend, Name, Normal, Add)

PixelArea operator|(const PixelArea& a, const PixelArea& b) {
    if (a.IsEmpty()) return b;
    if (b.IsEmpty()) return a;
    const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

Texture::Texture(std::shared_ptr<PictureFile> file) : _file(std::move(file)) {
    _pixels.width = _file->Width();
    _pixels.height = _file->Height();
}

void Texture::Read() const { _pixels = _file->Read(); }

bool Texture::IsOpaque() const { return _file && _file->IsOpaque(); }

bool Texture::IsComing() const { return _file && _pixels.IsEmpty() && _file->IsComing(); }

void Texture::LetGo() const {
    if (_file) std::vector<std::uint8_t>().swap(_pixels.data);  // an assignment would keep the memory
}

void Texture::Replace(Pixels pixels) {
    _file.reset();
    _pixels = std::move(pixels);
    ++_version;
    _changes.clear();
}

void Texture::Write(int x, int y, const Pixels& part) {
    const int left = std::max(x, 0), right = std::min(x + part.width, Width());
    const int top = std::max(y, 0), bottom = std::min(y + part.height, Height());
    if (left >= right || top >= bottom) return;
    Content();
    _file.reset();
    for (int row = top; row < bottom; ++row) {
        std::memcpy(_pixels.At(left, row), part.At(left - x, row - y), std::size_t(4) * (right - left));
    }
    if (_changes.size() == kChangesKept) _changes.erase(_changes.begin());
    _changes.push_back({++_version, {left, top, right - left, bottom - top}});
}

PixelArea Texture::ChangedSince(std::uint32_t version) const {
    // Every version since must be known, or anything may have changed.
    if (version != _version && (_changes.empty() || _changes.front().version > version + 1)) {
        return {0, 0, Width(), Height()};
    }
    PixelArea changed;
    for (const Change& change : _changes) {
        if (change.version > version) changed = changed | change.area;
    }
    return changed;
}

Texture& Texture::Silhouette() const {
    if (_file) {
        if (!_silhouette) _silhouette = std::make_unique<Texture>(PictureFile::SilhouetteOf(*_file));
    } else if (!_silhouette || _silhouetteVersion != _version) {
        Pixels white = Content();
        for (std::size_t i = 0; i + 3 < white.data.size(); i += 4) std::memset(&white.data[i], 255, 3);
        if (_silhouette) {
            _silhouette->Replace(std::move(white));
        } else {
            _silhouette = std::make_unique<Texture>(std::move(white));
        }
        _silhouetteVersion = _version;
    }
    return *_silhouette;
}

}  // namespace Engine
