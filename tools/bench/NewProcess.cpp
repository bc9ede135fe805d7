/*
 * Runs a measurement in forked children and hands each result back through a pipe as the raw bytes
 * of a double. The parent takes one child at a time, waits for it to end and keeps the smallest
 * figure. The processor clocks at the end serve code that measures its own work.
 */
#include "tools/bench/NewProcess.h"

#include <stdlib.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <ctime>
#include <exception>
#include <limits>
#include <stdexcept>

namespace tools {

double InNewProcess(const std::function<double()>& measure, int rounds) {
    double best = std::numeric_limits<double>::max();
    for (int round = 0; round < rounds; ++round) {
        std::array<int, 2> pipe;
        if (::pipe(pipe.data()) != 0) throw std::runtime_error("no pipe to a new process");
        const pid_t child = ::fork();
        if (child == 0) {
            if (!::getenv("DISPLAY") && !::getenv("WAYLAND_DISPLAY")) {
                ::setenv("SDL_VIDEODRIVER", "offscreen", 0);  // draws without a display, by software
            }
            try {
                // The child must leave through _exit on every path. A return would carry on with
                // the parent's program in a second process, and a normal exit would flush output
                // buffers copied from the parent.
                const double figure = measure();
                ::_exit(::write(pipe[1], &figure, sizeof figure) == sizeof figure ? 0 : 1);
            } catch (const std::exception& error) {
                std::fprintf(stderr, "%s\n", error.what());
                ::_exit(1);
            }
        }
        // The parent closes its writing end before it reads. Otherwise a child that dies without a
        // figure would leave the read waiting forever instead of ending it with 0 bytes.
        double figure = 0;
        ::close(pipe[1]);
        const bool isThere = ::read(pipe[0], &figure, sizeof figure) == sizeof figure;
        ::close(pipe[0]);
        ::waitpid(child, nullptr, 0);
        if (!isThere) throw std::runtime_error("a measured process has failed");
        best = std::min(best, figure);
    }
    return best;
}

namespace {
double SecondsOf(clockid_t clock) {
    timespec time{};
    ::clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
}  // namespace

double ProcessorSeconds() {
    return SecondsOf(CLOCK_PROCESS_CPUTIME_ID);
}
double ThreadSeconds() {
    return SecondsOf(CLOCK_THREAD_CPUTIME_ID);
}

}  // namespace tools
