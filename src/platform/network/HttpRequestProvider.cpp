#include "platform/network/HttpRequestProvider.h"

#include "core/data/GZipUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/run/Routine.h"

#include <algorithm>

namespace platform {

namespace {

/// The servers behind this accept less than HTTP allows.
bool IsAccepted(std::string_view value) {
    return std::all_of(value.begin(), value.end(), [](char c) {
        return c >= ' ' && c <= '~' && std::string_view("\"()\\").find(c) == std::string_view::npos;
    });
}

bool SetHeaders(engine::HttpRequest& http, const WebRequest& request) {
    for (const auto& [name, value] : request.Headers) {
        if (IsAccepted(value) && http.SetHeader(name, value)) continue;
        engine::Log().Error(
            "Invalid header. key: '" + name + "', value: '" + value + "', url: '" + request.Url + "'");
        if (request.AbortOnIncorrectHeader) return false;
    }
    return true;
}

WebRequestResponse Failed(std::string error) {
    WebRequestResponse response;
    response.Error = std::move(error);
    return response;
}

WebRequestResponse Read(const engine::HttpRequest& http) {
    WebRequestResponse response;
    response.Success = http.Outcome() == engine::HttpOutcome::Success;
    response.Headers = http.Headers();
    response.Bytes = http.Sink()->Body();
    response.Code = http.Status();
    response.Error = http.Error();
    response.ClientTimedOut = http.Error() == "Request timeout";
    if (http.Header("Content-Encoding") == "gzip") {
        if (auto unpacked = core::GZipUtils::Decompress(response.Bytes))
            response.Bytes = std::move(*unpacked);
    }
    if (!response.Success) response.Headers.emplace_back("responseCode", std::to_string(response.Code));
    return response;
}

}  // namespace

struct HttpRequestProvider::Running {
    Running(const WebRequest& request, Callback done)
        : Request(request), Done(std::move(done)), Http(request.Method, request.Url) {}

    WebRequest Request;
    Callback Done;
    engine::HttpRequest Http;
    float Quiet = 0;  // seconds since something arrived, or since it was sent
    std::uint64_t Arrived = 0;

    /// None while it goes on.
    std::optional<WebRequestResponse> Look(float dt) {
        if (Http.Done()) return Read(Http);
        const bool isMoving = Http.DownloadedBytes() != Arrived;
        Arrived = Http.DownloadedBytes();
        Quiet = isMoving ? 0 : Quiet + dt;
        if (Arrived == 0 && Request.FirstByteTimeOut > 0) {
            if (Quiet < Request.FirstByteTimeOut) return std::nullopt;
            WebRequestResponse response = Failed("Server connection timeout");
            response.ServerTimedOut = true;
            return response;
        }
        const float longest = Request.DownloadedBytesChangedTimeOut;
        if (longest <= 0 || Quiet < longest) return std::nullopt;
        WebRequestResponse response = Failed("Client connection timeout");
        response.ClientTimedOut = true;
        return response;
    }
};

HttpRequestProvider::HttpRequestProvider(bool useGzipCompression) : _useGzipCompression(useGzipCompression) {}

HttpRequestProvider::~HttpRequestProvider() = default;

IWebRequestProvider::RequestId HttpRequestProvider::Send(WebRequest request, Callback callback) {
    const auto running = std::make_shared<Running>(request, std::move(callback));
    engine::HttpRequest& http = running->Http;
    if (!SetHeaders(http, request)) {
        if (running->Done) running->Done(Failed("Incorrect Headers"));
        return 0;
    }
    if (_useGzipCompression && !request.Data.empty()) {
        http.SetBody(core::GZipUtils::Compress(request.Data));
        http.SetHeader("Content-Encoding", "gzip");
        http.SetHeader("Accept-Encoding", "gzip, deflate");
    } else {
        http.SetBody(std::move(request.Data));
    }
    http.SetTimeout(static_cast<float>(request.TimeOut));
    http.Send();
    _running[++_lastId] = running;
    if (!_watch.Running()) {
        _watch = engine::Run(*this, [this]() -> engine::Routine {
            while (!_running.empty()) {
                co_await engine::NextFrame();
                OnFrame();
            }
        });
    }
    return _lastId;
}

void HttpRequestProvider::OnFrame() {
    const float dt = engine::Clock().Dt;
    const auto requests = _running;  // callbacks may send and abort others
    for (const auto& [id, running] : requests) {
        if (!_running.contains(id)) continue;
        const auto response = running->Look(dt);
        if (!response) continue;
        _running.erase(id);
        running->Http.Abort();
        if (running->Done) engine::Guarded("answer of a request", [&] { running->Done(*response); });
    }
}

}  // namespace platform
