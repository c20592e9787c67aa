// Puts pictures of the game side by side, small enough for a page that many open.

#include <SDL2/SDL_image.h>

#include <string>
#include <vector>

#include "engine/core/Arguments.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "engine/render/Pictures.h"

using namespace Engine;

namespace {

constexpr const char* kUsage = "usage: omber-strip out.jpg picture.png...   in rows of two, each a third as large\n";
constexpr int kTimes = 3, kColumns = 2, kGap = 8, kQuality = 88;

// The mean of all pixels that one stands for now.
void DrawSmaller(const Pixels& picture, Pixels& strip, int left, int top) {
    // The division drops what is left over at the right and lower edges: of 100 pixels, 99 become
    // 33.
    for (int y = 0; y < picture.height / kTimes; ++y) {
        for (int x = 0; x < picture.width / kTimes; ++x) {
            for (int part = 0; part < 4; ++part) {
                int sum = 0;
                for (int i = 0; i < kTimes * kTimes; ++i) {
                    // i walks through the square of nine row by row: 5 is column 2 of row 1.
                    sum += picture.At(x * kTimes + i % kTimes, y * kTimes + i / kTimes)[part];
                }
                strip.At(left + x, top + y)[part] = static_cast<std::uint8_t>(sum / (kTimes * kTimes));
            }
        }
    }
}

void SaveJpeg(Pixels& pixels, const std::string& path) {
    // The surface borrows the memory of pixels and doesn't copy it, so pixels must outlive it.
    // Freeing the surface leaves that memory alone.
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data.data(), pixels.width, pixels.height, 32, 4 * pixels.width,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (!surface || IMG_SaveJPG(surface.get(), path.c_str(), kQuality) != 0) {
        throw Exception(path + " can't be written: " + SDL_GetError());
    }
}

}  // namespace

int main(int count, char** words) {
    return RunProgram("omber-strip", kUsage, [&] {
        std::vector<std::string> files;
        for (Arguments arguments{count, words}; arguments.Next();) files.emplace_back(arguments.Word());
        // The first word is the file to write, so at least two are needed.
        if (files.size() < 2) throw Exception("no pictures were named");
        std::vector<Pixels> pictures;
        for (std::size_t i = 1; i < files.size(); ++i) pictures.push_back(ReadPicture(Files::Read(files[i])));

        const int width = pictures[0].width / kTimes, height = pictures[0].height / kTimes;
        // Rounded up: three pictures take two rows.
        const int rows = (static_cast<int>(pictures.size()) + kColumns - 1) / kColumns;
        // Gaps stand only between pictures, hence one less: two of width 100 make 208.
        Pixels strip(kColumns * (width + kGap) - kGap, rows * (height + kGap) - kGap);
        // White and opaque, which shows in the gaps and in the empty last place when the number of
        // pictures is odd.
        strip.data.assign(strip.data.size(), 255);
        for (int i = 0; const Pixels& picture : pictures) {
            // Sizes are compared after the division, so widths of 300 and 302 both count as 100.
            if (picture.width / kTimes != width || picture.height / kTimes != height) {
                throw Exception("the pictures differ in size");
            }
            // Picture 3 goes to column 1 of row 1.
            DrawSmaller(picture, strip, i % kColumns * (width + kGap), i / kColumns * (height + kGap));
            ++i;
        }
        SaveJpeg(strip, files[0]);
        return 0;
    });
}
