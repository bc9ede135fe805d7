#include "platform/native/QuellUtils.h"

#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"
#include "platform/native/StateMessage.h"

namespace platform {

std::string Language::ToString() const {
    return Code + "_" + Country + (Script.empty() ? "" : "_" + Script);
}

void QuellUtils::OnInitialize() {
    NativeMessages().Follow(*this, "VRDialogStateChanged", [this](const std::string& data) {
        if (const auto state = ReadState<RateDialogState>(data)) RateDialogStateChanged.Raise(*state);
    });
    NativeMessages().Follow(*this, "VPermissionRequestResult", [this](const std::string& data) {
        const engine::Json answer = ReadMessage(data);
        if (answer["permission"].Text() != "android.permission.POST_NOTIFICATIONS") return;
        RequestForNotificationsResult.Raise(answer["result"].Bool());
    });
    AndroidInvoker::CallStatic(AndroidModule::Rate, "RateInit");
    SetInitialized();
}

void QuellUtils::SetStatusBar(core::StatusBarStyle style) {
    if (style == core::StatusBarStyle::Default) return;
    _statusBar = style;
    ApplyStatusBar();
}

void QuellUtils::ApplyStatusBar() const {
    if (_statusBar == core::StatusBarStyle::Default) return;
    AndroidInvoker::CallStatic(
        AndroidModule::QuellUtils, "SetStatusBarStyle", _statusBar == core::StatusBarStyle::Light);
}

void QuellUtils::ShowStatusBar() {
    AndroidInvoker::CallStatic(AndroidModule::JbridgePlugin, "ShowStatusBar");
    _isStatusBarShown = true;
    ApplyStatusBar();  // the color may have been chosen while the bar was hidden
}

void QuellUtils::HideStatusBar() {
    AndroidInvoker::CallStatic(AndroidModule::JbridgePlugin, "HideStatusBar");
    _isStatusBarShown = false;
}

void QuellUtils::SetActiveScreenToModule(std::string_view screenId, bool toLowerCase) {
    std::string id(screenId);
    if (toLowerCase) {
        for (char& c : id) {
            if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
        }
    }
    AndroidInvoker::CallStatic(AndroidModule::Ads, "SetAppScreen", id);
}

bool QuellUtils::ShowRateDialog(int delayMilliseconds) {
    engine::Json options;
    options.Set("show_delay_ms", delayMilliseconds);
    return AndroidInvoker::CallStatic<bool>(AndroidModule::Rate, "RateDialogShow", options.Write());
}

void QuellUtils::RequestPermissionForNotifications() {
    AndroidInvoker::CallStatic(AndroidModule::QuellUtils, "RequestNotificationPermission");
}

std::int64_t QuellUtils::SecondsFromLastAnr() const {
    return AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::Ads, "GetLastAnrTimeInterval");
}

std::int64_t QuellUtils::SecondsFromLastCrash() const {
    return AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::Ads, "GetLastCrashTimeInterval");
}

std::int64_t QuellUtils::GetAvailableDiskMemoryBytes() const {
    return AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::Stability, "GetAvailableDiskMemoryBytes");
}

std::vector<Language> QuellUtils::GetDevicePreferredLanguages() const {
    std::vector<Language> languages;
    const auto json = ReadMessage(
        AndroidInvoker::CallStatic<std::string>(AndroidModule::QuellUtils, "GetPreferredLanguages"));
    for (const engine::Json& language : json["Languages"].Items()) {
        languages.push_back({language["Code"].Text(),
            language["Country"].Text(),
            language["Variant"].Text(),
            language["Script"].Text()});
    }
    return languages;
}

bool QuellUtils::IsStreamMute(int streamType) const {
    return AndroidInvoker::CallStatic<bool>(AndroidModule::JbridgePlugin, "isStreamMute", streamType);
}

int QuellUtils::GetStreamVolume(int streamType) const {
    return AndroidInvoker::CallStatic<int>(AndroidModule::JbridgePlugin, "getStreamVolume", streamType);
}

}  // namespace platform
