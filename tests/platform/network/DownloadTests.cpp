#include "platform/network/Download.h"

#include "core/data/Crc32Algorithm.h"
#include "engine/net/Reachability.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "servers/LocalServer.h"
#include "tests/platform/PlatformTest.h"

namespace {

using namespace platform;
using servers::Fault;

class DownloadTest : public testing::Test {
protected:
    DownloadTest() {
        Server.Get("/slow/.*", [this](const httplib::Request&, httplib::Response& response) {
            const auto send = [this](std::size_t at, std::size_t, httplib::DataSink& sink) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                const std::string part = Bytes.substr(at, 300);
                return sink.write(part.data(), part.size());
            };
            response.set_content_provider(Bytes.size(), "application/octet-stream", send);
        });
        Server.Get("/.*", [this](const httplib::Request&, httplib::Response& response) {
            response.set_content(Bytes, "application/octet-stream");
        });
        Server.Start();
        World.Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        World.Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        Network = &World.Services->Bind(std::make_unique<VNetwork>());
        World.App.Run(0.1);
    }
    WantedFile Wanted() const {
        return {.Urls = {Server.Url() + "/one/file", Server.Url() + "/two/file"},
            .File = File,
            .Size = Bytes.size(),
            .Crc = core::Crc32Algorithm::Compute(Bytes),
            .TimeOutSeconds = 2,
            .RetryDelays = {10}};
    }
    void Start(WantedFile wanted) {
        Running = std::make_unique<Download>(*Network, std::move(wanted), [this](const auto& result) {
            Story += result ? "got it" : std::string(engine::NameOf(result.Fault().Reason));
            Running.reset();
        });
        Running->NetworkFailed.Add(*Running, [this](const DownloadFailure& failure) {
            Story += std::to_string(failure.Network + 1) + (failure.IsBadFile ? " bad, " : " failed, ");
        });
        EXPECT_EQ(Story, "") << "never inside the constructor";
    }
    std::string After(double seconds) {
        World.App.Run(seconds);
        return std::exchange(Story, {});
    }

    const std::string Bytes = std::string(100'000, 'x') + "the end";
    servers::LocalServer Server;
    PlatformApp World;
    const engine::Path File = engine::Path(World.App.Data()) / "files/pack/file";
    VNetwork* Network = nullptr;
    std::unique_ptr<Download> Running;
    std::string Story;
};

TEST_F(DownloadTest, OneNetworkAfterTheOtherUntilTheFileIsWhole) {
    const struct {
        const char* Name;
        std::vector<Fault> One, Two;
        double Seconds;
        const char* Story;
    } cases[] = {
        {"well", {}, {}, 0.5, "got it"},
        {"busy", {{503}}, {}, 0.5, "1 failed, got it"},
        {"nothing has changed", {{304}}, {}, 0.5, "1 failed, got it"},
        {"a redirect to nowhere", {{302}}, {{300}}, 11, "1 failed, 2 failed, ResponseCode"},
        {"cut", {{.IsCut = true}}, {}, 0.5, "1 failed, got it"},
        {"garbled", {{.IsWrong = true}}, {}, 0.5, "1 bad, got it"},
        {"silent", {{.Seconds = 60}}, {}, 2.5, "1 failed, got it"},
        {"gone from both", {{404}}, {{404}}, 0.5, "1 failed, 2 failed, ResponseCode"},
        {"garbled by both",
            {{.IsWrong = true}},
            {{.IsWrong = true}},
            0.5,
            "1 bad, 2 bad, DataProcessingError"},
        {"both busy, then well", {{503}}, {{503}}, 11, "1 failed, 2 failed, got it"},
        {"busy to the end",
            {{503}, {503}},
            {{503}, {503}},
            11,
            "1 failed, 2 failed, 1 failed, 2 failed, ResponseCode"},
    };
    for (const auto& [name, one, two, seconds, story] : cases) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(engine::Files().Write(File, "old"));
        Server.SetFaults("/one", one);
        Server.SetFaults("/two", two);
        Start(Wanted());
        const std::string told = After(seconds);
        EXPECT_EQ(told, story);
        EXPECT_EQ(*engine::Files().Read(File), told.ends_with("got it") ? Bytes : "old");
        EXPECT_EQ(engine::Files().List(File.parent_path()).size(), 1u) << "and nothing beside it";
    }
}

TEST_F(DownloadTest, ASlowLineMayTakeLongerThanTheLimit) {
    WantedFile wanted = Wanted();
    wanted.Urls = {Server.Url() + "/slow/file"};
    Start(wanted);
    EXPECT_EQ(After(10), "got it");
}

TEST_F(DownloadTest, AWrongSizeEndsItWhileItArrives) {
    for (const std::uint64_t size : {Bytes.size() - 1, Bytes.size() + 1}) {
        WantedFile wanted = Wanted();
        wanted.Size = size;
        wanted.Crc = 0;
        Start(wanted);
        EXPECT_EQ(After(0.5), "1 bad, 2 bad, DataProcessingError");
    }
    WantedFile wanted = Wanted();
    wanted.Size = wanted.Crc = 0;
    wanted.MostBytes = 1000;
    wanted.RetryDelays = {};
    Start(wanted);
    EXPECT_EQ(After(0.5), "1 bad, 2 bad, DataProcessingError");
    EXPECT_FALSE(engine::Files().Exists(File));
}

TEST_F(DownloadTest, OfflineNoOtherNetworkIsNearer) {
    engine::SetReachability(engine::Reach::None);
    WantedFile unchecked = Wanted();
    unchecked.InternetCheck = false;
    Start(unchecked);
    EXPECT_EQ(After(5), "1 failed, 2 failed, ConnectionError") << "it asks them all the same";
    Start(Wanted());
    EXPECT_EQ(After(5), "1 failed, ");
    engine::SetReachability(engine::Reach::Local);
    Running->Hurry();
    EXPECT_EQ(After(0.5), "got it");
    Start({});
    EXPECT_EQ(After(0.1), "Undefined") << "no network at all";
}

TEST_F(DownloadTest, LettingGoStopsIt) {
    Start(Wanted());
    Running.reset();
    EXPECT_EQ(After(1), "");
    Start(Wanted());
    Running->NetworkFailed.Add(*Running, [this](const DownloadFailure&) { Running.reset(); });
    Server.SetFaults("/one", {{503}});
    EXPECT_EQ(After(1), "1 failed, ");
    EXPECT_FALSE(engine::Files().Exists(File));
    EXPECT_EQ(Network->RequestsInProcessNow(), 0);
}

}  // namespace
