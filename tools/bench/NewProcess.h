#pragma once

#include <functional>

namespace tools {

/// Does the work in a process of its own and returns its value, the smallest of several rounds. In one
/// process the driver's programs would be loaded already, and freed memory would still count.
double InNewProcess(const std::function<double()>& measure, int rounds = 5);

/// The processor time of this process with all its threads. Other programs on the machine don't count.
double ProcessorSeconds();
double ThreadSeconds();  // the same for the calling thread alone

}  // namespace tools
