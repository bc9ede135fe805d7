#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

/// An address that opens a screen of the game: `scheme://target?name=value&name=value`, all in lower case.
struct QuellDeeplink {
    /// Reads an address. None for web addresses and for texts without a scheme.
    static std::optional<QuellDeeplink> TryParseDeeplink(std::string_view text);
    static bool IsValid(std::string_view text);

    std::string UrlScheme;
    std::string Target;
    std::map<std::string, std::string, std::less<>> Parameters;  // a name without a value has an empty value
    bool NamesParameterTwice = false;  // if a name comes twice, the later value is used

    std::string ToString() const;
};

}  // namespace platform
