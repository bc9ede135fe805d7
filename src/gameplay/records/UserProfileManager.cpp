#include "gameplay/records/UserProfileManager.h"

namespace gameplay {

UserProfileData UserProfileDataWrapper::Create() {
    UserProfileData data;
    data.IsAdsEnabled = true;  // only a save that doesn't know of ads means none
    return data;
}

void UserProfileManager::Set(bool UserProfileData::*setting, bool value, engine::Event<bool>& changed) {
    if (Data().*setting == value) return;
    Data().*setting = value;
    SaveData();
    changed.Raise(value);
}

void UserProfileManager::SetHasAnyZendeskTickets(bool value) {
    if (value) Set(&UserProfileData::HasAnyZendeskTickets, true, HasAnyZendeskTicketsChanged);
}

void UserProfileManager::SetNotificationIndex(std::uint8_t value) {
    if (Data().NotificationIndex == value) return;
    Data().NotificationIndex = value;
    SaveData();
}

}  // namespace gameplay
