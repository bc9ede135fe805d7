#pragma once

#include "engine/base/Event.h"
#include "engine/run/Routine.h"
#include "platform/network/VNetwork.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// The address of a file at a content network. None if the path leads out of the network's folder, because
/// servers send these paths.
std::optional<std::string> AddressAt(const std::string& network, const std::string& path);

/// A file that several content networks offer. Only the addresses are required.
struct WantedFile {
    std::vector<std::string> Urls;               // its full address at each network, the preferred one first
    engine::Path File;                           // the place for the file; empty: the content stays in memory
    std::uint64_t Size = 0;                      // 0: unknown
    std::uint32_t Crc = 0;                       // 0: unknown
    std::uint64_t MostBytes = 64 * 1024 * 1024;  // the limit if the size is unknown
    float TimeOutSeconds = 0;                    // seconds without new bytes; 0: the queue's own limit
    // Seconds to wait each time that all networks have failed.
    std::vector<int> RetryDelays = {60, 120, 240, 300};
    int Priority = 0;
    bool InternetCheck = true;  // false: asks every network once, without checking the connection first
    /// Checks a file that stays in memory. If it returns false, the file counts as damaged.
    std::function<bool(const std::string& body)> IsUsable;
};

struct DownloadedFile {
    std::string Url;  // the address from which it came
    std::shared_ptr<engine::HttpSink> Content;
    float Seconds = 0;  // since this network was asked, with the time that the game was in the background

    const std::string& Body() const { return Content->Body(); }  // empty if it was written to a file
};

/// The reason why a network didn't deliver the file.
struct DownloadFailure : VNetworkRequestFailedResult {
    std::size_t Network = 0;                // the index of its address
    bool EndsRound = false;                 // no other network is tried before the next pause
    bool IsBadFile = false;                 // a file has arrived, but it is damaged or not the expected one
    std::optional<std::uint32_t> WrongCrc;  // the checksum of an unexpected file
};

/// Downloads one file. In each round every network has one attempt, so a dead network costs only its time
/// limit. If all fail, there is a pause before the next round. Size and checksum are checked while the bytes
/// arrive, and the file is written as a whole or not at all. The download ends with one call on the main
/// thread, never inside the constructor. Destroying this object cancels it; callbacks may do that, too.
class Download final : public engine::Tracked {
public:
    using Done = std::function<void(const engine::Result<DownloadedFile, DownloadFailure>&)>;

    Download(VNetwork& network, WantedFile wanted, Done done);
    ~Download() override;

    /// Raised for each network that didn't deliver the file, also for the last one.
    engine::Event<DownloadFailure> NetworkFailed;
    /// Call this when the player waits for the file: a pause ends now, and the present round is the last.
    void Hurry() { _isHurried = true; }

private:
    using End = std::optional<engine::Result<DownloadedFile, DownloadFailure>>;
    engine::Routine Work();
    /// The attempt of one network. The request writes its result here, and may exist longer than the
    /// download.
    std::shared_ptr<End> Start(std::size_t network);

    engine::Ref<VNetwork> _network;
    WantedFile _wanted;
    Done _done;
    VNetwork::RequestId _request = 0;
    bool _isHurried = false;
};

}  // namespace platform
