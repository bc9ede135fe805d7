#pragma once

namespace tools {

/// What this program has of the machine's memory.
double MegabytesInMemory();

}  // namespace tools
