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
    ConnectionError,  // no answer, or it broke off
    HttpError,        // an answer with a status outside 200 to 299, complete with headers and body
    DataError,        // the body was too large, wrong, or could not be stored
};

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;
/// The first of that name, without regard to case.
std::optional<std::string> FindHeader(const HttpHeaders& headers, std::string_view name);

/// In small letters. Empty when that is no address.
std::string HostOf(const std::string& url);

/// One request over https, or http on this machine. It is asked for its state and never calls back; the state
/// changes only at the start of a frame. Letting go of it aborts it.
/// Servers are verified, and a redirect is followed within its host; nothing is unpacked or tried again: what
/// changes something arrives once.
class HttpRequest final {
public:
    HttpRequest(HttpMethod method, std::string url) : _method(method), _url(std::move(url)) {}
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;
    HttpRequest& operator=(const HttpRequest&) = delete;

    /// Names count without regard to case, the later value replaces. False for a name or value that no
    /// request may carry, line breaks above all.
    bool SetHeader(std::string_view name, std::string_view value);
    std::optional<std::string> RequestHeader(std::string_view name) const {
        return FindHeader(_headers, name);
    }
    void SetBody(std::string body) { _body = std::move(body); }
    void SetSink(std::shared_ptr<HttpSink> sink) { _sink = std::move(sink); }  // memory unless set
    void SetLimit(std::uint64_t bytes) { _limit = bytes; }                     // of the answer's body
    /// Everybody gets the same answer: a redirect may lead to another host, which gets none of the headers.
    void MayLeaveHost() { _mayLeaveHost = true; }
    void Send();
    void Abort();

    const std::string& Url() const { return _url; }
    bool Done() const { return _outcome.has_value(); }
    std::uint64_t DownloadedBytes() const { return _received; }

    // ---- Once it is done
    HttpOutcome Outcome() const { return _outcome.value_or(HttpOutcome::ConnectionError); }
    int Status() const { return _status; }  // 0 when no answer came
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
    int Heard() const;  // the status of the latest answer, so far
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

    void* _easy = nullptr;  // libcurl's handle, from Send on
    curl_slist* _sentHeaders = nullptr;
    curl_slist* _route = nullptr;
    double _sentAt = 0;
    std::uint64_t _received = 0;
    std::size_t _headerBytes = 0;
    bool _isTooLarge = false;
    std::vector<std::string> _visited;  // addresses, from the first one on

    std::optional<HttpOutcome> _outcome;
    int _status = 0;
    std::string _error;
    HttpHeaders _answer;
};

/// How many wait for their answer.
int RequestsUnderWay();

/// Attaches the transfers to the frame. The engine calls it.
void StartNet();

}  // namespace engine
