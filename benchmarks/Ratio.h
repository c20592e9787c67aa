#pragma once

// Comparisons of two costs, which mean the same on every machine. ./bench prints a line for each, here
// "ratio scene_frame 2.13": a frame costs 2.13 times the calls.
//
//     RATIO(scene_frame) {
//         World world(10'000);  // not measured
//         return CostRatio([&] { world.Frame(); }, [&] { world.Calls(); });
//     }

#include "engine/core/FunctionRef.h"

// How many times the cost of `base` the work costs. Both are called many times, by turns.
double CostRatio(Engine::FunctionRef<void()> work, Engine::FunctionRef<void()> base);
// How many times as long it takes, for work that waits for other threads. Long work needs fewer samples.
inline constexpr int kSamples = 41;
double TimeRatio(Engine::FunctionRef<void()> work, Engine::FunctionRef<void()> base, int samples = kSamples);

// Makes the compiler believe that the value is needed, so that it can't leave out what computes it.
template <class T>
void Keep(const T& value) {
    asm volatile("" : : "r"(&value) : "memory");
}

struct RatioEntry {
    RatioEntry(const char* name, double (*measure)());
};

#define RATIO(name)                                          \
    static double name##Ratio();                             \
    static const RatioEntry name##Entry(#name, name##Ratio); \
    static double name##Ratio()
