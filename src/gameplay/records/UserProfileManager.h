#pragma once

#include "gameplay/records/ProfileManagerBase.h"
#include "gameplay/records/ProfileRecords.h"

namespace gameplay {

class UserProfileDataWrapper final : public core::LazyDataWrapper<UserProfileData> {
    UserProfileData Create() override;
};

/// The player's settings. A setter that changes something saves, then raises the setting's event.
class UserProfileManager final : public ProfileManagerBase<UserProfileData, UserProfileDataWrapper> {
public:
    explicit UserProfileManager(core::LocalStorage& storage)
        : ProfileManagerBase("UserProfileData", storage) {}

    bool IsSound() const { return Data().IsSound; }
    void SetIsSound(bool value) { Set(&UserProfileData::IsSound, value, IsSoundChanged); }
    bool IsMusic() const { return Data().IsMusic; }
    void SetIsMusic(bool value) { Set(&UserProfileData::IsMusic, value, IsMusicChanged); }
    /// Whether the device may lock its screen during a game.
    bool IsAutolock() const { return Data().IsAutolock; }
    void SetIsAutolock(bool value) { Set(&UserProfileData::IsAutolock, value, IsAutolockChanged); }
    bool IsVibration() const { return Data().IsVibration; }
    void SetIsVibration(bool value) { Set(&UserProfileData::IsVibration, value, IsVibrationChanged); }
    bool IsAdsEnabled() const { return Data().IsAdsEnabled; }
    void SetIsAdsEnabled(bool value) { Set(&UserProfileData::IsAdsEnabled, value, IsAdsEnabledChanged); }

    /// Once true, it stays so until the player's data are removed.
    bool HasAnyZendeskTickets() const { return Data().HasAnyZendeskTickets; }
    void SetHasAnyZendeskTickets(bool value);
    /// Whose turn it is among the notifications' texts.
    std::uint8_t NotificationIndex() const { return Data().NotificationIndex; }
    void SetNotificationIndex(std::uint8_t value);

    engine::Event<bool> IsSoundChanged;
    engine::Event<bool> IsMusicChanged;
    engine::Event<bool> IsAutolockChanged;
    engine::Event<bool> IsVibrationChanged;
    engine::Event<bool> IsAdsEnabledChanged;
    engine::Event<bool> HasAnyZendeskTicketsChanged;

private:
    void Set(bool UserProfileData::*setting, bool value, engine::Event<bool>& changed);
};

}  // namespace gameplay
