#include "platform/standins/StandIns.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "platform/native/AndroidInvoker.h"

namespace platform {

// Functions that make the stand-ins. Each function is in the file with its name, but cross promotion is in
// Ads.cpp.
namespace standins {
using Made = std::unique_ptr<engine::Plugin>;
Made MakeLifecycle(), MakeConsent(), MakeIdentification(), MakeDeviceUtils(), MakeJbridge(),
    MakeMessageHandler(), MakeRateDialog(), MakeRateUsHelper(), MakeStability(), MakeBuildConfig(),
    MakeAnalytics(), MakeCrashlytics(), MakeConfig(), MakeAbTest(), MakeMetrics(), MakeAppUpdate(), MakeAds(),
    MakeCrossPromo(), MakeSupportDesk();
}  // namespace standins

namespace {

void Add(const std::string& className, std::unique_ptr<engine::Plugin> made) {
    engine::Plugin& plugin = engine::Bridge().Add(className, std::move(made));
    const std::string file = className.substr(className.rfind('.') + 1) + ".json";
    const auto text = engine::Assets().Read("standins/" + file);
    if (!text) return;  // a stand-in without a file of answers always gives the same ones
    if (const auto answers = engine::Json::Parse(*text)) {
        plugin.SetAnswers(*answers);
    } else {
        engine::Log().Error(file + ": " + answers.Fault());
    }
}

}  // namespace

void AddStandIns() {
    using enum AndroidModule;
    using namespace standins;
    const struct {
        AndroidModule Module;
        Made (*Make)();
    } plugins[] = {
        {WrapperAndroid, MakeMessageHandler},
        {JbridgePlugin, MakeJbridge},
        {Lifecycle, MakeLifecycle},
        {Consent, MakeConsent},
        {Id, MakeIdentification},
        {QuellUtils, MakeDeviceUtils},
        {Rate, MakeRateDialog},
        {RateUsHelper, MakeRateUsHelper},
        {Stability, MakeStability},
        {Analytics, MakeAnalytics},
        {Crashlytics, MakeCrashlytics},
        {Config, MakeConfig},
        {Ab, MakeAbTest},
        {Ads, MakeAds},
        {CrossPromo, MakeCrossPromo},
        {Zendesk, MakeSupportDesk},
        {MetricsPlugin, MakeMetrics},
        {AppUpdatePlugin, MakeAppUpdate},
    };
    for (const auto& [module, make] : plugins) Add(std::string(engine::NameOf(module)), make());
    Add(engine::Device().PackageId() + ".BuildConfig", MakeBuildConfig());
}

}  // namespace platform
