#pragma once

#include "engine/base/EnumNames.h"
#include "engine/plugins/Bridge.h"

#include <string>
#include <string_view>
#include <utility>

namespace platform {

/// The makers' native plugins. Each is one class, and the game calls its static methods.
enum class AndroidModule {
    Lifecycle,
    Consent,
    Ads,
    Ab,
    Analytics,
    Rate,
    RateUsHelper,
    CrossPromo,
    Config,
    JbridgePlugin,
    Id,
    Stability,
    QuellUtils,
    Zendesk,
    WrapperAndroid,
    Crashlytics,
    AppUpdatePlugin,
    MetricsPlugin
};
constexpr auto Names(AndroidModule) {
    using enum AndroidModule;
    return std::array{
        engine::Named{Lifecycle, "com.quellmoor.lifecycle.jbridge.LifecyclePlugin"},
        engine::Named{Consent, "com.quellmoor.consent2.jbridge.ConsentPlugin"},
        engine::Named{Ads, "com.quellmoor.ads.jbridge.AdsPlugin"},
        engine::Named{Ab, "com.quellmoor.abtest.jbridge.AbTestPlugin"},
        engine::Named{Analytics, "com.quellmoor.analytics.jbridge.AnalyticsPlugin"},
        engine::Named{Rate, "com.quellmoor.rate.jbridge.RateDialogPlugin"},
        engine::Named{RateUsHelper, "com.quellmoor.jbridge.RateUsHelper"},
        engine::Named{CrossPromo, "com.quellmoor.crosspromo.jbridge.CrossPromoPlugin"},
        engine::Named{Config, "com.quellmoor.config.jbridge.ConfigPlugin"},
        engine::Named{JbridgePlugin, "com.quellmoor.modules.jbridge.JbridgePlugin"},
        engine::Named{Id, "com.quellmoor.identification.jbridge.IdentificationPlugin"},
        engine::Named{Stability, "com.quellmoor.stability.jbridge.StabilityPlugin"},
        engine::Named{QuellUtils, "com.quellmoor.wrappers.QuellUtils"},
        engine::Named{Zendesk, "com.quellmoor.wrappers.ZendeskUtils"},
        engine::Named{WrapperAndroid, "com.quellmoor.wrappers.WrapperAndroid"},
        engine::Named{Crashlytics, "com.quellmoor.wrappers.Crashlytics"},
        engine::Named{AppUpdatePlugin, "com.quellmoor.appupdate.jbridge.AppUpdatePlugin"},
        engine::Named{MetricsPlugin, "com.quellmoor.metrics.jbridge.MetricsPlugin"},
    };
}

/// Calls the native plugins. Slow calls are answered by a message later: see `QuellDispatcher`. For the main
/// thread only. A plugin or method that doesn't exist throws engine::BridgeError.
class AndroidInvoker {
public:
    ///   AndroidInvoker::CallStatic<std::string>(AndroidModule::Id, "GetVuid")
    template <class R = void, class... A>
    static R CallStatic(AndroidModule module, std::string_view method, A&&... arguments) {
        return engine::Bridge().Open(engine::NameOf(module)).Call<R>(method, std::forward<A>(arguments)...);
    }
    /// The number in a version text, such as 4.20.1 in "4.20.1-release". If there is none, the text itself.
    static std::string GetModuleVersion(AndroidModule module);
    static std::string VersionNumber(const std::string& text);
};

}  // namespace platform
