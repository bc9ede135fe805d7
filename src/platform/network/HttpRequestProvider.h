#pragma once

#include "engine/base/Event.h"
#include "engine/net/Http.h"
#include "engine/run/Routine.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace platform {

struct WebRequest {
    engine::HttpMethod Method = engine::HttpMethod::Get;
    std::string Url;
    int TimeOut = 0;  // seconds for all of it; 0 is none
    engine::HttpHeaders Headers;
    std::string Data;
    float FirstByteTimeOut = 0;               // seconds until the server must have begun to answer
    float DownloadedBytesChangedTimeOut = 0;  // seconds that a download may stand still
    bool AbortOnIncorrectHeader = true;       // off: it leaves without that header
};

struct WebRequestResponse {
    bool Success = false;
    engine::HttpHeaders Headers;
    std::string Bytes;
    bool ClientTimedOut = false;  // the way there is slow
    bool ServerTimedOut = false;  // it never began to answer
    int Code = -1;                // none
    std::string Error;

    std::string GetHeader(std::string_view name) const {
        return engine::FindHeader(Headers, name).value_or("");
    }
};

/// Plain requests: each leaves at once, is made once, and is answered by one call on the main thread.
class IWebRequestProvider {
public:
    using RequestId = std::uint64_t;
    using Callback = std::function<void(const WebRequestResponse&)>;

    virtual ~IWebRequestProvider() = default;
    /// 0 when it was refused; then the callback has run already.
    virtual RequestId Send(WebRequest request, Callback callback) = 0;
    virtual void Abort(RequestId id) = 0;  // without a call
    virtual void AbortAll() = 0;
};

class HttpRequestProvider final : public engine::Tracked, public IWebRequestProvider {
public:
    /// With compression, bodies are sent as gzip. Answers in gzip are unpacked either way.
    explicit HttpRequestProvider(bool useGzipCompression = false);
    ~HttpRequestProvider() override;

    RequestId Send(WebRequest request, Callback callback) override;
    void Abort(RequestId id) override { _running.erase(id); }
    void AbortAll() override { _running.clear(); }

private:
    struct Running;
    void OnFrame();

    bool _useGzipCompression;
    RequestId _lastId = 0;
    std::map<RequestId, std::shared_ptr<Running>> _running;
    engine::RoutineHandle _watch;  // while any run
};

}  // namespace platform
