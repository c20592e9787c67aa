#pragma once

#include <cstddef>

namespace Engine {

// Memory for SDL's pictures. The system only gives new memory when it is first written to, which can take longer than
// filling it; so workers do that before the main thread needs it, and what a frame needs for a moment is kept for the
// next one.
namespace PictureMemory {

// From now on SDL takes its memory here. Once, at any time.
void GiveToSdl();
// No window draws in memory: nothing more is made ready.
void SetNeeded(bool needed);

// Makes one block ready for a picture that lasts; for workers.
void Prepare(std::size_t bytes);
// Gives back what nobody has taken.
void Release();
// Has one block ready at any time, all of the same size: makes the next one if it was taken; for workers.
void KeepSpare(std::size_t bytes);

// While it lives, SDL makes pictures that last. All others are taken for the scaled copies that it draws and drops.
class Lasting {
public:
    Lasting();
    Lasting(const Lasting&) = delete;
    Lasting& operator=(const Lasting&) = delete;
    ~Lasting();
};

}  // namespace PictureMemory
}  // namespace Engine
