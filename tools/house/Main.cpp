#include "tools/house/Includes.h"

#include <iostream>

/// Runs in every build before the game is linked: see docs/house.md.
int main(int count, char** words) {
    const auto faults = tools::WrongIncludes(count > 1 ? words[1] : "src");
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    return faults.empty() ? 0 : 1;
}
