#pragma once

#include <algorithm>
#include <chrono>
#include <limits>

namespace tools {

/// Prints a measured value as one line. Machines differ, so the most useful values are ratios to plain work
/// of the same kind.
void Figure(const char* name, double value, const char* unit);

inline double SecondsSince(std::chrono::steady_clock::time_point start) {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// The seconds that one call takes, from the fastest of several rounds, because other programs disturb the
/// rest.
template <class F>
double SecondsOf(F&& work, int calls, int rounds = 15) {
    double best = std::numeric_limits<double>::max();
    for (int round = 0; round < rounds; ++round) {
        const auto start = std::chrono::steady_clock::now();
        for (int call = 0; call < calls; ++call) work();
        best = std::min(best, SecondsSince(start) / calls);
    }
    return best;
}

/// Keeps the compiler from removing work whose result isn't used.
template <class T>
void Use(const T& result) {
    asm volatile("" : : "g"(&result) : "memory");
}

// Each benchmark has a row in Benches.cpp.
void BenchBoard();
void BenchCheck();
void BenchCounts();
void BenchFrames();
void BenchGame();
void BenchLists();
void BenchRecords();
void BenchRequests();
void BenchRest();
void BenchSaves();
void BenchStart();
void BenchTweens();

}  // namespace tools
