#pragma once

#include <string>
#include <string_view>

#include "engine/render/Texture.h"

namespace Engine {

// The picture of a PNG, JPEG or baked file. Throws when it is none of them, is broken, or claims to be larger than
// anything that is drawn; that is seen in its first bytes, before room is made for it.
Pixels ReadPicture(std::string_view file);
// Its size alone, from those first bytes. Throws in the same cases, as far as they show it.
PixelArea SizeOfPicture(std::string_view file);

// A baked file: plain pixels under Zstandard, which are read much faster than a PNG.
std::string BakePicture(const Pixels& pixels);
bool IsBaked(std::string_view file);

// A PNG file, made quickly rather than small. Transparency is kept only on request.
std::string WritePng(const Pixels& pixels, bool transparent = false);
// Throws when the file can't be written.
void SavePng(const Pixels& pixels, const std::string& path, bool transparent = false);

// Gives clear pixels the colours of their neighbours, so that no dark fringe shows when the picture is scaled.
void SpreadColors(Pixels& pixels);

}  // namespace Engine
