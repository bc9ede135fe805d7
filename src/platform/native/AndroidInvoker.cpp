#include "platform/native/AndroidInvoker.h"

#include <regex>

namespace platform {

std::string AndroidInvoker::GetModuleVersion(AndroidModule module) {
    return VersionNumber(CallStatic<std::optional<std::string>>(module, "GetModuleVersion").value_or(""));
}

std::string AndroidInvoker::VersionNumber(const std::string& text) {
    static const std::regex number(R"(\d{1,2}\.\d{1,2}(\.\d{1,3})?)");
    std::smatch match;
    return std::regex_search(text, match, number) ? match.str() : text;
}

}  // namespace platform
