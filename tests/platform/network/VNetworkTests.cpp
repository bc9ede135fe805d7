#include "platform/network/VNetwork.h"

#include "engine/base/Log.h"
#include "engine/net/Reachability.h"
#include "engine/run/Tasks.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/network/VNetworkHeaders.h"
#include "servers/LocalServer.h"
#include "tests/platform/PlatformTest.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>

namespace {

using namespace platform;
using servers::Fault;

/// A server that takes every connection and never says a word.
class SilentServer {
public:
    SilentServer() {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        auto* at = reinterpret_cast<sockaddr*>(&address);
        if (bind(_socket, at, size) || listen(_socket, 8) || getsockname(_socket, at, &size))
            throw std::runtime_error("no port");
        Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    }
    SilentServer(const SilentServer&) = delete;
    SilentServer& operator=(const SilentServer&) = delete;
    ~SilentServer() { HangUp(); }
    void HangUp() {
        if (_socket >= 0) close(std::exchange(_socket, -1));
    }

    std::string Url;

private:
    int _socket = socket(AF_INET, SOCK_STREAM, 0);
};

class VNetworkTest : public testing::Test {
protected:
    VNetworkTest() {
        const auto echo = [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.method + " " + request.body, "text/plain");
        };
        Server.Get("/echo", echo);
        Server.Post("/echo", echo);
        Server.Put("/echo", echo);
        Server.Delete("/echo", echo);
        Server.Put("/held", [echo](const httplib::Request& request, httplib::Response& response) {
            echo(request, response);
            response.set_header("X-Test-Late", "1");  // it ends a second after its last byte
        });
        Server.Get("/headers", [](const httplib::Request& request, httplib::Response& response) {
            std::string text;
            for (const char* name : {"user-agent", "connection", "keep-alive", "content-type"}) {
                text += request.get_header_value(name) + "|";
            }
            response.set_content(text, "text/plain");
        });
        Server.Get("/.*", [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("X-Tag", "7");
            response.set_content(
                request.get_header_value("x-quell-vaid").empty() ? "" : "body", "text/plain");
        });
        Server.Start();
    }
    void StartQueue(int limit = 7, std::unique_ptr<VNetworkPing> ping = {}) {
        World.Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        World.Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        Network = &World.Services->Bind(std::make_unique<VNetwork>(limit, std::move(ping)));
        EXPECT_EQ(Network->Get({.Url = Server.Url()}), 0u) << "not before the app is known";
        Run(0.1);
    }
    /// Its story: ! for a failed attempt, then how it ended.
    VNetworkRequestModel Request(const std::string& name, VNetworkRequestModel model = {}) {
        if (model.Url.empty()) model.Url = Server.Url() + "/" + name;
        model.OnSuccess = [this, name](const VNetworkRequestSucceedResult& result) {
            Story += name + ":" + std::to_string(result.ResponseCode) + " ";
            Last = result;
        };
        model.OnFailedAttempt = [this, name](const VNetworkRequestFailedResult&) { Story += name + "! "; };
        model.OnFailed = [this, name](const VNetworkRequestFailedResult& result) {
            Story += name + ":" + std::string(engine::NameOf(result.Reason)) + " ";
        };
        return model;
    }
    void Run(double seconds) { World.App.Run(seconds); }
    std::string Told() { return std::exchange(Story, {}); }

    servers::LocalServer Server;
    PlatformApp World;
    VNetwork* Network = nullptr;
    std::string Story;
    VNetworkRequestSucceedResult Last;
};

TEST_F(VNetworkTest, WhatPassesByItselfIsTriedAgainAfterItsPause) {
    StartQueue();
    const struct {
        const char* Name;
        std::vector<Fault> Faults;
        std::vector<std::pair<double, const char*>> After;  // seconds, and what happened meanwhile
    } cases[] = {
        {"busy twice", {{503}, {408}}, {{0.1, "x! "}, {59, ""}, {1.5, "x! "}, {118, ""}, {3, "x:200 "}}},
        {"refused", {{404}}, {{0.1, "x! x:ResponseCode "}, {400, ""}}},
        {"refused by a busy machine", {{404, 0.5}}, {{0.1, "x! x:ResponseCode "}}},
        {"nothing new", {{304}}, {{0.1, "x:304 "}}},
        {"cut off", {{.IsCut = true}}, {{0.1, "x! "}, {61, "x:200 "}}},
        {"never well", {{500}, {500}, {500}, {500}, {500}}, {{740, "x! x! x! x! x! x:ResponseCode "}}},
    };
    for (const auto& [name, faults, after] : cases) {
        SCOPED_TRACE(name);
        Server.SetFaults("/x", faults);
        Network->Get(Request("x"));
        for (const auto& [seconds, story] : after) {
            Run(seconds);
            EXPECT_EQ(Told(), story);
        }
    }
    EXPECT_EQ(Last.Header("x-tag"), "7");
    EXPECT_EQ(Last.Body(), "body");

    Server.SetFaults("/x", {{503}});
    Network->Get(Request("x", {.InternetCheck = false}));
    Run(0.1);
    EXPECT_EQ(Told(), "x! x:ResponseCode ") << "one attempt for who doesn't ask about the network";
}

TEST_F(VNetworkTest, ASlowAnswerCostsAnAttempt) {
    StartQueue();
    Server.SetFaults("/slow", {{.Seconds = 60}});
    Network->Get(Request("slow", {.TimeOutSeconds = 0.5, .RetryDelays = {1}}));
    Run(0.4);
    EXPECT_EQ(Told(), "");
    Run(0.2);
    EXPECT_EQ(Told(), "slow! ");
    Run(1.2);
    EXPECT_EQ(Told(), "slow:200 ");
    EXPECT_EQ(Last.RetriesDone, 1);
}

TEST_F(VNetworkTest, SilenceHasLimitsOfItsOwn) {
    StartQueue();
    SilentServer silent;
    Server.SetFaults("/half", {{.IsStalled = true}}, true);
    const auto ask = [&](const char* name, const std::string& url, float whole, float first, float further) {
        Network->Get(Request(name,
            {.Url = url,
                .TimeOutSeconds = whole,
                .FirstByteDownloadedTimeOutSeconds = first,
                .DownloadedBytesChangedTimeOutSeconds = further,
                .RetryDelays = {}}));
    };
    ask("silent", silent.Url, 0, 5, 3);
    ask("only_further", silent.Url, 0, 0, 4);
    ask("patient", silent.Url, 0, 70, 0);
    ask("half", "", 0, 5, 2);
    ask("half_whole", "", 6, 5, 0);
    const std::pair<double, const char*> story[] = {
        {1.9, ""},
        {2.5, "half! half:ClientTimedOut "},
        {3.9, ""},
        {4.2, "only_further! only_further:ClientTimedOut "},
        {4.9, ""},
        {5.2, "silent! silent:ServerTimedOut "},
        {5.9, ""},
        {6.2, "half_whole! half_whole:TimeOut "},
        {69, ""},
        {71, "patient! patient:ServerTimedOut "},
    };
    double now = 0;
    for (const auto& [until, told] : story) {
        SCOPED_TRACE(until);
        Run(until - now);
        now = until;
        EXPECT_EQ(Told(), told);
    }
    ask("hung_up", silent.Url, 0, 5, 3);
    Run(0.1);
    silent.HangUp();
    Run(0.1);
    EXPECT_EQ(Told(), "hung_up! hung_up:ConnectionError ");
    Run(10);
    EXPECT_EQ(Told(), "") << "each request ends once";
}

TEST_F(VNetworkTest, EachMethodTakesItsBodyAlong) {
    StartQueue();
    using engine::HttpMethod;
    const struct {
        HttpMethod Method;
        const char* Body;
        const char* Answer;
    } cases[] = {
        {HttpMethod::Get, "", "GET "},
        {HttpMethod::Post, "new", "POST new"},
        {HttpMethod::Put, "state", "PUT state"},
        {HttpMethod::Put, "", "PUT "},
        {HttpMethod::Delete, "which", "DELETE which"},
        {HttpMethod::Delete, "", "DELETE "},
        {HttpMethod::Head, "", ""},
    };
    for (const auto& [method, body, answer] : cases) {
        SCOPED_TRACE(answer);
        Network->Add(method, Request("echo", {.Data = body}));
        Run(0.1);
        EXPECT_EQ(Told(), "echo:200 ");
        EXPECT_EQ(Last.Body(), answer);
    }
    EXPECT_EQ(Last.Header("Content-Length"), "5") << "HEAD tells of the body that GET would bring";
}

TEST_F(VNetworkTest, ProgressGrowsUntilTheEnd) {
    StartQueue();
    const auto id =
        Network->Put(Request("held", {.Data = std::string(3'000'000, 'x'), .MostBytes = 4'000'000}));
    std::vector<float> sent, received;
    for (int i = 0; i < 10'000 && Story.empty(); ++i) {
        sent.push_back(Network->UploadProgress(id));
        received.push_back(Network->DownloadProgress(id));
        World.App.Step();
    }
    EXPECT_EQ(Told(), "held:200 ");
    for (const auto& progress : {sent, received}) {
        EXPECT_TRUE(std::ranges::is_sorted(progress));
        EXPECT_EQ(progress.front(), 0);
        EXPECT_EQ(progress.back(), 1);
        EXPECT_TRUE(std::ranges::any_of(progress, [](float part) { return part > 0 && part < 1; }));
    }
    EXPECT_EQ(Network->UploadProgress(id), 0) << "it runs no more";
}

TEST_F(VNetworkTest, TheQueueRunsTheMostUrgentAndAmongThemTheNewest) {
    StartQueue(1);
    Server.SetFaults("/first", {{.Seconds = 0.1}});
    Network->Get(Request("first"));
    Network->Get(Request("idle"));
    Network->Get(Request("a", {.Priority = 5}));
    const auto gone = Network->Get(Request("b", {.Priority = 5}));
    Network->Get(Request("c", {.Priority = 5}));
    Network->Abort(gone);
    EXPECT_EQ(Network->RequestsInProcessNow(), 1);
    EXPECT_FALSE(Network->IsCanAddNewRequest());
    Run(1);
    EXPECT_TRUE(Network->IsCanAddNewRequest());
    EXPECT_EQ(Told(), "first:200 c:200 a:200 idle:200 ");
}

TEST_F(VNetworkTest, WithoutANetworkItWaitsForOne) {
    StartQueue();
    engine::SetReachability(engine::Reach::None);
    const auto id = Network->Get(Request("x"));
    EXPECT_EQ(Told(), "x! ") << "inside the call";
    engine::SetReachability(engine::Reach::Mobile);
    Run(59);
    EXPECT_EQ(Told(), "");
    Run(1.5);
    EXPECT_EQ(Told(), "x:200 ");

    engine::SetReachability(engine::Reach::None);
    const auto last = Network->Get(Request("y"));
    Network->ForceRunLastAttempt(last);
    EXPECT_EQ(Told(), "y! y! y:NoInternet ");
    EXPECT_EQ(last, id + 1);
}

TEST_F(VNetworkTest, AnAddressThatFailsIsNamedOnceWithoutThePlayer) {
    StartQueue();
    std::vector<std::string> logged;
    engine::Log().Message.Add(World.App.Device(),
        [&](engine::LogKind, const std::string& text, const auto&) { logged.push_back(text); });
    engine::Log().Silent = true;
    Server.SetFaults("/x", {{404}, {500}});
    for (const char* name : {"x?player=1", "x?player=2"}) {
        Network->Get(Request(name, {.InternetCheck = false}));
        Run(0.1);
    }
    EXPECT_EQ(logged, std::vector<std::string>{Server.Url() + "/x: HTTP status 404"});
    engine::Log().Silent = false;
}

TEST_F(VNetworkTest, WithAPingItWaitsUntilSomethingAnswers) {
    if (!VNetworkPing::IsAllowed()) GTEST_SKIP() << "this system allows no echoes";
    // An echo takes its time, whatever the test's clock says.
    constexpr float patience = 1e6;
    StartQueue(
        7, std::make_unique<VNetworkPing>(VNetworkPing::Settings{{"http://127.0.0.1/status"}, patience}));
    Network->Get(Request("x"));
    EXPECT_EQ(Network->RequestsInProcessNow(), 1);
    for (int i = 0; i < 2000 && Network->RequestsInProcessNow() > 0; ++i) {
        Run(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(Told(), "x:200 ");

    const struct {
        const char* Host;
        const char* AtOnce;
        const char* Later;
    } cases[] = {
        {"255.255.255.255", "", "no"},
        {"255.255.255.255:53", "", "no"},
        {"nobody.invalid", "yes", "yes"},
        {"2606:4700:4700::1111", "yes", "yes"},
    };
    for (const auto& [host, atOnce, later] : cases) {
        SCOPED_TRACE(host);
        VNetworkPing ping({{host}, 2});
        std::string answer;
        ping.Ping([&](bool isConnected) { answer = isConnected ? "yes" : "no"; });
        Run(0.1);
        engine::Tasks().Wait();
        Run(1.7);
        EXPECT_EQ(answer, atOnce);
        Run(0.5);
        EXPECT_EQ(answer, later);
    }
}

TEST_F(VNetworkTest, AbortLeavesNoTrace) {
    StartQueue();
    Server.SetFaults("/x", {{.Seconds = 0.05}});
    const engine::Path file = engine::Path(World.App.Data()) / "download" / "x";
    const auto id = Network->Get(Request("x", {.File = VNetworkFile{file}}));
    Network->Abort(id);
    Run(0.3);
    EXPECT_EQ(Told(), "");
    EXPECT_TRUE(engine::Files().List(file.parent_path()).empty());
    Network->Get(Request("x", {.File = VNetworkFile{file}}));
    Run(0.3);
    EXPECT_EQ(*engine::Files().Read(file), "body");
}

TEST_F(VNetworkTest, AnIdThatIsNotKnownYetIsSentEmptyButNotBesideTheCallersOwnIds) {
    StartQueue();
    PlatformApp::Answer(AndroidModule::Id, R"({"knownAfter":60})");
    const auto& app = *core::ProjectContext::GetInstance<IQuellAppController>();
    for (const bool hasOwnIds : {false, true}) {
        engine::HttpRequest request(engine::HttpMethod::Get, Server.Url());
        ASSERT_TRUE(AssignHeaders(request, {.HasOwnIds = hasOwnIds}, app));
        EXPECT_EQ(request.RequestHeader("x-quell-vaid"), app.Vaid());
        EXPECT_EQ(request.RequestHeader("x-quell-vuid"), hasOwnIds ? std::nullopt : std::optional(""));
    }
}

TEST_F(VNetworkTest, HeadersAreTheCallersAndThenOurs) {
    StartQueue();
    Network->Get(Request("headers", {.Headers = {{"Content-Type", "text/odd"}, {"User-Agent", "mine"}}}));
    Run(0.1);
    const std::string agent =
        core::ProjectContext::GetInstance<IQuellAppController>()->Vaid() + "/" + World.App.Device().Version();
    EXPECT_EQ(Last.Body(), agent + "|keep-alive|timeout=600, max=1000|text/odd|");
    Network->Get(Request("headers", {.Headers = {{"connection", "close"}}}));
    Run(0.1);
    EXPECT_EQ(Last.Body(), agent + "|close|||");
    Told();

    const engine::HttpHeaders evil = {{"X-A", "1\r\nX-Evil: 2"}};
    Network->Get(Request("x", {.Headers = evil}));
    EXPECT_EQ(Told(), "x! x:InvalidHeaders ");
    const auto needsB = [](const std::string& name) { return name == "X-B"; };
    Network->Get(Request("x", {.Headers = evil, .IsAbortedByBrokenHeader = needsB}));
    Run(0.1);
    Network->Get(Request("y", {.Headers = {{"X-B", "\n"}}, .IsAbortedByBrokenHeader = needsB}));
    Network->Get(Request("z", {.Headers = {{"", "nameless"}}}));
    Run(0.1);
    EXPECT_EQ(Told(), "x:200 y! y:InvalidHeaders z:200 ");
    EXPECT_NE(World.EventLog().find("object=\"'':'nameless'\" message=\"invalid header (client)\""),
        std::string::npos);
}

}  // namespace
