#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace core {

/// The parameters of an analytics event, in the order in which they are sent.
using EventTexts = std::vector<std::pair<std::string, std::string>>;

/// Functions that `core` needs from higher modules. `platform` sets them at the start. Before that, analytics
/// events are only logged, and remote settings have their defaults.
struct Outside {
    Outside();

    // Functions for the main thread only.
    std::function<void(const std::string& event, const EventTexts& texts)> SendEvent;
    std::function<std::int32_t(const std::string& key, std::int32_t otherwise)> RemoteNumber;
    // A function for any thread.
    std::function<std::int64_t()> FreeDiskBytes;
};

Outside& TheOutside();

}  // namespace core
