#pragma once

#include "core/RegisterTypes.h"
#include "engine/data/Files.h"
#include "engine/debug/TestApp.h"
#include "platform/RegisterTypes.h"
#include "platform/native/AndroidInvoker.h"
#include "tests/core/TestServices.h"

#include <gtest/gtest.h>

namespace platform {

/// An app in which every native plugin has its stand-in, which answers at once.
struct PlatformApp {
    explicit PlatformApp(const engine::TestApp::Options& device = {}) : App(device) {
        core::RegisterTypes();
        RegisterTypes();
        StartPlatform();
        for (const auto& [module, name] : Names(AndroidModule())) Answer(module, R"({"delays":{}})");
        Answer(AndroidModule::Ads, R"({"interstitial":{}})");  // interstitials may come at once
    }
    /// Sets how a plugin answers, as scripts do with `answers`.
    static void Answer(AndroidModule module, std::string_view json) {
        engine::Bridge().Find(engine::NameOf(module))->SetAnswers(*engine::Json::Parse(json));
    }
    /// The event log without its times: one event a line.
    std::string EventLog() const {
        const std::string text = engine::Files().Read(engine::Path(App.Data()) / "events.log").ValueOr("");
        std::string events;
        constexpr std::size_t time = 20;  // the length of "2026-08-14 10:24:00 "
        for (std::size_t at = 0, end; (end = text.find('\n', at)) != std::string::npos; at = end + 1) {
            events += text.substr(at + time, end + 1 - at - time);
        }
        return events;
    }

    engine::TestApp App;
    core::TestServices Services;
};

class PlatformTest : public testing::Test, protected PlatformApp {};

}  // namespace platform
