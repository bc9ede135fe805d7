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
    InvalidHeaders
};
engine::AsWritten Names(VNetworkRequestFailedReason);

/// An answer with a status from 200 to 299, or 304: nothing has changed, and there is no body.
struct VNetworkRequestSucceedResult {
    static constexpr int NotModified = 304;

    std::string Url;
    int ResponseCode = 0;
    engine::HttpHeaders ResponseHeaders;
    std::shared_ptr<engine::HttpSink> DownloadHandler;  // holds the body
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
    int ResponseCode = -1;  // none
    int Attempt = -1;
    std::string Message;
    std::shared_ptr<engine::HttpSink> DownloadHandler;  // what came of the body
    engine::HttpHeaders ResponseHeaders;                // of the same
    bool MayPassByItself = false;                       // off: another attempt would change nothing
};

/// A file that everybody gets alike. Only a status from 200 to 299 brings it, and only whole. It may come
/// from another host than the one asked, which hears nothing of the player.
struct VNetworkFile {
    engine::Path Place;      // empty: it stays in memory
    std::uint64_t Size = 0;  // 0: unknown
    std::uint32_t Crc = 0;   // 0: unknown
};

/// A request for the queue. Only the address is needed.
struct VNetworkRequestModel {
    std::string Url;
    std::optional<VNetworkFile> File;  // none: an answer for this player
    int Priority = 0;                  // larger ones leave first when the queue is full
    engine::HttpHeaders Headers;
    std::string Data;
    float TimeOutSeconds = 0;   // for each attempt; 0 is none
    float LongestSilence = 60;  // seconds without a new byte, after which the line counts as dead
    std::function<void(const VNetworkRequestSucceedResult&)> OnSuccess;
    std::function<void(const VNetworkRequestFailedResult&)> OnFailed;
    std::function<void(const VNetworkRequestFailedResult&)> OnFailedAttempt;  // the last one, too
    bool InternetCheck = true;  // off: no look whether there is a network, and a single attempt
    std::vector<int> RetryDelays = {60, 120, 240, 300};  // seconds; there is one attempt more than delays
    bool IsAbortedByBrokenHeader = true;                 // off: it leaves without that header
    bool HasOwnIds = false;                              // on: those in Headers stand, not this player's
    std::uint64_t MostBytes = 1024 * 1024;               // of the answer's body
};

}  // namespace platform
