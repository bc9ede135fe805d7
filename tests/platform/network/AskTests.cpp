#include "platform/network/Ask.h"

#include "engine/data/Zip.h"
#include "engine/net/Reachability.h"
#include "platform/config/QuellConfig.h"
#include "platform/delivery/WharfRecords.h"
#include "platform/native/QuellAppController.h"
#include "servers/LocalServer.h"
#include "tests/platform/PlatformTest.h"

namespace {

using namespace platform;
using namespace std::string_literals;
using servers::Fault;

struct Greeting {
    void Fields(engine::Visitor& visit) { VISIT(Text); }
    std::string Text;
};

class AskTest : public testing::Test {
protected:
    AskTest() {
        Server.Get("/greeting", [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("x-quell-etag", "v2");
            response.set_header("X-Quell-Time", "1786701600");
            response.status = request.get_header_value("If-None-Match") == "v2" ? 304 : 200;
            if (response.status == 200) response.set_content(R"({"text":"hello"})", "application/json");
        });
        Server.Get("/long", [](const httplib::Request&, httplib::Response& response) {
            response.set_content(std::string(5000, ' ') + R"({"text":"hello"})", "application/json");
        });
        Server.Get("/packed", [](const httplib::Request& request, httplib::Response& response) {
            response.status = request.get_header_value("Accept-Encoding") == "gzip" ? 200 : 406;
            response.set_header("content-encoding", "gzip");
            response.set_content(engine::GzipPack(R"({"text":")" + std::string(5000, 'a') + "\"}"), "a/b");
        });
        Server.Get("/deflated", [](const httplib::Request&, httplib::Response& response) {
            response.set_header("Content-Encoding", "deflate");
            response.set_content(
                "x\x9c\xab\x56*I\xad(Q\xb2R\xcaH\xcd\xc9\xc9W\xaa\x05\x00/Q\x05\x94"s, "a/b");
        });
        Server.Get("/packed_refusal", [](const httplib::Request&, httplib::Response& response) {
            response.status = 500;
            response.set_header("Content-Encoding", "gzip");
            response.set_content(engine::GzipPack("no database"), "a/b");
        });
        Server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_header_value("content-encoding") + "|" +
                                     request.get_header_value("X-Quell-State") + "|" +
                                     request.get_header_value("X-Quell-Vuid") + "|" + request.body,
                "text/plain");
        });
        Server.Put("/greeting", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.body.empty() ? "" : R"({"text":"thanks"})", "application/json");
        });
        Server.Delete(
            "/greeting", [](const httplib::Request&, httplib::Response& response) { response.status = 204; });
        Server.Start();
        World.Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        World.Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        Network = &World.Services->Bind(std::make_unique<VNetwork>());
        World.App.Run(0.1);
    }
    /// Adds what the module hears: the text, "same", or why there is none.
    template <class T = Greeting>
    auto Hear(const std::string& name = {}) {
        return [this, name](const AskResult<T>& result) {
            Story += name;
            if (!result) {
                Story += std::string(engine::NameOf(result.Fault().Reason)) + " ";
            } else if (!result->New) {
                Story += "same:" + result->Etag + " ";
            } else if constexpr (std::is_same_v<T, std::string>) {
                Story += *result->New + " ";
            } else {
                Story += result->New->Text + " ";
            }
        };
    }
    std::string After(double seconds) {
        World.App.Run(seconds);
        return std::exchange(Story, {});
    }

    servers::LocalServer Server;
    PlatformApp World;
    VNetwork* Network = nullptr;
    engine::Tracked Owner;
    std::string Story;
};

TEST_F(AskTest, EachQuestionHasOneAnswer) {
    const struct {
        const char* Name;
        const char* Path;
        const char* Etag;
        std::vector<Fault> Faults;
        std::vector<int> RetryDelays;
        double Seconds;
        const char* Story;
    } cases[] = {
        {"in time", "/greeting", "", {}, {}, 0.3, "hello "},
        {"an older one is known", "/greeting", "v1", {}, {}, 0.3, "hello "},
        {"nothing new", "/greeting", "v2", {}, {}, 0.3, "same:v2 "},
        {"nothing new, without a tag", "/greeting", "v1", {{304}}, {}, 0.3, "same:v1 "},
        {"busy, then well", "/greeting", "", {{503}}, {5}, 5.5, "hello "},
        {"busy", "/greeting", "", {{503}}, {}, 0.3, "ResponseCode "},
        {"refused", "/nobody", "", {}, {5}, 0.3, "ResponseCode "},
        {"late", "/greeting", "", {{.Seconds = 60}}, {}, 2.5, "TimeOut "},
        {"stops in the middle", "/greeting", "", {{.IsStalled = true}}, {}, 2.5, "TimeOut "},
        {"cut", "/greeting", "", {{.IsCut = true}}, {}, 0.3, "ConnectionError "},
        {"garbled", "/greeting", "", {{.IsWrong = true}}, {5}, 0.3, "DataProcessingError "},
        {"packed by a server in front", "/deflated", "", {}, {}, 0.3, "hello "},
        {"too long", "/long", "", {}, {}, 0.3, "DataProcessingError "},
        {"too long once unpacked", "/packed", "", {}, {}, 0.3, "DataProcessingError "},
    };
    Ask<Greeting> ask(Owner, *Network, {.MostBytes = 4096});
    for (const auto& [name, path, etag, faults, delays, seconds, story] : cases) {
        SCOPED_TRACE(name);
        Server.SetFaults(path, faults);
        ask.Get(
            {.Url = Server.Url() + path, .Etag = etag, .TimeOutSeconds = 2, .RetryDelays = delays}, Hear());
        EXPECT_EQ(Story, "") << "never inside the call";
        EXPECT_EQ(After(seconds), story);
        EXPECT_FALSE(ask.IsBusy());
    }
    ask.Get({.Url = "http://127.0.0.1:1/", .RetryDelays = {}}, Hear());
    EXPECT_EQ(After(0.5), "ConnectionError ") << "nobody is there";
    engine::SetReachability(engine::Reach::None);
    ask.Get({.Url = Server.Url() + "/greeting", .RetryDelays = {}}, Hear());
    EXPECT_EQ(Story, "");
    EXPECT_EQ(After(0.1), "NoInternet ");
}

TEST_F(AskTest, AnswersToChangesNeedNoBody) {
    Ask<Greeting> ask(Owner, *Network);
    const auto hear = [this](const AskResult<Greeting>& result) {
        Story += std::to_string(result ? result->ResponseCode : -1) + ":" +
                 (result && result->New ? result->New->Text : "") + result->Etag + " ";
    };
    const Question question{.Url = Server.Url() + "/greeting", .Etag = "v1", .RetryDelays = {}};
    ASSERT_TRUE(ask.Put(question, Greeting{"hi"}, hear));
    EXPECT_EQ(After(0.3), "200:thanks ");
    ASSERT_TRUE(ask.Put(question, "", hear));
    EXPECT_EQ(After(0.3), "200: ");
    ask.Delete(question, hear);
    EXPECT_EQ(After(0.3), "204: ");
    ask.Head(question, hear);
    EXPECT_EQ(After(0.3), "200:v2 ");
    ask.Head({.Url = Server.Url() + "/packed", .RetryDelays = {}}, hear);
    EXPECT_EQ(After(0.3), "200: ") << "the headers speak of a packed body that doesn't come";
    engine::Run(Owner, [&]() -> engine::Routine {
        const AskResult<Greeting> put = co_await ask.Put(question, "hi");
        hear(put);
        const AskResult<Greeting> gone = co_await ask.Delete(question);
        hear(gone);
        const AskResult<Greeting> head = co_await ask.Head(question);
        hear(head);
    });
    EXPECT_EQ(After(0.6), "200:thanks 204: 200:v2 ");
}

TEST_F(AskTest, TheWordsOfARefusalAreUnpacked) {
    Ask<Greeting> ask(Owner, *Network);
    ask.Get({.Url = Server.Url() + "/packed_refusal", .RetryDelays = {}},
        [this](const AskResult<Greeting>& result) { Story = result.Fault().DownloadHandler->Body(); });
    EXPECT_EQ(After(0.3), "no database");
}

TEST_F(AskTest, ADeadLineIsNotWaitedForForEver) {
    Server.SetFaults("/greeting", {{.IsStalled = true}});
    Ask<Greeting> ask(Owner, *Network);
    ask.Get({.Url = Server.Url() + "/greeting", .RetryDelays = {}}, Hear());
    EXPECT_EQ(After(50), "");
    EXPECT_EQ(After(12), "TimeOut ");
}

TEST_F(AskTest, NobodyHearsOfItWhoHasGone) {
    auto owner = std::make_unique<engine::Tracked>();
    auto ask = std::make_unique<Ask<Greeting>>(*owner, *Network);
    const auto question = [&] { ask->Get({.Url = Server.Url() + "/greeting"}, Hear()); };
    question();
    owner.reset();
    EXPECT_EQ(After(0.3), "");
    ask = std::make_unique<Ask<Greeting>>(Owner, *Network);
    question();
    ask.reset();
    EXPECT_EQ(After(0.3), "");
    EXPECT_EQ(Network->RequestsInProcessNow(), 0);
    ask = std::make_unique<Ask<Greeting>>(Owner, *Network);
    ask->Get({.Url = Server.Url() + "/greeting"}, [&](const auto&) {
        Story += "last words";
        ask.reset();
    });
    EXPECT_EQ(After(0.3), "last words");
}

TEST_F(AskTest, AFailedAttemptMayCancelOrReplaceTheQuestion) {
    Ask<Greeting> ask(Owner, *Network, {.Order = AskOrder::NewestOnly});
    const auto askOffline = [&](const std::function<void()>& onFailedAttempt) {
        engine::SetReachability(engine::Reach::None);
        Question question{.Url = Server.Url() + "/greeting", .RetryDelays = {1}};
        question.OnFailedAttempt = [&](const auto&) { onFailedAttempt(); };
        ask.Get(question, Hear());
        engine::SetReachability(engine::Reach::Mobile);
        return After(1.5);
    };
    EXPECT_EQ(askOffline([&] { ask.Cancel(); }), "");
    EXPECT_EQ(askOffline([&] { ask.Get({.Url = Server.Url() + "/long", .RetryDelays = {1}}, Hear("new:")); }),
        "new:hello ");
    EXPECT_EQ(Server.Requests().size(), 1u);
}

TEST_F(AskTest, QuestionsOfOneKindKeepTheirOrder) {
    const struct {
        AskOrder Order;
        const char* Story;
    } cases[] = {
        {AskOrder::OneByOne, "a:hello b:hello c:hello "},
        {AskOrder::NewestOnly, "c:hello "},
    };
    for (const auto& [order, story] : cases) {
        SCOPED_TRACE(static_cast<int>(order));
        Server.SetFaults("/greeting", {{.Seconds = 0.1}});
        Ask<Greeting> ask(Owner, *Network, {.Order = order});
        for (const char* name : {"a:", "b:", "c:"}) {
            ask.Get({.Url = Server.Url() + "/greeting"}, Hear(name));
        }
        EXPECT_EQ(After(0.6), story);
    }
}

TEST_F(AskTest, OthersPassAQuestionThatTakesItsTime) {
    Server.SetFaults("/long", {{.Seconds = 60}});
    Ask<Greeting> ask(Owner, *Network);
    ask.Get({.Url = Server.Url() + "/long"}, Hear("slow:"));
    ask.Get({.Url = Server.Url() + "/greeting"}, Hear());
    EXPECT_EQ(After(0.6), "hello ");
    EXPECT_TRUE(ask.IsBusy());
}

TEST_F(AskTest, WhoWaitsNeedNotWaitOutAPause) {
    Server.SetFaults("/greeting", {{503}});
    Ask<Greeting> ask(Owner, *Network);
    ask.Get({.Url = Server.Url() + "/greeting"}, Hear());
    EXPECT_EQ(After(10), "");
    ask.Hurry();
    EXPECT_EQ(After(0.3), "hello ");
}

TEST_F(AskTest, TheSameQuestionHasAPause) {
    Ask<Greeting> ask(Owner, *Network);
    const std::function<void()> askAgain = [&] {
        ask.Get({.Url = Server.Url() + "/greeting", .RetryDelays = {}}, [&](const auto&) { askAgain(); });
    };
    askAgain();
    for (int minute = 0; minute < 60; ++minute) {
        World.App.Run(0.3);
        World.App.Time().Advance(30);
        World.App.Run(0.3);
        World.App.Time().Advance(30);
    }
    EXPECT_LT(Server.Requests().size(), 10u + 120 + 1);
    EXPECT_GT(Server.Requests().size(), 100u);
    ask.Get({.Url = Server.Url() + "/greeting?another"}, Hear());
    EXPECT_EQ(After(0.3), "hello ");
    ask.Delete({.Url = Server.Url() + "/greeting"}, Hear("deleted "));
    EXPECT_EQ(After(0.3), "deleted same: ");
}

TEST_F(AskTest, ARoutineWaitsForItsAnswer) {
    Ask<Greeting> ask(Owner, *Network);
    const std::vector<std::string> paths{"/greeting", "/nobody", "/greeting"};
    engine::Run(Owner, [&]() -> engine::Routine {
        for (const std::string& path : paths) {
            const Question question{.Url = Server.Url() + path};
            const AskResult<Greeting> reply = co_await ask.Get(question);
            Hear()(reply);
        }
    });
    EXPECT_EQ(Story, "");
    EXPECT_EQ(After(0.6), "hello ResponseCode hello ");
}

TEST_F(AskTest, WhatIsSentArrivesAsItIs) {
    Ask<std::string> ask(Owner, *Network);
    const std::string state = R"-({"a":"(1\2)"})-";
    const Question question{.Url = Server.Url() + "/echo",
        .Headers = {{"X-Quell-State", state}, {"X-Quell-Vuid", "another player"}},
        .HasOwnIds = true,
        .UseGzip = true};
    ASSERT_TRUE(ask.Post(question, Greeting{"hi"}, Hear<std::string>()));
    EXPECT_EQ(After(0.3), "gzip|" + state + "|another player|{\"text\":\"hi\"} ");

    Ask<ResourcesRequest> records(Owner, *Network);
    ASSERT_TRUE(records.Post({.Url = Server.Url() + "/echo"}, ResourcesRequest{{{"levels", "1"}}}, {}));
    EXPECT_FALSE(records.Post({.Url = Server.Url() + "/echo"},
        ResourcesRequest{{{std::string(70'000, 'a'), "1"}}},
        [](const auto&) { FAIL(); }))
        << "longer than a record can hold";
    World.App.Run(0.3);
}

}  // namespace
