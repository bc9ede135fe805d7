#include "engine/debug/Memory.h"

#include <malloc.h>

#include <cstddef>

// Returns the bytes that the program uses. This function exists only in sanitizer builds, whose own memory
// `mallinfo2` doesn't count.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace engine {

double AllocatedMegabytes() {
    constexpr double megabyte = 1024 * 1024;
    if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes() / megabyte;
    const auto memory = ::mallinfo2();
    return static_cast<double>(memory.uordblks + memory.hblkhd) / megabyte;  // small and large blocks
}

}  // namespace engine
