#pragma once

namespace engine {

/// The memory that the program has allocated and not yet freed. Unlike the memory that the system reports,
/// this grows only if something leaks.
double AllocatedMegabytes();

}  // namespace engine
