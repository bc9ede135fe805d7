#include "engine/base/EnumNames.h"

#include <algorithm>
#include <cctype>
#include <deque>
#include <mutex>
#include <string>

namespace engine::detail {

std::vector<Named<int>> ReadMembers(std::string_view written, bool isCamelCase) {
    static std::mutex mutex;
    // The names of all enum members. They are kept until the program ends, since callers hold views of them.
    static std::deque<std::string> names;
    const std::lock_guard lock(mutex);

    std::vector<Named<int>> members;
    written.remove_prefix(written.find("V = ") + 5);
    written = written.substr(0, std::min(written.find('}'), written.find(">]")));
    for (int value = 0; !written.empty(); ++value) {
        const std::string_view member = written.substr(0, written.find(','));
        if (member[0] != '(') {
            std::string& name = names.emplace_back(member.substr(member.rfind(':') + 1));
            if (isCamelCase) name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
            members.push_back({value, name});
        }
        written.remove_prefix(std::min(written.size(), member.size() + 2));
    }
    return members;
}

bool Means(std::string_view text, std::string_view name, long long value) {
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    return std::ranges::equal(text, name, isSame) || text == std::to_string(value);
}

}  // namespace engine::detail
