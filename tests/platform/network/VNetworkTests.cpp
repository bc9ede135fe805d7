#include "platform/network/VNetwork.h"

#include "engine/base/Log.h"
#include "engine/net/Reachability.h"
#include "engine/run/Tasks.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "servers/LocalServer.h"
#include "tests/platform/PlatformTest.h"

namespace {

using namespace platform;
using servers::Fault;

class VNetworkTest : public testing::Test {
protected:
    VNetworkTest() {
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
        model.Url = Server.Url() + "/" + name;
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
    Run(1);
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

TEST_F(VNetworkTest, HeadersAreTheCallersAndThenOurs) {
    StartQueue();
    Network->Get(Request("headers", {.Headers = {{"Content-Type", "text/odd"}, {"User-Agent", "mine"}}}));
    Run(0.1);
    const std::string vaid = core::ProjectContext::GetInstance<IQuellAppController>()->Vaid();
    EXPECT_EQ(Last.Body(), vaid + "/1.0.0|keep-alive|timeout=600, max=1000|text/odd|");
    Network->Get(Request("headers", {.Headers = {{"connection", "close"}}}));
    Run(0.1);
    EXPECT_EQ(Last.Body(), vaid + "/1.0.0|close|||");
    Told();

    const engine::HttpHeaders evil = {{"X-A", "1\r\nX-Evil: 2"}};
    Network->Get(Request("x", {.Headers = evil}));
    EXPECT_EQ(Told(), "x! x:InvalidHeaders ");
    Network->Get(Request("x", {.Headers = evil, .IsAbortedByBrokenHeader = false}));
    Run(0.1);
    Network->Get(Request("y", {.Headers = {{"", "nameless"}}}));
    Run(0.1);
    EXPECT_EQ(Told(), "x:200 y:200 ");
    EXPECT_NE(World.EventLog().find("object=\"'':'nameless'\" message=\"invalid header (client)\""),
        std::string::npos);
}

}  // namespace
