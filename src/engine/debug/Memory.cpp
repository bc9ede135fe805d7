#include "engine/debug/Memory.h"

#include <malloc.h>

#include <cstddef>

// There only in sanitizer builds, whose own allocator doesn't tell mallinfo2.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace engine {

double AllocatedMegabytes() {
    constexpr double megabyte = 1024 * 1024;
    if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes() / megabyte;
    return static_cast<double>(::mallinfo2().uordblks) / megabyte;
}

}  // namespace engine
