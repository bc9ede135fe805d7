#include "tools/Memory.h"

#include <unistd.h>

#include <fstream>

namespace tools {

double MegabytesInMemory() {
    std::ifstream file("/proc/self/statm");
    double all = 0, resident = 0;
    file >> all >> resident;
    return resident * static_cast<double>(::sysconf(_SC_PAGESIZE)) / 1e6;
}

}  // namespace tools
