#pragma once

#include <functional>

namespace tools {

/// Does the work in a process of its own and hands back its figure, the least of several rounds. What a
/// driver has loaded once is there at once afterwards, and memory that was given back is still counted.
double InNewProcess(const std::function<double()>& measure, int rounds = 5);

/// Of this process with all its threads, so that other programs on the machine don't count.
double ProcessorSeconds();
double ThreadSeconds();  // of the calling thread alone

}  // namespace tools
