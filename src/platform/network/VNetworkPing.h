#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace platform {

/// Finds out whether anything beyond the player's own network answers: a phone may be connected to a router
/// that has no line. The first echo from any of the addresses says yes.
class VNetworkPing final : public engine::Tracked {
public:
    struct Settings {
        std::vector<std::string> Hosts;  // names or IPv4 addresses
        float ResponseWaitLimit = 5;     // seconds
    };
    explicit VNetworkPing(Settings settings) : _settings(std::move(settings)) {}
    ~VNetworkPing() override { Close(); }

    /// Whoever asks meanwhile shares the answer. It is yes at once where the system allows no echoes, or none
    /// of the hosts is known: a misspelt name must not take the game offline.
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
    std::uint64_t _mark = 0;  // tells our echoes from those of other programs
};

}  // namespace platform
