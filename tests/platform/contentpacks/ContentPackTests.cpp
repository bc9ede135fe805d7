#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "engine/data/Zip.h"
#include "engine/run/Tasks.h"
#include "platform/config/QuellConfig.h"
#include "platform/contentpacks/CubbyContentProvider.h"
#include "platform/native/QuellAppController.h"
#include "servers/LocalServer.h"
#include "tests/FullDisk.h"
#include "tests/platform/PlatformTest.h"

#include <algorithm>

namespace {

using namespace platform;

class ContentPackTest : public testing::Test {
protected:
    ContentPackTest() {
        engine::ZipWriter zip;
        zip.Add("hello.txt", "hello");
        Bytes = zip.Finish();
        Server.Get("/(one|two)/.*", [this](const httplib::Request&, httplib::Response& response) {
            response.set_content(Bytes, "application/octet-stream");
        });
        Server.Start();
        World.Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        World.Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        Network = &World.Services->Bind(std::make_unique<VNetwork>());
        Wait();
        Restart();
    }
    void Restart() {
        Provider = std::make_unique<CubbyContentProvider>(*Network, core::FileDataType::OpsContent, "awards");
    }
    void Ask(const std::string& path, ContentPackRequest request = {}) {
        request.Path = path;
        if (request.Cdns.empty()) request.Cdns = {Server.Url() + "/one/", Server.Url() + "/two/"};
        request.OnSuccess = [this](const ContentPack& pack) { Story += *pack->Read("hello.txt") + " "; };
        request.OnFailed = [this] { Story += "failed "; };
        Provider->RequestContent(std::move(request));
    }
    std::string Wait() {
        for (int i = 0; i < 4; ++i) {
            World.App.Run(0.1);
            engine::Tasks().Wait();
        }
        return std::exchange(Story, {});
    }

    std::string Bytes;
    servers::LocalServer Server;
    PlatformApp World;
    VNetwork* Network = nullptr;
    std::unique_ptr<CubbyContentProvider> Provider;
    std::string Story;
};

TEST_F(ContentPackTest, OneDownloadServesAllAndStays) {
    Ask("a/b/cup.pack");
    Ask("a/b/cup.pack");
    EXPECT_EQ(Wait(), "hello hello ");
    EXPECT_EQ(Server.Requests().size(), 1u);
    Restart();
    Ask("a/b/cup.pack");
    EXPECT_EQ(Story, "hello ") << "from the cache, inside the call";
    EXPECT_EQ(Server.Requests().size(), 1u);

    const engine::Path cache = core::ApplicationUtils::OpsResources() / "com.quellmoor.cubby/awards";
    EXPECT_TRUE(engine::Files().Exists(cache / "a/b"));
    Provider->InvalidateContent("a/b/cup.pack");
    EXPECT_FALSE(engine::Files().Exists(cache / "a")) << "with the folders that it leaves empty";
    EXPECT_TRUE(engine::Files().Exists(cache));
    Ask("a/b/cup.pack");
    Wait();
    EXPECT_EQ(Server.Requests().size(), 2u);

    ASSERT_TRUE(engine::Files().Remove(cache));  // the player has deleted their data
    Ask("a/b/cup.pack");
    Wait();
    Restart();
    Ask("a/b/cup.pack");
    EXPECT_EQ(Wait(), "hello ");
    EXPECT_EQ(Server.Requests().size(), 3u) << "what comes again stays again";
}

TEST_F(ContentPackTest, WhoLoadsAheadHearsWhenThePackIsOnTheDisk) {
    const engine::Path cache = core::ApplicationUtils::OpsResources() / "com.quellmoor.cubby/awards";
    const auto loadAhead = [&](const std::string& path) {
        Provider->RequestContent({.Path = path,
            .Cdns = {Server.Url() + "/one/"},
            .OnFailed = [this] { Story += "failed "; },
            .OnCached = [this, path] { Story += Provider->ContentCached(path) ? "cached " : "too early "; }});
    };
    EXPECT_FALSE(Provider->ContentCached("cup.pack"));
    loadAhead("cup.pack");
    Ask("cup.pack", {.OnCached = [this] { Story += "cached, too "; }});
    EXPECT_EQ(Wait(), "hello cached cached, too ");
    loadAhead("cup.pack");
    EXPECT_EQ(Wait(), "") << "it was there";
    EXPECT_EQ(Server.Requests().size(), 1u);
    ASSERT_TRUE(engine::Files().Remove(cache / "cup.pack"));
    EXPECT_FALSE(Provider->ContentCached("cup.pack"));

    const FullDisk full(cache / "medal.pack");
    loadAhead("medal.pack");
    Ask("medal.pack", {.OnCached = [this] { Story += "cached "; }});
    EXPECT_EQ(Wait(), "hello failed ");
    loadAhead("../outside.pack");
    EXPECT_EQ(Wait(), "failed ");
}

TEST_F(ContentPackTest, WhatIsDamagedComesFromTheNextNetwork) {
    Server.SetFaults("/one", {{.IsWrong = true}, {503}, {.IsCut = true}});
    const std::uint32_t crc = core::Crc32Algorithm::Compute(Bytes);
    for (const char* path : {"wrong", "busy", "cut"}) {
        SCOPED_TRACE(path);
        Ask(path, {.Crc = crc, .RetryDelays = {}});
        EXPECT_EQ(Wait(), "hello ");
    }
    EXPECT_NE(World.EventLog().find("cubby_crcfail module=\"cubby\" version=\"1.3.0\" path=\"wrong\""),
        std::string::npos);
    Server.SetFaults("/one", {{503}, {503}});
    Server.SetFaults("/two", {{503}});
    Ask("late");
    EXPECT_EQ(Wait(), "");
    Provider->ForceUseLastAttemptRequestContent("late");
    EXPECT_EQ(Wait(), "failed ") << "the player waits, so no network has a pause";
    Ask("other", {.Crc = crc + 1});
    EXPECT_EQ(Wait(), "failed ");
    Ask("other", {.Crc = crc});
    EXPECT_EQ(Wait(), "hello ");
}

TEST_F(ContentPackTest, NoPathLeavesTheCache) {
    const engine::Path victim = core::ApplicationUtils::OpsResources() / "victim";
    ASSERT_TRUE(engine::Files().Write(victim, "precious"));
    for (const char* path : {"../../victim", "/tmp/victim", "cubby_content.data"}) {
        SCOPED_TRACE(path);
        Ask(path);
        Wait();
        Provider->InvalidateContent(path);
    }
    EXPECT_EQ(*engine::Files().Read(victim), "precious");
}

}  // namespace
