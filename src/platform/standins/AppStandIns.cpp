// The plugins that know the app, its player and the device.
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Services.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/device/Desktop.h"
#include "engine/plugins/Notifications.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIn.h"
#include "platform/standins/StandIns.h"

namespace platform {

namespace {

using engine::Json;

engine::DesktopDevice* Desktop() {
    return dynamic_cast<engine::DesktopDevice*>(&engine::Device());
}

/// Counts sessions. Who comes back within half a minute goes on with the last one.
class Lifecycle final : public StandIn {
public:
    Lifecycle() {
        Method("LifecycleInit", [this] {
            Start();
            engine::Device().Pause.Add(*this, &Lifecycle::OnPause);
        });
        Method("GetCurrentSessionId", [this] { return Session(); });
        Method("GetCurrentSessionNs", [this] { return Session(); });
    }

private:
    int Session() { return static_cast<int>(Memory()["session"].Whole()); }
    void Start() {
        Memory().Set("session", Session() + 1);
        Remember();
        TellSession("started");
    }
    void TellSession(const char* state) {
        Json data;
        data.Set("state", state);
        data.Set("id", Session());
        Tell("VLSessionStateChanged", data);
    }
    void OnPause(bool isPaused) {
        constexpr double longestBreak = 30;
        if (isPaused) {
            _leftAt = engine::Clock().Real();
            TellSession("may_stop");
        } else if (engine::Clock().Real() - _leftAt < longestBreak) {
            TellSession("merged");
        } else {
            TellSession("stopped");
            Start();
        }
    }

    double _leftAt = 0;
};

/// Keeps what the player allows. They change it on a screen that the game can open.
class Consent final : public StandIn {
public:
    Consent() {
        Method("ConsentInit", [] {});
        Method("SubscribeOnConsentChanges", [this] { TellConsent(); });
        Method("SubscribeOnDeleteUserData", [] {});
        Method("HasConsent", [this] { return HasConsent(); });
        Method("GetApplies", [this] { return static_cast<int>(Answers()["region"].Whole()); });
        Method("ShowPrivacySettings", [this] { ShowPrivacy("Your privacy rights"); });
        Method("ShowPrivacyPreferences", [this] { ShowPrivacy("Your privacy preferences"); });
        Method("ShowPrivacyPolicy", [this] { OpenPage("privacyPolicy"); });
        Method("ShowTerms", [this] { OpenPage("terms"); });
        Method("DeleteUserDataFinished", [] { engine::Log().Info("the player's data is deleted"); });
        Method("SendEventWithConsentParams", [](std::string id) {
            engine::Bridge()
                .Open(engine::NameOf(AndroidModule::Analytics))
                .Call<void>("AnalyticsSendEvent", id, R"({"consent_params":true})");
        });
    }

private:
    bool HasConsent() { return Memory()["consent"].Bool(Answers()["consent"].Bool(true)); }
    void TellConsent() {
        Json data;
        data.Set("consent", HasConsent());
        Tell("VConsent", data);
    }
    void OpenPage(const char* answer) { engine::Device().OpenUrl(Answers()[answer].Text()); }
    void ShowPrivacy(const char* title) {
        if (_screen) return;
        const auto choose = [this](bool isAllowed) {
            return [this, isAllowed] {
                Memory().Set("consent", isAllowed);
                Remember();
                _screen->Close();
                TellConsent();
            };
        };
        const auto deleteData = [this] {
            _screen->Close();
            Tell("VDeleteUserData", std::string());
        };
        _screen = NativeScreen::Open(
            title, {{"Allow", choose(true)}, {"Refuse", choose(false)}, {"Delete my data", deleteData}});
        _screen->SetText("May the game collect how it is played?");
    }

    engine::Ref<NativeScreen> _screen;
};

class Identification final : public StandIn {
public:
    Identification() {
        Method("GetVuid", [this] {
            const double knownAfter = Answers()["knownAfter"].Number(1);  // second, as on a device
            const auto given = Memory()["vuid"].Text(Answers()["vuid"].Text());
            const bool isMade = given.empty() && engine::Clock().Real() > knownAfter;
            return isMade ? "player-" + Made("QuellAppId") : std::string(given);
        });
        Method("SetVuid", [this](std::string id) {
            Memory().Set("vuid", id);
            Remember();
        });
        for (const char* id : {"QuellAppId", "InstallationId", "AdvertisingId"}) {
            Method(std::string("Get") + id, [this, id] { return Made(id); });
        }
    }

private:
    std::string Made(const char* id) {
        if (!Memory().Find(id)) {
            constexpr std::string_view digits = "0123456789abcdef";
            std::string text;
            for (int i = 0; i < 32; ++i)
                text += digits[static_cast<std::size_t>(engine::Random().Int(0, 16))];
            for (const std::size_t at : {20, 16, 12, 8}) text.insert(at, 1, '-');
            Memory().Set(id, text);
            Remember();
        }
        return Memory()[id].Text();
    }
};

class DeviceUtils final : public StandIn {
public:
    DeviceUtils() {
        Method("GetInstallDate", [this] {
            if (!Memory().Find("installed")) {
                Memory().Set("installed", engine::Clock().UtcNow().ToUnix() * 1000);
                Remember();
            }
            return std::int64_t{Memory()["installed"].Whole()};
        });
        Method("SetStatusBarStyle", [](bool isLight) {
            if (auto* device = Desktop()) device->HasLightStatusBar = isLight;
        });
        Method("GetPreferredLanguages", [] { return Languages().Write(); });
        Method("RequestNotificationPermission", [this] {
            engine::Notifications().RequestPermission(engine::Guard(*this, [this](bool isAllowed) {
                Json data;
                data.Set("permission", "android.permission.POST_NOTIFICATIONS");
                data.Set("result", isAllowed);
                Tell("VPermissionRequestResult", data);
            }));
        });
        Method("GetIsDarkMode", [this] { return Answers()["isDark"].Bool(); });
        Method("GetDeviceScale", [] { return engine::Device().Scale(); });
        Method("GetLaunchParameters", [this] { return Answers()["launchParameters"].Write(); });
        Method("GetDeeplink", [this] { return _deeplink.empty() ? std::nullopt : std::optional(_deeplink); });
        Method("ResetDeeplink", [this] { _deeplink.clear(); });
    }

private:
    // A script that sets another address does what a tap on a link outside the game does.
    void OnAnswers() override {
        const std::string link = Answers()["deeplink"].Text();
        if (link.empty() || link == _lastDeeplink) return;
        _deeplink = _lastDeeplink = link;
        Tell("VDeeplinkActivated", link);
    }
    static Json Languages() {
        Json list{Json::List()};
        for (const std::string& tag : engine::Device().Languages()) {
            const auto dash = tag.find('-');
            Json language;
            language.Set("Code", tag.substr(0, dash));
            language.Set("Country", dash == std::string::npos ? "" : tag.substr(tag.rfind('-') + 1));
            language.Set("Variant", "");
            const bool hasScript = dash != tag.rfind('-');
            language.Set("Script", hasScript ? tag.substr(dash + 1, tag.rfind('-') - dash - 1) : "");
            list.Append(std::move(language));
        }
        Json languages;
        languages.Set("Languages", std::move(list));
        return languages;
    }

    std::string _deeplink;
    std::string _lastDeeplink;
};

class Jbridge final : public StandIn {
public:
    Jbridge() {
        Method("GetModuleVersion", [] { return std::string("4.20.1-release"); });
        Method("ShowStatusBar", [] { ShowStatusBar(true); });
        Method("HideStatusBar", [] { ShowStatusBar(false); });
        Method("isStreamMute", [this](int) { return Answers()["volume"].Whole(7) == 0; });
        Method("getStreamVolume", [this](int) { return static_cast<int>(Answers()["volume"].Whole(7)); });
    }

private:
    static void ShowStatusBar(bool isShown) {
        if (auto* device = Desktop()) device->ShowsStatusBar = isShown;
    }
};

class MessageHandler final : public StandIn {
public:
    MessageHandler() {
        Method("SetJbridgeMessageHandler", [](std::string, engine::MessageHandler handler) {
            engine::Service<PluginMessages>().To = std::move(handler);
        });
    }
};

class RateDialog final : public StandIn {
public:
    RateDialog() {
        Method("RateInit", [] {});
        Method("RateDialogShow", [this](std::string options) {
            if (!Answers()["shows"].Bool(true)) return false;
            const double delay = Json::Parse(options).ValueOr({})["show_delay_ms"].Number() / 1000;
            Later(delay, [this] { Show(); });
            return true;
        });
    }

private:
    void Show() {
        const auto end = [this](const char* state) {
            return [this, state] {
                _screen->Close();
                TellState("VRDialogStateChanged", state);
                TellState("VRDialogStateChanged", "closed");
            };
        };
        _screen = NativeScreen::Open(
            "Do you like Fletchwork?", {{"Rate it", end("rated")}, {"Not now", end("canceled")}});
        TellState("VRDialogStateChanged", "shown");
    }

    engine::Ref<NativeScreen> _screen;
};

/// The device's own review, of which the game hears nothing, and its store.
class RateUsHelper final : public StandIn {
public:
    RateUsHelper() {
        Method("ShowRateUsDialog", [this] {
            if (!Answers()["shows"].Bool(true) || _screen) return;
            const auto close = [this] { _screen->Close(); };
            _screen = NativeScreen::Open("Rate Fletchwork", {{"Send", close}, {"Not now", close}});
        });
        Method("OpenAppInPlayStore", [this](std::string packageId) {
            return Answers()["hasStore"].Bool(true) &&
                   engine::Device().OpenUrl("https://example.com/store?id=" + packageId);
        });
    }

private:
    engine::Ref<NativeScreen> _screen;
};

class Stability final : public StandIn {
public:
    Stability() {
        Method("GetAvailableDiskMemoryBytes", [this] {
            if (const Json* bytes = Answers().Find("freeBytes")) return std::int64_t{bytes->Whole()};
            return static_cast<std::int64_t>(engine::Files().FreeBytes(engine::Paths().Persistent));
        });
    }
};

class BuildConfig final : public StandIn {
public:
    BuildConfig() {
#ifdef NDEBUG
        Constant("DEBUG", false);
#else
        Constant("DEBUG", true);
#endif
    }
};

}  // namespace

std::unique_ptr<engine::Plugin> MakeLifecycle() {
    return std::make_unique<Lifecycle>();
}
std::unique_ptr<engine::Plugin> MakeConsent() {
    return std::make_unique<Consent>();
}
std::unique_ptr<engine::Plugin> MakeIdentification() {
    return std::make_unique<Identification>();
}
std::unique_ptr<engine::Plugin> MakeDeviceUtils() {
    return std::make_unique<DeviceUtils>();
}
std::unique_ptr<engine::Plugin> MakeJbridge() {
    return std::make_unique<Jbridge>();
}
std::unique_ptr<engine::Plugin> MakeMessageHandler() {
    return std::make_unique<MessageHandler>();
}
std::unique_ptr<engine::Plugin> MakeRateDialog() {
    return std::make_unique<RateDialog>();
}
std::unique_ptr<engine::Plugin> MakeRateUsHelper() {
    return std::make_unique<RateUsHelper>();
}
std::unique_ptr<engine::Plugin> MakeStability() {
    return std::make_unique<Stability>();
}
std::unique_ptr<engine::Plugin> MakeBuildConfig() {
    return std::make_unique<BuildConfig>();
}

}  // namespace platform
