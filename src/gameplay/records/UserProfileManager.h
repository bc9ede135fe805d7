#pragma once

#include "core/container/VInitializeBase.h"
#include "core/storage/SavedRecord.h"
#include "gameplay/records/ProfileRecords.h"

namespace gameplay {

/// The player's settings. A setter that changes something saves, then raises the setting's event.
class UserProfileManager final : public core::VInitializeBase {
public:
    explicit UserProfileManager(core::LocalStorage& storage);

    bool IsSound() const { return _data->IsSound; }
    void SetIsSound(bool value) { Set(&UserProfileData::IsSound, value); }
    bool IsMusic() const { return _data->IsMusic; }
    void SetIsMusic(bool value) { Set(&UserProfileData::IsMusic, value); }
    /// Whether the device may lock its screen during a game.
    bool IsAutolock() const { return _data->IsAutolock; }
    void SetIsAutolock(bool value) { Set(&UserProfileData::IsAutolock, value); }
    bool IsVibration() const { return _data->IsVibration; }
    void SetIsVibration(bool value) { Set(&UserProfileData::IsVibration, value); }
    bool IsAdsEnabled() const { return _data->IsAdsEnabled; }
    void SetIsAdsEnabled(bool value) { Set(&UserProfileData::IsAdsEnabled, value); }

    /// Whether the support desk ever had an answer for the player. Only a removal of all data resets this.
    bool HasAnyZendeskTickets() const { return _data->HasAnyZendeskTickets; }
    void SetHasAnyZendeskTickets(bool value);
    /// The number of the next text for notifications.
    std::uint8_t NotificationIndex() const { return _data->NotificationIndex; }
    void SetNotificationIndex(std::uint8_t value);

    engine::Event<bool> IsSoundChanged;
    engine::Event<bool> IsMusicChanged;
    engine::Event<bool> IsAutolockChanged;
    engine::Event<bool> IsVibrationChanged;
    engine::Event<bool> IsAdsEnabledChanged;
    engine::Event<bool> HasAnyZendeskTicketsChanged;

private:
    void OnInitialize() override { SetInitialized(); }
    void Set(bool UserProfileData::*setting, bool value);

    core::SavedRecord<UserProfileData> _data;
};

}  // namespace gameplay
