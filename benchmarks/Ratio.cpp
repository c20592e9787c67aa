/*
 * Runs the registered measurements and prints a line for each. RatioEntry objects, which are
 * static in other sources, fill a list before main begins; main sorts it by name and calls each
 * measure whose name contains the first argument. CostRatio and TimeRatio choose a clock and a
 * number of samples and share the rest, which takes the median of many quotients.
 */
#include "Ratio.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <string_view>
#include <vector>

namespace {

struct Entry {
    std::string_view name;
    double (*measure)();
};

// The list is built at the first call, so entries can register in whatever order the static
// objects of the sources are built.
std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}

using Stopwatch = double (*)();

// In processor time, which other programs on the machine disturb least.
double ProcessorTime() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }
double WorldTime() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double Seconds(Stopwatch now, Engine::FunctionRef<void()> work, int calls) {
    const double start = now();
    for (int i = 0; i < calls; ++i) work();
    return now() - start;
}

// So many calls that the clock's steps don't matter.
int CallsOfOneSample(Stopwatch now, Engine::FunctionRef<void()> work) {
    // Doubles until a sample lasts 5 ms: work of 1 ms is tried with 1, 2 and 4 calls and stays at
    // 8. The limit of 1 << 28 ends the loop for work that costs nothing.
    int calls = 1;
    while (Seconds(now, work, calls) < 0.005 && calls < 1 << 28) calls *= 2;
    return calls;
}

double Ratio(Stopwatch now, int samples, Engine::FunctionRef<void()> work, Engine::FunctionRef<void()> base) {
    const int workCalls = CallsOfOneSample(now, work), baseCalls = CallsOfOneSample(now, base);
    std::vector<double> ratios(static_cast<std::size_t>(samples));
    for (double& ratio : ratios) {
        const double workTime = Seconds(now, work, workCalls) / workCalls;
        ratio = workTime / (Seconds(now, base, baseCalls) / baseCalls);
    }
    // Puts only the middle element in its place, index 20 of 41, so a few disturbed samples don't
    // move the result.
    std::ranges::nth_element(ratios, ratios.begin() + ratios.size() / 2);
    return ratios[ratios.size() / 2];
}

}  // namespace

RatioEntry::RatioEntry(const char* name, double (*measure)()) { Entries().push_back({name, measure}); }

double CostRatio(Engine::FunctionRef<void()> work, Engine::FunctionRef<void()> base) {
    return Ratio(ProcessorTime, kSamples, work, base);
}
double TimeRatio(Engine::FunctionRef<void()> work, Engine::FunctionRef<void()> base, int samples) {
    return Ratio(WorldTime, samples, work, base);
}

int main(int count, char** arguments) {
    const std::string_view filter = count > 1 ? arguments[1] : "";
    std::ranges::sort(Entries(), {}, &Entry::name);
    for (const Entry& entry : Entries()) {
        if (!entry.name.contains(filter)) continue;
        std::printf("ratio %.*s %.3g\n", static_cast<int>(entry.name.size()), entry.name.data(), entry.measure());
        // Gets the line out before the next measurement, which may abort the program.
        std::fflush(stdout);
    }
}
