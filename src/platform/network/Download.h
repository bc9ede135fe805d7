#pragma once

#include "platform/network/VNetwork.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// A file that several content networks have. Only the addresses are needed.
struct WantedFile {
    std::vector<std::string> Urls;               // its full address at each network, in order of preference
    engine::Path File;                           // where it goes; empty: it stays in memory
    std::uint64_t Size = 0;                      // 0: unknown
    std::uint32_t Crc = 0;                       // 0: unknown
    std::uint64_t MostBytes = 64 * 1024 * 1024;  // when the size is unknown
    float TimeOutSeconds = 0;                    // for each attempt; 0 is none
    std::vector<int> RetryDelays = {60, 120, 240, 300};  // seconds to wait each time that all networks failed
    int Priority = 0;
};

struct DownloadedFile {
    std::string Url;   // of the network that had it
    std::string Body;  // empty when it went into a file
    std::uint32_t Crc = 0;
};

/// Why a network didn't give the file.
struct DownloadFailure : VNetworkRequestFailedResult {
    std::size_t Network = 0;                // its place among the addresses
    bool IsBadFile = false;                 // it came, but with another size or checksum
    std::optional<std::uint32_t> WrongCrc;  // the one it has, when only that is wrong
};

/// Fetches one file. Each network has one attempt, so a dead one costs no more than its time-out; only when
/// all have failed does it pause and begin again. Size and checksum are counted while the bytes arrive, and a
/// file takes its place whole or not at all.
/// Ends with one call on the main thread, never inside the constructor. Letting go of it aborts the download;
/// that is allowed inside its callbacks, too.
class Download final : public engine::Tracked {
public:
    using Done = std::function<void(const engine::Result<DownloadedFile, DownloadFailure>&)>;

    Download(VNetwork& network, WantedFile wanted, Done done);
    ~Download() override;

    /// Raised for each network that didn't give the file, also for the last one.
    engine::Event<DownloadFailure> NetworkFailed;
    /// The player waits: a pause ends now, and the round under way is the last.
    void Hurry();

private:
    class Checks;
    engine::Routine Work();

    engine::Ref<VNetwork> _network;
    WantedFile _wanted;
    Done _done;
    VNetwork::RequestId _request = 0;
    bool _isHurried = false;
};

}  // namespace platform
