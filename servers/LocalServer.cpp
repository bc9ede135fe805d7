#include "servers/LocalServer.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace servers {

namespace {

constexpr const char* TestClockHeader = "X-Test-Clock";
constexpr auto Bytes = "application/octet-stream";

/// How scripts name a fault of an answer: its word, and what the number after the word means, if it has one.
struct FaultName {
    const char* Word;
    void (*Set)(Fault& fault, double number);
    bool TakesNumber = false;
};
constexpr FaultName FaultNames[] = {
    {"fine", [](Fault&, double) {}},
    {"late", [](Fault& fault, double seconds) { fault.Seconds = seconds; }, true},
    {"cut", [](Fault& fault, double) { fault.IsCut = true; }},
    {"stalled", [](Fault& fault, double) { fault.IsStalled = true; }},
    {"wrong", [](Fault& fault, double) { fault.IsWrong = true; }},
    {"status", [](Fault& fault, double status) { fault.Status = static_cast<int>(status); }, true},
};

}  // namespace

LocalServer::LocalServer(int port) {
    _server.set_tcp_nodelay(true);  // otherwise each answer would wait for a full packet
    _server.set_keep_alive_max_count(1'000'000);
    // Answers are for one player and one moment, and files change without a new address. A web server in
    // front must not keep them: it would give a player the awards of another one.
    _server.set_default_headers({{"Cache-Control", "no-store"}});
    _server.new_task_queue = [] { return new httplib::ThreadPool(64); };
    constexpr auto thisMachine = "127.0.0.1";
    if (port == 0) {
        _port = _server.bind_to_any_port(thisMachine);
    } else if (_server.bind_to_port(thisMachine, port)) {
        _port = port;
    }
    if (_port <= 0) throw std::runtime_error("port " + std::to_string(port) + " is taken");
    _server.Post("/script", [this](const httplib::Request& request, httplib::Response& response) {
        const std::string fault = FollowScript(request.body);
        response.status = fault.empty() ? 200 : 400;
        response.set_content(fault, "text/plain");
    });
}

LocalServer::~LocalServer() {
    _isEnding = true;
    _server.stop();
    if (_thread.joinable()) _thread.join();
}

void LocalServer::Get(const std::string& path, Handler handler) {
    _server.Get(path, WithFaults(path, std::move(handler)));
}

void LocalServer::Post(const std::string& path, Handler handler) {
    _server.Post(path, WithFaults(path, std::move(handler)));
}

void LocalServer::Put(const std::string& path, Handler handler) {
    _server.Put(path, WithFaults(path, std::move(handler)));
}

void LocalServer::Delete(const std::string& path, Handler handler) {
    _server.Delete(path, WithFaults(path, std::move(handler)));
}

void LocalServer::OnScript(const std::string& path, Command command) {
    _commands[path] = std::move(command);
}

LocalServer::Number LocalServer::NumberFor(const std::string& words, int first) {
    std::atomic<int>& number = _numbers[words];
    number = first;
    return number;
}

std::string LocalServer::FollowScript(const std::string& line) {
    std::istringstream words(line);
    std::string path, word;
    words >> path >> word;
    const auto named =
        std::ranges::find_if(FaultNames, [&](const FaultName& each) { return word == each.Word; });
    if (named != std::end(FaultNames)) {
        const bool isAnswered = std::ranges::any_of(_answered,
            [&](const std::string& start) { return start.starts_with(path) || path.starts_with(start); });
        if (!isAnswered) return "no server answers below " + path;
        double number = 0;
        if (named->TakesNumber && !(words >> number)) return word + " needs a number";
        Fault fault;
        named->Set(fault, number);
        SetFaults(path, {fault}, true);
        return {};
    }
    if (const auto number = _numbers.find(path + " " + word); number != _numbers.end()) {
        int value = 0;
        if (!(words >> value)) return word + " needs a number";
        number->second = value;
        return {};
    }
    if (const auto command = _commands.find(path); command != _commands.end()) {
        return command->second(line.substr(std::min(line.size(), path.size() + 1)));
    }
    std::string known;
    for (const FaultName& each : FaultNames) known += std::string(" ") + each.Word;
    for (const auto& [number, value] : _numbers) known += ", " + number;
    for (const auto& [own, command] : _commands) known += ", " + own + " …";
    return "no server knows '" + word + "'; all know" + known;
}

std::int64_t LocalServer::Now(const httplib::Request& request) {
    if (request.has_header(TestClockHeader))
        return std::atoll(request.get_header_value(TestClockHeader).c_str());
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

void LocalServer::Start() {
    _thread = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::yield();
}

void LocalServer::SetFaults(const std::string& pathStart, std::vector<Fault> faults, bool forever) {
    const std::lock_guard guard(_lock);
    std::erase_if(_faults, [&](const auto& known) { return known.first.starts_with(pathStart); });
    _faults[pathStart] = {std::move(faults), forever};
}

std::vector<std::string> LocalServer::Requests() const {
    const std::lock_guard guard(_lock);
    return _requests;
}

Fault LocalServer::TakeFault(const std::string& path) {
    const std::lock_guard guard(_lock);
    for (auto& [start, faults] : _faults) {
        if (!path.starts_with(start) || faults.Next.empty()) continue;
        const Fault fault = faults.Next.front();
        if (!faults.Forever || faults.Next.size() > 1) faults.Next.erase(faults.Next.begin());
        return fault;
    }
    return {};
}

void LocalServer::Wait(double seconds) const {
    using std::chrono::steady_clock;
    constexpr auto beat = std::chrono::milliseconds(5);
    const auto end = steady_clock::now() + std::chrono::duration_cast<steady_clock::duration>(
                                               std::chrono::duration<double>(seconds));
    while (!_isEnding && steady_clock::now() < end) {
        std::this_thread::sleep_until(std::min(end, steady_clock::now() + beat));
    }
}

void LocalServer::Halve(httplib::Response& response, bool isStalled) const {
    const std::string body = std::move(response.body);
    response.body.clear();
    response.set_content_provider(body.size(),
        Bytes,
        [this, isStalled, half = body.substr(0, body.size() / 2)](
            std::size_t at, std::size_t, httplib::DataSink& sink) {
            if (at == 0 && !half.empty()) return sink.write(half.data(), half.size());
            constexpr double longest = 60;  // seconds; no game waits longer for an answer
            if (isStalled) Wait(longest);
            return false;
        });
}

LocalServer::Handler LocalServer::WithFaults(const std::string& path, Handler handler) {
    _answered.push_back(path.substr(0, path.find('(')));
    return
        [this, handler = std::move(handler)](const httplib::Request& request, httplib::Response& response) {
            {
                const std::lock_guard guard(_lock);
                _requests.push_back(request.method + " " + request.path);
            }
            const Fault fault = TakeFault(request.path);
            if (request.has_header(TestClockHeader)) {  // the game itself waits, by its own clock
                response.set_header("X-Test-Late", std::to_string(fault.Seconds));
            } else {
                Wait(fault.Seconds);
            }
            if (fault.Status) {
                response.status = fault.Status;
                return;
            }
            handler(request, response);
            if (fault.IsWrong) {
                for (char& c : response.body) c = static_cast<char>(c + 1);
            }
            if (fault.IsCut || fault.IsStalled) Halve(response, fault.IsStalled);
        };
}

// ---- Files that servers send

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    if (!std::filesystem::is_regular_file(file)) return std::nullopt;
    std::ifstream in(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(in), {});
}

std::string MarkOf(const std::string& bytes) {
    return "\"" + std::to_string(std::hash<std::string>()(bytes)) + "\"";
}

void Answer(httplib::Response& response, const std::optional<std::string>& bytes) {
    response.status = bytes ? 200 : 404;
    if (bytes) response.set_content(*bytes, Bytes);
}

void AnswerOnce(const httplib::Request& request, httplib::Response& response, const std::string& bytes) {
    const std::string mark = MarkOf(bytes);
    if (request.get_header_value("If-None-Match") == mark) {
        response.status = 304;
    } else {
        Answer(response, bytes);
    }
    response.set_header("x-quell-etag", mark);
}

}  // namespace servers
