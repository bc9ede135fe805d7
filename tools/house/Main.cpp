#include "tools/house/Rules.h"

#include <iostream>

/// Checks the rules of docs/house.md. Every build runs this program before it links the game.
int main(int count, char** words) {
    const auto faults = tools::HouseFaults(count > 1 ? words[1] : "src");
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    return faults.empty() ? 0 : 1;
}
