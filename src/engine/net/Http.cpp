#include "engine/net/Http.h"

#include "engine/base/Clock.h"
#include "engine/base/Services.h"
#include "engine/data/ValueText.h"
#include "engine/net/LocalServers.h"
#include "engine/net/Reachability.h"
#include "engine/run/Frame.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::size_t MaxHeaderBytes = 64 * 1024;
constexpr long MaxRedirects = 5;

bool SameName(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

bool IsHeaderName(std::string_view name) {
    constexpr std::string_view marks = "!#$%&'*+-.^_`|~";
    return !name.empty() && std::all_of(name.begin(), name.end(), [=](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
               marks.find(c) != std::string_view::npos;
    });
}

bool IsHeaderValue(std::string_view value) {
    return std::all_of(
        value.begin(), value.end(), [](unsigned char c) { return c == '\t' || (c >= 0x20 && c != 0x7f); });
}

}  // namespace

std::optional<std::string> FindHeader(const HttpHeaders& headers, std::string_view name) {
    for (const auto& [key, value] : headers) {
        if (SameName(key, name)) return value;
    }
    return std::nullopt;
}

class HttpTransfer final {
public:
    ~HttpTransfer() {
        if (Easy) curl_easy_cleanup(Easy);
        curl_slist_free_all(SentHeaders);
        curl_slist_free_all(Route);
    }

    HttpMethod Method = HttpMethod::Get;
    std::string Url;
    HttpHeaders Request;
    std::string Body;
    std::shared_ptr<HttpSink> Sink;
    float Timeout = 0;
    std::uint64_t Limit = 64 * 1024 * 1024;
    std::shared_ptr<BodyCheck> Check;

    CURL* Easy = nullptr;
    curl_slist* SentHeaders = nullptr;
    curl_slist* Route = nullptr;
    double SentAt = 0;
    bool IsSent = false;
    bool IsDone = false;
    bool IsTooLarge = false;
    bool IsWrong = false;
    std::uint64_t Received = 0;
    std::size_t HeaderBytes = 0;

    HttpOutcome Outcome = HttpOutcome::ConnectionError;
    int Status = 0;
    std::string Error;
    HttpHeaders Answer;

    void Prepare();
    void Finish(CURLcode code);
    void Finish(HttpOutcome outcome, std::string error);

private:
    void MeetLocalServers();
    void AddHeaders();
    bool IsRefusal() const;
    static std::size_t OnHeader(char* data, std::size_t size, std::size_t count, void* self);
    static std::size_t OnBody(char* data, std::size_t size, std::size_t count, void* self);
};

/// All requests under way. They move at the start of each frame, on the main thread.
class HttpClient final {
public:
    HttpClient() = default;
    ~HttpClient() {
        for (HttpTransfer* transfer : _running) curl_multi_remove_handle(_multi, transfer->Easy);
        curl_multi_cleanup(_multi);
    }

    void Add(HttpTransfer& transfer);
    void Remove(HttpTransfer& transfer);
    void OnFrame();
    int Count() const { return static_cast<int>(_running.size()); }

private:
    /// How many go on.
    std::size_t Move() {
        int left = 0;
        curl_multi_perform(_multi, &left);
        return static_cast<std::size_t>(left);
    }
    void WaitForNews();
    void Collect();
    void FinishHeldBack();
    void StopLate();

    CURLM* _multi = nullptr;  // from the first request on: libcurl starts slowly
    std::vector<HttpTransfer*> _running;
    std::vector<std::pair<HttpTransfer*, CURLcode>> _heldBack;  // by local servers that are late on purpose
    double _silentMs = 0;                                       // waited without news; see WaitForNews
};

void HttpTransfer::Prepare() {
    Easy = curl_easy_init();
    if (!Easy) throw std::runtime_error("libcurl gives no handle");
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(Easy, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, Url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, Url.starts_with("https") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, MaxRedirects);
    set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
    set(CURLOPT_NOPROXY, "localhost,127.0.0.1,::1,servers.test");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // an abort must not wait for a name server
    set(CURLOPT_HEADERFUNCTION, &HttpTransfer::OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &HttpTransfer::OnBody);
    set(CURLOPT_WRITEDATA, this);

    const bool hasBody = !Body.empty() || Method == HttpMethod::Post || Method == HttpMethod::Put;
    if (hasBody) {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDS, Body.data());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(Body.size()));
    }
    if (Method == HttpMethod::Head) set(CURLOPT_NOBODY, 1L);
    const bool isUsual =
        Method == HttpMethod::Head || Method == (hasBody ? HttpMethod::Post : HttpMethod::Get);
    if (!isUsual) set(CURLOPT_CUSTOMREQUEST, NameOf(Method).data());
    // libcurl repeats by itself what gets no answer on a line kept from before. What changes something at the
    // server must not arrive twice.
    if (Method != HttpMethod::Get && Method != HttpMethod::Head) set(CURLOPT_FRESH_CONNECT, 1L);
    MeetLocalServers();
    AddHeaders();
    set(CURLOPT_HTTPHEADER, SentHeaders);
}

void HttpTransfer::MeetLocalServers() {
    const std::string& servers = LocalServers();
    const bool isByName = Url.starts_with(LocalServersHost);
    if (isByName) {
        constexpr std::string_view nobody = "127.0.0.1:1";
        const std::string place(servers.empty() ? nobody : servers.substr(servers.rfind('/') + 1));
        Route = curl_slist_append(nullptr, ("servers.test:80:" + place).c_str());
        curl_easy_setopt(Easy, CURLOPT_CONNECT_TO, Route);
    }
    const auto* time = dynamic_cast<const ManualTime*>(Clock().Source().get());
    if (time && (isByName || (!servers.empty() && Url.starts_with(servers)))) {
        const auto seconds = (time->Utc - Date::Of(1970, 1, 1, 0, 0, 0, DateKind::Utc)).TotalSeconds();
        SentHeaders = curl_slist_append(
            SentHeaders, ("X-Test-Clock: " + std::to_string(static_cast<std::int64_t>(seconds))).c_str());
    }
}

void HttpTransfer::AddHeaders() {
    const auto add = [this](const std::string& line) {
        SentHeaders = curl_slist_append(SentHeaders, line.c_str());
    };
    // A name alone means to curl: leave this header out. With a semicolon it is sent, empty.
    for (const auto& [name, value] : Request) add(value.empty() ? name + ";" : name + ": " + value);
    for (const std::string name : {"Content-Type", "Expect"}) {
        if (!FindHeader(Request, name)) add(name + ":");
    }
}

std::size_t HttpTransfer::OnHeader(char* data, std::size_t size, std::size_t count, void* self) {
    auto& transfer = *static_cast<HttpTransfer*>(self);
    const std::string_view line = Trim({data, size * count});
    transfer.HeaderBytes += size * count;
    if (transfer.HeaderBytes > MaxHeaderBytes) return 0;
    if (line.starts_with("HTTP/")) {  // another answer begins, after a redirect for instance
        transfer.Answer.clear();
    } else if (const auto colon = line.find(':'); colon != std::string_view::npos) {
        transfer.Answer.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
    }
    return size * count;
}

std::size_t HttpTransfer::OnBody(char* data, std::size_t size, std::size_t count, void* self) {
    auto& transfer = *static_cast<HttpTransfer*>(self);
    const std::size_t bytes = size * count;
    transfer.IsTooLarge = transfer.Received + bytes > transfer.Limit;
    transfer.IsWrong = transfer.Check && !transfer.IsRefusal() && !transfer.Check->Add({data, bytes});
    if (transfer.IsTooLarge || transfer.IsWrong || !transfer.Sink->Write({data, bytes})) return 0;
    transfer.Received += bytes;
    return bytes;
}

bool HttpTransfer::IsRefusal() const {
    long status = 0;
    curl_easy_getinfo(Easy, CURLINFO_RESPONSE_CODE, &status);
    return status < 200 || status > 299;
}

void HttpTransfer::Finish(CURLcode code) {
    long status = 0;
    curl_easy_getinfo(Easy, CURLINFO_RESPONSE_CODE, &status);
    Status = static_cast<int>(status);
    // A refusal stays one, however long its explanation is.
    if ((code == CURLE_OK || IsTooLarge) && IsRefusal()) {
        return Finish(HttpOutcome::HttpError, "HTTP status " + std::to_string(Status));
    }
    if (IsTooLarge) return Finish(HttpOutcome::DataError, "The answer is too large");
    if (IsWrong || (code == CURLE_OK && Check && !Check->End())) {
        return Finish(HttpOutcome::DataError, "The answer isn't what was expected");
    }
    if (code == CURLE_OK) return Finish(HttpOutcome::Success, {});
    if (Sink->Closed() || !Sink->Error().empty()) return Finish(HttpOutcome::DataError, Sink->Error());
    Finish(HttpOutcome::ConnectionError, curl_easy_strerror(code));
}

void HttpTransfer::Finish(HttpOutcome outcome, std::string error) {
    IsDone = true;
    Outcome = outcome;
    Error = std::move(error);
    const bool isKept = Sink->End(outcome == HttpOutcome::Success);
    if (outcome == HttpOutcome::Success && !isKept) {
        Outcome = HttpOutcome::DataError;
        Error = Sink->Error();
    }
}

void HttpClient::Add(HttpTransfer& transfer) {
    if (!_multi) _multi = curl_multi_init();
    if (!_multi) throw std::runtime_error("libcurl doesn't start");
    transfer.Prepare();
    curl_multi_add_handle(_multi, transfer.Easy);
    _running.push_back(&transfer);
    _silentMs = 0;
    Move();  // the request leaves now, not with the next frame
}

void HttpClient::Remove(HttpTransfer& transfer) {
    curl_multi_remove_handle(_multi, transfer.Easy);
    std::erase(_running, &transfer);
    std::erase_if(_heldBack, [&](const auto& held) { return held.first == &transfer; });
}

void HttpClient::OnFrame() {
    if (_running.empty()) return;
    if (dynamic_cast<const ManualTime*>(Clock().Source().get())) WaitForNews();
    Move();
    Collect();
    FinishHeldBack();
    StopLate();
}

/// Time stepped by hand runs ahead of any network. So the frame waits until something comes, and answers of
/// local servers arrive when a player would have them, however busy the machine is. Who stays silent for two
/// seconds isn't waited for any more.
void HttpClient::WaitForNews() {
    constexpr double longestSilenceMs = 2000;
    const auto isAnyoneDone = [this] { return Move() + _heldBack.size() < _running.size(); };
    while (_silentMs < longestSilenceMs && _running.size() > _heldBack.size() && !isAnyoneDone()) {
        int news = 0;
        const auto start = std::chrono::steady_clock::now();
        curl_multi_poll(_multi, nullptr, 0, static_cast<int>(longestSilenceMs - _silentMs) + 1, &news);
        const std::chrono::duration<double, std::milli> waited = std::chrono::steady_clock::now() - start;
        _silentMs = news > 0 ? 0 : _silentMs + waited.count();
        if (news > 0) return;  // else it may only have woken early
    }
}

void HttpClient::Collect() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        const CURLcode code = message->data.result;  // gone once the handle is removed
        char* owner = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &owner);
        _heldBack.emplace_back(reinterpret_cast<HttpTransfer*>(owner), code);
    }
}

void HttpClient::FinishHeldBack() {
    for (const auto& [transfer, code] : std::vector(_heldBack)) {
        double seconds = 0;
        ParseNumber(FindHeader(transfer->Answer, "X-Test-Late").value_or("0"), seconds);
        if (Clock().Real() < transfer->SentAt + seconds) continue;
        Remove(*transfer);
        transfer->Finish(code);
    }
}

void HttpClient::StopLate() {
    const bool isOffline = IsOffline();
    const double now = Clock().Real();
    for (HttpTransfer* transfer : std::vector(_running)) {
        const bool isLate = transfer->Timeout > 0 && now - transfer->SentAt >= transfer->Timeout;
        if (!isOffline && !isLate) continue;
        Remove(*transfer);
        transfer->Finish(HttpOutcome::ConnectionError, isOffline ? "No network" : "Request timeout");
    }
}

HttpRequest::HttpRequest(HttpMethod method, std::string url) : _transfer(std::make_unique<HttpTransfer>()) {
    _transfer->Method = method;
    _transfer->Url = std::move(url);
    _transfer->Sink = std::make_shared<HttpSink>();
}

HttpRequest::~HttpRequest() {
    Abort();
}

bool HttpRequest::SetHeader(std::string_view name, std::string_view value) {
    if (!IsHeaderName(name) || !IsHeaderValue(value)) return false;
    auto& headers = _transfer->Request;
    std::erase_if(headers, [name](const auto& header) { return SameName(header.first, name); });
    headers.emplace_back(name, value);
    return true;
}

std::optional<std::string> HttpRequest::RequestHeader(std::string_view name) const {
    return FindHeader(_transfer->Request, name);
}

void HttpRequest::SetBody(std::string body) {
    _transfer->Body = std::move(body);
}

void HttpRequest::SetSink(std::shared_ptr<HttpSink> sink) {
    _transfer->Sink = std::move(sink);
}

void HttpRequest::SetTimeout(float seconds) {
    _transfer->Timeout = seconds;
}

void HttpRequest::SetLimit(std::uint64_t bytes) {
    _transfer->Limit = bytes;
}

void HttpRequest::SetCheck(std::shared_ptr<BodyCheck> check) {
    _transfer->Check = std::move(check);
}

void HttpRequest::Send() {
    if (_transfer->IsSent) throw std::logic_error("a request is sent once");
    _transfer->IsSent = true;
    _transfer->SentAt = Clock().Real();
    _transfer->Sink->Begin();
    if (_transfer->Check) _transfer->Check->Begin();
    Service<HttpClient>().Add(*_transfer);
}

void HttpRequest::Abort() {
    if (!_transfer->IsSent || _transfer->IsDone) return;
    // A request that outlives the engine was cut off with it.
    if (Services::Exist() && Services::Current().Has<HttpClient>()) Service<HttpClient>().Remove(*_transfer);
    _transfer->Finish(HttpOutcome::ConnectionError, "Request aborted");
}

const std::string& HttpRequest::Url() const {
    return _transfer->Url;
}

bool HttpRequest::Done() const {
    return _transfer->IsDone;
}

float HttpRequest::Progress() const {
    if (_transfer->IsDone) return 1;
    curl_off_t total = 0;
    if (_transfer->Easy) curl_easy_getinfo(_transfer->Easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    if (total <= 0) return 0;
    return std::min(1.f, static_cast<float>(_transfer->Received) / static_cast<float>(total));
}

std::uint64_t HttpRequest::DownloadedBytes() const {
    return _transfer->Received;
}

HttpOutcome HttpRequest::Outcome() const {
    return _transfer->Outcome;
}

int HttpRequest::Status() const {
    return _transfer->Status;
}

const std::string& HttpRequest::Error() const {
    return _transfer->Error;
}

std::optional<std::string> HttpRequest::Header(std::string_view name) const {
    return FindHeader(_transfer->Answer, name);
}

const HttpHeaders& HttpRequest::Headers() const {
    return _transfer->Answer;
}

const std::shared_ptr<HttpSink>& HttpRequest::Sink() const {
    return _transfer->Sink;
}

int RequestsUnderWay() {
    return Service<HttpClient>().Count();
}

void StartNet() {
    Service<HttpClient>();
    Frames().Attach(
        Step::Begin,
        "network",
        [] { Service<HttpClient>().OnFrame(); },
        [] { return RequestsUnderWay() > 0 ? 0 : Forever; });
}

}  // namespace engine
