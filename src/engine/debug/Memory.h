#pragma once

namespace engine {

/// What the program has asked for and not given back. Unlike its share of the machine's memory it stays level
/// for as long as nothing leaks.
double AllocatedMegabytes();

}  // namespace engine
