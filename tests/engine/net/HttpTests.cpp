#include "engine/net/Http.h"

#include "engine/base/Clock.h"
#include "engine/debug/TestApp.h"
#include "engine/net/Reachability.h"
#include "engine/run/Frame.h"
#include "servers/LocalServer.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

namespace {

using namespace engine;

class HttpTest : public testing::Test {
protected:
    HttpTest() {
        const auto answer = [this](const char* path, const char* body) {
            Server.Get(path, [body](const httplib::Request&, httplib::Response& response) {
                response.set_header("X-Made-By", "a hand");
                response.set_content(body, "text/plain");
            });
        };
        for (const char* path : {"/hello", "/same", "/never", "/cut", "/stalled"}) answer(path, "hello");
        Server.SetFaults("/same", {{304}}, true);
        Server.SetFaults("/never", {{.Seconds = 3600}}, true);
        Server.SetFaults("/cut", {{.IsCut = true}}, true);
        Server.SetFaults("/stalled", {{.IsStalled = true}}, true);
        const auto redirect = [this](const char* path, const std::string& to) {
            Server.Get(path, [to](const httplib::Request&, httplib::Response& response) {
                response.set_content("this is not it", "text/plain");
                response.set_redirect(to);
            });
        };
        redirect("/moved", "/hello");
        redirect("/round", "/round");
        redirect("/near", "/echo");
        redirect("/far", "http://localhost:" + std::to_string(Server.Port()) + "/echo");
        Server.Get("/busy-talking", [](const httplib::Request&, httplib::Response& response) {
            response.status = 503;
            response.set_content("later", "text/plain");
        });
        Server.Get("/echo", Echo);
        Server.Post("/echo", Echo);
        Server.Start();
    }
    std::string At(const std::string& path) const { return Server.Url() + path; }
    void WaitFor(const HttpRequest& request) {
        for (int i = 0; i < 200 && !request.Done(); ++i) App.Step();
        ASSERT_TRUE(request.Done());
    }

    servers::LocalServer Server;  // ends after the app has closed its connections
    TestApp App;

private:
    static void Echo(const httplib::Request& request, httplib::Response& response) {
        std::string text = request.method + " " + request.body + "|";
        for (const auto& [name, value] : request.headers) {
            if (name.starts_with("X-") || name == "Content-Type" || name == "Expect") {
                text += name + "=" + value + ";";
            }
        }
        response.set_content(text, "text/plain");
    }
};

TEST_F(HttpTest, EveryAnswerHasItsOutcome) {
    const struct {
        const char* Path;
        HttpOutcome Outcome;
        int Status;
        const char* Body;
    } cases[] = {
        {"/hello", HttpOutcome::Success, 200, "hello"},
        {"/moved", HttpOutcome::Success, 200, "hello"},
        {"/round", HttpOutcome::HttpError, 302, ""},
        {"/same", HttpOutcome::HttpError, 304, ""},
        {"/busy-talking", HttpOutcome::HttpError, 503, "later"},
        {"/missing", HttpOutcome::HttpError, 404, ""},
    };
    for (const auto& [path, outcome, status, body] : cases) {
        SCOPED_TRACE(path);
        HttpRequest request(HttpMethod::Get, At(path));
        request.Send();
        EXPECT_FALSE(request.Done()) << "a state changes only at the start of a frame";
        WaitFor(request);
        EXPECT_EQ(request.Outcome(), outcome);
        EXPECT_EQ(request.Status(), status);
        EXPECT_EQ(request.Sink()->Body(), body);
    }
    const auto asked = Server.Requests();
    EXPECT_EQ(std::ranges::count(asked, "GET /round"), 1) << "nobody runs in circles";
}

TEST_F(HttpTest, AChangeArrivesOnceAndItsResultIsFetched) {
    const auto seeOther = [](const httplib::Request&, httplib::Response& response) {
        response.set_redirect("/echo", 303);
    };
    Server.Post("/change", seeOther);
    Server.Put("/change", seeOther);
    Server.Delete("/change", seeOther);
    for (const HttpMethod method : {HttpMethod::Post, HttpMethod::Put, HttpMethod::Delete}) {
        SCOPED_TRACE(NameOf(method));
        HttpRequest request(method, At("/change"));
        request.SetBody("new");
        request.Send();
        WaitFor(request);
        EXPECT_EQ(request.Sink()->Body(), "GET |");
    }
}

TEST_F(HttpTest, AChangeFollowsAnAddressThatHasMoved) {
    for (const int status : {301, 302, 307, 308}) {
        SCOPED_TRACE(status);
        const std::string old = "/old" + std::to_string(status);
        Server.Post(old, [status](const httplib::Request&, httplib::Response& response) {
            response.set_redirect("/echo", status);
        });
        HttpRequest request(HttpMethod::Post, At(old));
        request.SetBody("new");
        request.Send();
        WaitFor(request);
        EXPECT_EQ(request.Sink()->Body(), "POST new|");
    }
}

TEST_F(HttpTest, WhatTellsOfThePlayerStaysWithTheHostThatWasAsked) {
    const struct {
        const char* Path;
        bool MayLeave;
        int Status;
        const char* Heard;
    } cases[] = {
        {"/near", false, 200, "GET |X-Id=player;"},
        {"/near", true, 200, "GET |X-Id=player;"},
        {"/far", false, 302, ""},
        {"/far", true, 200, "GET |"},
    };
    for (const auto& [path, mayLeave, status, heard] : cases) {
        SCOPED_TRACE(path);
        HttpRequest request(HttpMethod::Get, At(path));
        request.SetHeader("X-Id", "player");
        if (mayLeave) request.MayLeaveHost();
        request.Send();
        WaitFor(request);
        EXPECT_EQ(request.Status(), status);
        EXPECT_EQ(request.Sink()->Body(), heard);
    }
}

TEST_F(HttpTest, HeadersAreFoundInAnyCaseAndReplaced) {
    HttpRequest get(HttpMethod::Get, At("/hello"));
    get.Send();
    WaitFor(get);
    EXPECT_EQ(get.Header("x-mAdE-bY"), "a hand");
    EXPECT_EQ(get.Header("X-Made"), std::nullopt);
    EXPECT_EQ(
        HeadersToString({{"ETag", "7"}, {"Connection", "close"}}), "|ETag : 7| \n|Connection : close| \n");

    HttpRequest post(HttpMethod::Post, At("/echo"));
    EXPECT_TRUE(post.SetHeader("x-id", "old"));
    EXPECT_TRUE(post.SetHeader("X-ID", "new"));
    post.SetBody("body");
    post.Send();
    WaitFor(post);
    EXPECT_EQ(post.Sink()->Body(), "POST body|X-ID=new;") << "and no content type that nobody set";
}

TEST_F(HttpTest, WhatNoRequestMayCarryIsRefused) {
    HttpRequest request(HttpMethod::Get, At("/echo"));
    EXPECT_FALSE(request.SetHeader("X-A", "1\r\nX-Evil: 2"));
    EXPECT_FALSE(request.SetHeader("X-A\n", "1"));
    EXPECT_FALSE(request.SetHeader("X A", "1"));
    EXPECT_FALSE(request.SetHeader("", "1"));
    EXPECT_FALSE(request.SetHeader("X-A", std::string_view("1\0", 2)));
    request.Send();
    WaitFor(request);
    EXPECT_EQ(request.Sink()->Body(), "GET |");

    const std::string plainElsewhere = "http://0.0.0.0:" + std::to_string(Server.Port()) + "/hello";
    for (const std::string& address : {std::string("file:///etc/passwd"),
             std::string("ftp://127.0.0.1/x"),
             std::string("gopher://127.0.0.1/"),
             std::string("nonsense"),
             plainElsewhere}) {
        SCOPED_TRACE(address);
        HttpRequest other(HttpMethod::Get, address);
        other.Send();
        WaitFor(other);
        EXPECT_EQ(other.Outcome(), HttpOutcome::ConnectionError);
        EXPECT_EQ(other.Sink()->Body(), "");
    }
}

TEST_F(HttpTest, AFileAppearsWholeOrNotAtAll) {
    const Path folder = Path(App.Data()) / "downloads";
    const Path file = folder / "deep" / "thing.bin";
    const auto left = [&] { return Files().List(folder / "deep"); };

    const auto fetch = [&](const char* path, auto&& meanwhile) {
        HttpRequest request(HttpMethod::Get, At(path));
        request.SetSink(std::make_shared<HttpSink>(file));
        request.Send();
        meanwhile(request);
        WaitFor(request);
        return request.Outcome();
    };
    const auto nothing = [](HttpRequest&) {};
    const auto whenHalfIsThere = [this](HttpRequest& request) {
        while (request.DownloadedBytes() == 0) App.Step();
        request.Abort();
    };

    EXPECT_EQ(fetch("/cut", nothing), HttpOutcome::ConnectionError);
    EXPECT_EQ(left(), std::vector<std::string>{});
    EXPECT_EQ(fetch("/stalled", whenHalfIsThere), HttpOutcome::ConnectionError);
    EXPECT_EQ(left(), std::vector<std::string>{});
    EXPECT_EQ(fetch("/hello", nothing), HttpOutcome::Success);
    EXPECT_EQ(left(), std::vector<std::string>{"thing.bin"});
    // What stands there outlives later failures.
    EXPECT_EQ(fetch("/busy-talking", nothing), HttpOutcome::HttpError);
    EXPECT_EQ(fetch("/stalled", whenHalfIsThere), HttpOutcome::ConnectionError);
    EXPECT_EQ(*Files().Read(file), "hello");
    EXPECT_EQ(left(), std::vector<std::string>{"thing.bin"});
}

TEST_F(HttpTest, WaitingForAnAnswerNeedsNoFrames) {
    HttpRequest request(HttpMethod::Get, At("/never"));
    request.Send();
    const auto rest = [] {
        const auto awake = Frames().Awake(1);
        const auto at = std::ranges::find(awake, "network", &std::pair<std::string, double>::first);
        return at == awake.end() ? -1 : at->second;
    };
    EXPECT_EQ(rest(), 0) << "it may come at once";
    App.Time().Advance(5);
    EXPECT_DOUBLE_EQ(rest(), 0.1);
}

TEST_F(HttpTest, OnlyATestsClockHoldsAnswersBack) {
    Server.Get("/held", [](const httplib::Request&, httplib::Response& response) {
        response.set_header("X-Test-Late", "3600");
    });
    App.Time().Seconds = 1e9;  // no machine has been on for so long
    HttpRequest request(HttpMethod::Get, At("/held"));
    request.Send();
    App.Step(5);
    EXPECT_FALSE(request.Done());
    Clock().SetSource(FrameClock().Source());  // a player's
    for (int i = 0; i < 200 && !request.Done(); ++i) Frames().Run(0, false);
    EXPECT_TRUE(request.Done());
}

/// Answers the first request on each line, and hangs up on the next one without a word.
class HangingUp final {
public:
    HangingUp() {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        auto* at = reinterpret_cast<sockaddr*>(&address);
        if (bind(_lines[0].fd, at, size) || listen(_lines[0].fd, 8) || getsockname(_lines[0].fd, at, &size))
            throw std::runtime_error("no port");
        Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        _thread = std::thread([this] {
            while (!_isEnding) Serve();
        });
    }
    ~HangingUp() {
        _isEnding = true;
        _thread.join();
        for (const pollfd& line : _lines) close(line.fd);
    }

    std::string Url;
    std::atomic<int> Heard = 0;

private:
    void Serve() {
        constexpr int beat = 10;  // milliseconds
        poll(_lines.data(), _lines.size(), beat);
        for (std::size_t i = _lines.size(); --i > 0;) {
            if (!_lines[i].revents) continue;
            char request[4096];
            const bool isFirst = std::exchange(_lines[i].events, POLLIN) != POLLIN;
            if (recv(_lines[i].fd, request, sizeof request, 0) > 0) ++Heard;
            constexpr std::string_view answer = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
            if (isFirst && send(_lines[i].fd, answer.data(), answer.size(), MSG_NOSIGNAL) > 0) continue;
            close(_lines[i].fd);
            _lines.erase(_lines.begin() + static_cast<std::ptrdiff_t>(i));
        }
        constexpr short fresh = POLLIN | POLLPRI;
        if (_lines[0].revents) _lines.push_back({accept(_lines[0].fd, nullptr, nullptr), fresh, 0});
    }

    std::vector<pollfd> _lines{{socket(AF_INET, SOCK_STREAM, 0), POLLIN, 0}};  // the first one listens
    std::atomic<bool> _isEnding = false;
    std::thread _thread;
};

TEST_F(HttpTest, WhatChangesSomethingIsSentOnce) {
    HangingUp server;
    for (const HttpMethod method : {HttpMethod::Get, HttpMethod::Post, HttpMethod::Put}) {
        SCOPED_TRACE(NameOf(method));
        const int before = server.Heard;
        HttpRequest request(method, server.Url);
        request.Send();
        WaitFor(request);
        EXPECT_EQ(request.Outcome(), HttpOutcome::Success);
        EXPECT_EQ(server.Heard - before, 1);
    }
}

TEST_F(HttpTest, ARequestEndsByItsLimitAndWithTheNetwork) {
    HttpRequest large(HttpMethod::Get, At("/hello"));
    large.SetLimit(4);
    large.Send();
    WaitFor(large);
    EXPECT_EQ(large.Outcome(), HttpOutcome::DataError);

    HttpRequest cutOff(HttpMethod::Get, At("/never"));
    cutOff.Send();
    SetReachability(Reach::None);
    App.Step();
    EXPECT_TRUE(cutOff.Done());
    EXPECT_EQ(cutOff.Outcome(), HttpOutcome::ConnectionError);
    SetReachability(Reach::Mobile);
    HttpRequest again(HttpMethod::Get, At("/hello"));
    again.Send();
    WaitFor(again);
    EXPECT_EQ(again.Outcome(), HttpOutcome::Success);
    HttpRequest(HttpMethod::Get, At("/never")).Send();
    EXPECT_EQ(RequestsUnderWay(), 0) << "its owner has gone";
}

}  // namespace
