#include "platform/native/QuellAppController.h"

#include "engine/base/Clock.h"
#include "engine/data/Paths.h"
#include "engine/device/Device.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"
#include "platform/native/StateMessage.h"
#include "platform/native/WrapperSaveHelper.h"

namespace platform {

namespace {

using enum AndroidModule;

std::string Text(AndroidModule module, const char* method) {
    return AndroidInvoker::CallStatic<std::optional<std::string>>(module, method).value_or("");
}

/// The date of the installation. The plugin's answer at the first start is kept, whatever the plugin says
/// later.
engine::Date FindInstallDate() {
    const WrapperSaveHelper store(0);
    constexpr auto key = "install_date";
    if (const auto known = store.TryToReadDate(key)) return *known;

    const auto milliseconds = AndroidInvoker::CallStatic<std::int64_t>(QuellUtils, "GetInstallDate");
    engine::Date date = engine::Date::FromUnix(0) + engine::Duration{milliseconds * 10'000};
    if (milliseconds == -1) {  // the plugin doesn't know the date, so the data folder's own date counts
        const engine::Date now = engine::Clock().UtcNow();
        auto made = engine::Files().Created(engine::Paths().Persistent);
        date = engine::Clock().ToLocal(std::min(std::move(made).ValueOr(now), now));
    }
    store.Save(key, date);
    return date;
}

}  // namespace

QuellAppController::QuellAppController() : _installDate(FindInstallDate()) {}

void QuellAppController::OnInitialize() {
    QuellDispatcher& messages = NativeMessages();
    messages.Follow(*this, "VConsent", [this](const std::string& data) { OnConsent(data); });
    messages.Follow(*this, "VLSessionStateChanged", [this](const std::string& data) {
        const auto state = ReadState<QuellSessionState>(data);
        // The message `may_stop` is ignored. It arrives only when the player is back, and the device has
        // already reported that the game goes to the background.
        if (state && *state != QuellSessionState::may_stop) SessionStateChanged.Raise(*state);
    });
    messages.Follow(*this, "VContactSupport", [this](const std::string&) { ContactSupport.Raise(); });
    messages.Follow(*this, "VDeleteUserData", [this](const std::string&) { OnDeleteUserData(); });
    engine::Device().Focus.Add(*this, [this](bool isFocused) { EngineFocusChanged.Raise(isFocused); });
    // The device itself reports that the game goes to the background, because a plugin's message is only read
    // when frames run again. By then the break would count as played time, and unsaved data could be lost.
    engine::Device().Pause.Add(*this, [this](bool isPaused) {
        AppStateChanged.Raise(isPaused ? QuellAppState::background : QuellAppState::foreground);
        if (isPaused) SessionStateChanged.Raise(QuellSessionState::may_stop);
    });
    engine::Device().Quitting.Add(*this, [this] { SessionStateChanged.Raise(QuellSessionState::stopped); });

    ConsentShown.Raise();
    AndroidInvoker::CallStatic(Consent, "ConsentInit");
    AndroidInvoker::CallStatic(Lifecycle, "LifecycleInit");
    AndroidInvoker::CallStatic(Consent, "SubscribeOnConsentChanges");
    AndroidInvoker::CallStatic(Consent, "SubscribeOnDeleteUserData");
}

void QuellAppController::OnConsent(const std::string& data) {
    if (!IsInitialized()) SetInitialized();
    ConsentAccepted.Raise(ReadMessage(data)["consent"].Bool());
}

void QuellAppController::OnDeleteUserData() {
    const auto answer = [this] {
        AndroidInvoker::CallStatic(Consent, "DeleteUserDataFinished");
        UserDataRemoved.Raise();
    };
    _erasing = RemoveUserData.Count();
    if (_erasing == 0) return answer();
    RemoveUserData.Raise(engine::Guard(*this, [this, answer] {
        if (_erasing > 0 && --_erasing == 0) answer();
    }));
}

int QuellAppController::SessionNumber() const {
    return AndroidInvoker::CallStatic<int>(Lifecycle, "GetCurrentSessionId");
}

int QuellAppController::SessionNs() const {
    return AndroidInvoker::CallStatic<int>(Lifecycle, "GetCurrentSessionNs");
}

std::string QuellAppController::Vaid() const {
    return Text(Id, "GetQuellAppId");
}

std::string QuellAppController::Vuid() const {
    return Text(Id, "GetVuid");
}

void QuellAppController::SetVuid(const std::string& id) {
    AndroidInvoker::CallStatic(Id, "SetVuid", id);
}

std::string QuellAppController::InstallationId() const {
    return Text(Id, "GetInstallationId");
}

std::string QuellAppController::AdvertisingId() const {
    return Text(Id, "GetAdvertisingId");
}

bool QuellAppController::IsConsentAccepted() const {
    return AndroidInvoker::CallStatic<bool>(Consent, "HasConsent");
}

QuellRegion QuellAppController::GetRegion() const {
    const int region = AndroidInvoker::CallStatic<int>(Consent, "GetApplies");
    return region >= 0 && region <= 2 ? static_cast<QuellRegion>(region) : QuellRegion::Other;
}

void QuellAppController::ShowPrivacyRights() {
    AndroidInvoker::CallStatic(Consent, "ShowPrivacySettings");
}

void QuellAppController::ShowPrivacyPreferences() {
    AndroidInvoker::CallStatic(Consent, "ShowPrivacyPreferences");
}

void QuellAppController::ShowPrivacyPolicy() {
    AndroidInvoker::CallStatic(Consent, "ShowPrivacyPolicy");
}

void QuellAppController::ShowTerms() {
    AndroidInvoker::CallStatic(Consent, "ShowTerms");
}

void QuellAppController::AppSettingsPressed() {
    QuellMoorAnalytics::Create("app_settings_click").SendWithConsentParams();
}

void QuellAppController::AppSettingsAboutPressed() {
    QuellMoorAnalytics::Create("app_settings_about_click").SendWithConsentParams();
}

}  // namespace platform
