#include "tools/house/Rules.h"

#include "tools/house/Includes.h"

#include <algorithm>
#include <fstream>
#include <string_view>

namespace tools {

namespace {

/// What is wrong with the name of a file's constant. Such a constant is declared in a line without indent.
std::string FaultOfConstant(std::string_view line) {
    for (const std::string_view before : {"inline ", "static "}) {
        if (line.starts_with(before)) line.remove_prefix(before.size());
    }
    if (!line.starts_with("const ") && !line.starts_with("constexpr ")) return "";
    const std::size_t end = std::min({line.find(" ="), line.find('{'), line.find('[')});
    if (end == line.npos || line.find('(') < end) return "";
    const std::string name(line.substr(0, end).substr(line.rfind(' ', end - 1) + 1));
    // A name such as core::StoredForm<Award> belongs to somebody else.
    const bool isOwn = name.find_first_of(":<") == name.npos;
    const bool isSmall = !name.empty() && name[0] >= 'a' && name[0] <= 'z';
    return isOwn && isSmall ? name + ": a constant of a file begins with a capital" : "";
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
