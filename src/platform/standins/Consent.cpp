#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// Keeps the player's privacy choices. The player changes them on a screen that the game can open.
class Consent final : public StandIn {
public:
    Consent() {
        engine::Singleton<AmongPlugins>().HasConsent = [this] { return HasConsent(); };
        Method("ConsentInit", [] {});
        Method("SubscribeOnConsentChanges", [this] { TellConsent(); });
        Method("SubscribeOnDeleteUserData", [] {});
        Method("HasConsent", [this] { return HasConsent(); });
        Method("GetApplies", [this] { return static_cast<int>(Answers()["region"].Whole()); });
        Method("ShowPrivacySettings", [this] { ShowRights(); });
        Method("ShowPrivacyPreferences", [this] { ShowPreferences(); });
        Method("ShowPrivacyPolicy", [this] { OpenPage("privacyPolicy"); });
        Method("ShowTerms", [this] { OpenPage("terms"); });
        Method("DeleteUserDataFinished", [] {
            engine::Singleton<AmongPlugins>().Forget.Raise();
            engine::Log().Info("the player's data is deleted");
        });
        Method("SendEventWithConsentParams", [](std::string id) {
            engine::Bridge()
                .Open(engine::NameOf(AndroidModule::Analytics))
                .Call<void>("AnalyticsSendEvent", id, R"({"consent_params":true})");
        });
    }

private:
    void Forget() override {}  // the player's privacy choice stays when all data are deleted
    bool HasConsent() { return Memory()["consent"].Bool(Answers()["consent"].Bool(true)); }
    void TellConsent() {
        Json data;
        data.Set("consent", HasConsent());
        Tell("VConsent", data);
    }
    void OpenPage(const char* answer) { engine::Device().OpenUrl(Answers()[answer].Text()); }
    void ShowRights() {
        const auto deleteData = [this, opened = engine::Clock().Real()] {
            // On a narrow phone, the second of two slow taps on the row that leads here falls on this button.
            if (engine::Clock().Real() < opened + 0.7) return;
            _screen->Close();
            Tell("VDeleteUserData", std::string());
        };
        Show("options_privacy_rights"_text,
            "native_privacy_delete_text"_text,
            {Closing(), {"native_privacy_delete"_text, deleteData}});
    }
    void ShowPreferences() {
        const auto choose = [this](bool isAllowed) {
            return [this, isAllowed] {
                Memory().Set("consent", isAllowed);
                Remember();
                _screen->Close();
                TellConsent();
            };
        };
        Show("options_privacy_preferences"_text,
            "native_privacy_text"_text,
            {{"native_privacy_allow"_text, choose(true)},
                {"native_privacy_refuse"_text, choose(false)},
                Closing()});
    }
    void Show(const engine::TextKey& title,
        const engine::TextKey& text,
        std::vector<NativeScreen::Choice> choices) {
        if (_screen) return;
        _screen = NativeScreen::Open(title, std::move(choices));
        _screen->SetText(text);
    }
    NativeScreen::Choice Closing() {
        return {"native_close"_text, [this] { _screen->Close(); }};
    }

    engine::Ref<NativeScreen> _screen;
};

std::unique_ptr<engine::Plugin> MakeConsent() {
    return std::make_unique<Consent>();
}

}  // namespace platform::standins
