#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/plugins/Notifications.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class DeviceUtils final : public StandIn {
public:
    DeviceUtils() {
        Method("GetInstallDate", [this] {
            if (const Json& told = Answers()["installDate"]; told.IsWhole())
                return std::int64_t{told.Whole()};
            if (!Memory().Find("installed")) {
                Memory().Set("installed", engine::Clock().UtcNow().ToUnix() * 1000);
                Remember();
            }
            return std::int64_t{Memory()["installed"].Whole()};
        });
        Method("SetStatusBarStyle", [](bool isLight) { engine::Device().HasLightStatusBar = isLight; });
        Method("GetPreferredLanguages", [this] {
            const Json& told = Answers()["preferredLanguages"];
            return (told.IsObject() ? told : Languages()).Write();
        });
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
    void Forget() override {}  // the date of the installation never changes
    // A script can set another address in the stand-in's answers. That has the same effect as a tap on a link
    // that opens the game.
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

std::unique_ptr<engine::Plugin> MakeDeviceUtils() {
    return std::make_unique<DeviceUtils>();
}

}  // namespace platform::standins
