#include "engine/render/Pictures.h"

#include <SDL2/SDL_image.h>
#include <png.h>
#include <zstd.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <memory>
#include <optional>
#include <utility>

#include "engine/core/Error.h"

namespace Engine {
namespace {

constexpr int kLargestSide = 8192;
constexpr std::int64_t kLargestArea = 32 << 20;  // pixels

// Before the width and the height, four bytes each, and the packed pixels.
constexpr std::string_view kBakedMark = "\x89PIX";
constexpr std::size_t kBakedHeader = 12;
constexpr int kBakedLevel = 12;  // higher ones take much longer and gain little

enum class Format { Baked, Png, Jpeg };
struct Header {
    Format format;
    int width, height;
};

struct Bytes {
    std::string_view data;
    std::uint32_t At(std::size_t offset, int count) const {
        std::uint32_t value = 0;
        for (int i = 0; i < count; ++i) value = value << 8 | static_cast<std::uint8_t>(data[offset + i]);
        return value;
    }
};

std::optional<Header> ReadHeader(std::string_view file) {
    const Bytes bytes{file};
    const auto sized = [&](Format format, std::size_t at) {
        constexpr std::uint32_t kMost = 0x7FFFFFFF;
        return Header{format, static_cast<int>(std::min(bytes.At(at, 4), kMost)),
                      static_cast<int>(std::min(bytes.At(at + 4, 4), kMost))};
    };
    if (IsBaked(file)) return sized(Format::Baked, kBakedMark.size());
    if (file.starts_with("\x89PNG\r\n\x1a\n") && file.size() >= 24 && file.substr(12, 4) == "IHDR") {
        return sized(Format::Png, 16);
    }
    if (!file.starts_with("\xFF\xD8")) return std::nullopt;
    // A JPEG is a row of marked pieces; the one with the size comes before the picture itself.
    for (std::size_t at = 2; at + 9 <= file.size();) {
        if (bytes.At(at, 1) != 0xFF) return std::nullopt;
        const std::uint32_t mark = bytes.At(at + 1, 1);
        if (mark == 0) return std::nullopt;
        if (mark == 0xFF) {
            ++at;
            continue;
        }
        if (mark == 0x01 || (mark >= 0xD0 && mark <= 0xD7)) {  // they stand alone
            at += 2;
            continue;
        }
        const bool hasSize = mark >= 0xC0 && mark <= 0xCF && mark != 0xC4 && mark != 0xC8 && mark != 0xCC;
        if (hasSize) {
            return Header{Format::Jpeg, static_cast<int>(bytes.At(at + 7, 2)), static_cast<int>(bytes.At(at + 5, 2))};
        }
        at += 2 + std::max(bytes.At(at + 2, 2), 2u);
    }
    return std::nullopt;
}

// Straight into the picture's own memory: touching that of several megabytes twice takes longer than inflating them.
Pixels ReadPng(std::string_view file, int width, int height) {
    Pixels pixels(width, height);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_memory(&image, file.data(), file.size())) {
        image.format = PNG_FORMAT_RGBA;
        if (png_image_finish_read(&image, nullptr, pixels.data.data(), 0, nullptr)) return pixels;
    }
    throw Exception(std::string("the picture is broken: ") + image.message);
}

Pixels ReadBaked(std::string_view file, int width, int height) {
    Pixels pixels(width, height);
    const std::string_view packed = file.substr(kBakedHeader);
    const std::size_t size = ZSTD_decompress(pixels.data.data(), pixels.data.size(), packed.data(), packed.size());
    if (ZSTD_isError(size)) throw Exception(std::string("the picture is broken: ") + ZSTD_getErrorName(size));
    if (size != pixels.data.size()) throw Exception("the picture is broken: it ends too early");
    return pixels;
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

Pixels ReadJpeg(std::string_view file, int width, int height) {
    [[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_JPG);  // once, whichever thread comes first
    // By its own reader: IMG_Load would try all others too.
    const std::unique_ptr<SDL_RWops, decltype(&SDL_FreeRW)> stream(
        SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_FreeRW);
    const Surface loaded(IMG_LoadJPG_RW(stream.get()));
    if (!loaded) throw Exception(std::string("the picture is broken: ") + IMG_GetError());
    if (loaded->w != width || loaded->h != height) throw Exception("the picture isn't as large as it claims to be");
    const Surface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) throw Exception(std::string("the picture can't be used: ") + SDL_GetError());
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y) {
        const auto* row = static_cast<const std::uint8_t*>(surface->pixels) + std::ptrdiff_t(y) * surface->pitch;
        std::memcpy(pixels.At(0, y), row, std::size_t(4) * width);
    }
    return pixels;
}

Header CheckedHeader(std::string_view file) {
    const std::optional<Header> header = ReadHeader(file);
    if (!header) throw Exception("the file is neither a PNG nor a JPEG picture");
    const auto [format, width, height] = *header;
    if (width <= 0 || height <= 0 || width > kLargestSide || height > kLargestSide ||
        std::int64_t(width) * height > kLargestArea) {
        throw Exception("the picture claims to be " + std::to_string(width) + " x " + std::to_string(height) +
                        " pixels");
    }
    return *header;
}

}  // namespace

PixelArea SizeOfPicture(std::string_view file) {
    const Header header = CheckedHeader(file);
    return {0, 0, header.width, header.height};
}

Pixels ReadPicture(std::string_view file) {
    const auto [format, width, height] = CheckedHeader(file);
    switch (format) {
        case Format::Baked: return ReadBaked(file, width, height);
        case Format::Png: return ReadPng(file, width, height);
        case Format::Jpeg: return ReadJpeg(file, width, height);
    }
    std::unreachable();
}

bool IsBaked(std::string_view file) { return file.starts_with(kBakedMark) && file.size() >= kBakedHeader; }

std::string BakePicture(const Pixels& pixels) {
    std::string file(kBakedMark);
    for (const int side : {pixels.width, pixels.height}) {
        for (int shift = 24; shift >= 0; shift -= 8) file += static_cast<char>(side >> shift);
    }
    file.resize(kBakedHeader + ZSTD_compressBound(pixels.data.size()));
    const std::size_t size = ZSTD_compress(&file[kBakedHeader], file.size() - kBakedHeader, pixels.data.data(),
                                           pixels.data.size(), kBakedLevel);
    if (ZSTD_isError(size)) throw Exception(std::string("the picture can't be baked: ") + ZSTD_getErrorName(size));
    file.resize(kBakedHeader + size);
    return file;
}

void SpreadColors(Pixels& pixels) {
    // The last trace of a shadow is as good as clear: whoever drew it rounded its colour to black.
    const auto isClear = [](const std::uint8_t* pixel) { return pixel[3] < 8; };
    const int width = pixels.width, height = pixels.height;
    // Whether anything shows in a column of three pixels, with an empty column at both ends. Most of a sheet is clear.
    std::vector<std::uint8_t> shows(std::size_t(width) + 2);
    for (int y = 0; y < height; ++y) {
        const std::uint8_t *above = pixels.At(0, std::max(y - 1, 0)), *row = pixels.At(0, y),
                           *below = pixels.At(0, std::min(y + 1, height - 1));
        for (int x = 0; x < width; ++x) shows[x + 1] = above[4 * x + 3] | row[4 * x + 3] | below[4 * x + 3];
        for (int x = 0; x < width; ++x) {
            std::uint8_t* pixel = pixels.At(x, y);
            if (!isClear(pixel) || (shows[x] | shows[x + 1] | shows[x + 2]) == 0) continue;
            int sum[3] = {}, count = 0;
            for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, height - 1); ++ny) {
                for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, width - 1); ++nx) {
                    const std::uint8_t* neighbour = pixels.At(nx, ny);
                    if (isClear(neighbour)) continue;
                    for (int c = 0; c < 3; ++c) sum[c] += neighbour[c];
                    ++count;
                }
            }
            for (int c = 0; count > 0 && c < 3; ++c) pixel[c] = static_cast<std::uint8_t>(sum[c] / count);
        }
    }
}

std::string WritePng(const Pixels& pixels, bool transparent) {
    if (pixels.IsEmpty()) throw Exception("an empty picture has no PNG file");
    std::vector<std::uint8_t> packed;
    const std::uint8_t* data = pixels.data.data();
    if (!transparent) {
        packed.resize(std::size_t(3) * pixels.width * pixels.height);
        for (std::size_t from = 0, to = 0; to < packed.size(); from += 4, to += 3) {
            std::memcpy(&packed[to], &pixels.data[from], 3);
        }
        data = packed.data();
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.format = transparent ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    std::string file(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = file.size();
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, data, 0, nullptr)) {
        throw Exception(std::string("the picture can't be written: ") + image.message);
    }
    file.resize(size);
    return file;
}

void SavePng(const Pixels& pixels, const std::string& path, bool transparent) {
    const std::string file = WritePng(pixels, transparent);
    std::ofstream stream(path, std::ios::binary);
    stream.write(file.data(), static_cast<std::streamsize>(file.size()));
    if (!stream.flush()) throw Exception("the file \"" + path + "\" can't be written");
}

}  // namespace Engine
