#pragma once

#include "core/container/VInitializeBase.h"
#include "platform/native/IQuellUtils.h"

namespace platform {

class QuellUtils final : public core::VInitializeBase, public IQuellUtils {
public:
    core::StatusBarStyle StatusBar() const override { return _statusBar; }
    void SetStatusBar(core::StatusBarStyle style) override;
    void ShowStatusBar() override;
    void HideStatusBar() override;
    bool IsStatusBarShowLastInvoke() const override { return _isStatusBarShown; }
    void SetActiveScreenToModule(std::string_view screenId, bool toLowerCase) override;
    bool ShowRateDialog(int delayMilliseconds) override;
    void RequestPermissionForNotifications() override;
    std::int64_t SecondsFromLastAnr() const override;
    std::int64_t SecondsFromLastCrash() const override;
    std::int64_t GetAvailableDiskMemoryBytes() const override;
    std::vector<Language> GetDevicePreferredLanguages() const override;
    bool IsStreamMute(int streamType) const override;
    int GetStreamVolume(int streamType) const override;

private:
    void OnInitialize() override;
    void ApplyStatusBar() const;

    core::StatusBarStyle _statusBar = core::StatusBarStyle::Default;
    bool _isStatusBarShown = false;
};

}  // namespace platform
