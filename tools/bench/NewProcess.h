#pragma once

#include <functional>

namespace tools {

/// Measures some work in a process of its own, several times, and returns the smallest value. In one process
/// the driver's programs would be loaded already, and freed memory would still count.
double InNewProcess(const std::function<double()>& measure, int rounds = 5);

/// The processor time of this process with all its threads. Other programs on the machine don't count.
double ProcessorSeconds();
double ThreadSeconds();  // the processor time of the calling thread alone

}  // namespace tools
