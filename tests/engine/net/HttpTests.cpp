#include "engine/net/Http.h"

#include "engine/debug/TestApp.h"
#include "engine/net/Reachability.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <thread>

namespace {

using namespace engine;

/// A server on this machine that does what real ones do, and what they shouldn't.
class Server {
public:
    Server() {
        _server.set_tcp_nodelay(true);
        _server.Get("/hello", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_header("X-Made-By", "a hand");
            answer.set_content("hello", "text/plain");
        });
        _server.Get("/moved", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_content("this is not it", "text/plain");
            answer.set_redirect("/hello");
        });
        _server.Get("/round",
            [](const httplib::Request&, httplib::Response& answer) { answer.set_redirect("/round"); });
        _server.Get("/same", [](const httplib::Request&, httplib::Response& answer) { answer.status = 304; });
        _server.Get("/busy", [](const httplib::Request&, httplib::Response& answer) {
            answer.status = 503;
            answer.set_content("later", "text/plain");
        });
        _server.Get("/never", [this](const httplib::Request&, httplib::Response&) { WaitForTheEnd(); });
        // These say how long they are and stop in the middle, for good or until the test is over.
        _server.Get(
            "/cut", [this](const httplib::Request&, httplib::Response& answer) { Half(answer, false); });
        _server.Get(
            "/stalled", [this](const httplib::Request&, httplib::Response& answer) { Half(answer, true); });
        _server.Get("/echo", Echo);
        _server.Post("/echo", Echo);
        _server.Put("/echo", Echo);
        _server.Delete("/echo", Echo);
        _port = _server.bind_to_any_port("127.0.0.1");
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running()) std::this_thread::yield();
    }
    ~Server() {
        _isEnding = true;
        _server.stop();
        _thread.join();
    }
    std::string At(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(_port) + path;
    }

private:
    void WaitForTheEnd() const {
        while (!_isEnding) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    void Half(httplib::Response& answer, bool staysOpen) const {
        answer.set_content_provider(
            1000, "text/plain", [this, staysOpen](std::size_t at, std::size_t, httplib::DataSink& sink) {
                if (at == 0) return sink.write(std::string(500, 'x').data(), 500);
                if (staysOpen) WaitForTheEnd();
                return false;
            });
    }
    static void Echo(const httplib::Request& request, httplib::Response& answer) {
        std::string text = request.method + " " + request.body + "|";
        for (const auto& [name, value] : request.headers) {
            if (name.starts_with("X-") || name == "Content-Type" || name == "Expect") {
                text += name + "=" + value + ";";
            }
        }
        answer.set_content(text, "text/plain");
    }

    httplib::Server _server;
    std::atomic<bool> _isEnding = false;
    int _port = 0;
    std::thread _thread;
};

class HttpTest : public testing::Test {
protected:
    std::string At(const std::string& path) const { return _server.At(path); }
    void WaitFor(const HttpRequest& request) {
        for (int i = 0; i < 200 && !request.Done(); ++i) App.Step();
        ASSERT_TRUE(request.Done());
    }

private:
    Server _server;  // ends after the app has closed its connections

protected:
    TestApp App;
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
        {"/round", HttpOutcome::ConnectionError, 302, ""},
        {"/same", HttpOutcome::HttpError, 304, ""},
        {"/busy", HttpOutcome::HttpError, 503, "later"},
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
}

TEST_F(HttpTest, HeadersAreFoundInAnyCaseAndReplaced) {
    HttpRequest get(HttpMethod::Get, At("/hello"));
    get.Send();
    WaitFor(get);
    EXPECT_EQ(get.Header("x-mAdE-bY"), "a hand");
    EXPECT_EQ(get.Header("X-Made"), std::nullopt);

    for (const HttpMethod method : {HttpMethod::Post, HttpMethod::Put, HttpMethod::Delete}) {
        SCOPED_TRACE(NameOf(method));
        HttpRequest request(method, At("/echo"));
        EXPECT_TRUE(request.SetHeader("x-id", "old"));
        EXPECT_TRUE(request.SetHeader("X-ID", "new"));
        request.SetBody("body");
        request.Send();
        WaitFor(request);
        // No content type that nobody set.
        EXPECT_EQ(request.Sink()->Body(), std::string(NameOf(method)) + " body|X-ID=new;");
    }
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

    for (const char* address :
        {"file:///etc/passwd", "ftp://127.0.0.1/x", "gopher://127.0.0.1/", "nonsense"}) {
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
        EXPECT_FLOAT_EQ(request.Progress(), 0.5f);
        request.Abort();
    };

    EXPECT_EQ(fetch("/cut", nothing), HttpOutcome::ConnectionError);
    EXPECT_EQ(left(), std::vector<std::string>{});
    EXPECT_EQ(fetch("/stalled", whenHalfIsThere), HttpOutcome::ConnectionError);
    EXPECT_EQ(left(), std::vector<std::string>{});
    EXPECT_EQ(fetch("/hello", nothing), HttpOutcome::Success);
    EXPECT_EQ(left(), std::vector<std::string>{"thing.bin"});
    // What stands there outlives later failures.
    EXPECT_EQ(fetch("/busy", nothing), HttpOutcome::HttpError);
    EXPECT_EQ(fetch("/stalled", whenHalfIsThere), HttpOutcome::ConnectionError);
    EXPECT_EQ(*Files().Read(file), "hello");
    EXPECT_EQ(left(), std::vector<std::string>{"thing.bin"});
}

TEST_F(HttpTest, ARequestEndsByItsTimeoutByItsLimitAndWithTheNetwork) {
    HttpRequest late(HttpMethod::Get, At("/never"));
    late.SetTimeout(2.5);
    late.Send();
    App.Step(2.4);
    EXPECT_FALSE(late.Done());
    App.Step(0.1);
    EXPECT_TRUE(late.Done());
    EXPECT_EQ(late.Error(), "Request timeout");
    EXPECT_EQ(late.Status(), 0);

    HttpRequest large(HttpMethod::Get, At("/hello"));
    large.SetLimit(4);
    large.Send();
    WaitFor(large);
    EXPECT_EQ(large.Outcome(), HttpOutcome::DataError);

    HttpRequest closed(HttpMethod::Get, At("/hello"));
    closed.Send();
    closed.Sink()->Close();
    WaitFor(closed);
    EXPECT_EQ(closed.Outcome(), HttpOutcome::DataError);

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
}

}  // namespace
