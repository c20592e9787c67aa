#pragma once

#include <cstddef>

namespace Engine {

// Memory for the textures of SDL's software renderer. The system only gives new memory when it is first written to,
// which can take longer than filling it; so workers do that before the main thread needs it.
namespace PictureMemory {

// From now on SDL takes what is ready, if it fits. Once, at any time.
void GiveToSdl();
// No window draws that way: nothing more is made ready.
void SetNeeded(bool needed);

// Makes one block ready; for workers.
void Prepare(std::size_t bytes);
// Gives back what nobody has taken.
void Release();

}  // namespace PictureMemory
}  // namespace Engine
