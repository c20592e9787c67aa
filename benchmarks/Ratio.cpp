#include "Ratio.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <string_view>
#include <vector>

namespace {

struct Entry {
    std::string_view name;
    double (*measure)();
};

std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}

// In processor time, which other programs on the machine disturb least.
double Seconds(Engine::FunctionRef<void()> work, int calls) {
    const std::clock_t start = std::clock();
    for (int i = 0; i < calls; ++i) work();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// So many calls that the clock's steps don't matter.
int CallsOfOneSample(Engine::FunctionRef<void()> work) {
    int calls = 1;
    while (Seconds(work, calls) < 0.005 && calls < 1 << 28) calls *= 2;
    return calls;
}

}  // namespace

RatioEntry::RatioEntry(const char* name, double (*measure)()) { Entries().push_back({name, measure}); }

double CostRatio(Engine::FunctionRef<void()> work, Engine::FunctionRef<void()> base) {
    const int workCalls = CallsOfOneSample(work), baseCalls = CallsOfOneSample(base);
    std::vector<double> ratios(41);
    for (double& ratio : ratios) {
        const double workTime = Seconds(work, workCalls) / workCalls;
        ratio = workTime / (Seconds(base, baseCalls) / baseCalls);
    }
    std::ranges::nth_element(ratios, ratios.begin() + ratios.size() / 2);
    return ratios[ratios.size() / 2];
}

int main(int count, char** arguments) {
    const std::string_view filter = count > 1 ? arguments[1] : "";
    std::ranges::sort(Entries(), {}, &Entry::name);
    for (const Entry& entry : Entries()) {
        if (!entry.name.contains(filter)) continue;
        std::printf("ratio %.*s %.3g\n", static_cast<int>(entry.name.size()), entry.name.data(), entry.measure());
        std::fflush(stdout);
    }
}
