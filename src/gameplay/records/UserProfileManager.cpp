#include "gameplay/records/UserProfileManager.h"

#include "core/data/ApplicationUtils.h"

namespace gameplay {

namespace {

UserProfileData NewPlayer() {
    UserProfileData data;
    data.IsAdsEnabled = true;  // Only a save without a value for ads means that there are none.
    return data;
}

}  // namespace

UserProfileManager::UserProfileManager(core::LocalStorage& storage)
    : _data(storage, core::ApplicationUtils::SaveDirectory(), "UserProfileData", {.Begin = &NewPlayer}) {
    storage.UserDataRemoved.Add(*this, [this] {
        IsSoundChanged.Raise(IsSound());
        IsMusicChanged.Raise(IsMusic());
        IsAutolockChanged.Raise(IsAutolock());
        IsVibrationChanged.Raise(IsVibration());
        IsAdsEnabledChanged.Raise(IsAdsEnabled());
        HasAnyZendeskTicketsChanged.Raise(false);
    });
}

void UserProfileManager::Set(bool UserProfileData::*setting, bool value, engine::Event<bool>& changed) {
    if ((*_data).*setting == value) return;
    (*_data).*setting = value;
    _data.SaveLater();
    changed.Raise(value);
}

void UserProfileManager::SetHasAnyZendeskTickets(bool value) {
    if (value) Set(&UserProfileData::HasAnyZendeskTickets, true, HasAnyZendeskTicketsChanged);
}

void UserProfileManager::SetNotificationIndex(std::uint8_t value) {
    if (_data->NotificationIndex == value) return;
    _data->NotificationIndex = value;
    _data.SaveLater();
}

}  // namespace gameplay
