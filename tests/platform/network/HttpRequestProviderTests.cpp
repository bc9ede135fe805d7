#include "platform/network/HttpRequestProvider.h"

#include "core/data/GZipUtils.h"
#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "servers/LocalServer.h"

#include <gtest/gtest.h>

namespace {

using namespace platform;
using servers::Fault;

class HttpRequestProviderTest : public testing::Test {
protected:
    HttpRequestProviderTest() {
        // httplib unpacks the bodies of requests, and says so by what it hands on.
        Server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(
                request.get_header_value("content-encoding") + ":" + request.body, "text/plain");
        });
        Server.Get("/packed", [](const httplib::Request&, httplib::Response& response) {
            response.set_header("content-encoding", "gzip");
            response.set_content(core::GZipUtils::Compress("unpacked"), "application/octet-stream");
        });
        Server.Get("/odd", [](const httplib::Request&, httplib::Response& response) {
            response.set_header("content-encoding", "gzip");
            response.set_content("no gzip at all", "application/octet-stream");
        });
        Server.Get("/refused", [](const httplib::Request&, httplib::Response& response) {
            response.status = 404;
            response.set_content("no such thing", "text/plain");
        });
        Server.Start();
        Provider = std::make_unique<HttpRequestProvider>(true);
    }
    /// The answer after a moment, or after one that lasts so many seconds more.
    WebRequestResponse Ask(WebRequest request, double seconds = 0) {
        request.Url = Server.Url() + request.Url;
        Last = {};
        Last.Error = "no answer";
        Provider->Send(std::move(request), [this](const WebRequestResponse& response) { Last = response; });
        if (Last.Error == "no answer") App.Run(0.1);
        App.Step(seconds);
        return Last;
    }

    servers::LocalServer Server;
    engine::TestApp App;
    std::unique_ptr<HttpRequestProvider> Provider;
    WebRequestResponse Last;
};

TEST_F(HttpRequestProviderTest, BodiesTravelPacked) {
    EXPECT_EQ(Ask({.Method = engine::HttpMethod::Post, .Url = "/echo", .Data = "{\"a\":1}"}).Bytes,
        "gzip:{\"a\":1}");
    EXPECT_EQ(Ask({.Url = "/packed"}).Bytes, "unpacked");
    EXPECT_EQ(Ask({.Url = "/odd"}).Bytes, "no gzip at all");
}

TEST_F(HttpRequestProviderTest, AFailureSaysWhoseItIs) {
    const auto refused = Ask({.Url = "/refused"});
    EXPECT_FALSE(refused.Success);
    EXPECT_EQ(refused.Code, 404);
    EXPECT_EQ(refused.GetHeader("responseCode"), "404");
    EXPECT_EQ(refused.Bytes, "no such thing");

    Server.SetFaults("/packed", {{.Seconds = 60}, {.IsStalled = true}, {.Seconds = 60}});
    const auto silent = Ask({.Url = "/packed", .FirstByteTimeOut = 5}, 5);
    EXPECT_TRUE(silent.ServerTimedOut);
    EXPECT_EQ(silent.Error, "Server connection timeout");
    const auto stalled =
        Ask({.Url = "/packed", .FirstByteTimeOut = 5, .DownloadedBytesChangedTimeOut = 3}, 3);
    EXPECT_TRUE(stalled.ClientTimedOut);
    EXPECT_EQ(stalled.Error, "Client connection timeout");
    const auto late = Ask({.Url = "/packed", .TimeOut = 10}, 10);
    EXPECT_TRUE(late.ClientTimedOut);
    EXPECT_EQ(late.Error, "Request timeout");
}

TEST_F(HttpRequestProviderTest, HeadersAreChecked) {
    const engine::HttpHeaders bad = {{"X-Name", "\"quoted\""}};
    engine::Log().Silent = true;
    EXPECT_EQ(Ask({.Url = "/packed", .Headers = bad}).Error, "Incorrect Headers") << "inside the call";
    EXPECT_TRUE(Ask({.Url = "/packed", .Headers = bad, .AbortOnIncorrectHeader = false}).Success);

    const auto id = Provider->Send({.Url = Server.Url() + "/packed"}, [](const auto&) { FAIL(); });
    Provider->Abort(id);
    App.Run(0.2);
}

}  // namespace
