// Prints in which frame each step of some asynchronous work runs.

#include <cstdio>

#include "async/Tour.h"

int main() {
    Tavrin::Tessel::Tour([](int frame, std::string_view step) {
        std::printf("frame %2d  %.*s\n", frame, static_cast<int>(step.size()), step.data());
    });
}
