#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace core {

/// The texts of an event by key, in the order in which they are sent.
using EventTexts = std::vector<std::pair<std::string, std::string>>;

/// What core asks of the world around the game. `platform` puts its answers in at start;
/// until then, events are only logged and settings have their defaults.
struct Outside {
    Outside();

    // Main thread.
    std::function<void(const std::string& event, const EventTexts& texts)> SendEvent;
    std::function<std::int32_t(const std::string& key, std::int32_t otherwise)> RemoteNumber;
    // Any thread.
    std::function<std::int64_t()> FreeDiskBytes;
};

Outside& TheOutside();

}  // namespace core
