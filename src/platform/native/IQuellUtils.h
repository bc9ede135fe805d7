#pragma once

#include "core/runtime/StatusBarStyle.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

enum class RateDialogState { shown, closed, rated, canceled };
engine::AsWritten Names(RateDialogState);

/// A language that the player prefers, such as "zh", "CN", "", "Hans". All but the code may be empty.
struct Language {
    std::string Code, Country, Variant, Script;

    std::string ToString() const;  // such as "pt_BR" and "zh_CN_Hans"
};

/// Functions of the device and its plugins.
class IQuellUtils {
public:
    virtual ~IQuellUtils() = default;

    virtual core::StatusBarStyle StatusBar() const = 0;
    /// The color of the status bar's signs. `Light` is for dark screens and `Dark` for light ones. `Default`
    /// changes nothing.
    virtual void SetStatusBar(core::StatusBarStyle style) = 0;
    virtual void ShowStatusBar() = 0;
    virtual void HideStatusBar() = 0;
    virtual bool IsStatusBarShowLastInvoke() const = 0;

    /// Reports the present screen to the ads.
    virtual void SetActiveScreenToModule(std::string_view screenId, bool toLowerCase) = 0;

    /// Shows the device's dialog for a rating. Returns false if it can't open.
    virtual bool ShowRateDialog(int delayMilliseconds) = 0;
    engine::Event<RateDialogState> RateDialogStateChanged;

    virtual void RequestPermissionForNotifications() = 0;
    engine::Event<bool> RequestForNotificationsResult;  // whether the player allows notifications

    virtual std::int64_t SecondsFromLastAnr() const = 0;  // seconds since the app hung last; -1: never
    virtual std::int64_t SecondsFromLastCrash() const = 0;
    virtual std::int64_t GetAvailableDiskMemoryBytes() const = 0;
    virtual std::vector<Language> GetDevicePreferredLanguages() const = 0;
    virtual bool IsStreamMute(int streamType) const = 0;
    virtual int GetStreamVolume(int streamType) const = 0;
};

}  // namespace platform
