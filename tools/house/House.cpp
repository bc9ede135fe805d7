#include "tools/Verbs.h"
#include "tools/house/Rules.h"

#include <cstdio>

namespace tools {

int House(Arguments arguments) {
    if (arguments.empty() || arguments[0] != "check") return 2;
    const auto faults = HouseFaults(arguments.size() > 1 ? arguments[1] : "src");
    for (const std::string& fault : faults) std::printf("%s\n", fault.c_str());
    return faults.empty() ? 0 : 1;
}

}  // namespace tools
