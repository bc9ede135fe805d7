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

/// A fault that an answer gets on purpose, to test the game.
struct Fault {
    int Status = 0;          // the answer has this status and no body
    double Seconds = 0;      // the answer comes this many seconds later
    bool IsCut = false;      // the connection breaks in the middle of the body
    bool IsStalled = false;  // the body stops in the middle, but the connection stays open
    bool IsWrong = false;    // the body is as long as the right one, but has other bytes
};

/// An HTTP server on this machine, on its own thread. Add the routes, then start it.
///
/// Scripts can cause faults by a line `server PATH WORDS`. From then on answers below that path are `late 5`,
/// `cut`, `stalled`, `wrong` or refused (`status 503`), until the script says `fine`. If the game uses a
/// script's clock, this server uses it, too: see `Now`.
class LocalServer {
public:
    using Handler = std::function<void(const httplib::Request&, httplib::Response&)>;

    /// Port 0 means any free port.
    explicit LocalServer(int port = 0);
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    /// Adds an address that the server answers. The path can be a regular expression. HEAD is answered like
    /// GET.
    void Get(const std::string& path, Handler handler);
    void Post(const std::string& path, Handler handler);
    void Put(const std::string& path, Handler handler);
    void Delete(const std::string& path, Handler handler);
    /// Adds a command for scripts, besides the faults: `server /liveops remove lantern_road`. The function
    /// gets the words after the path. It returns what is wrong with them, or an empty text.
    using Command = std::function<std::string(const std::string& words)>;
    void OnScript(const std::string& path, Command command);
    /// A number that scripts can set. `server /tournaments rivals 500` sets "/tournaments rivals".
    using Number = const std::atomic<int>&;
    Number NumberFor(const std::string& words, int first = 0);
    void Start();

    /// Seconds since 1970, by the clock of the game that asks.
    static std::int64_t Now(const httplib::Request& request);

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(_port); }
    int Port() const { return _port; }

    /// Gives the next answers below this path these faults, one after the other. With `forever` the last
    /// fault stays. Any thread can call this.
    void SetFaults(const std::string& pathStart, std::vector<Fault> faults, bool forever = false);
    /// All requests, such as "GET /coord", in the order in which they came.
    std::vector<std::string> Requests() const;

private:
    struct Faults {
        std::vector<Fault> Next;
        bool Forever = false;
    };
    std::string FollowScript(const std::string& line);
    Handler WithFaults(const std::string& path, Handler handler);
    void Halve(httplib::Response& response, bool isStalled) const;
    void Wait(double seconds) const;  // ends earlier if the server ends
    Fault TakeFault(const std::string& path);

    httplib::Server _server;
    int _port = 0;
    std::thread _thread;
    std::atomic<bool> _isEnding = false;
    std::vector<std::string> _answered;  // the addresses that are answered, up to what can vary
    mutable std::mutex _lock;
    // The faults of answers by the start of their paths, the longest path first.
    std::map<std::string, Faults, std::greater<>> _faults;
    std::map<std::string, Command> _commands;
    std::map<std::string, std::atomic<int>> _numbers;
    std::vector<std::string> _requests;
};

// ---- Files that servers send

/// The content of a file; none if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& file);
/// The tag of a file's content, which changes with it. A game sends the tag to ask whether the file has
/// changed.
std::string MarkOf(const std::string& bytes);
/// Answers a request with these bytes, or with status 404 if there are none.
void Answer(httplib::Response& response, const std::optional<std::string>& bytes);
/// Answers a request with these bytes and their tag. If the game already has them, it gets status 304 without
/// the bytes.
void AnswerOnce(const httplib::Request& request, httplib::Response& response, const std::string& bytes);

}  // namespace servers
