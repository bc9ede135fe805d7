#pragma once

#include <httplib.h>

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace servers {

/// What goes wrong with one answer.
struct Fault {
    int Status = 0;          // answers with this status and no body
    double Seconds = 0;      // answers so much later
    bool IsCut = false;      // breaks off in the middle of the body
    bool IsStalled = false;  // stops there and keeps the line open
    bool IsWrong = false;    // delivers other bytes of the same length
};

/// An HTTP server on this machine, on a thread of its own. Add the routes, then start it.
class LocalServer {
public:
    using Handler = std::function<void(const httplib::Request&, httplib::Response&)>;

    /// Port 0 takes any free one.
    explicit LocalServer(int port = 0);
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    /// The path may be a regular expression.
    void Get(const std::string& path, Handler handler);
    void Post(const std::string& path, Handler handler);
    void Start();

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(_port); }
    int Port() const { return _port; }

    /// The next answers below this path have these faults, one after the other; a last one with `forever`
    /// stays. For any thread.
    void SetFaults(const std::string& pathStart, std::vector<Fault> faults, bool forever = false);
    /// "GET /coord", in the order in which they came.
    std::vector<std::string> Requests() const;

private:
    struct Faults {
        std::vector<Fault> Next;
        bool Forever = false;
    };
    Handler WithFaults(Handler handler);
    void Halve(httplib::Response& response, bool isStalled) const;
    void Wait(double seconds) const;  // or until the server ends
    Fault TakeFault(const std::string& path);

    httplib::Server _server;
    int _port = 0;
    std::thread _thread;
    std::atomic<bool> _isEnding = false;
    mutable std::mutex _lock;
    std::map<std::string, Faults> _faults;
    std::vector<std::string> _requests;
};

}  // namespace servers
