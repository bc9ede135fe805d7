#include "gameplay/records/UserProfileManager.h"

#include "core/data/ApplicationUtils.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace gameplay {

namespace {

/// All settings, each with the event that is raised when it changes. All events are also raised when the
/// player's data are deleted.
struct Setting {
    bool UserProfileData::*Value;
    engine::Event<bool> UserProfileManager::*Changed;
};
constexpr Setting Settings[] = {
    {&UserProfileData::IsSound, &UserProfileManager::IsSoundChanged},
    {&UserProfileData::IsMusic, &UserProfileManager::IsMusicChanged},
    {&UserProfileData::IsAutolock, &UserProfileManager::IsAutolockChanged},
    {&UserProfileData::IsVibration, &UserProfileManager::IsVibrationChanged},
    {&UserProfileData::IsAdsEnabled, &UserProfileManager::IsAdsEnabledChanged},
    {&UserProfileData::HasAnyZendeskTickets, &UserProfileManager::HasAnyZendeskTicketsChanged},
};

UserProfileData NewPlayer() {
    UserProfileData data;
    data.IsAdsEnabled = true;  // Ads are off only for players whose save has no value for them.
    return data;
}

}  // namespace

UserProfileManager::UserProfileManager(core::LocalStorage& storage)
    : _data(storage, core::ApplicationUtils::SaveDirectory(), "UserProfileData", {.Begin = &NewPlayer}) {
    storage.UserDataRemoved.Add(*this, [this] {
        for (const auto& [value, changed] : Settings) (this->*changed).Raise((*_data).*value);
    });
}

void UserProfileManager::Set(bool UserProfileData::*setting, bool value) {
    const auto* known = std::ranges::find(Settings, setting, &Setting::Value);
    if (known == std::end(Settings)) throw std::logic_error("this setting has no event in the table");
    if (_data.SetField(setting, value)) (this->*known->Changed).Raise(value);
}

void UserProfileManager::SetHasAnyZendeskTickets(bool value) {
    if (value) Set(&UserProfileData::HasAnyZendeskTickets, true);
}

void UserProfileManager::SetNotificationIndex(std::uint8_t value) {
    _data.SetField(&UserProfileData::NotificationIndex, value);
}

}  // namespace gameplay
