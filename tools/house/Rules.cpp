#include "tools/house/Rules.h"

#include "tools/house/Includes.h"

#include <algorithm>
#include <fstream>
#include <regex>

namespace tools {

namespace {

/// What is wrong with the name of a file's constant. Such a constant is declared in a line without indent.
std::string FaultOfConstant(const std::string& line) {
    static const std::regex small(
        R"(^(inline |static )*const(expr)? [^=(]* (?!struct|operator)([a-z]\w*)( =|\{|\[).*)");
    std::smatch found;
    if (!std::regex_match(line, found, small)) return "";
    return found[3].str() + ": a constant of a file begins with a capital";
}

}  // namespace

std::vector<std::string> HouseFaults(const std::filesystem::path& sources) {
    std::vector<std::string> faults;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        const std::string ending = entry.path().extension().string();
        if (ending != ".h" && ending != ".cpp") continue;
        const std::string file = entry.path().lexically_relative(sources).generic_string();
        std::ifstream lines(entry.path());
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number) {
            for (const std::string& fault : {FaultOfInclude(file, line), FaultOfConstant(line)}) {
                if (fault.empty()) continue;
                faults.push_back("src/" + file + ":" + std::to_string(number) + ": " + fault);
            }
        }
    }
    std::ranges::sort(faults);
    return faults;
}

}  // namespace tools
