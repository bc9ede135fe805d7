#pragma once

#include "engine/base/EnumNames.h"
#include "engine/net/HttpSink.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct curl_slist;

namespace engine {

enum class HttpMethod { Get, Post, Put, Delete, Head };
constexpr auto Names(HttpMethod) {
    return std::array{
        Named{HttpMethod::Get, "GET"},
        Named{HttpMethod::Post, "POST"},
        Named{HttpMethod::Put, "PUT"},
        Named{HttpMethod::Delete, "DELETE"},
        Named{HttpMethod::Head, "HEAD"},
    };
}

enum class HttpOutcome {
    Success,
    ConnectionError,  // no answer, or only a part of one
    HttpError,        // a complete answer with a status outside 200 to 299
    DataError,        // the body was too large or wrong, or couldn't be stored
};

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;
/// The first header with this name. Upper and lower case are the same.
std::optional<std::string> FindHeader(const HttpHeaders& headers, std::string_view name);
/// All headers for the log, each in a line such as "|ETag : 7| ".
std::string HeadersToString(const HttpHeaders& headers);

/// The host of an address, in lower case. Empty if it isn't an address.
std::string HostOf(const std::string& url);

/// A request over https, or over http to this machine. It has no callbacks: ask for its state, which changes
/// only at the start of a frame. Destroying it aborts the request.
///
/// Servers must have a valid certificate. Redirects are followed only within the same host. A request is
/// never repeated, so that a change arrives only once. The body isn't unpacked.
class HttpRequest final {
public:
    HttpRequest(HttpMethod method, std::string url) : _method(method), _url(std::move(url)) {}
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;
    HttpRequest& operator=(const HttpRequest&) = delete;

    /// Sets a header and replaces one of the same name, where upper and lower case are the same. Returns
    /// false if the name or value isn't allowed, for example because of a line break.
    bool SetHeader(std::string_view name, std::string_view value);
    std::optional<std::string> RequestHeader(std::string_view name) const {
        return FindHeader(_headers, name);
    }
    void SetBody(std::string body) { _body = std::move(body); }
    // Sets where the body of the answer is stored. By default, that is memory.
    void SetSink(std::shared_ptr<HttpSink> sink) { _sink = std::move(sink); }
    void SetLimit(std::uint64_t bytes) { _limit = bytes; }  // the largest size of the answer's body
    /// Allows redirects to other hosts. Those don't get the request's headers. Use this only for data that
    /// isn't secret.
    void MayLeaveHost() { _mayLeaveHost = true; }
    void Send();
    void Abort();

    const std::string& Url() const { return _url; }
    bool Done() const { return _outcome.has_value(); }
    std::uint64_t DownloadedBytes() const { return _received; }
    // How much of the body is sent or received, from 0 to 1. While its size is unknown, 0.
    float UploadProgress() const;
    float DownloadProgress() const;

    // ---- Known after the end of the request
    HttpOutcome Outcome() const { return _outcome.value_or(HttpOutcome::ConnectionError); }
    int Status() const { return _status; }  // 0 if no answer came
    const std::string& Error() const { return _error; }
    std::optional<std::string> Header(std::string_view name) const { return FindHeader(_answer, name); }
    const HttpHeaders& Headers() const { return _answer; }
    const std::shared_ptr<HttpSink>& Sink() const { return _sink; }

private:
    friend class HttpClient;
    void Prepare();
    void Address(const std::string& url);
    bool Follow();
    void MeetLocalServers();
    void AddHeaders();
    int Heard() const;  // the status of the last answer until now
    static std::size_t OnHeader(char* data, std::size_t size, std::size_t count, void* self);
    static std::size_t OnBody(char* data, std::size_t size, std::size_t count, void* self);
    void Finish(int code);
    void Finish(HttpOutcome outcome, std::string error);

    HttpMethod _method;
    std::string _url;
    HttpHeaders _headers;
    std::string _body;
    std::shared_ptr<HttpSink> _sink = std::make_shared<HttpSink>();
    std::uint64_t _limit = 64 * 1024 * 1024;
    bool _mayLeaveHost = false;

    void* _easy = nullptr;  // libcurl's handle, set by `Send`
    curl_slist* _sentHeaders = nullptr;
    curl_slist* _route = nullptr;
    double _sentAt = 0;
    std::uint64_t _received = 0;
    std::size_t _headerBytes = 0;
    bool _isTooLarge = false;
    std::vector<std::string> _visited;  // all addresses until now, to notice redirects in a circle

    std::optional<HttpOutcome> _outcome;
    int _status = 0;
    std::string _error;
    HttpHeaders _answer;
};

/// The number of running requests.
int RequestsUnderWay();
/// For tests: waits until the next frame finds all answers that are on their way, on a busy machine, too.
void WaitForAnswers();

/// Adds requests to the frame. Called once at the start.
void StartNet();

}  // namespace engine
