#include "platform/native/AndroidInvoker.h"

namespace platform {

std::string AndroidInvoker::GetModuleVersion(AndroidModule module) {
    return VersionNumber(CallStatic<std::optional<std::string>>(module, "GetModuleVersion").value_or(""));
}

std::string AndroidInvoker::VersionNumber(const std::string& text) {
    const auto digits = [&](std::size_t at, std::size_t most) {
        std::size_t count = 0;
        while (count < most && at + count < text.size() && text[at + count] >= '0' && text[at + count] <= '9')
            ++count;
        return count;
    };
    // A version has one or two digits, a point, and one or two more digits; then optionally another point and
    // up to three digits.
    for (std::size_t start = 0; start < text.size(); ++start) {
        const std::size_t point = start + digits(start, 2);
        if (point == start || point >= text.size() || text[point] != '.') continue;
        const std::size_t minor = digits(point + 1, 2);
        if (minor == 0) continue;
        std::size_t end = point + 1 + minor;
        if (end < text.size() && text[end] == '.' && digits(end + 1, 3) > 0) end += 1 + digits(end + 1, 3);
        return text.substr(start, end - start);
    }
    return text;
}

}  // namespace platform
