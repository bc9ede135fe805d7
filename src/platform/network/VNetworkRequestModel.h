#pragma once

#include "engine/base/EnumNames.h"
#include "engine/net/Http.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

enum class VNetworkRequestFailedReason {
    Undefined,
    DownloadHandlerDisposed,
    TimeOut,
    NoInternet,
    ResponseCode,
    MaxRetryAttemptsAchieved,
    ConnectionError,
    DataProcessingError,
    InvalidHeaders,
    ServerTimedOut,  // the answer's body didn't begin in time
    ClientTimedOut   // no further bytes of it came in time
};
engine::AsWritten Names(VNetworkRequestFailedReason);

/// An answer with a status from 200 to 299, or with 304: then nothing has changed, and there is no body.
struct VNetworkRequestSucceedResult {
    static constexpr int NotModified = 304;

    std::string Url;
    int ResponseCode = 0;
    engine::HttpHeaders ResponseHeaders;
    std::shared_ptr<engine::HttpSink> DownloadHandler;  // owns the body
    int RetriesDone = 0;
    float LastAttemptSeconds = 0;

    const std::string& Body() const { return DownloadHandler->Body(); }
    std::optional<std::string> Header(std::string_view name) const {
        return engine::FindHeader(ResponseHeaders, name);
    }
};

struct VNetworkRequestFailedResult {
    std::string Url = "not_set";
    VNetworkRequestFailedReason Reason = VNetworkRequestFailedReason::Undefined;
    int ResponseCode = -1;  // 0 or -1: the server sent no answer
    int Attempt = -1;
    std::string Message;
    std::shared_ptr<engine::HttpSink> DownloadHandler;  // the body that arrived
    engine::HttpHeaders ResponseHeaders;                // the headers of the same answer
    bool MayPassByItself = false;                       // false: another attempt would have the same result
};

/// A file that is the same for all players. It is only accepted whole, and with a status from 200 to 299. The
/// server may send the request on to another host, which gets no data about the player.
struct VNetworkFile {
    engine::Path Place;      // empty: the content stays in memory
    std::uint64_t Size = 0;  // 0: unknown
    std::uint32_t Crc = 0;   // 0: unknown
};

/// A request for the queue. Only the address is required.
struct VNetworkRequestModel {
    std::string Url;
    std::optional<VNetworkFile> File;  // only for a file that is the same for all players
    int Priority = 0;                  // if the queue is full, larger priorities are sent first
    engine::HttpHeaders Headers;
    std::string Data;
    // Seconds for each attempt; for a file, seconds without new bytes. 0: as long as new bytes arrive.
    float TimeOutSeconds = 0;
    // Seconds until the first byte of the answer's body, and without further ones. The second limit also
    // counts before the first byte if it is the only one. 0: no such limit.
    float FirstByteDownloadedTimeOutSeconds = 0;
    float DownloadedBytesChangedTimeOutSeconds = 0;
    std::function<void(const VNetworkRequestSucceedResult&)> OnSuccess;
    std::function<void(const VNetworkRequestFailedResult&)> OnFailed;
    // Called after each failed attempt, also the last one.
    std::function<void(const VNetworkRequestFailedResult&)> OnFailedAttempt;
    bool InternetCheck = true;  // false: sends the request without checking the network, and only once
    // Seconds between attempts: there is one attempt more than delays.
    std::vector<int> RetryDelays = {60, 120, 240, 300};
    // Whether a header that isn't allowed ends the request, by the header's name. If it doesn't, the request
    // is sent without it. None: every such header ends the request.
    std::function<bool(const std::string& name)> IsAbortedByBrokenHeader;
    bool HasOwnIds = false;  // true: ids of player and install in Headers replace the usual ones
    std::uint64_t MostBytes = 1024 * 1024;  // the largest body of an answer
};

}  // namespace platform
