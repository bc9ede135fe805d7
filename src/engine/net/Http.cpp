#include "engine/net/Http.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"
#include "engine/data/ValueText.h"
#include "engine/net/LocalServers.h"
#include "engine/net/Reachability.h"
#include "engine/run/Frame.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::size_t MaxHeaderBytes = 64 * 1024;
constexpr std::size_t MaxRedirects = 5;
constexpr double LongestSilenceMs = 2000;

bool SameName(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

bool IsHeaderName(std::string_view name) {
    constexpr std::string_view marks = "!#$%&'*+-.^_`|~";
    return !name.empty() && std::ranges::all_of(name, [=](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
               marks.find(c) != std::string_view::npos;
    });
}

bool IsHeaderValue(std::string_view value) {
    return std::ranges::all_of(value, [](unsigned char c) { return c == '\t' || (c >= 0x20 && c != 0x7f); });
}

/// The clock of a test or script, or none in a normal game. With such a clock, frames wait for answers,
/// because its time passes faster than any network.
const ManualTime* TestClock() {
    return dynamic_cast<const ManualTime*>(Clock().Source().get());
}

/// Why no answer came, in words that help whoever has set up the server.
const char* ReasonOf(CURLcode code) {
    if (code == CURLE_UNSUPPORTED_PROTOCOL)
        return "The address must begin with https://, also after a redirect";
    // Browsers often find missing certificates by themselves, so there all seems well.
    if (code == CURLE_PEER_FAILED_VERIFICATION)
        return "The server's certificate isn't valid, or it comes without those between it and its authority";
    return curl_easy_strerror(code);
}

}  // namespace

std::string HostOf(const std::string& url) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), &curl_url_cleanup);
    char* found = nullptr;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return {};
    if (curl_url_get(parts.get(), CURLUPART_HOST, &found, 0) != CURLUE_OK) return {};
    std::string host = found;
    curl_free(found);
    for (char& c : host) c = static_cast<char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
    return host;
}

std::optional<std::string> FindHeader(const HttpHeaders& headers, std::string_view name) {
    for (const auto& [key, value] : headers) {
        if (SameName(key, name)) return value;
    }
    return std::nullopt;
}

std::string HeadersToString(const HttpHeaders& headers) {
    std::string lines;
    for (const auto& [name, value] : headers) lines += "|" + name + " : " + value + "| \n";
    return lines;
}

/// All running requests. They make progress at the start of each frame, on the main thread.
class HttpClient final {
public:
    HttpClient() = default;
    ~HttpClient() {
        for (HttpRequest* request : _running) curl_multi_remove_handle(_multi, request->_easy);
        curl_multi_cleanup(_multi);
    }

    void Add(HttpRequest& request);
    void Remove(HttpRequest& request);
    void OnFrame();
    double RestsFor();
    void WaitForAll();
    void OnNews() { _newsAt = Clock().Real(); }
    int Count() const { return static_cast<int>(_running.size()); }

private:
    /// Makes progress with all requests. Returns how many are still running.
    std::size_t Move() {
        int left = 0;
        curl_multi_perform(_multi, &left);
        return static_cast<std::size_t>(left);
    }
    void Run(HttpRequest& request);
    void WaitForNews();
    bool HearsMore();
    void Collect();
    void FinishHeldBack();
    void StopAll();

    CURLM* _multi = nullptr;  // made for the first request, because libcurl starts slowly
    std::vector<HttpRequest*> _running;
    // Answered requests that aren't finished yet. In tests, local servers may ask for a delay.
    std::vector<std::pair<HttpRequest*, CURLcode>> _heldBack;
    double _newsAt = 0;    // the time when a request was last sent or bytes arrived
    double _silentMs = 0;  // how long `HearsMore` has waited without news
};

void HttpRequest::Prepare() {
    _easy = curl_easy_init();
    if (!_easy) throw std::runtime_error("libcurl gives no handle");
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_easy, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // so that an abort doesn't wait for a name server
    set(CURLOPT_HEADERFUNCTION, &HttpRequest::OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &HttpRequest::OnBody);
    set(CURLOPT_WRITEDATA, this);
    // libcurl reads the trusted authorities anew for each connection, which takes 20 ms of a frame. It keeps
    // them only if they come from one file, and not also from a folder.
    const char* authorities = nullptr;
    curl_easy_getinfo(_easy, CURLINFO_CAINFO, &authorities);
    if (authorities) curl_easy_setopt(_easy, CURLOPT_CAPATH, nullptr);
    // When the player has changed to another network, all old connections are dead, but only their silence
    // tells. So a request uses an old one only if that was busy a few seconds ago.
    set(CURLOPT_MAXAGE_CONN, 5L);

    const bool hasBody = !_body.empty() || _method == HttpMethod::Post || _method == HttpMethod::Put;
    if (hasBody) {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDS, _body.data());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_body.size()));
    }
    if (_method == HttpMethod::Head) set(CURLOPT_NOBODY, 1L);
    const bool isUsual =
        _method == HttpMethod::Head || _method == (hasBody ? HttpMethod::Post : HttpMethod::Get);
    if (!isUsual) set(CURLOPT_CUSTOMREQUEST, NameOf(_method).data());
    // libcurl repeats a request by itself if an old connection is closed. A request that changes something at
    // the server must not arrive twice, so it gets a new connection.
    if (_method != HttpMethod::Get && _method != HttpMethod::Head) set(CURLOPT_FRESH_CONNECT, 1L);
    Address(_url);
    MeetLocalServers();
    AddHeaders();
    set(CURLOPT_HTTPHEADER, _sentHeaders);
}

void HttpRequest::Address(const std::string& url) {
    const bool isHere = IsOnThisMachine(url), mayBePlain = isHere && !_url.starts_with("https");
    // No proxy stands before this machine's own servers. For others, the player's `no_proxy` says so.
    curl_easy_setopt(_easy, CURLOPT_NOPROXY, isHere ? "*" : nullptr);
    curl_easy_setopt(_easy, CURLOPT_PROTOCOLS_STR, mayBePlain ? "http,https" : "https");
    curl_easy_setopt(_easy, CURLOPT_URL, url.c_str());
    _visited.push_back(url);
}

/// Follows a redirect. Returns false if the answer is no redirect, or if the request may not go to the new
/// address.
bool HttpRequest::Follow() {
    char* found = nullptr;
    curl_easy_getinfo(_easy, CURLINFO_REDIRECT_URL, &found);
    const std::string next = found ? found : "";
    const bool isCircle = std::ranges::find(_visited, next) != _visited.end();
    const bool isLeaving = HostOf(next) != HostOf(_url);
    if (!found || isCircle || _visited.size() > MaxRedirects || (isLeaving && !_mayLeaveHost)) return false;
    constexpr int seeOther = 303;  // the status that says: get the answer from the other address
    if (_method != HttpMethod::Head && Heard() == seeOther) {
        curl_easy_setopt(_easy, CURLOPT_CUSTOMREQUEST, nullptr);
        curl_easy_setopt(_easy, CURLOPT_HTTPGET, 1L);
    }
    if (isLeaving) curl_easy_setopt(_easy, CURLOPT_HTTPHEADER, nullptr);
    Address(next);
    return true;
}

void HttpRequest::MeetLocalServers() {
    const std::string& servers = LocalServers();
    constexpr std::string_view nobody = "127.0.0.1:1";
    const std::string place(servers.empty() ? nobody : servers.substr(servers.rfind('/') + 1));
    _route = curl_slist_append(nullptr, ("servers.test:80:" + place).c_str());
    curl_easy_setopt(_easy, CURLOPT_CONNECT_TO, _route);
    const bool isMeant =
        _url.starts_with(LocalServersHost) || (!servers.empty() && _url.starts_with(servers));
    if (const ManualTime* time = TestClock(); time && isMeant) {
        const auto seconds = (time->Utc - Date::Of(1970, 1, 1, 0, 0, 0, DateKind::Utc)).TotalSeconds();
        _sentHeaders = curl_slist_append(
            _sentHeaders, ("X-Test-Clock: " + std::to_string(static_cast<std::int64_t>(seconds))).c_str());
    }
}

void HttpRequest::AddHeaders() {
    const auto add = [this](const std::string& line) {
        _sentHeaders = curl_slist_append(_sentHeaders, line.c_str());
    };
    // libcurl leaves a header out if its name ends in a colon. With a semicolon, it sends the header without
    // a value.
    for (const auto& [name, value] : _headers) add(value.empty() ? name + ";" : name + ": " + value);
    for (const std::string name : {"Content-Type", "Expect"}) {
        if (!FindHeader(_headers, name)) add(name + ":");
    }
}

std::size_t HttpRequest::OnHeader(char* data, std::size_t size, std::size_t count, void* self) {
    auto& request = *static_cast<HttpRequest*>(self);
    const std::string_view line = Trim({data, size * count});
    request._headerBytes += size * count;
    if (request._headerBytes > MaxHeaderBytes) return 0;
    if (line.starts_with("HTTP/")) {  // a new answer begins, for example after a redirect
        request._answer.clear();
    } else if (const auto colon = line.find(':'); colon != std::string_view::npos) {
        request._answer.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
    }
    return size * count;
}

std::size_t HttpRequest::OnBody(char* data, std::size_t size, std::size_t count, void* self) {
    auto& request = *static_cast<HttpRequest*>(self);
    const std::size_t bytes = size * count;
    Singleton<HttpClient>().OnNews();
    const int status = request.Heard();
    if (status >= 300 && status <= 399) return bytes;  // the body of a redirect isn't used
    request._isTooLarge = request._received + bytes > request._limit;
    if (request._isTooLarge || !request._sink->Write({data, bytes})) return 0;
    request._received += bytes;
    return bytes;
}

int HttpRequest::Heard() const {
    long status = 0;
    curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
}

void HttpRequest::Finish(int code) {
    _status = Heard();
    const bool isRefusal = _status < 200 || _status > 299;
    // An answer may have both an error status and a body that is too large. Then the status is reported.
    if ((code == CURLE_OK || _isTooLarge) && isRefusal) {
        return Finish(HttpOutcome::HttpError, "HTTP status " + std::to_string(_status));
    }
    if (_isTooLarge) return Finish(HttpOutcome::DataError, "The answer is too large");
    if (code == CURLE_OK) return Finish(HttpOutcome::Success, {});
    if (!_sink->Error().empty()) return Finish(HttpOutcome::DataError, _sink->Error());
    Finish(HttpOutcome::ConnectionError, ReasonOf(static_cast<CURLcode>(code)));
}

void HttpRequest::Finish(HttpOutcome outcome, std::string error) {
    _outcome = outcome;
    _error = std::move(error);
    const bool isKept = _sink->End(outcome == HttpOutcome::Success);
    if (outcome == HttpOutcome::Success && !isKept) {
        _outcome = HttpOutcome::DataError;
        _error = _sink->IsOther() ? _sink->Difference() : _sink->Error();
    }
}

void HttpClient::Add(HttpRequest& request) {
    if (!_multi) _multi = curl_multi_init();
    if (!_multi) throw std::runtime_error("libcurl doesn't start");
    request.Prepare();
    Run(request);
}

void HttpClient::Run(HttpRequest& request) {
    curl_multi_add_handle(_multi, request._easy);
    _running.push_back(&request);
    OnNews();
    _silentMs = 0;
    Move();  // sends the request now, not in the next frame
}

void HttpClient::Remove(HttpRequest& request) {
    curl_multi_remove_handle(_multi, request._easy);
    std::erase(_running, &request);
    std::erase_if(_heldBack, [&](const auto& held) { return held.first == &request; });
}

void HttpClient::OnFrame() {
    if (_running.empty()) return;
    if (IsOffline()) return StopAll();
    if (TestClock()) WaitForNews();
    Move();
    Collect();
    FinishHeldBack();
}

/// The seconds until the next check whether an answer has arrived. The longer a request takes, the longer the
/// pauses between checks. So the game notices the answer late by at most a tenth of that time.
double HttpClient::RestsFor() {
    constexpr double longest = 0.1;  // the longest time between two checks, in seconds
    if (_running.empty()) return Forever;
    if (Move() < _running.size() || IsOffline()) return 0;
    return std::min(longest, (Clock().Real() - _newsAt) * 0.1);
}

/// A test's clock stands still during a frame, so the frame waits here for the next bytes. Answers of local
/// servers then arrive as early as for a player, even on a busy machine. After two seconds without any bytes,
/// frames don't wait any more.
void HttpClient::WaitForNews() {
    const auto isAnyoneDone = [this] { return Move() + _heldBack.size() < _running.size(); };
    while (_silentMs < LongestSilenceMs && _running.size() > _heldBack.size() && !isAnyoneDone()) {
        if (HearsMore()) return;
    }
}

void HttpClient::WaitForAll() {
    while (!_running.empty() && _silentMs < LongestSilenceMs && Move() > 0) HearsMore();
}

/// Waits until bytes arrive, or for a part of the longest silence. Returns whether there were any.
bool HttpClient::HearsMore() {
    int news = 0;
    const auto start = std::chrono::steady_clock::now();
    curl_multi_poll(_multi, nullptr, 0, static_cast<int>(LongestSilenceMs - _silentMs) + 1, &news);
    const std::chrono::duration<double, std::milli> waited = std::chrono::steady_clock::now() - start;
    _silentMs = news > 0 ? 0 : _silentMs + waited.count();
    return news > 0;
}

void HttpClient::Collect() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // The result code is copied, because libcurl deletes its message when the request's handle is
        // removed.
        const CURLcode code = message->data.result;
        char* owner = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &owner);
        _heldBack.emplace_back(reinterpret_cast<HttpRequest*>(owner), code);
    }
}

void HttpClient::FinishHeldBack() {
    for (const auto& [request, code] : std::vector(_heldBack)) {
        double seconds = 0;
        if (TestClock()) ParseNumber(FindHeader(request->_answer, "X-Test-Late").value_or("0"), seconds);
        if (seconds > 0 && Clock().Real() < request->_sentAt + seconds) continue;
        Remove(*request);
        if (code == CURLE_OK && request->Follow()) {
            Run(*request);
        } else {
            request->Finish(code);
        }
    }
}

void HttpClient::StopAll() {
    for (HttpRequest* request : std::vector(_running)) {
        Remove(*request);
        request->Finish(HttpOutcome::ConnectionError, "No network");
    }
}

HttpRequest::~HttpRequest() {
    Abort();
    if (_easy) curl_easy_cleanup(_easy);
    curl_slist_free_all(_sentHeaders);
    curl_slist_free_all(_route);
}

bool HttpRequest::SetHeader(std::string_view name, std::string_view value) {
    if (!IsHeaderName(name) || !IsHeaderValue(value)) return false;
    std::erase_if(_headers, [name](const auto& header) { return SameName(header.first, name); });
    _headers.emplace_back(name, value);
    return true;
}

void HttpRequest::Send() {
    if (_easy) throw std::logic_error("a request is sent once");
    _sentAt = Clock().Real();
    _sink->Begin();
    Singleton<HttpClient>().Add(*this);
}

void HttpRequest::Abort() {
    if (!_easy || Done()) return;
    // If the engine has ended, its `HttpClient` has removed this request already.
    if (Singletons::Exist() && Singletons::Current().Has<HttpClient>()) Singleton<HttpClient>().Remove(*this);
    Finish(HttpOutcome::ConnectionError, "Request aborted");
}

float HttpRequest::UploadProgress() const {
    if (_outcome == HttpOutcome::Success) return 1;
    curl_off_t sent = 0;
    if (_easy) curl_easy_getinfo(_easy, CURLINFO_SIZE_UPLOAD_T, &sent);
    return _body.empty() ? 0 : static_cast<float>(sent) / static_cast<float>(_body.size());
}

float HttpRequest::DownloadProgress() const {
    if (_outcome == HttpOutcome::Success) return 1;
    curl_off_t size = 0;
    if (_easy) curl_easy_getinfo(_easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
    return size > 0 ? static_cast<float>(_received) / static_cast<float>(size) : 0;
}

int RequestsUnderWay() {
    return Singleton<HttpClient>().Count();
}

void WaitForAnswers() {
    Singleton<HttpClient>().WaitForAll();
}

void StartNet() {
    Singleton<HttpClient>();
    Frames().Attach(
        Step::Begin,
        "network",
        [] { Singleton<HttpClient>().OnFrame(); },
        [] { return Singleton<HttpClient>().RestsFor(); });
}

}  // namespace engine
