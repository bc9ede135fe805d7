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

/// A file's address at a content network. None when the path, which servers tell, names anything but a place
/// below it.
std::optional<std::string> AddressAt(const std::string& network, const std::string& path);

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
    /// Looks into a file that stays in memory. One that is of no use counts as damaged.
    std::function<bool(const std::string& body)> IsUsable;
};

struct DownloadedFile {
    std::string Url;  // of the network that had it
    std::shared_ptr<engine::HttpSink> Content;
    float Seconds = 0;  // that it took from there, without earlier attempts and pauses

    const std::string& Body() const { return Content->Body(); }  // empty when it went into a file
};

/// Why a network didn't give the file.
struct DownloadFailure : VNetworkRequestFailedResult {
    std::size_t Network = 0;                // its place among the addresses
    bool EndsRound = false;                 // no other one is asked before the next pause
    bool IsBadFile = false;                 // it came, but is damaged, or another one
    std::optional<std::uint32_t> WrongCrc;  // of a whole file that is another one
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
    void Hurry() { _isHurried = true; }

private:
    using End = std::optional<engine::Result<DownloadedFile, DownloadFailure>>;
    engine::Routine Work();
    /// One network's chance. The request writes its end there, and may outlive the download.
    std::shared_ptr<End> Start(std::size_t network);

    engine::Ref<VNetwork> _network;
    WantedFile _wanted;
    Done _done;
    VNetwork::RequestId _request = 0;
    bool _isHurried = false;
};

}  // namespace platform
