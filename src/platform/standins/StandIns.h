#pragma once

#include <memory>

namespace engine {
class Plugin;
}

namespace platform {

/// Registers a stand-in for every native plugin of the makers.
void AddStandIns();

// One function for each plugin.
std::unique_ptr<engine::Plugin> MakeLifecycle();
std::unique_ptr<engine::Plugin> MakeConsent();
std::unique_ptr<engine::Plugin> MakeIdentification();
std::unique_ptr<engine::Plugin> MakeDeviceUtils();
std::unique_ptr<engine::Plugin> MakeJbridge();
std::unique_ptr<engine::Plugin> MakeMessageHandler();
std::unique_ptr<engine::Plugin> MakeRateDialog();
std::unique_ptr<engine::Plugin> MakeRateUsHelper();
std::unique_ptr<engine::Plugin> MakeStability();
std::unique_ptr<engine::Plugin> MakeBuildConfig();
std::unique_ptr<engine::Plugin> MakeAnalytics();
std::unique_ptr<engine::Plugin> MakeCrashlytics();
std::unique_ptr<engine::Plugin> MakeConfig();
std::unique_ptr<engine::Plugin> MakeAbTest();
std::unique_ptr<engine::Plugin> MakeMetrics();
std::unique_ptr<engine::Plugin> MakeAppUpdate();
std::unique_ptr<engine::Plugin> MakeAds();
std::unique_ptr<engine::Plugin> MakeCrossPromo();
std::unique_ptr<engine::Plugin> MakeSupportDesk();

}  // namespace platform
