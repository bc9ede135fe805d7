#include "tools/bench/Benches.h"

#include "tools/Verbs.h"

#include <cstdio>

namespace tools {

namespace {

const struct {
    const char* Name;
    void (*Run)();
} Benches[] = {
    {"board", &BenchBoard},
    {"check", &BenchCheck},
    {"counts", &BenchCounts},
    {"frames", &BenchFrames},
    {"game", &BenchGame},
    {"lists", &BenchLists},
    {"records", &BenchRecords},
    {"requests", &BenchRequests},
    {"rest", &BenchRest},
    {"saves", &BenchSaves},
    {"start", &BenchStart},
    {"tweens", &BenchTweens},
};

}  // namespace

void Figure(const char* name, double value, const char* unit) {
    std::printf("%s %.4g %s\n", name, value, unit);
    std::fflush(stdout);
}

int Bench(Arguments arguments) {
    bool isKnown = false;
    for (const auto& [name, run] : Benches) {
        if (!arguments.empty() && arguments[0] != name) continue;
        isKnown = true;
        run();
    }
    if (isKnown) return 0;
    std::fprintf(stderr, "fletch bench: there is");
    for (const auto& bench : Benches) std::fprintf(stderr, " %s", bench.Name);
    std::fprintf(stderr, "\n");
    return 2;
}

}  // namespace tools
