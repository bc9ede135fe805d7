#include "servers/LocalServer.h"

#include <algorithm>
#include <stdexcept>

namespace servers {

LocalServer::LocalServer(int port) {
    _server.set_tcp_nodelay(true);  // else each answer waits for a full packet
    _server.set_keep_alive_max_count(1'000'000);
    _server.new_task_queue = [] { return new httplib::ThreadPool(16); };
    constexpr auto thisMachine = "127.0.0.1";
    if (port == 0) {
        _port = _server.bind_to_any_port(thisMachine);
    } else if (_server.bind_to_port(thisMachine, port)) {
        _port = port;
    }
    if (_port <= 0) throw std::runtime_error("port " + std::to_string(port) + " is taken");
}

LocalServer::~LocalServer() {
    _isEnding = true;
    _server.stop();
    if (_thread.joinable()) _thread.join();
}

void LocalServer::Get(const std::string& path, Handler handler) {
    _server.Get(path, WithFaults(std::move(handler)));
}

void LocalServer::Post(const std::string& path, Handler handler) {
    _server.Post(path, WithFaults(std::move(handler)));
}

void LocalServer::Start() {
    _thread = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::yield();
}

void LocalServer::SetFaults(const std::string& pathStart, std::vector<Fault> faults, bool forever) {
    const std::lock_guard guard(_lock);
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
        "application/octet-stream",
        [this, isStalled, half = body.substr(0, body.size() / 2)](
            std::size_t at, std::size_t, httplib::DataSink& sink) {
            if (at == 0 && !half.empty()) return sink.write(half.data(), half.size());
            constexpr double anHour = 3600;
            if (isStalled) Wait(anHour);
            return false;
        });
}

LocalServer::Handler LocalServer::WithFaults(Handler handler) {
    return
        [this, handler = std::move(handler)](const httplib::Request& request, httplib::Response& response) {
            {
                const std::lock_guard guard(_lock);
                _requests.push_back(request.method + " " + request.path);
            }
            const Fault fault = TakeFault(request.path);
            if (fault.Seconds > 0) Wait(fault.Seconds);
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

}  // namespace servers
