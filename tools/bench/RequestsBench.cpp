#include "engine/base/Clock.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Frame.h"
#include "platform/RegisterTypes.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/network/VNetwork.h"
#include "servers/LocalServer.h"
#include "tests/core/TestServices.h"
#include "tools/bench/Benches.h"

#include <curl/curl.h>

#include <thread>
#include <vector>

namespace tools {

namespace {

constexpr int AtOnce = 7;  // requests at the same time, as many as in the game's queue
constexpr int Rounds = 10;

/// The seconds that plain libcurl needs for the requests. Each thread has one handle, which keeps its
/// connection.
double PlainSeconds(const std::string& url) {
    const auto start = std::chrono::steady_clock::now();
    std::vector<std::thread> threads;
    for (int i = 0; i < AtOnce; ++i) {
        threads.emplace_back([&url] {
            CURL* handle = curl_easy_init();
            curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
            curl_easy_setopt(
                handle, CURLOPT_WRITEFUNCTION, +[](char*, std::size_t size, std::size_t count, void*) {
                    return size * count;
                });
            for (int round = 0; round < Rounds; ++round) curl_easy_perform(handle);
            curl_easy_cleanup(handle);
        });
    }
    for (std::thread& thread : threads) thread.join();
    return SecondsSince(start);
}

/// The seconds that the game's queue needs for the requests, with 60 frames a second as on a phone.
double QueueSeconds(const std::string& url) {
    engine::TestApp app;
    engine::Clock().SetSource(engine::FrameClock().Source());  // uses real time
    platform::RegisterTypes();
    platform::StartPlatform();
    core::TestServices services;
    services->Bind<platform::IQuellAppController>(std::make_unique<platform::QuellAppController>());
    services->Bind<platform::IConfigController>(std::make_unique<platform::QuellConfig>());
    auto& network = services->Bind(std::make_unique<platform::VNetwork>(AtOnce));

    constexpr std::chrono::duration<double> frame(1.0 / 60);
    auto next = std::chrono::steady_clock::now();
    const auto runFrame = [&] {
        engine::Frames().Run(frame.count(), false);
        next += std::chrono::duration_cast<std::chrono::steady_clock::duration>(frame);
        std::this_thread::sleep_until(next);
    };
    while (!network.IsInitialized()) runFrame();

    int left = AtOnce * Rounds;
    const auto start = std::chrono::steady_clock::now();
    for (int i = left; i > 0; --i) {
        network.Get({.Url = url, .OnSuccess = [&left](const auto&) { --left; }});
    }
    while (left > 0) runFrame();
    return SecondsSince(start);
}

}  // namespace

void BenchRequests() {
    servers::LocalServer server;
    server.Get("/answer", [](const httplib::Request&, httplib::Response& response) {
        response.set_content("answer", "text/plain");
    });
    constexpr double answersAfter = 0.2;
    server.SetFaults("/answer", {{.Seconds = answersAfter}}, true);
    server.Start();
    const std::string url = server.Url() + "/answer";

    const double plain = PlainSeconds(url);
    const double queue = QueueSeconds(url);
    Figure("requests_plain", AtOnce * Rounds / plain, "per_second");
    Figure("requests_queue", AtOnce * Rounds / queue, "per_second");
    Figure("requests_queue_to_plain", plain / queue, "times");
}

}  // namespace tools
