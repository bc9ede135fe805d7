#pragma once

#include <string>
#include <string_view>

/// Makes bytes from pairs of hexadecimal digits, such as "01 07 C8". Spaces are allowed between the pairs.
inline std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += hex[i] == ' ' ? 1 : 2) {
        if (hex[i] != ' ') bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    }
    return bytes;
}

/// The bytes as text in the form that FromHex reads: "01 07 C8". So the output of a failed test can be read,
/// and copied into a test.
inline std::string ToHex(std::string_view bytes) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string hex;
    for (const char each : bytes) {
        const auto byte = static_cast<unsigned char>(each);
        if (!hex.empty()) hex += ' ';
        hex += {digits[byte / 16], digits[byte % 16]};
    }
    return hex;
}
