#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace platform {

/// Checks whether anything outside the player's own network answers, because a phone may be connected to a
/// router that has no internet. One answer from any of the hosts is enough.
class VNetworkPing final : public engine::Tracked {
public:
    struct Settings {
        std::vector<std::string> Hosts;  // names or IPv4 addresses
        float ResponseWaitLimit = 5;     // seconds to wait for an answer
    };
    explicit VNetworkPing(Settings settings) : _settings(std::move(settings)) {}
    ~VNetworkPing() override { Close(); }

    /// Checks whether a host answers. Calls during a check share its result. It is yes at once if the system
    /// doesn't allow pings, or if none of the hosts exists: a misspelt name must not take the game offline.
    void Ping(std::function<void(bool)> callback);
    static bool IsAllowed();

private:
    void Send(const std::vector<std::uint32_t>& addresses);
    bool HasEcho() const;
    void Answer(bool isConnected);
    void Close();

    Settings _settings;
    std::vector<std::function<void(bool)>> _waiting;
    int _socket = -1;
    std::uint64_t _mark = 0;  // distinguishes our pings from those of other programs
};

}  // namespace platform
