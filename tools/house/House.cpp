#include "tools/Verbs.h"
#include "tools/house/Rules.h"

#include <cstdio>

namespace tools {

int House(Arguments arguments) {
    if (arguments.empty() || arguments[0] != "check") return 2;
    const std::string sources = arguments.size() > 1 ? arguments[1] : "src";
    if (!std::filesystem::is_directory(sources)) throw std::runtime_error(sources + " is no folder");
    const auto faults = HouseFaults(sources);
    for (const std::string& fault : faults) std::printf("%s\n", fault.c_str());
    return faults.empty() ? 0 : 1;
}

}  // namespace tools
