#include "platform/native/QuellDeeplink.h"

#include "engine/data/ValueText.h"

#include <algorithm>

namespace platform {

namespace {

bool IsWordCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) {
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    }
    return lower;
}

}  // namespace

// A valid scheme has a letter that isn't part of "http" or "https".
bool QuellDeeplink::IsValid(std::string_view text) {
    constexpr std::string_view mark = "://";
    for (auto at = text.find(mark); at != std::string_view::npos; at = text.find(mark, at + 1)) {
        if (at + mark.size() == text.size()) return false;
        for (auto i = at; i > 0 && IsWordCharacter(text[i - 1]); --i) {
            if (std::string_view("https").find(text[i - 1]) == std::string_view::npos) return true;
        }
    }
    return false;
}

std::optional<QuellDeeplink> QuellDeeplink::TryParseDeeplink(std::string_view text) {
    if (!IsValid(text)) return std::nullopt;
    const std::string lower = LowerCase(text);
    const std::string_view all = lower;
    const std::string_view address = all.substr(0, all.find('?'));
    const auto colon = address.find(':');
    if (colon == std::string_view::npos) return std::nullopt;

    QuellDeeplink link;
    link.UrlScheme = address.substr(0, colon);
    link.Target = address.substr(std::min(colon + 3, address.size()));
    std::string_view rest = all.substr(std::min(address.size() + 1, all.size()));
    while (!rest.empty()) {
        std::string_view value = engine::TakeUntil('&', rest);
        const std::string_view name = engine::TakeUntil('=', value);
        if (name.empty()) continue;
        link.NamesParameterTwice |= !link.Parameters.insert_or_assign(std::string(name), value).second;
    }
    return link;
}

std::string QuellDeeplink::ToString() const {
    std::string text = UrlScheme + "://" + Target;
    char separator = '?';
    for (const auto& [name, value] : Parameters) {
        text += separator + name + "=" + value;
        separator = '&';
    }
    return text;
}

}  // namespace platform
