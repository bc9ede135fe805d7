#pragma once

#include <httplib.h>

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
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
///
/// Scripts tell it what shall go wrong, by the line `server PATH WORDS`: from then on answers below that path
/// are `late 5`, `cut`, `stalled`, `wrong` or refused (`status 503`), until they are `fine` again. A game on
/// a script's clock shares it: see `Now`.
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
    /// What a script may want of one server besides faults: `server /liveops remove lantern_road`. It gets
    /// the words after the path and answers what was wrong with them; nothing, if all is well.
    using Command = std::function<std::string(const std::string& words)>;
    void OnScript(const std::string& path, Command command);
    /// A number that scripts may set: "/tournaments rivals" by `server /tournaments rivals 500`.
    using Number = const std::atomic<int>&;
    Number NumberFor(const std::string& words, int first = 0);
    void Start();

    /// Seconds since 1970 by the clock of the game that asks.
    static std::int64_t Now(const httplib::Request& request);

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
    std::string FollowScript(const std::string& line);
    Handler WithFaults(Handler handler);
    void Halve(httplib::Response& response, bool isStalled) const;
    void Wait(double seconds) const;  // or until the server ends
    Fault TakeFault(const std::string& path);

    httplib::Server _server;
    int _port = 0;
    std::thread _thread;
    std::atomic<bool> _isEnding = false;
    mutable std::mutex _lock;
    std::map<std::string, Faults, std::greater<>> _faults;  // the nearest to a path first
    std::map<std::string, Command> _commands;
    std::map<std::string, std::atomic<int>> _numbers;
    std::vector<std::string> _requests;
};

// ---- What servers hand out

/// None when there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& file);
/// By which a game knows again what it has: other bytes, another mark.
std::string MarkOf(const std::string& bytes);
/// 404 without bytes.
void Answer(httplib::Response& response, const std::optional<std::string>& bytes);
/// With their mark. Who has them already is only told so.
void AnswerOnce(const httplib::Request& request, httplib::Response& response, const std::string& bytes);

}  // namespace servers
